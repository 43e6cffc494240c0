import { type CoreVitals, DEFAULT_CLIENT_SETTINGS } from '@/lib/settings/orgSettings'

/** A client's own vitals as stored, object or JSON text; nothing when the client follows the organisation. */
/** Stored as an object, or as its JSON text. */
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
