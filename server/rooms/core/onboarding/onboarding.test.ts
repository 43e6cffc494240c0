/*
 * Takes a client's onboarding link through its whole life on the test server: handing out,
 * opening, sending answers, photos, expiry and refusals. Each test starts from `invited()`, which
 * gives it a practice of its own and the path of one open link, sends requests as different
 * people, and checks the answers, often against the rows in the store as well. Time passes only by
 * replacing the server's clock, so links and suggestions grow old without waiting.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { clients } from '../../../accounts'
import { uploads } from '../../../files'
import { practice } from '../../../testing'
import { mailServer } from '../../../testing/mailServer'
import { suggestions } from '../../assistant/records'

async function invited() {
  const people = practice()
  const { owner, anna, server } = people
  // No mail is sent, so no address is noted on the invite, and each further call ends the link
  // before it.
  const invite = async () => {
    const { data } = await owner.post(`/clients/${anna.id}/onboarding-invite`, { send_email: false })
    return new URL(data.url).pathname
  }
  // Days count from the real present, not from the last call: `after(8)` following `after(6)`
  // means day 8, not day 14. The server's clock then stands still at that moment.
  const after = (days: number) => {
    const then = new Date(Date.now() + days * 86_400_000)
    server.now = () => then
  }
  return { ...people, invite, after, page: await invite() }
}

const answers = {
  first_name: 'Anna',
  last_name: 'Berg Lund',
  phone: null,
  timezone: 'Europe/Oslo',
  gender: 'other',
  unit_system: 'imperial',
  date_of_birth: '1990-02-28',
  height_cm: 171.5,
  weight_kg: 68.04,
  activity_level: 'very_active',
}

it('fills in the client once, with the newest link', async () => {
  const { nobody, store, anna, owner, invite, page: earlier } = await invited()
  const page = await invite()
  // `createInvite` sets the earlier link's expiry to the present, and a link counts as expired
  // from that very millisecond on.
  expect((await nobody.post(earlier, answers)).body.reason).toBe('expired')
  // A practice that counts in pounds asks for pounds.
  await owner.put('/org-settings', { org_id: anna.org_id, settings_json: { unitSystem: 'imperial' } })
  const { data: shown } = await nobody.get(page)
  expect(shown).toMatchObject({
    first_name: 'Anna',
    last_name: 'Berg',
    unit_system: 'imperial',
    phone: '',
    brand: { name: "Olga's Coaching" },
  })

  expect((await nobody.post(page, answers)).status).toBe(200)
  expect(store.get(clients, anna.id)).toMatchObject({
    full_name: 'Anna Berg Lund',
    gender: 'other',
    timezone: 'Europe/Oslo',
    height_cm: 171.5,
    activity_level: 'very_active',
  })
  // The weight becomes a metric entry instead of a field of the client. It stays in kilograms
  // although the client chose imperial units: 68.04 kg is about 150 lb. The match also fails if
  // there is more than one entry.
  const { data: weights } = await owner.get(`/clients/${anna.id}/metric-entries?metric_key=sys-weight`)
  expect(weights).toMatchObject([{ value: 68.04, source_type: 'onboarding' }])

  // The earlier link had expired already, yet it answers 'completed' too: `completeInvites` marks
  // all of the client's invites, and `invitedClient` looks at completion before expiry. With those
  // two checks swapped, the second round would get 'expired'.
  for (const link of [page, earlier]) {
    const again = await nobody.post(link, { ...answers, first_name: 'Mallory' })
    expect([again.status, again.body.reason]).toEqual([410, 'completed'])
  }
  expect(store.get(clients, anna.id)?.full_name).toBe('Anna Berg Lund')
})

it('ends all earlier links but those that were really mailed to the client’s present address', async () => {
  const { nobody, owner, anna, page } = await invited()
  await owner.patch(`/clients/${anna.id}`, { email: 'anna@client.example' })
  const links = [page]
  const invite = async () => {
    const { url, email_status } = (await owner.post(`/clients/${anna.id}/onboarding-invite`)).data
    links.push(new URL(url).pathname)
    return email_status
  }
  // One status for each link in the order of issue: 200 while it is open, 410 once it has ended.
  const statuses = async () => Promise.all(links.map(async (link) => (await nobody.get(link)).status))
  // Passed on by hand, and perhaps into the wrong chat.
  expect(await invite()).toBe('not_configured')
  // Mail is set up only from here on, so the invite above had to report 'not_configured'.
  const { url, close } = await mailServer()
  vi.stubEnv('MAIL_URL', url)
  vi.stubEnv('MAIL_FROM', 'hello@northside.example')
  // Runs after a failed expectation too, so that the mail settings don't leak into the tests
  // below.
  onTestFinished(() => {
    vi.unstubAllEnvs()
    close()
  })
  expect([await invite(), await invite()]).toEqual(['sent', 'sent'])
  // The first two links were never mailed, so the next invite ended them. The third had reached
  // the address that the client still had when the fourth was made, so it stays open beside it.
  expect(await statuses()).toEqual([410, 410, 200, 200])
  await owner.patch(`/clients/${anna.id}`, { email: 'right@client.example' })
  // Addresses are compared when a new link is made. The two mailed links had reached the old
  // address, so this invite ends them and leaves only its own open.
  await invite()
  expect(await statuses()).toEqual([410, 410, 410, 410, 200])
})

it('keeps its secret path out of the audit log when a coach tries it out', async () => {
  const { owner, store, page } = await invited()
  expect((await owner.post(page, answers)).status).toBe(200)
  // The last part of the path is the token. An invite keeps only its hash, so no text in the store
  // may contain the token itself.
  expect(store.textsLike(`*${page.split('/').at(-1)}*`)).toEqual([])
})

it('offers the coach a first message for a week once the profile is filled in', async () => {
  const { nobody, owner, store, anna, page, after } = await invited()
  await nobody.post(page, answers)
  const [welcome, ...others] = (await owner.get('/ai/approvals')).data
  expect(welcome).toMatchObject({ feature: 'onboarding_digest', client_id: anna.id })
  expect(others).toEqual([])

  // The list of approvals and the number on the dashboard have to agree, so both are read at the
  // same moment.
  const waiting = async () => {
    const summary = (await owner.get('/dashboard/your-day')).data
    return [(await owner.get('/ai/approvals')).data.length, summary.suggestions.waiting]
  }
  after(6)
  expect(await waiting()).toEqual([1, 1])
  after(8)
  expect(await waiting()).toEqual([0, 0])
  // The week limits only what is shown: the row itself is neither removed nor given another
  // status.
  expect(store.get(suggestions, welcome.id)).toMatchObject({ status: 'pending' })
})

it('refuses unknown and expired links, and inviting somebody else’s client', async () => {
  const { nobody, stranger, assistant, anna, page, after } = await invited()
  expect((await nobody.get('/onboard/unknown')).status).toBe(404)
  // Somebody from outside hears 404, as if there were no such client, while the assistant is told
  // that they may not do this.
  expect((await stranger.post(`/clients/${anna.id}/onboarding-invite`)).status).toBe(404)
  expect((await assistant.post(`/clients/${anna.id}/onboarding-invite`)).status).toBe(403)
  // One day more than the 14 for which a link is valid.
  after(15)
  const late = await nobody.post(page, answers)
  expect([late.status, late.body.reason]).toEqual([410, 'expired'])
})

it('takes what can be true and keeps what the coach had entered elsewhere', async () => {
  const { nobody, store, anna, page } = await invited()
  // Written straight to the store as the coach's entries. The implausible answers below must not
  // replace them.
  store.update(clients, anna.id, { height_cm: 170, date_of_birth: '1991-01-01', gender: 'female' })
  const odd = {
    first_name: '  ',
    last_name: 7,
    phone: ' 555 ',
    timezone: 'Mars/Olympus',
    gender: 'robot',
    date_of_birth: '2026-02-31',
    height_cm: 5.9,
    weight_kg: 'heavy',
    org_id: 'other',
  }
  // Bad answers don't fail the request, they are dropped one by one. Neither part of the name is
  // usable, so the old name stays; ' 555 ' is trimmed and stored; `org_id` is never read from what
  // was sent.
  expect((await nobody.post(page, odd)).status).toBe(200)
  expect(store.get(clients, anna.id)).toMatchObject({
    full_name: 'Anna Berg',
    phone: '555',
    timezone: anna.timezone,
    gender: 'female',
    date_of_birth: '1991-01-01',
    height_cm: 170,
    org_id: anna.org_id,
  })
})

it('takes only pictures as a photo, keeps one, and none after the profile is complete', async () => {
  const { nobody, store, anna, page } = await invited()
  // The declared type is image/png whatever the bytes are, so only the content can give a fake
  // away. 'latin1' turns each character into one byte; as UTF-8, '\x89' would become two and spoil
  // the signature.
  const photo = (bytes: string, name = 'me.png') => {
    const form = new FormData()
    form.append('photo', new File([Buffer.from(bytes, 'latin1')], name, { type: 'image/png' }))
    return form
  }
  const png = '\x89PNG\r\n\x1a\n rest'
  expect((await nobody.post(`${page}/avatar`, photo('<script>alert(1)</script>'))).status).toBe(422)
  const first = await nobody.post(`${page}/avatar`, photo(png))
  // JPEG bytes under a misleading name: the stored name follows the content, and neither the path
  // nor the ending sent along survives.
  const second = await nobody.post(`${page}/avatar`, photo('\xff\xd8\xff\xe0 rest', '../../me.svg'))
  expect(second.data.avatar_url).toMatch(/photo\.jpg$/)
  expect(store.get(clients, anna.id)?.avatar_url).toBe(second.data.avatar_url)
  expect(store.count(uploads)).toBe(1)
  // The first picture is gone along with its record, so its old address leads nowhere.
  expect((await nobody.get(first.data.avatar_url.replace('/api', ''))).status).toBe(404)

  await nobody.delete(`${page}/avatar`)
  expect([store.get(clients, anna.id)?.avatar_url, store.count(uploads)]).toEqual([null, 0])

  await nobody.post(page, answers)
  // Sending the answers completes the invite, which closes the photo routes of the same link as
  // well.
  expect((await nobody.post(`${page}/avatar`, photo(png))).status).toBe(410)
  expect((await nobody.delete(`${page}/avatar`)).status).toBe(410)
})
