/*
 * Invites a client by link, and lets the client fill in a profile and a picture through that link
 * without an account. The public routes resolve the token with `invitedClient` before they read or
 * change anything of the client. A submitted form updates the client, records a plausible weight,
 * completes the invites and proposes a welcome. A picture is linked to the client first, and the
 * former one is removed afterwards if nothing else uses it.
 */
import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import { MAX_AVATAR_BYTES } from '@/lib/core/onboarding/draft'
import { clientOf } from '../../../access'
import { type ClientRow, clients } from '../../../accounts'
import { asyncRoute, type Call, route } from '../../../app'
import { invalid } from '../../../errors'
import { imageKind } from '../../../images'
import { sendMail } from '../../../mail'
import { proposeWelcome } from '../../assistant/suggestions'
import { entryId, metricEntries } from '../../metrics/entries'
import { unitsOf } from '../../settings/clientUnits'
import { brandOf, completeInvites, createInvite, invitedClient, noteMailed } from './invites'
import { plausibleWeight, profileChanges } from './profile'

const AVATAR_FOLDER = 'avatars'
const WEIGHT_METRIC = 'sys-weight'

asyncRoute('POST', '/clients/:id/onboarding-invite', 'can_manage_clients', async (call) => {
  const { send_email } = z.object({ send_email: z.boolean().default(true) }).parse(call.body)
  const client = clientOf(call, call.params.id!)
  // The transaction ends before the mail is awaited. The URL is returned with whatever status the
  // mail gets, so the link can also be passed on by hand.
  const { id, url } = call.store.transaction(() => createInvite(call, client))
  const email_status = await invitationStatus(call, client, url, send_email)
  // Only a mail reported as sent is noted, and that status is never reached without an address.
  if (email_status === 'sent') noteMailed(call.store, id, client.email!)
  return { url, email_status }
})

/**
 * Gives a status at once or waits for the mail's; the caller awaits either. A missing address is
 * reported even when no mail was wanted.
 */
function invitationStatus({ store }: Call, client: ClientRow, url: string, isWanted: boolean) {
  if (!client.email) return 'no_email'
  if (!isWanted) return 'not_requested'
  const { name } = brandOf(store, client.org_id)
  return sendMail({
    to: client.email,
    subject: `${name} invites you`,
    text: `Hello ${client.full_name},\n\n${name} would like to know a little about you. Please fill in your profile:\n${url}\n\nThe link expires in 14 days.\n`,
  })
}

// The page is for clients, who have no account: the link is all they need.
route('GET', '/onboard/:token', 'anyone', (call) => {
  const client = invitedClient(call)
  // The first word becomes the first name and the rest the last name: "Anna Maria Berg" gives
  // "Anna" and "Maria Berg". A single word leaves the last name empty.
  const [first_name = '', ...rest] = client.full_name.trim().split(/\s+/)
  return {
    first_name,
    last_name: rest.join(' '),
    phone: client.phone ?? '',
    avatar_url: client.avatar_url ?? null,
    unit_system: unitsOf(call.store, client),
    brand: brandOf(call.store, client.org_id),
  }
})

route('POST', '/onboard/:token', 'anyone', (call) => {
  const { store, body, now } = call
  const invited = invitedClient(call)
  // The second argument is today's date in UTC, the first ten characters of the ISO time.
  const client = store.update(clients, invited.id, profileChanges(body, now.toISOString().slice(0, 10)))
  const weight = plausibleWeight(body.weight_kg)
  if (weight !== undefined) recordWeight(call, client, weight)
  completeInvites(call, client)
  proposeWelcome(store, client)
  return null
})

function recordWeight({ store, now }: Call, client: ClientRow, value: number) {
  // The entry's id is made from these four fields, so a form sent again on the same day leads to
  // the same entry. The day is the client's own, by their time zone.
  const place = {
    client_id: client.id,
    metric_key: WEIGHT_METRIC,
    recorded_date: clientLocalDate(client.timezone, now),
    source_type: 'onboarding',
  }
  store.put(metricEntries, {
    ...place,
    id: entryId(place),
    org_id: client.org_id,
    value,
    left_value: null,
    right_value: null,
    text_value: null,
    unit: 'kg',
    updated_at: now.toISOString(),
  })
}

asyncRoute('POST', '/onboard/:token/avatar', 'anyone', async (call) => {
  const { store, files } = call
  // Before a stranger's upload is read at all.
  invitedClient(call)
  return files.receive(call, MAX_AVATAR_BYTES, async ({ file }) => {
    // The kind is read from the received file itself, not from the type that the request claims,
    // and it also sets the name and type below.
    const kind = file?.field === 'photo' ? await imageKind(files.pathOf(file)) : undefined
    if (!file || !kind) throw invalid('photo', 'Please choose a PNG, JPEG, WebP or GIF picture.')
    const picture = Object.assign(file, { name: `photo.${kind.extension}`, type: kind.type })
    const { avatar_url, before } = store.transaction(() => {
      // Receiving takes time, so the token is resolved again here. This also gives the client as
      // they are right before the update, with the picture to be removed.
      const client = invitedClient(call)
      const upload = files.keep(store, picture, { org_id: client.org_id, folder: AVATAR_FOLDER })
      const avatar_url = files.publicUrl(upload)
      store.update(clients, client.id, { avatar_url })
      return { avatar_url, before: client }
    })
    // Waits until the client shows the new picture; before that, the old one would still be in
    // use.
    removePicture(call, before)
    return { avatar_url }
  })
})

route('DELETE', '/onboard/:token/avatar', 'anyone', (call) => {
  const client = invitedClient(call)
  // The link goes first, since a picture that the client still shows would count as used.
  call.store.update(clients, client.id, { avatar_url: null })
  removePicture(call, client)
  return null
})

/** The file behind the picture that the client had until now, unless it is shown elsewhere too. */
function removePicture({ store, files }: Call, client: ClientRow) {
  files.removeUnused(store, client.org_id, [String(client.avatar_url)])
}
