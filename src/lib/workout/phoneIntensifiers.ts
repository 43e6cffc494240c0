import {
  INTENSIFIER_PARAMETERS,
  type IntensifierOption,
  type IntensifierParameter,
  type IntensifierSettings,
  offeredIntensifiers,
} from './intensifiers'

/* The techniques as the phone's exercise sheet offers them: one below the other, so with room for longer labels. */

const LONGER_LABELS: Record<string, string> = {
  activationReps: 'Activation reps',
  miniSetReps: 'Mini-set reps',
  maxMiniSets: 'Max mini-sets',
  repsPerCluster: 'Reps per cluster',
}

const onPhone = ({ key, label, field }: IntensifierParameter): IntensifierParameter => {
  const own = { key, label: LONGER_LABELS[key] ?? label }
  if (field.kind === 'choice') return { ...own, field: { ...field, shown: field.options[0]!.value } }
  return { ...own, field: key === 'variationSequence' ? { ...field, placeholder: 'Wide, close, neutral' } : field }
}

export const INTENSIFIER_PARAMETER_FIELDS: Readonly<Record<string, readonly IntensifierParameter[]>> =
  Object.fromEntries(Object.entries(INTENSIFIER_PARAMETERS).map(([kind, fields]) => [kind, fields.map(onPhone)]))

/** "None", the kinds on offer, and what the row has, also when that is offered no longer. */
export function mobileIntensifierChoices(
  settings: IntensifierSettings | null | undefined,
  currentType: string | undefined,
): IntensifierOption[] {
  const offered = offeredIntensifiers(settings)
  if (!currentType || offered.some(({ value }) => value === currentType)) return offered
  return [...offered, { value: currentType, label: currentType.replace(/[-_]/g, ' ') }]
}
