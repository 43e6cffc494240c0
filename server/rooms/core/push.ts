import { createHash } from 'node:crypto'
import { z } from 'zod'
import { isTimeZone } from '@/lib/base/timeZones'
import { signedIn } from '../../access'
import { sessions } from '../../accounts'
import { asyncRoute, route } from '../../app'
import { isOutsideUrl } from '../../edge/outside'
import { conflict, forbidden, notFound } from '../../errors'
import { type Device, devices, pushSettings, send, settingsOf } from '../../push'
import { timeZoneOf } from '../home/coachSettings'

const registration = z.object({
  endpoint: z.string().max(2000).refine(isOutsideUrl, 'must be the https address of a push service'),
  keys: z.object({ p256dh: z.string().min(1).max(300), auth: z.string().min(1).max(100) }),
  platform: z.literal('web').default('web'),
  transport: z.literal('webpush').default('webpush'),
  label: z.string().max(200).default('Browser'),
  /** Nobody asked for it: the application does it at every start. */
  at_start: z.boolean().default(false),
})

const publicDevice = ({ id, endpoint, platform, transport, label, created_at }: Device) => ({
  id,
  endpoint,
  platform,
  transport,
  label,
  created_at,
})

route('GET', '/push/devices', (call) => call.store.list(devices, { user_id: signedIn(call).id }).map(publicDevice))

// One record an endpoint, which belongs to whoever signed in there last. A device that was removed, perhaps because it
// was lost, stays so until somebody switches notifications on there, or signs in anew.
route('POST', '/push/devices', 'self', (call) => {
  const user = signedIn(call)
  // The browser is the operator's: it would go on getting the notices of the member whose account they look at.
  if (call.operator) throw forbidden('This device belongs to the operator.')
  const { at_start, ...sent } = registration.parse(call.body)
  const { session } = call
  if (session?.is_silent) {
    if (at_start) return null
    call.store.update(sessions, session.id, { is_silent: false })
  }
  const id = createHash('sha256').update(sent.endpoint).digest('hex').slice(0, 32)
  const known = call.store.get(devices, id)
  const created_at = known?.user_id === user.id ? known.created_at : call.now.toISOString()
  return publicDevice(call.store.put(devices, { ...sent, id, user_id: user.id, session_id: session?.id, created_at }))
})

route('POST', '/push/devices/unregister', 'self', (call) => {
  const { endpoint } = z.object({ endpoint: z.string() }).parse(call.body)
  call.store.removeWhere(devices, { endpoint, user_id: signedIn(call).id })
  return null
})

route('DELETE', '/push/devices/:id', 'self', (call) => {
  const device = call.store.get(devices, call.params.id!)
  if (device?.user_id !== signedIn(call).id) throw notFound('Device')
  call.store.remove(devices, device.id)
  const { session_id } = device
  if (session_id && call.store.get(sessions, session_id)) call.store.update(sessions, session_id, { is_silent: true })
  return null
})

// The first look makes the server's keys, so this reading writes.
asyncRoute('GET', '/push/settings', async (call) =>
  call.store.transaction(() => settingsOf(call.store, signedIn(call).id)),
)

const changes = z.object({
  kinds: z
    .object({
      message: z.boolean(),
      reaction: z.boolean(),
      checkin: z.boolean(),
      missed_workout: z.boolean(),
      day_off_target: z.boolean(),
      week_off_target: z.boolean(),
      record: z.boolean(),
    })
    .partial()
    .default({}),
  missed_workout: z
    .object({
      timing: z.enum(['day_end', 'morning']),
      hour: z.int().min(0).max(23),
      timezone: z.string().refine(isTimeZone, 'is not a time zone'),
    })
    .partial()
    .default({}),
})

route('PUT', '/push/settings', 'self', (call) => {
  const user = signedIn(call)
  const sent = changes.parse(call.body)
  const stored = call.store.get(pushSettings, user.id)
  // "The next morning" is the coach's own until they choose another place.
  const here = sent.missed_workout.timing === 'morning' ? { timezone: timeZoneOf(call.store, user.id) } : {}
  call.store.put(pushSettings, {
    ...stored,
    id: user.id,
    kinds: { ...stored?.kinds, ...sent.kinds },
    missed_workout: { ...here, ...stored?.missed_workout, ...sent.missed_workout },
  })
  return settingsOf(call.store, user.id)
})

asyncRoute('POST', '/push/test', 'self', async (call) => {
  const user = signedIn(call)
  const notice = { title: 'Test notification', body: 'Notifications reach this device.', url: '/settings' }
  const outcomes = await send(call.store, user.id, notice)
  if (!outcomes.some(({ isTaken }) => isTaken)) throw conflict('No registered device could be reached.')
  return null
})
