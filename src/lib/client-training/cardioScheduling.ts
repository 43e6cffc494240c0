/** Sunday first, as weekdays are numbered in run settings and rest days. */
export const WEEKDAY_NAMES_SUN = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'] as const

/** When a cardio workout is done: on one weekday, or so many times a week. It is part of the workout's content. */
export type CardioScheduling = { mode: 'day'; dayOfWeek: number } | { mode: 'frequency'; timesPerWeek: number }

export const DEFAULT_CARDIO_SCHEDULING: CardioScheduling = { mode: 'frequency', timesPerWeek: 3 }

/** The change to save on the workout, whose own day has to say the same. */
export const cardioSchedulingPatch = (scheduling: CardioScheduling, content: object | null | undefined) => ({
  content_json: { ...content, scheduling },
  day_of_week: scheduling.mode === 'day' ? scheduling.dayOfWeek : null,
})

/** "Wednesday", "2x per week" */
export const cardioSchedulingLabel = (scheduling: CardioScheduling) =>
  scheduling.mode === 'day' ? WEEKDAY_NAMES_SUN[scheduling.dayOfWeek] : `${scheduling.timesPerWeek}x per week`
