import type { WeekdayName } from '@/lib/base/weekdays'

/**
 * How a client is doing. Every share of the practice tells the same story: who thrives trains, logs and writes;
 * who has gone quiet stopped doing all of it on the same day.
 */
export type Story = 'thriving' | 'steady' | 'slipping' | 'quiet' | 'new' | 'paused' | 'lead' | 'archived'
export type Aim = 'fat_loss' | 'gaining' | 'maintenance' | 'health' | 'contest_prep' | 'reverse_diet'

export interface Person {
  name: string
  gender: 'male' | 'female'
  age: number
  heightCm: number
  /** At the start of the coaching. */
  weightKg: number
  aim: Aim
  story: Story
  /** Weeks since the coaching began. */
  weeks: number
  checkInDay: WeekdayName
  /** Sessions a week in the program. */
  sessions: number
  timezone: string
  /** Days since the client was last heard of; 0 for those who are active. */
  silentDays: number
  /** Bought a program: trains and writes, but has no check-ins. */
  programOnly: boolean
}

const ATHENS = 'Europe/Athens'
const BERLIN = 'Europe/Berlin'
const LONDON = 'Europe/London'
const NEW_YORK = 'America/New_York'

// name | gender | age | cm | kg | aim | story | weeks | check-in | sessions | zone | silent days
const ROWS: [string, 'm' | 'f', number, number, number, Aim, Story, number, WeekdayName, number, string, number][] = [
  ['Anna Keller', 'f', 34, 168, 79.8, 'fat_loss', 'thriving', 26, 'Monday', 4, BERLIN, 0],
  ['Tomás Rivas', 'm', 28, 181, 74.9, 'gaining', 'slipping', 24, 'Tuesday', 4, BERLIN, 2],
  ['Eleni Markou', 'f', 41, 162, 62.4, 'maintenance', 'quiet', 26, 'Monday', 3, ATHENS, 11],
  ['Jonas Weber', 'm', 31, 184, 92.6, 'contest_prep', 'thriving', 26, 'Friday', 5, BERLIN, 0],
  ['Priya Nair', 'f', 29, 160, 69.4, 'fat_loss', 'new', 2, 'Sunday', 3, LONDON, 0],
  ['Sam Whitlock', 'm', 45, 178, 100.1, 'health', 'steady', 22, 'Wednesday', 3, LONDON, 0],
  ['Nikos Vardas', 'm', 26, 176, 74.8, 'gaining', 'thriving', 18, 'Thursday', 5, ATHENS, 0],
  ['Clara Dumont', 'f', 37, 170, 58.0, 'reverse_diet', 'slipping', 20, 'Monday', 4, BERLIN, 3],
  ['Ivo Petrov', 'm', 39, 183, 97.5, 'fat_loss', 'steady', 26, 'Tuesday', 4, ATHENS, 0],
  ['Hanna Lind', 'f', 33, 172, 64.0, 'maintenance', 'paused', 26, 'Monday', 3, BERLIN, 24],
  ['Marta Albuquerque de Oliveira', 'f', 30, 165, 71.2, 'fat_loss', 'thriving', 14, 'Wednesday', 4, LONDON, 0],
  ['Lukas Steiner', 'm', 24, 187, 78.3, 'gaining', 'steady', 12, 'Friday', 4, BERLIN, 0],
  ['Δήμητρα Παπακωνσταντίνου', 'f', 52, 158, 68.7, 'health', 'steady', 26, 'Thursday', 2, ATHENS, 0],
  // Stopped with the end of his first program, and was given no other.
  ['Owen Price', 'm', 36, 175, 88.9, 'fat_loss', 'quiet', 13, 'Monday', 3, LONDON, 9],
  ['Sofia Lang', 'f', 27, 169, 60.5, 'gaining', 'thriving', 26, 'Saturday', 4, BERLIN, 0],
  ['Emre Aydin', 'm', 33, 179, 85.0, 'maintenance', 'steady', 21, 'Sunday', 3, BERLIN, 0],
  ['Grace Holloway-Fitzgerald', 'f', 48, 166, 82.3, 'fat_loss', 'slipping', 16, 'Tuesday', 3, NEW_YORK, 4],
  ['Ιωάννης-Αλέξανδρος Τριανταφυλλόπουλος', 'm', 57, 172, 90.4, 'health', 'steady', 26, 'Wednesday', 2, ATHENS, 0],
  ['Lea Moreau', 'f', 25, 174, 66.1, 'contest_prep', 'thriving', 15, 'Friday', 5, BERLIN, 0],
  ['Daniel Frost', 'm', 42, 180, 94.2, 'fat_loss', 'steady', 10, 'Monday', 3, NEW_YORK, 0],
  ['Katerina Doukas', 'f', 31, 163, 57.9, 'gaining', 'steady', 19, 'Thursday', 4, ATHENS, 0],
  ['Ben Okafor', 'm', 29, 190, 89.5, 'gaining', 'new', 1, 'Saturday', 4, LONDON, 0],
  ['Ingrid Sol', 'f', 44, 171, 77.0, 'fat_loss', 'quiet', 23, 'Sunday', 3, BERLIN, 15],
  ['Κωνσταντίνος Παπαδόπουλος', 'm', 22, 177, 68.8, 'gaining', 'slipping', 9, 'Tuesday', 4, NEW_YORK, 3],
  ['Ruth Adler', 'f', 61, 160, 70.5, 'health', 'thriving', 26, 'Wednesday', 2, BERLIN, 0],
  ['Petros Galanis', 'm', 35, 182, 86.6, 'reverse_diet', 'steady', 13, 'Friday', 4, ATHENS, 0],
  ['Nora Whelan', 'f', 28, 167, 73.9, 'fat_loss', 'thriving', 8, 'Monday', 4, LONDON, 0],
  ['Felix Brandner', 'm', 40, 176, 83.1, 'maintenance', 'steady', 26, 'Saturday', 3, BERLIN, 0],
  ['Amira Haddad', 'f', 32, 164, 65.8, 'health', 'new', 3, 'Tuesday', 3, BERLIN, 0],
  ['Stavros Manis', 'm', 47, 174, 101.7, 'fat_loss', 'steady', 11, 'Thursday', 3, ATHENS, 0],
  ['Julia Renner', 'f', 38, 173, 69.3, 'maintenance', 'thriving', 25, 'Sunday', 4, BERLIN, 0],
  ['Callum Reid', 'm', 30, 185, 80.2, 'gaining', 'steady', 7, 'Wednesday', 4, LONDON, 0],
  ['Elif Kaya', 'f', 26, 161, 59.6, 'fat_loss', 'slipping', 12, 'Friday', 3, BERLIN, 2],
  ['Viktor Nemec', 'm', 51, 179, 95.8, 'health', 'paused', 26, 'Monday', 2, BERLIN, 31],
  ['Ζωή Καρρά', 'f', 23, 168, 61.7, 'gaining', 'new', 2, 'Thursday', 4, ATHENS, 0],
  ['Oskar Lund', 'm', 34, 188, 93.0, 'fat_loss', 'steady', 6, 'Saturday', 4, BERLIN, 0],
  // Began today, so that there is nothing yet.
  ['Jana Ritter', 'f', 35, 167, 68.4, 'health', 'new', 0, 'Wednesday', 3, BERLIN, 1],
  ['Helena Frey', 'f', 36, 170, 72.5, 'fat_loss', 'lead', 0, 'Monday', 3, BERLIN, 0],
  ['Marcus Thorne', 'm', 43, 181, 98.4, 'fat_loss', 'lead', 0, 'Monday', 3, NEW_YORK, 0],
  ['Agnes Bauer', 'f', 55, 159, 75.1, 'health', 'archived', 26, 'Tuesday', 2, BERLIN, 70],
  ['Theo Lamari', 'm', 27, 178, 77.7, 'gaining', 'archived', 26, 'Friday', 4, ATHENS, 95],
]

const PROGRAM_ONLY = ['Felix Brandner', 'Katerina Doukas', 'Callum Reid', 'Elif Kaya']

export const PEOPLE: Person[] = ROWS.map(
  ([name, gender, age, heightCm, weightKg, aim, story, weeks, checkInDay, sessions, timezone, silentDays]) => ({
    name,
    gender: gender === 'm' ? 'male' : 'female',
    age,
    heightCm,
    weightKg,
    aim,
    story,
    weeks,
    checkInDay,
    sessions,
    timezone,
    silentDays,
    programOnly: PROGRAM_ONLY.includes(name),
  }),
)
