import { normalizeSearchText } from '@/lib/base/search'

/**
 * What a column of a coach's spreadsheet can be, by the words of its header, in English, Greek and Spanish. What lists of
 * people say of them also in a few more languages.
 */
const COLUMN_WORDS = {
  date: 'date, day, recorded date, ημερομηνία, ημ/νία, ημνία, ημέρα, fecha, día, timestamp, χρονική σήμανση, marca temporal, week of, datum',
  client:
    'client, client name, name, full name, athlete, member, πελάτης, πελατης, όνομα, ονομα, ονοματεπώνυμο, cliente, nombre, nom, nome',
  surname:
    'last name, surname, family name, επώνυμο, επωνυμο, επίθετο, επιθετο, apellido, apellidos, nom, nom de famille, nachname, cognome, apelido, sobrenome',
  email: 'email, e mail, mail, correo, ηλεκτρονική διεύθυνση',
  phone: 'phone, telephone, mobile, cell, τηλέφωνο, τηλεφωνο, κινητό, κινητο, teléfono, telefono, móvil, movil',
  gender: 'gender, sex, φύλο, φυλο, sexo, género, genero',
  birth:
    'date of birth, birth date, birthday, dob, d o b, born, γέννηση, γέννησης, γενέθλια, fecha de nacimiento, nacimiento, naissance, geburtsdatum, geburtstag, nascimento, nascita',
  height: 'height, ύψος, υψος, altura, estatura',
  notes:
    'notes, note, comments, comment, remarks, instructions, cues, σημειώσεις, σημειωσεις, σχόλια, σχολια, οδηγίες, notas, comentarios, observaciones',
  exercise:
    'exercise, exercises, excercise, excersise, exercize, movement, lift, άσκηση, ασκηση, ασκήσεις, ejercicio, ejercicios',
  sets: 'sets, set, σετ, σειρές, σειρες, series',
  reps: 'reps, rep, repetitions, rep range, επαναλήψεις, επαναληψεις, repeticiones, repes',
  load: 'load, weight, weight used, kg, kg used, lbs, βάρος, κιλά, φορτίο, carga, peso',
  rir: 'rir, rpe, effort, reps in reserve, προσπάθεια, esfuerzo',
  rest: 'rest, pause, rest time, διάλειμμα, διαλειμμα, descanso',
  workout: 'workout, session, training day, split, προπόνηση, προπονηση, entrenamiento, sesión, sesion',
  planDay: 'day, plan day, ημέρα, ημερα, día, dia',
  meal: 'meal, meals, γεύμα, γευμα, comida, ingesta',
  option: 'option, alternative, choice, επιλογή, επιλογη, opción, opcion',
  food: 'food, foods, ingredient, ingredients, item, τρόφιμο, τροφιμο, τροφή, τροφη, alimento, ingrediente',
  quantity:
    'quantity, amount, grams, gram, serving, portion, qty, ποσότητα, ποσοτητα, γραμμάρια, γραμμαρια, cantidad, gramos',
  calories: 'calories, kcal, energy, cals, θερμίδες, θερμιδες, calorías, calorias',
  protein: 'protein, proteins, πρωτεΐνη, πρωτεινη, πρωτεΐνες, proteína, proteina',
  carbs: 'carbs, carbohydrates, carbohydrate, υδατάνθρακες, υδατανθρακες, carbohidratos, hidratos',
  fats: 'fat, fats, λιπαρά, λιπαρα, λίπος, λιπος, grasa, grasas',
  supplement: 'supplement, supplements, συμπλήρωμα, συμπληρωμα, συμπληρώματα, suplemento, suplementos',
  dose: 'dose, dosage, δόση, δοση, δοσολογία, δοσολογια, dosis',
  timing: 'timing, time of day, when, time, πότε, ποτε, ώρα, ωρα, momento, cuándo, cuando',
  link: 'link, url, product, σύνδεσμος, enlace',
} as const

export type ColumnRole = keyof typeof COLUMN_WORDS

const normalize = (text: string) =>
  normalizeSearchText(text)
    .replace(/[([][^()[\]]*[)\]]/g, ' ')
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim()

const WORDS = Object.entries(COLUMN_WORDS).map(
  ([role, words]) => [role as ColumnRole, words.split(', ').map(normalize)] as const,
)

/** Whole words: a "weekday" is no day, and "Names" is a client as "name" is. */
const holds = (header: string, word: string) =>
  ` ${header} `.includes(` ${word} `) || ` ${header} `.includes(` ${word}s `)

const GIVEN_NAMES = 'first name, given name, name, όνομα, ονομα, nombre, prénom, vorname, nome'
  .split(', ')
  .map(normalize)

const PERSONS =
  'client, clients, customer, athlete, member, person, trainee, participant, patient, πελατης, πελατη, αθλητης, αθλητη, cliente, clientes, atleta, alumno'
const NAMES = 'name, names, fullname, ονομα, ονοματεπωνυμο, nombre, nombres, nom, nome'
const BESIDE_NAMES =
  'full, first, last, given, family, surname, and, of, the, s, your, what, is, please, το, σου, σας, του, της, επωνυμο, και, completo, y, apellido, apellidos, de, del, tu, su, et, prenom, complet'
const [personWords, nameWords, besideNames] = [PERSONS, NAMES, BESIDE_NAMES].map((words) => new Set(words.split(', ')))

/** "Client's full name" names a person; "Gym name", "Exercise name", "Client ID" and "Member since" don't. */
function namesPerson(header: string): boolean {
  const words = header.split(' ')
  return (
    words.some((word) => personWords!.has(word) || nameWords!.has(word)) &&
    words.every((word) => personWords!.has(word) || nameWords!.has(word) || besideNames!.has(word))
  )
}

/** A longer text is no heading, and would take long to compare. */
const LONGEST_HEADING = 200

/** By role, the column that names it best: by its exact words, else by a part of them; the first one from the left. */
export function columnsByRole(headers: string[]): Partial<Record<ColumnRole, number>> {
  const normalized = headers.map((header) => (header.length > LONGEST_HEADING ? '' : normalize(header)))
  const found: Partial<Record<ColumnRole, number>> = {}
  for (const [role, words] of WORDS) {
    const exact = normalized.findIndex((header) => words.includes(header))
    const isMeant = (header: string) =>
      role === 'client' ? namesPerson(header) : words.some((word) => holds(header, word))
    const at = exact >= 0 ? exact : normalized.findIndex(isMeant)
    if (at >= 0) found[role] = at
  }
  // "Date of birth" names a date, but not that of the row.
  if (found.birth !== undefined && found.date === found.birth) delete found.date
  // A surname counts only beside a given name: "Anna" alone may be somebody else.
  const given = normalized.findIndex((header) => GIVEN_NAMES.includes(header))
  if (found.surname !== undefined && given >= 0 && !GIVEN_NAMES.includes(normalized[found.surname]!))
    found.client = given
  else delete found.surname
  return found
}
