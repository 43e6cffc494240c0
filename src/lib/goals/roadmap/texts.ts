/*
 * Turns targets and their changes into the short texts of the roadmap. targetChangeText is the
 * entry for a change: it sends cardio through cardioChangeTexts, which has to compare both sides,
 * and formats the other kinds one side at a time with targetValueText. A side without a target
 * reads "none", while a missing number within one reads as a dash.
 */
import { formatInt, formatShort } from '@/lib/base/formats'
import { formatMinMax, inThousands, setBounds } from '@/lib/goals/targetTexts'
import { formatPct } from '@/lib/nutrition/macroStatus'
import type {
  CardioTarget,
  NutritionTarget,
  TargetChange,
  TargetKind,
  TargetRange,
  TargetValues,
} from '@/lib/training-log/statistics'

/** Stands for a missing value. */
export const DASH = '–'

type Value = number | null | undefined

/**
 * Only null and undefined become the dash; 0 is a value and is formatted.
 */
export const formatIntOrDash = (value: Value) => (value == null ? DASH : formatInt(value))

/** "8.5k", "999" */
export function formatThousandsShort(value: Value): string {
  return value == null ? DASH : formatShort(value)
}

/** "8-10k", "8k", "none" */
export function stepsTargetText(min: Value, max: Value): string {
  // Missing bounds drop out and equal ones merge, so 8000 and 8000 give "8k". Thousands are
  // rounded to one decimal: 8450 becomes 8.5.
  const bounds = setBounds(min, max).map(inThousands)
  return bounds.length > 0 ? `${bounds.join('-')}k` : 'none'
}

/** "150-180'", "150'"; "3x" where only the sessions are counted. */
export function cardioTargetText(target: Partial<CardioTarget> | null | undefined): string {
  // Minutes win over sessions whenever they are set, even at 0; sessions of 0 count as none.
  if (target?.minutes_per_week != null) {
    return `${formatMinMax(target.minutes_per_week, target.minutes_max_per_week)}'`
  }
  return target?.sessions_per_week ? `${target.sessions_per_week}x` : 'none'
}

/** What a cardio target was and is. The sessions are told beside the minutes where they are all that changed. */
export function cardioChangeTexts(...change: (Partial<CardioTarget> | null | undefined)[]): string[] {
  const texts = change.map(cardioTargetText)
  // Texts that already differ tell the change by themselves. Equal ones, such as 90' and 90', get
  // their sessions added, or the change would read as no change.
  if (new Set(texts).size > 1) return texts
  return change.map((target, index) =>
    target?.sessions_per_week ? `${texts[index]} · ${target.sessions_per_week}x` : texts[index]!,
  )
}

/** "W3", "W1–W4"; nothing for a span that holds no week. */
export function targetWeekSpan(first: number, last: number): string {
  // Indexes count from 0 and labels from 1, so 0 to 3 is W1–W4. A start row has weeksTo -1 when a
  // change stands above week 0, and that span holds no week.
  if (last < first) return ''
  return first === last ? `W${first + 1}` : `W${first + 1}–W${last + 1}`
}

export const TARGET_KIND_LABELS: Record<TargetKind, string> = {
  nutrition: 'Calories target',
  steps: 'Steps target',
  water: 'Water target',
  sleep: 'Sleep target',
  cardio: 'Cardio target',
}

/**
 * The casts rest on the kind matching the value. Cardio doesn't come here, as targetChangeText
 * returns for it earlier.
 */
function targetValueText(kind: TargetKind, value: TargetValues[TargetKind] | null | undefined, tells: boolean) {
  if (!value) return 'none'
  if (kind === 'nutrition') {
    const { calories, tolerance_pct } = value as NutritionTarget
    return `${formatIntOrDash(calories)} kcal${tells && tolerance_pct ? ` ±${formatPct(tolerance_pct)}%` : ''}`
  }
  const bounds = setBounds((value as TargetRange).min, (value as TargetRange).max)
  if (kind === 'steps') return bounds.map(formatThousandsShort).join('-') || DASH
  return `${bounds.join('-')} ${kind === 'water' ? 'L' : 'hrs'}`
}

/** "Steps target 8.0k-10.0k → 9.0k-12.0k". The tolerance is told where it is what changed. */
export function targetChangeText({ kind, from, to }: TargetChange): string {
  if (kind === 'cardio') {
    const texts = cardioChangeTexts(from as CardioTarget | null, to as CardioTarget | null)
    // "none" stays bare, so a new target reads "none → 3x / week".
    return `${TARGET_KIND_LABELS.cardio} ${texts.map((text) => (text === 'none' ? text : `${text} / week`)).join(' → ')}`
  }
  // A missing target and a missing tolerance both read as null, so a first target without a
  // tolerance isn't taken for a change of it. From 5 to nothing, the ±5% shows on the left side
  // only.
  const tolerance = (value: unknown) => (value as NutritionTarget | null | undefined)?.tolerance_pct ?? null
  const tellsTolerance = kind === 'nutrition' && tolerance(from) !== tolerance(to)
  const text = (value: TargetValues[TargetKind] | null | undefined) => targetValueText(kind, value, tellsTolerance)
  return `${TARGET_KIND_LABELS[kind]} ${text(from)} → ${text(to)}`
}
