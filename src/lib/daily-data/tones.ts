const TONES = {
  success: 'bg-success/11 text-success',
  warning: 'bg-warning/11 text-warning',
  danger: 'bg-destructive/11 text-destructive',
  info: 'bg-info/11 text-info',
}

const TONE_WORDS: Record<string, keyof typeof TONES> = {
  green: 'success',
  success: 'success',
  good: 'success',
  amber: 'warning',
  yellow: 'warning',
  warning: 'warning',
  warn: 'warning',
  orange: 'warning',
  red: 'danger',
  danger: 'danger',
  bad: 'danger',
  blue: 'info',
  info: 'info',
}

/** The colours of an answer, by the word that is stored with it. */
export function toneBadgeClass(tone: string | null | undefined): string {
  const known = TONE_WORDS[tone ?? '']
  return known ? TONES[known] : 'bg-muted text-foreground/80'
}

export interface ScaleRanges {
  range_good_min?: number | null
  range_good_max?: number | null
  range_bad_min?: number | null
  range_bad_max?: number | null
}

/** For answers from 1 to 5. */
export const DEFAULT_SCALE_RANGES: ScaleRanges = {
  range_good_min: 4,
  range_good_max: 5,
  range_bad_min: 1,
  range_bad_max: 2,
}

export type ScaleTone = 'good' | 'moderate' | 'bad'

/** Whether a rating is a good one; null when nobody has said which are. */
export function scaleTone(value: number, ranges: ScaleRanges | null | undefined): ScaleTone | null {
  const range = (min?: number | null, max?: number | null) => (min == null || max == null ? null : { min, max })
  const good = range(ranges?.range_good_min, ranges?.range_good_max)
  const bad = range(ranges?.range_bad_min, ranges?.range_bad_max)
  if (!good && !bad) return null
  if (good && value >= good.min && value <= good.max) return 'good'
  return bad && value >= bad.min && value <= bad.max ? 'bad' : 'moderate'
}

export const scaleToneClass = (tone: ScaleTone | null): string =>
  tone ? { good: TONES.success, moderate: TONES.warning, bad: TONES.danger }[tone] : ''

/** The colours of a share that should be near 100 %. */
export function adherenceClass(percent: number): string {
  if (percent >= 90) return TONES.success
  return percent >= 70 ? TONES.warning : TONES.danger
}

/** Sessions are neither good nor bad. */
export const SESSION_CHIP_CLASS = 'border border-border bg-muted/60 text-foreground/85'
