import { newId } from '@/lib/base/ids'
import type { WeekdayName } from '@/lib/base/weekdays'
import type { CheckInFrequency } from '@/lib/forms/records'
import type { ProgramRun } from '@/lib/program/run'
import type { Client, ClientType, MessagingMode } from './records'

/** One row of the Add Clients dialog. */
export interface ClientDraft {
  /** Becomes the client's id, so that a request sent twice makes one client. */
  id: string
  fullName: string
  email: string
  phone: string
  notes: string
  clientType: ClientType
  messagingMode: MessagingMode
  expanded: boolean
  checkInFormId: string | null
  checkInDay: WeekdayName
  checkInFrequency: CheckInFrequency
  dailyLogTemplateId: string | null
  selectedProgramId: string | null
  /** How the program runs; absent until one is chosen. */
  programRun?: ProgramRun
  selectedNutritionPlanId: string | null
  selectedGroupIds: Set<string>
  /**
   * How its client was sent, the last time at the end: any of it may have been stored. `opening` is that of the dialog.
   * Empty in what a lost page has left.
   */
  tries?: (ReturnType<typeof recordOf> & { opening: string })[]
}

const textOrNull = (text: string) => text.trim() || null

/** What stands on the client's record. */
export const recordOf = (draft: ClientDraft) => ({
  full_name: draft.fullName.trim(),
  email: textOrNull(draft.email),
  phone: textOrNull(draft.phone),
  client_type: draft.clientType,
  messaging_mode: draft.messagingMode,
  notes: textOrNull(draft.notes),
  check_in_day: draft.checkInDay,
})

export const newClientDraft = (): ClientDraft => ({
  id: newId(),
  fullName: '',
  email: '',
  phone: '',
  notes: '',
  clientType: 'coaching',
  messagingMode: 'two_way',
  expanded: false,
  checkInFormId: null,
  checkInDay: 'Monday',
  checkInFrequency: 'weekly',
  dailyLogTemplateId: null,
  selectedProgramId: null,
  selectedNutritionPlanId: null,
  selectedGroupIds: new Set(),
})

/** Whether two texts differ in nothing but case and spaces. */
const isSameText = (one: string | null | undefined, other: string) =>
  other.trim() !== '' && plain(one ?? '') === plain(other)

const plain = (text: string) => text.trim().replace(/\s+/g, ' ').toLowerCase()

/** Whether it was sent, or may have been, before this opening of the dialog. */
const isLeftOver = ({ tries }: ClientDraft, opening: string) => tries !== undefined && tries.at(-1)?.opening !== opening

/** Whoever is archived since is no longer its client: they are restored, or made anew, as anybody else. */
const clientMadeFrom = (draft: ClientDraft, clients: Client[]) =>
  clients.find(({ id, status }) => id === draft.id && status !== 'archived')

/**
 * The client whom earlier tries have made from the draft, for the next one to go on with. What is typed over a name corrects
 * it only as long as the dialog stays open: after that another name is another client.
 */
function clientOfDraft(draft: ClientDraft, opening: string, clients: Client[]): Client | undefined {
  const { fullName, tries = [] } = draft
  const client = clientMadeFrom(draft, clients)
  if (!client || !isLeftOver(draft, opening) || isSameText(client.full_name, fullName)) return client
  const isRenamed = !tries.some(({ full_name }) => isSameText(full_name, client.full_name))
  return isRenamed && isSameText(tries.at(-1)?.full_name, fullName) ? client : undefined
}

/** Clients there are already besides the one of the draft: with the same name, and with the same email. */
export function doublesOf(draft: ClientDraft, opening: string, clients: Client[]) {
  const made = clientOfDraft(draft, opening, clients)
  const others = clients.filter((client) => client !== made)
  return {
    sameName: others.find((client) => isSameText(client.full_name, draft.fullName)),
    sameEmail: others.find((client) => isSameText(client.email, draft.email)),
  }
}

/** Whom an earlier try in the open dialog has made under another name: the next one changes them. */
export function clientChangedBy(draft: ClientDraft, opening: string, clients: Client[]) {
  const { fullName, tries } = draft
  const client = clientMadeFrom(draft, clients)
  const isTried = tries?.at(-1)?.opening === opening && fullName.trim() !== ''
  return isTried && !isSameText(client?.full_name, fullName) ? client : undefined
}

/** The draft as it is sent now. */
export function triedDraft(draft: ClientDraft, opening: string, clients: Client[]): ClientDraft {
  const isTaken = clients.some(({ id }) => id === draft.id)
  const isNew = (isTaken || isLeftOver(draft, opening)) && !clientOfDraft(draft, opening, clients)
  const { id, tries = [] } = isNew ? { id: newId() } : draft
  return { ...draft, id, tries: [...tries, { opening, ...recordOf(draft) }] }
}

/**
 * Of these fields those that an earlier try has sent otherwise. The others may have been changed on the client's own page
 * since. Without an earlier try, those that hold something.
 */
export function typedSince<Fields extends object>({ tries = [] }: ClientDraft, fields: Fields) {
  const earlier: Record<string, unknown>[] = tries.length > 1 ? tries.slice(0, -1) : [{}]
  const typed = Object.entries(fields).filter(([key, value]) => earlier.some((one) => (one[key] ?? null) !== value))
  return Object.fromEntries(typed) as Partial<Fields>
}
