/*
 * Takes an organisation through its brand, its subdomain and its own domain, and checks what is
 * saved against what a visitor without an account is shown. Domain checks ask a small name server
 * run by the test itself, whose answer is switched between requests. The steps depend on their
 * order: undoing a reset works before the cleanup job, and a domain goes from pending to
 * activating to live only as record and job allow.
 */
import { createSocket, type Socket } from 'node:dgram'
import type { AddressInfo } from 'node:net'
import { afterEach, expect, test, vi } from 'vitest'
import { uploads } from '../../files'
import { practice } from '../../testing'
import { differences, everything } from '../../testing/everything'
import { forgetDeletions } from '../../undo'
import { activateDomains } from './domainCheck'

const PNG = Buffer.from('89504e470d0a1a0a0000000d49484452', 'hex')
/**
 * The file is declared as image/png whatever it holds, so a refusal can only come from the
 * content.
 */
const picture = (bytes: Uint8Array | string, kind = 'logo', name = 'logo.png') => {
  const form = new FormData()
  form.set('kind', kind)
  form.set('file', new File([bytes as never], name, { type: 'image/png' }))
  return form
}

test('an admin’s brand shows at its address; pictures are judged by their bytes', async () => {
  const { owner, restricted, stranger, nobody, server, store, orgId } = practice()
  const address = `/organizations/${orgId}/branding-settings`
  // Membership isn't enough: the restricted coach of this practice is refused like a stranger, for
  // reading as well as changing.
  for (const person of [restricted, stranger]) {
    expect((await person.get(address)).status).toBe(403)
    expect((await person.post(`${address}/reset`)).status).toBe(403)
    expect((await person.post(`${address}/asset`, picture(PNG))).status).toBe(403)
  }
  // With nothing saved, the own name is null and the service's name comes separately under
  // `defaults`.
  expect((await owner.get(address)).data).toMatchObject({
    brand_name: null,
    defaults: { brand_name: 'Kalvoro' },
    subdomain_base: 'localhost',
  })

  // Text of an SVG under the name logo.png and with a PNG type is still refused.
  expect((await owner.post(`${address}/asset`, picture('<svg onload="alert(1)">'))).status).toBe(422)
  const { url } = (await owner.post(`${address}/asset`, picture(PNG))).data
  // Sent untidy on purpose: the name comes back trimmed, the colour in lower case, and the blank
  // message as null.
  const brand = { brand_name: ' Northside ', primary_color: '#0EA5E9', welcome_message: ' ', favicon_url: null }
  // A logo has to be a file that was uploaded here; a link elsewhere and an unknown file id both
  // fail.
  for (const logo_url of ['https://elsewhere.example/a.png', '/api/files/unknown/x.png'])
    expect((await owner.put(address, { ...brand, logo_url })).status).toBe(422)
  expect((await owner.put(address, { ...brand, logo_url: url })).data).toMatchObject({
    brand_name: 'Northside',
    primary_color: '#0ea5e9',
    welcome_message: null,
    logo_url: url,
  })
  // Fields that aren't sent keep their values, so changing the colour leaves name and logo.
  const recoloured = (await owner.put(address, { primary_color: '#111111' })).data
  expect(recoloured).toMatchObject({ brand_name: 'Northside', primary_color: '#111111', logo_url: url })

  await owner.put(`/organizations/${orgId}/subdomain`, { subdomain: 'Northside' })
  const shown = async () => (await nobody.get('/branding?domain=northside.localhost')).data
  // No favicon was saved, so the visitor gets the logo in its place.
  expect(await shown()).toMatchObject({ brand_name: 'Northside', logo_url: url, favicon_url: url })

  // Reset takes the look and leaves the address. The pictures go once they can't be brought back.
  const before = everything(store)
  const { data: reset } = await owner.post(`${address}/reset`)
  expect(reset).toMatchObject({ brand_name: null, logo_url: null, subdomain: 'northside' })
  expect((await shown()).brand_name).toBeNull()
  // A second reset finds nothing to take away and so offers nothing to undo.
  expect((await owner.post(`${address}/reset`)).data).not.toHaveProperty('undo_id')
  expect((await owner.post('/deletions/undo', { ids: [reset.undo_id] })).status).toBe(200)
  // Undo restores the store exactly, and the picture is still served, as the reset had not deleted
  // it. The saved url starts with /api, which the paths requested in these tests leave out.
  expect([differences(before, store), (await nobody.get(url.replace('/api', ''))).status]).toEqual([[], 200])
  // The undo brought the brand back, so it is reset once more. Running the job with a clock 24
  // hours ahead then removes the upload too.
  await owner.post(`${address}/reset`)
  await forgetDeletions(server.jobContext(new Date(Date.now() + 86_400_000)))
  expect(store.count(uploads)).toBe(0)
})

test('a web address is one free label', async () => {
  const { owner, stranger, orgId } = practice()
  const ask = async (person: typeof owner, org: string, subdomain: string) =>
    (await person.get(`/organizations/${org}/subdomain/check?subdomain=${encodeURIComponent(subdomain)}`)).data
  const save = (person: typeof owner, org: string, subdomain: string | null) =>
    person.put(`/organizations/${org}/subdomain`, { subdomain })
  // Two characters are below the minimum of 3 and 64 above the maximum of 63; the others have a
  // space, dots, a hyphen in front, a reserved name or letters beyond a to z.
  for (const wrong of ['ab', 'a b', 'a.b.c', '-abc', 'www', 'admin', 'x'.repeat(64), 'καλό']) {
    // The label is compared along with the result, so a failure tells which one it was.
    expect([wrong, (await ask(owner, orgId, wrong)).available]).toEqual([wrong, false])
    expect([wrong, (await save(owner, orgId, wrong)).status]).toEqual([wrong, 422])
  }
  expect(await ask(owner, orgId, ' MyBrand ')).toEqual({ available: true, subdomain: 'mybrand' })
  expect((await save(owner, orgId, 'mybrand')).data).toEqual({ subdomain: 'mybrand', url: 'http://mybrand.localhost' })
  expect((await ask(stranger, stranger.orgId, 'mybrand')).available).toBe(false)
  // The label itself is valid, so a taken one is a conflict (409) and not a wrong input (422).
  expect((await save(stranger, stranger.orgId, 'mybrand')).status).toBe(409)
  // The holder's own label counts as available to them, so saving it again is no conflict.
  expect((await ask(owner, orgId, 'mybrand')).available).toBe(true)
  // Saving null gives the label up, and the stranger can have it at once.
  await save(owner, orgId, null)
  expect((await save(stranger, stranger.orgId, 'mybrand')).status).toBe(200)
})

/** Answers every question with this CNAME, or with "no such name"; silent while there is none. */
async function nameServer() {
  // Three states: undefined stays silent, null says there is no such name, and a string is the
  // CNAME's target.
  const answers: { target: string | null | undefined } = { target: undefined }
  const socket: Socket = createSocket('udp4')
  // Writes a name as DNS does, each part after its length and a zero at the end: "a.bc" becomes 1,
  // a, 2, b, c, 0.
  const labels = (name: string) =>
    Buffer.concat([
      ...name.split('.').map((part) => Buffer.from([part.length, ...Buffer.from(part)])),
      Buffer.from([0]),
    ])
  socket.on('message', (query, from) => {
    if (answers.target === undefined) return
    // The question follows the 12 bytes of header: the name up to its zero, then two bytes each
    // for type and class. With the zero at 17, it ends before 22.
    const question = query.subarray(12, query.indexOf(0, 12) + 5)
    // A copy of the query's header keeps its id, by which the asker matches the reply.
    const head = Buffer.from(query.subarray(0, 12))
    // The two values differ in the response code at the end: 3 for no such name, 0 for success.
    head.writeUInt16BE(answers.target === null ? 0x8183 : 0x8180, 2)
    head.writeUInt16BE(1, 4)
    head.writeUInt16BE(answers.target === null ? 0 : 1, 6)
    // Clears the counts of the last two sections, which the reply doesn't carry even if the query
    // had one.
    head.writeUInt32BE(0, 8)
    const data = labels(answers.target ?? '')
    // Starts with a pointer to byte 12, where the question's name stands, then type 5 (CNAME),
    // class 1, 60 seconds to live and the length of the data. Only the low byte of that length is
    // filled in, so the data must stay below 256 bytes.
    const record = Buffer.from([0xc0, 12, 0, 5, 0, 1, 0, 0, 0, 60, 0, data.length])
    socket.send(
      Buffer.concat([head, question, ...(answers.target === null ? [] : [record, data])]),
      from.port,
      from.address,
    )
  })
  // Port 0 lets the system pick a free one, which is known only once the socket is bound.
  await new Promise<void>((bound) => socket.bind(0, '127.0.0.1', bound))
  vi.stubEnv('DNS_SERVER', `127.0.0.1:${(socket.address() as AddressInfo).port}`)
  return { answers, close: () => socket.close() }
}

// Otherwise DNS_SERVER would go on pointing to a server that is closed.
afterEach(() => vi.unstubAllEnvs())

test('a domain becomes live once its DNS record shows whose it is', async () => {
  const dns = await nameServer()
  const { server, owner, stranger, orgId } = practice()
  const domain = (org: string) => `/organizations/${org}/domain`
  for (const wrong of ['yourbrand', 'my brand.com', 'a.localhost', 'test.local', '127.0.0.1'])
    expect([wrong, (await owner.put(domain(orgId), { custom_domain: wrong })).status]).toEqual([wrong, 422])

  // The name is shown in lower-case Greek, while the DNS record needs its ASCII form.
  const { data: greek } = await owner.put(domain(orgId), { custom_domain: 'Γυμναστής.example' })
  expect([greek.custom_domain, greek.dns.host]).toEqual(['γυμναστής.example', 'xn--jxaff0bf6afie.example'])
  // Replaces the Greek domain, so all checks below are about this one.
  const { data } = await owner.put(domain(orgId), { custom_domain: 'App.Northside.example' })
  expect(data).toMatchObject({
    custom_domain: 'app.northside.example',
    dns: { type: 'CNAME', host: 'app.northside.example' },
  })
  const verify = async (person = owner, org = orgId) => (await person.get(`${domain(org)}/verify`)).data
  dns.answers.target = null
  expect(await verify()).toMatchObject({ status: 'pending', reason: expect.stringContaining('no CNAME record') })
  dns.answers.target = 'elsewhere.example'
  expect(await verify()).toMatchObject({
    status: 'pending',
    reason: expect.stringContaining('points to elsewhere.example'),
  })

  // Somebody else may claim the name as well, until the record decides.
  const theirs = (await stranger.put(domain(stranger.orgId), { custom_domain: 'app.northside.example' })).data.dns
  // The two claims differ in the target they ask for, so one record can prove only one of them.
  expect(theirs.value).not.toBe(data.dns.value)
  dns.answers.target = data.dns.value
  // The record names the owner's target, which leaves the stranger pending though both claim the
  // same domain.
  expect((await verify(stranger, stranger.orgId)).status).toBe('pending')
  expect(await verify()).toMatchObject({ status: 'activating' })
  // Once the record has decided, the name can't be claimed by another organisation any more.
  expect((await stranger.put(domain(stranger.orgId), { custom_domain: 'app.northside.example' })).status).toBe(409)
  // The check alone gets no further than activating; this job makes the domain live.
  await activateDomains(server.jobContext())
  expect(await verify()).toMatchObject({ status: 'live' })
  dns.close()
})
