/** Muscles, by their slugs, as the two pictures of training volume gather them. */

export const RADAR_AXES = {
  Chest: ['chest', 'chest-upper', 'chest-mid', 'chest-lower'],
  Delts: ['front-delts', 'side-delts', 'rear-delts', 'delts', 'shoulders'],
  Triceps: ['triceps'],
  Biceps: ['biceps'],
  Back: ['lats', 'upper-back', 'traps', 'back'],
  Core: ['abs', 'obliques', 'core'],
  Glutes: ['glutes', 'abductors'],
  Hamstrings: ['hamstrings'],
  Quads: ['quads'],
  Calves: ['calves'],
} as const

/**
 * Finer than the radar and not a subdivision of it: rear-delts has its own group here but counts
 * towards Delts there, and abductors counts towards Glutes there. Each slug stands in one group
 * only; a second place would make a sum over the groups count it twice.
 */
export const BODY_MAP_GROUPS = {
  Chest: ['chest', 'chest-upper', 'chest-lower', 'chest-mid'],
  Shoulders: ['shoulders', 'side-delts', 'delts'],
  'Front Delts': ['front-delts'],
  Biceps: ['biceps', 'brachialis'],
  Forearms: ['forearms'],
  Abs: ['abs', 'core', 'transverse-abdominis'],
  Obliques: ['obliques', 'serratus'],
  Hips: ['hip-flexors', 'hips'],
  Adductors: ['adductors'],
  Abductors: ['abductors'],
  Quads: ['quads', 'quadriceps'],
  Calves: ['calves', 'tibialis', 'tibialis-anterior'],
  Traps: ['traps', 'traps-mid', 'traps-lower', 'neck'],
  'Upper Back': ['back', 'upper-back', 'mid-back', 'rhomboids'],
  Lats: ['lats'],
  'Lower Back': ['lower-back', 'erectors'],
  'Rear Delts': ['rear-delts'],
  Triceps: ['triceps'],
  Glutes: ['glutes'],
  Hamstrings: ['hamstrings'],
  'Full Body': ['full-body'],
} as const

/**
 * The drawings and labels of the body figures use this type, so a renamed key must be renamed
 * there before the code compiles.
 */
export type BodyMapGroup = keyof typeof BODY_MAP_GROUPS
