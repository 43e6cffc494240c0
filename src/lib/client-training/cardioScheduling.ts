/** Sunday first, as weekdays are numbered in run settings and rest days. */
export const WEEKDAY_NAMES_SUN = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'] as const

/** When a cardio workout is done: on one weekday, or so many times a week. It is part of the workout's content. */
export type CardioScheduling = { mode: 'day'; dayOfWeek: number } | { mode: 'frequency'; timesPerWeek: number }

export const DEFAULT_CARDIO_SCHEDULING: CardioScheduling = { mode: 'frequency', timesPerWeek: 3 }
/** Monday. */
export const FIRST_FIXED_DAY: CardioScheduling = { mode: 'day', dayOfWeek: 1 }
export const MOST_TIMES_A_WEEK = 14

const between = (least: number, value: number, most: number) => Math.min(most, Math.max(least, Math.trunc(value)))

/** The schedule of a stored workout, whose day column may know what its content doesn't. */
export function readCardioScheduling(workout: {
  content_json?: object | null
  day_of_week?: number | null
}): CardioScheduling {
  const { scheduling } = (workout.content_json ?? {}) as { scheduling?: Record<string, unknown> | null }
  const { mode, dayOfWeek, timesPerWeek } = scheduling ?? {}
  if (mode === 'day' && typeof dayOfWeek === 'number') return { mode, dayOfWeek: between(0, dayOfWeek, 6) }
  if (mode === 'frequency' && typeof timesPerWeek === 'number')
    return { mode, timesPerWeek: between(1, timesPerWeek, MOST_TIMES_A_WEEK) }
  if (typeof workout.day_of_week === 'number') return { mode: 'day', dayOfWeek: between(0, workout.day_of_week, 6) }
  return DEFAULT_CARDIO_SCHEDULING
}

/** The change to save on the workout, whose own day has to say the same. The server keeps the rest of the content. */
export const cardioSchedulingPatch = (scheduling: CardioScheduling) => ({
  content_json: { scheduling },
  day_of_week: scheduling.mode === 'day' ? scheduling.dayOfWeek : null,
})

/** "Wednesday", "2x per week" */
export const cardioSchedulingLabel = (scheduling: CardioScheduling) =>
  scheduling.mode === 'day' ? WEEKDAY_NAMES_SUN[scheduling.dayOfWeek] : `${scheduling.timesPerWeek}x per week`
