/**
 * Choices and explanations for two settings: how a week is cut, and how sets are counted per
 * muscle. The values are what gets chosen, the labels are only for reading, so a label can be
 * reworded freely while a changed value no longer matches a setting stored under the old one.
 */
export const WEEK_DISPLAYS = [
  { value: 'monday_sunday', label: 'Monday – Sunday' },
  { value: 'checkin_to_checkin', label: 'Check-in to Check-in' },
] as const

export const WEEK_DISPLAY_NOTE =
  'Programs are planned from Monday to Sunday, and their workouts keep these weekdays regardless of this setting. This affects: Daily Data, Check-ins grouping, and Progress views.'

/**
 * With as const the values stay literal types instead of widening to string.
 */
export const COUNTING_MODES = [
  { value: 'direct_only', label: 'Direct Only (primary muscle)' },
  { value: 'direct_and_fractional', label: 'Direct + Fractional (primary + secondary)' },
] as const

export const COUNTING_NOTE =
  'Direct counts full sets for the primary muscle. Fractional adds partial credit for secondary muscles. Some exercises come with fixed shares, which count in both modes.'

/**
 * Shares of one full set, as numbers and not strings: 1 credits a secondary muscle like the
 * primary one.
 */
export const FRACTIONAL_VALUES = [
  { value: 0.25, label: '0.25 (conservative)' },
  { value: 0.5, label: '0.5 (standard)' },
  { value: 0.75, label: '0.75 (generous)' },
  { value: 1, label: '1.0 (full credit)' },
]
