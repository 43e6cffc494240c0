/** The areas of coaching, each with a colour of its own. */
export type Tone =
  'training' | 'nutrition' | 'steps' | 'sleep' | 'wellness' | 'weight' | 'cardio' | 'water' | 'checkin' | 'photos'

/** A choice that is made, or a filter that is on. */
export const CHOSEN_CLASS = 'border-primary/40 bg-primary/8 text-primary-strong dark:text-foreground'

/**
 * The class names are written out in full because Tailwind finds them by scanning the source: one
 * joined together from a tone at run time would get no CSS. The Record type makes a forgotten tone
 * a compile error.
 */
export const TONE_TEXT_CLASSES: Record<Tone, string> = {
  training: 'text-tone-training',
  nutrition: 'text-tone-nutrition',
  steps: 'text-tone-steps',
  sleep: 'text-tone-sleep',
  wellness: 'text-tone-wellness',
  weight: 'text-tone-weight',
  cardio: 'text-tone-cardio',
  water: 'text-tone-water',
  checkin: 'text-tone-checkin',
  photos: 'text-tone-photos',
}

/**
 * These differ from TONE_SOFT_BG_CLASSES only in the ending: sleep is "bg-tone-sleep" here and
 * "bg-tone-sleep-bg" there.
 */
export const TONE_BG_CLASSES: Record<Tone, string> = {
  training: 'bg-tone-training',
  nutrition: 'bg-tone-nutrition',
  steps: 'bg-tone-steps',
  sleep: 'bg-tone-sleep',
  wellness: 'bg-tone-wellness',
  weight: 'bg-tone-weight',
  cardio: 'bg-tone-cardio',
  water: 'bg-tone-water',
  checkin: 'bg-tone-checkin',
  photos: 'bg-tone-photos',
}

export const TONE_SOFT_BG_CLASSES: Record<Tone, string> = {
  training: 'bg-tone-training-bg',
  nutrition: 'bg-tone-nutrition-bg',
  steps: 'bg-tone-steps-bg',
  sleep: 'bg-tone-sleep-bg',
  wellness: 'bg-tone-wellness-bg',
  weight: 'bg-tone-weight-bg',
  cardio: 'bg-tone-cardio-bg',
  water: 'bg-tone-water-bg',
  checkin: 'bg-tone-checkin-bg',
  photos: 'bg-tone-photos-bg',
}

/**
 * `satisfies` checks that each value is a Tone, while the keys stay literal, so toneForTab accepts
 * just these tabs. Most tabs borrow a tone of another name: roadmap gives sleep.
 */
const TAB_TONES = {
  overview: 'wellness',
  cockpit: 'checkin',
  calendar: 'steps',
  training: 'training',
  nutrition: 'nutrition',
  supplements: 'water',
  roadmap: 'sleep',
  progress: 'weight',
  brief: 'photos',
} as const satisfies Record<string, Tone>

/** The colour of a tab of the client page. */
export const toneForTab = (tab: keyof typeof TAB_TONES): Tone => TAB_TONES[tab]
