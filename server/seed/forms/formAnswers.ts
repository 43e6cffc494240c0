/*
 * Makes up the answers and media files for filled-in forms. The generator is passed in and moves
 * on with each draw, so the order of the properties decides which value a question gets. In-depth
 * answers extend the weekly ones and add media by how far back the check-in lies. The media is
 * saved beforehand by mediaOf and handed over as links, so building the answers stores nothing.
 */
import { readFileSync } from 'node:fs'
import type { FormCategory } from '@/lib/forms/records'
import type { SeededPerson } from '../clients'
import { type Colour, makePdf, makePicture, makeSound } from '../madeFiles'
import type { Practice } from '../practice'
import { makePhoto } from '../progressPhotos'
import type { Random } from '../random'
import { CHALLENGES, HIGHLIGHTS, type Mood, TROUBLES } from '../words'

const MIDDLE = { good: 8, fair: 6.4, hard: 4.2 }

/**
 * The keys are the field ids of the weekly form. IN_DEPTH contains the same questions, which is
 * why inDepthAnswers can spread this result into its own.
 */
export function weeklyAnswers(random: Random, mood: Mood, weight: number) {
  const middle = MIDDLE[mood]
  // The plan score of a hard week centres on 4.7 and lands between 3 and 6.
  const score = (around = middle) => Math.min(10, Math.max(1, Math.round(around + random.between(-1.3, 1.3))))
  // In a fair or hard week, about one time in eight, the challenge comes from the first group in
  // TROUBLES and not from the mood's own list. A good week skips the draw.
  const isSore = mood !== 'good' && random.chance(0.12)
  return {
    field_weight: weight,
    field_energy: score(),
    field_sleep: score(),
    field_plan: score(middle + 0.5),
    field_stress: score(11 - middle),
    field_highlights: random.pick(HIGHLIGHTS[mood]),
    field_challenge: isSore ? random.pick(TROUBLES[0]!) : random.pick(CHALLENGES[mood]),
  }
}

/** The files that one client sends along. They are made once: the same clip and note serve for several weeks. */
export function mediaOf(practice: Practice, person: SeededPerson) {
  // Returns the public link, because that is what the answers hold. Calling mediaOf again for a
  // client saves the files again.
  const save = (name: string, type: string, bytes: Uint8Array) => {
    const file = practice.files.save(
      practice.store,
      { name, type, bytes },
      { org_id: practice.orgId, folder: 'progress' },
    )
    return practice.files.publicUrl(file)
  }
  // Three pictures in the order front, side, back. Two stages make six saved files per client.
  const poses = (stage: number) =>
    (['front', 'side', 'back'] as const).map((pose) => ({
      url: save(`${pose}.png`, 'image/png', makePhoto(person, pose, stage)),
    }))
  const green: Colour = [120, 160, 84]
  // The clip is read from a path relative to this module, so the two have to move together.
  return {
    before: poses(3),
    after: poses(1),
    meal: save('bowl.png', 'image/png', makePicture(320, 240, green, [240, 206, 132])),
    squat: save('squat.mp4', 'video/mp4', readFileSync(new URL('../exercises/clips/squat-side.mp4', import.meta.url))),
    voice: save('voice note.wav', 'audio/wav', makeSound(5)),
    lab: save(
      'Blood test.pdf',
      'application/pdf',
      makePdf('Blood test', ['Ferritin 62 ng/ml', 'Vitamin D 34 ng/ml', 'Fasting glucose 86 mg/dl']),
    ),
  }
}

/** `weeksAgo` counts the check-ins back from the last one: photos come every second week, the rest now and then. */
export function inDepthAnswers(
  random: Random,
  mood: Mood,
  weight: number,
  media: ReturnType<typeof mediaOf>,
  weeksAgo: number,
) {
  // One flag sets both field_changed and its details, because IN_DEPTH shows and requires the
  // details when the answer is yes.
  const hasSkipped = mood !== 'good'
  // Zero is a multiple of every interval, so the latest check-in carries the after photos, meal,
  // squat, voice note and lab file. Six weeks back has the before photos, meal and squat; five
  // weeks back has none of these.
  return {
    ...weeklyAnswers(random, mood, weight),
    field_waist: Math.round(weight + 12 - weeksAgo / 4),
    field_technique: Math.round(MIDDLE[mood]),
    field_changed: hasSkipped ? 'yes' : 'no',
    ...(hasSkipped && { field_changed_details: 'Skipped the second leg day: a late meeting, then no energy left.' }),
    field_cardio: String(random.whole(4, 12) * 10),
    field_obstacles: mood === 'good' ? ['nothing'] : ['eating-out', 'time'],
    field_steps: random.whole(60, 110) * 100,
    field_bedtime: random.pick(['22:30', '23:00', '23:30']),
    ...(weeksAgo % 2 === 0 && { field_photos: weeksAgo > 3 ? media.before : media.after }),
    ...(weeksAgo % 3 === 0 && { field_meal: media.meal, field_squat: [{ url: media.squat }] }),
    ...(weeksAgo % 4 === 0 && {
      field_voice: {
        url: media.voice,
        transcript: 'Hi! All good here. The last set on Thursday was hard,\nbut I kept my knees where you wanted them.',
      },
    }),
    ...(weeksAgo === 0 && { field_file: [{ url: media.lab }] }),
  }
}

/** What the client's app filled in from the daily log. */
export const inDepthSources = (logsSteps: boolean) => ({
  prefilled: ['field_weight'],
  ...(logsSteps && { sources: { field_steps: 'daily_log' } }),
})

/** Which answers stand in for the questions of a form that nobody has answered week after week. */
export const SINGLE_ANSWERS: Partial<Record<FormCategory, Record<string, unknown>>> = {
  intake: {
    field_why: 'My knees tell me that it is time, and my daughter wants to hike with me in the summer.',
    field_goal: 'option-3',
    field_injuries: 'A sprained ankle two years ago. It is fine now.',
  },
  feedback: { field_recommend: 9, field_miss: 'A short video for the stretches would help me.' },
}
