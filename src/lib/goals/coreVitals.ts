import { VITAL_DEFINITIONS, type VitalDefinition, type VitalKey } from '@/data/goals/vitals'
import { type CoreVitals, DEFAULT_CLIENT_SETTINGS } from '@/lib/settings/orgSettings'
import { formatBounds, formatRangeWithUnit, formatStepsRangeK } from './targetTexts'

/** A vital that is a daily target of a client. */
export interface Vital extends VitalDefinition {
  targetMin: number | null
  targetMax: number | null
}

/** While the organisation's settings are not known, no vital is one of its defaults. */
export const CORE_VITALS_FALLBACK: CoreVitals = {
  enabled: [],
  targets: Object.fromEntries(VITAL_DEFINITIONS.map((vital) => [vital.key, defaultRange(vital)])),
}

function defaultRange({ defaultMin, defaultMax }: VitalDefinition) {
  return { min: defaultMin, max: defaultMax }
}

/** A client's own vitals, stored as an object or as its JSON text; nothing when the client follows the organisation. */
export function parseCoreVitals(stored: unknown): Partial<CoreVitals> | null {
  if (typeof stored !== 'string') return (stored as Partial<CoreVitals> | null) ?? null
  try {
    return JSON.parse(stored)
  } catch {
    return null
  }
}

/** The daily vitals of a client: the organisation's, with what the client's own record says laid over them. */
export function effectiveCoreVitals(stored: unknown, defaults: CoreVitals): Required<CoreVitals> {
  const own = parseCoreVitals(stored)
  const enabled = Array.isArray(own?.enabled) ? own.enabled : defaults.enabled
  return { enabled: enabled ?? [], targets: { ...defaults.targets, ...own?.targets } }
}

/** The range of an enabled vital, or nothing; one without a range of its own has the built-in one. */
export function vitalRange({ enabled, targets }: Required<CoreVitals>, key: string) {
  return enabled.includes(key) ? (targets[key] ?? DEFAULT_CLIENT_SETTINGS.coreVitals.targets?.[key] ?? null) : null
}

/** The enabled vitals in their usual order, each with its range. */
export const enabledVitals = ({ enabled, targets }: Required<CoreVitals>): Vital[] =>
  VITAL_DEFINITIONS.filter(({ key }) => enabled.includes(key)).map((vital) => {
    const { min, max } = targets[vital.key] ?? defaultRange(vital)
    return { ...vital, targetMin: min, targetMax: max }
  })

/* Edits of a client's vitals. Each gives the whole record, so that the client no longer follows the organisation. */

export const withVitalRange = (vitals: Required<CoreVitals>, key: VitalKey, min: number, max: number): CoreVitals => ({
  ...vitals,
  targets: { ...vitals.targets, [key]: { min, max } },
})

/** It comes back with the built-in range. */
export function withVital(vitals: Required<CoreVitals>, key: VitalKey): CoreVitals {
  const vital = VITAL_DEFINITIONS.find((one) => one.key === key) as VitalDefinition
  return {
    enabled: [...vitals.enabled.filter((one) => one !== key), key],
    targets: { ...vitals.targets, [key]: defaultRange(vital) },
  }
}

export const withoutVital = (vitals: Required<CoreVitals>, key: VitalKey): CoreVitals => ({
  ...vitals,
  enabled: vitals.enabled.filter((one) => one !== key),
})

/** "8-12k steps", "2.5-3.5 L" */
export const formatVitalRange = ({ key, unit }: VitalDefinition, min: number | null, max: number | null): string =>
  key === 'sys-steps' ? `${formatStepsRangeK(min, max)} ${unit}` : formatRangeWithUnit(min, max, unit)

/** The range without its unit: "8-12k", "2.5-3.5". */
export const vitalRangeText = ({ key, targetMin, targetMax }: Vital): string =>
  key === 'sys-steps' ? formatStepsRangeK(targetMin, targetMax) : formatBounds(targetMin, targetMax)
