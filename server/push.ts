import { generateRequestDetails, generateVAPIDKeys, type RequestDetails } from 'web-push'
import { clientLocalNow } from '@/lib/base/clientDates'
import type { DayRange, IsoDay } from '@/lib/base/dates'
import type { PushKind, PushRegistration, WebPushSettings } from '@/lib/core/push/records'
import { permissionsOf, seesClient } from './access'
import { type ClientRow, clients, type Membership, memberships } from './accounts'
import { sendOutside } from './edge/outside'
import { asyncJob } from './jobs'
import { contactUrl } from './settings'
import { collection, type Row, type Store } from './store'
import { isSuspended } from './workspaces'

export interface Device extends Row, PushRegistration {
  user_id: string
  /** The session in which it was registered last: it goes with that. */
  session_id?: string
}

interface Settings extends Row {
  kinds?: Partial<WebPushSettings['kinds']>
  missed_workout?: Partial<WebPushSettings['missed_workout']>
}

export interface Notice {
  title: string
  body: string
  /** The page that it opens: a path of this site. */
  url: string
  /** A newer notice with the same tag takes the place of this one. */
  tag?: string
}

/** A clock time of some place: a notice waits until it is that late there. */
export interface LocalMoment {
  zone: string
  date: IsoDay
  time: string
}

/** What a client did, for those who may see them. */
export interface ClientNotice extends Notice {
  client_id: string
  /** The days that it sums up. When it has waited, its words are read off them anew. */
  days?: DayRange
}

/** About what has no client, such as a lead: for those who may see all. */
export interface PracticeNotice extends Notice {
  org_id: string
}

interface QueuedNotice extends Row, Notice {
  user_id: string
  client_id?: string
  org_id?: string
  days?: DayRange
  /** Missing in the digest, and in what an earlier version has left waiting. */
  kind?: PushKind
  not_before?: LocalMoment
  /** Those whose push service asked to try again, when, and when it was first tried. The others have it. */
  again?: { at: string; since: string; devices: string[] }
}

interface KeyPair extends Row {
  public_key: string
  private_key: string
}

export const devices = collection<Device>('push_devices', { key: 'endpoint', parent: 'user_id', label: 'Device' })
/** One a person, under the person's id. */
export const pushSettings = collection<Settings>('push_settings', {})
const queue = collection<QueuedNotice>('push_queue', { parent: 'user_id' })
const keyPairs = collection<KeyPair>('push_keys', {})

/** What a notice tells stands in the application; a day later it would only surprise. */
const WORTH_READING_S = 24 * 3600
const SHORTEST_WAIT_MS = 10_000

const DEFAULTS: Omit<WebPushSettings, 'vapid_public_key'> = {
  kinds: {
    message: true,
    reaction: true,
    checkin: true,
    missed_workout: true,
    day_off_target: true,
    week_off_target: true,
    record: true,
  },
  missed_workout: { timing: 'day_end', hour: 8, timezone: 'Europe/Athens' },
}

/** With which this server signs what it sends. Made when first needed; it lives in the data folder's database. */
function keyPair(store: Store): KeyPair {
  const stored = store.get(keyPairs, 'server')
  if (stored) return stored
  const { publicKey, privateKey } = generateVAPIDKeys()
  return store.insert(keyPairs, { id: 'server', public_key: publicKey, private_key: privateKey })
}

export function settingsOf(store: Store, userId: string): WebPushSettings {
  const own = store.get(pushSettings, userId)
  return {
    kinds: { ...DEFAULTS.kinds, ...own?.kinds },
    missed_workout: { ...DEFAULTS.missed_workout, ...own?.missed_workout },
    vapid_public_key: keyPair(store).public_key,
  }
}

const hasDevice = (store: Store, userId: string) => store.count(devices, { user_id: userId }) > 0

/** Whether a person would hear of this kind at all. */
const receivesPush = (store: Store, userId: string, kind: PushKind) =>
  hasDevice(store, userId) && settingsOf(store, userId).kinds[kind]

/** Whether somebody of the team may hear of a client, or of what has none, by whatever way. */
export const mayHearOf = (store: Store, member: Membership, client: ClientRow | null, kind?: PushKind) =>
  client?.status !== 'archived' &&
  // Whoever sees only some clients sees none of those that are no client.
  seesClient(member, client ?? { id: '' }) &&
  (kind !== 'checkin' || permissionsOf(member).can_view_check_ins) &&
  !isSuspended(store, member.org_id)

/** Whether they are told on their devices: asked when it happens, and again when it is sent. */
export const hearsOf = (store: Store, member: Membership, client: ClientRow | null, kind?: PushKind) =>
  mayHearOf(store, member, client, kind) && (!kind || receivesPush(store, member.user_id, kind))

/** Tells a person on all their devices, unless they switched this kind off. Part of the transaction that causes it. */
export function notify(
  store: Store,
  userId: string,
  kind: PushKind,
  notice: ClientNotice | PracticeNotice,
  not_before?: LocalMoment,
) {
  if (!receivesPush(store, userId, kind)) return
  const orgId = 'client_id' in notice ? store.must(clients, notice.client_id).org_id : notice.org_id
  const url = urlIn(store, userId, orgId, notice.url)
  store.insert(queue, { ...notice, url, user_id: userId, kind, not_before })
}

/** The same for what the person has asked for by another switch. */
export function tell(store: Store, userId: string, orgId: string, notice: Notice) {
  const url = urlIn(store, userId, orgId, notice.url)
  if (hasDevice(store, userId)) store.insert(queue, { ...notice, url, user_id: userId })
}

/** Whoever works in several practices may have another one on the screen than the notice is about. */
export function urlIn(store: Store, user_id: string, orgId: string, url: string) {
  if (store.count(memberships, { user_id }) < 2) return url
  return `${url}${url.includes('?') ? '&' : '?'}working_in=${encodeURIComponent(orgId)}`
}

type Rereading = (store: Store, client: ClientRow, days: DayRange) => string | undefined
const rereadings = new Map<PushKind, Rereading>()

/** For a kind that may wait for the morning: by then it says something else, or there is nothing to tell any more. */
export const readAnew = (kind: PushKind, reread: Rereading) => rereadings.set(kind, reread)

/** Whether it is that late there. A clock time that a change of summer time leaves out has come once it is passed. */
export function hasCome({ zone, date, time }: LocalMoment, now: Date): boolean {
  const local = clientLocalNow(zone, now)
  return local.date > date || (local.date === date && local.time >= time)
}

export const deliverNotices = asyncJob({
  name: 'Push notices',
  everySeconds: 2,
  sideBySide: true,
  due: ({ store, now }) =>
    store.list(queue).filter(({ not_before, again }) => {
      if (again) return again.at <= now.toISOString()
      return !not_before || hasCome(not_before, now)
    }),
  each: async ({ store, now }, notice) => {
    // Out of the queue before the first wait: what takes long must not be sent a second time by the next round.
    store.remove(queue, notice.id)
    const body = wordsNow(store, notice)
    if (!body) return
    const outcomes = await send(store, notice.user_id, { ...notice, body }, notice.again?.devices)
    const missed = outcomes.filter(({ waitMs }) => waitMs !== undefined)
    if (missed.length === 0) return
    const since = notice.again?.since ?? now.toISOString()
    const triedMs = now.getTime() - Date.parse(since)
    // Later each time: a service that is down for an hour is asked a dozen times and not a thousand.
    const waitMs = Math.max(SHORTEST_WAIT_MS, triedMs / 2, ...missed.map((one) => one.waitMs!))
    if (triedMs + waitMs > WORTH_READING_S * 1000) return
    const at = new Date(now.getTime() + waitMs).toISOString()
    store.insert(queue, { ...notice, again: { at, since, devices: missed.map(({ device }) => device.id) } })
  },
})

/**
 * What a notice says when it is sent: it may have waited for the morning. Whoever has left the team by then, lost the
 * client or switched this kind off hears nothing of it.
 */
function wordsNow(store: Store, { user_id, client_id, org_id, kind, body, days, not_before }: QueuedNotice) {
  if (!client_id && !org_id) return body
  const client = client_id ? store.get(clients, client_id) : null
  const member = client !== undefined && store.first(memberships, { org_id: client?.org_id ?? org_id!, user_id })
  if (!member || !hearsOf(store, member, client, kind)) return undefined
  const reread = client && kind && not_before && days && rereadings.get(kind)
  return reread ? reread(store, client, days) : body
}

interface Outcome {
  device: Device
  isTaken: boolean
  /** Given when it is worth trying again, after so long. */
  waitMs?: number
}

/** Sends at once, to all of a person's devices or to some. */
export function send(store: Store, userId: string, notice: Notice, only?: string[]): Promise<Outcome[]> {
  const { title, body, url, tag } = notice
  const payload = JSON.stringify({ title, body: body.slice(0, 300), url, tag })
  const asked = store.list(devices, { user_id: userId }).filter(({ id }) => !only || only.includes(id))
  return Promise.all(asked.map((device) => sendTo(store, device, payload)))
}

/** Apple's push service refuses it: a name that can't exist. */
const NOBODY = 'mailto:push@localhost.invalid'

async function sendTo(store: Store, device: Device, payload: string): Promise<Outcome> {
  const failed = (why: string, waitMs?: number): Outcome => {
    console.error(`A notification for the device "${device.label}" could not be sent: ${why}`)
    return { device, isTaken: false, waitMs }
  }
  let request: RequestDetails
  try {
    const { public_key: publicKey, private_key: privateKey } = keyPair(store)
    const vapidDetails = { subject: contactUrl() ?? NOBODY, publicKey, privateKey }
    request = generateRequestDetails(device, payload, { TTL: WORTH_READING_S, vapidDetails })
  } catch (error) {
    // Keys that no browser made.
    return failed((error as Error).message)
  }
  try {
    const { status, said, retryAfterMs = 0 } = await sendOutside(device.endpoint, request)
    if (status >= 200 && status < 300) return { device, isTaken: true }
    if (status === 404 || status === 410) {
      // The browser has given up this subscription.
      store.remove(devices, device.id)
      return { device, isTaken: false }
    }
    return failed(`status ${status} ${said}`, status === 429 || status >= 500 ? retryAfterMs : undefined)
  } catch (error) {
    return failed((error as Error).message, 0)
  }
}
