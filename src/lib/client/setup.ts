import { canonicalWeekday } from '@/lib/base/weekdays'
import type { FormAssignment } from '@/lib/forms/records'
import { parseCoreVitals } from '@/lib/goals/coreVitals'
import type { GoalsWizardState } from '@/lib/goals/wizard'
import { checkInFrequencyLabel } from './checkIn/frequencies'
import type { Client } from './records'
import { CLIENT_SETTINGS_FIELDS, parseJsonField } from './settings'

/** What makes a new client ready to coach, in the order of its steps. */
export const SETUP_STEPS = [
  {
    key: 'info',
    title: 'Client Info',
    optional: false,
    description: 'Contact and body details. Height, age and gender are used for targets and charts.',
  },
  {
    key: 'checkin',
    title: 'Check-in',
    optional: false,
    description: 'Which day, how often and with which form. Or no check-in for this client.',
  },
  {
    key: 'daily',
    title: 'Daily Log',
    optional: false,
    description: 'What the client fills in every day. Pick a template, or shape the list here.',
  },
  {
    key: 'groups',
    title: 'Groups and material',
    optional: true,
    description: 'Optional. Groups, group chats and files from your library.',
  },
  {
    key: 'goals',
    title: 'Goals & Setup',
    optional: false,
    description:
      'Seven short parts in order, starting with the phase. Set what you need and skip the rest; all of it can be changed later from the Dashboard.',
  },
  {
    key: 'settings',
    title: 'Client Settings',
    optional: true,
    description: 'Optional. Only if this client needs something different from your defaults.',
  },
] as const

export type SetupStepKey = (typeof SETUP_STEPS)[number]['key']

/** How far the coach has come with a client, stored on the client's record. */
export interface ClientSetupState {
  /** The steps that the coach has moved on from. */
  visited?: Partial<Record<SetupStepKey, 1>>
  /** When the setup was finished; never cleared. */
  completed_at?: string
  /** The place in the goals wizard, kept for it. */
  goals?: GoalsWizardState
}

export const setupStateOf = (client: Pick<Client, 'setup_json'> | undefined): ClientSetupState =>
  parseJsonField<ClientSetupState>(client?.setup_json) ?? {}

/** The whole record with a change laid over it; marks are only ever added. */
export const withSetupChange = (stored: ClientSetupState, change: ClientSetupState): ClientSetupState => ({
  ...stored,
  ...change,
  ...((stored.visited || change.visited) && { visited: { ...stored.visited, ...change.visited } }),
})

/** Where one area of the setup stands, with a word about it. */
export interface SetupSectionStatus {
  /** "unknown" until the records behind it have been read. */
  state: 'done' | 'todo' | 'optional' | 'unknown'
  value: string
}

type CheckIn = Pick<FormAssignment, 'check_in_day' | 'check_in_frequency'>

export function checkInStatus(mode: Client['check_in_mode'], assignment: CheckIn | null): SetupSectionStatus {
  if (mode === 'none') return { state: 'done', value: 'None for this client' }
  if (!assignment) return { state: 'todo', value: 'not set' }
  const day = canonicalWeekday(assignment.check_in_day)
  if (!day) return { state: 'todo', value: 'no day' }
  return { state: 'done', value: `${checkInFrequencyLabel(assignment.check_in_frequency)}, ${day.slice(0, 3)}` }
}

export function infoStatus(client: Partial<Client>): SetupSectionStatus {
  const missing = [!client.height_cm && 'height', !client.date_of_birth && 'age', !client.gender && 'gender'].filter(
    Boolean,
  )
  return missing.length > 0 ? { state: 'todo', value: `missing ${missing.join(', ')}` } : { state: 'done', value: '' }
}

export const groupsStatus = (count: number): SetupSectionStatus =>
  count > 0 ? { state: 'done', value: String(count) } : { state: 'optional', value: 'none' }

export function settingsStatus(client: Partial<Client>): SetupSectionStatus {
  const isCustom = CLIENT_SETTINGS_FIELDS.some((field) => client[field] != null && client[field] !== '')
  return isCustom ? { state: 'done', value: 'custom' } : { state: 'optional', value: 'defaults' }
}

/** Targets on the client's record; phases, the nutrition goal and other goals have records of their own. */
export function hasTargets(client: Partial<Client>): boolean {
  const { targets } = parseCoreVitals(client.core_vitals_json) ?? {}
  const hasCardio = client.cardio_target_minutes_per_week || client.cardio_target_sessions_per_week
  return Boolean(hasCardio) || Object.keys(targets ?? {}).length > 0
}

/** How many steps are done, and the first that isn't; the first of all when none is missing. */
export function setupProgress(done: Record<SetupStepKey, boolean>) {
  const firstMissing = SETUP_STEPS.findIndex(({ key }) => !done[key])
  return {
    doneCount: SETUP_STEPS.filter(({ key }) => done[key]).length,
    firstMissing: Math.max(firstMissing, 0),
  }
}

/** What the coach is told on finishing; the last step is being left as it is. */
export function finishedText(done: Record<SetupStepKey, boolean>, current: SetupStepKey): string {
  const open = SETUP_STEPS.filter(({ key, optional }) => !optional && !done[key] && key !== current)
  if (open.length === 0) return 'Everything is set.'
  return `Still open: ${open.map(({ title }) => title).join(', ')}. They show with an empty circle in Client Setup.`
}
