import { expect, test } from 'vitest'
import { type Person, practice } from '../testing'

/** A record that must be there first, made by a request. Its id is then known as `$name`. */
export type Need = [name: string, path: string, body: object]

/** A kind of record as the screens use it. In texts `$org`, `$client` and names from `needs` stand for ids. */
interface Kind {
  /** Where the records are listed, and where new ones go unless `create` says otherwise. */
  list: string
  create?: string
  /** Where one is changed and deleted: "" when the server offers neither. */
  one: string
  needs?: Need[]
  body: object
  /** Nothing for records that are only made and deleted. */
  change?: object
  wrong: object
  /** Belongs to a client whom the restricted member may not see. */
  ofClient?: boolean
}

export const named = { name: 'First' }
export const renamed = { change: { name: 'Second' }, wrong: { name: ' ' } }

/** A record of the organisation, with the usual paths below this one. */
export const ofOrg = (path: string, body: object = named, more: Partial<Kind> = {}): Kind => ({
  list: `${path}?org_id=$org`,
  create: path,
  one: `${path}/$id`,
  body: { org_id: '$org', ...body },
  ...renamed,
  ...more,
})

/** A record below `/clients/:id/`. */
export const ofClient = (path: string, body: object, more: Partial<Kind>): Kind => ({
  list: `/clients/$client/${path}`,
  one: `/clients/$client/${path}/$id`,
  body,
  ofClient: true,
  ...renamed,
  ...more,
})

/** A room's kinds of records: each is made, read, changed and deleted by those who may, and by nobody else. */
export function testRecords(kinds: Record<string, Kind>) {
  test.each(Object.entries(kinds))('%s: only for those who may', async (_name, kind) => {
    const { owner, stranger, restricted, orgId, boris } = practice()
    const ids: Record<string, string> = { org: orgId, client: boris.id }
    const fill = <T>(value: T): T =>
      JSON.parse(JSON.stringify(value).replace(/\$(\w+)/g, (text, name: string) => ids[name] ?? text))
    for (const [name, path, body] of kind.needs ?? []) ids[name] = (await owner.post(fill(path), fill(body))).data.id

    const create = fill(kind.create ?? kind.list)
    const body = fill(kind.body)
    const listed = async (person: Person = owner) => {
      const { status, data } = await person.get(fill(kind.list))
      const records = Array.isArray(data) ? data : Object.values(data ?? {}).flat()
      return { status, records: records as Record<string, unknown>[] }
    }
    const before = kind.list ? (await listed()).records.length : 0

    expect((await owner.post(create, { ...body, ...fill(kind.wrong) })).status).toBe(422)
    expect([403, 404]).toContain((await stranger.post(create, body)).status)
    if (kind.ofClient) expect((await restricted.post(create, body)).status).toBe(404)
    if (kind.list) expect((await listed()).records).toHaveLength(before)

    const reply = await owner.post(create, body)
    expect(reply.body).toMatchObject({ success: true })
    const made = [reply.data].flat()[0]
    ids.id = made.id ?? made.key
    if (kind.list) {
      expect((await listed()).records).toHaveLength(before + 1)
      const seen = await listed(stranger)
      expect(seen.status === 200 ? seen.records : []).toEqual([])
      if (kind.ofClient) expect((await listed(restricted)).records.filter((one) => one.id === ids.id)).toEqual([])
    }
    if (!kind.one) return

    const one = fill(kind.one)
    const intruders = kind.ofClient ? [stranger, restricted] : [stranger]
    for (const person of intruders) {
      if (kind.change) expect([403, 404]).toContain((await person.patch(one, { ...kind.change, org_id: orgId })).status)
      expect([403, 404]).toContain((await person.delete(one)).status)
    }
    if (kind.change) {
      const change = { ...kind.change, org_id: orgId }
      expect((await owner.patch(one, { ...change, ...fill(kind.wrong) })).status).toBe(422)
      expect((await owner.patch(one, change)).data).toMatchObject(kind.change)
      if (kind.list) expect((await listed()).records).toContainEqual(expect.objectContaining(kind.change))
    }

    expect((await owner.delete(one)).body).toMatchObject({ success: true, data: null })
    if (kind.list) expect((await listed()).records).toHaveLength(before)
    expect((await owner.delete(one)).status).toBe(404)
  })
}
