import { existsSync } from 'node:fs'
import { beforeAll, expect, test } from 'vitest'
import { type ClientRow, clients, memberships, organizations, users } from '../../accounts'
import { uploads } from '../../files'
import { DEMO_EMAIL, seedIfEmpty } from '../../seed'
import type { Row } from '../../store'
import { collections } from '../../store/collection'
import { type Person, TestServer } from '../../testing'
import { sendToClient } from '../chat/deliver'
import { chatMessages, conversations } from '../chat/records'
import { groupComments, groupMembers, groupPosts, groupReactions } from '../groups/records'
import { imports } from '../import/records'

/** The demonstration practice has records of nearly every kind, and files that several of them share. */
const server = new TestServer()
const { store, files } = server
let orgId: string
let owner: Person

beforeAll(async () => {
  store.removeWhere(organizations, {})
  await seedIfEmpty({ store, files, password: 'not needed' })
  const coach = store.first(users, { email: DEMO_EMAIL })!
  orgId = store.first(memberships, { user_id: coach.id })!.org_id
  owner = server.person(coach)
}, 60_000)

interface Found {
  kind: string
  record: Row
  text: string
}

/** All records but those that only tell what happened. */
const everything = () =>
  new Map(
    [...collections.values()]
      .filter((of) => !of.isLog)
      .flatMap((of) =>
        store
          .list<Row>(of)
          .map((record): [string, Found] => [
            `${of.name} ${record.id}`,
            { kind: of.name, record, text: JSON.stringify(record) },
          ]),
      ),
  )

const kindsOf = (found: Found[]) => [...new Set(found.map(({ kind }) => kind))].sort()
const IDS = /[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}|[a-z_]+\/[0-9a-f]{24}(?:\.[a-z0-9]{1,8})?/g

/** Deletes a client, and tells what went, what changed, and what still names something that is gone. */
async function erase(client: ClientRow) {
  const before = everything()
  expect((await owner.delete(`/clients/${client.id}`)).status).toBe(200)
  const after = everything()
  const removed = [...before].filter(([key]) => !after.has(key)).map(([, found]) => found)
  const removedIds = new Set(removed.map(({ record }) => record.id))
  const namesRemoved = ({ text }: Found) => text.match(IDS)?.some((id) => removedIds.has(id))
  return {
    removed,
    changed: [...after].filter(([key, { text }]) => before.get(key)?.text !== text).map(([, found]) => found),
    orphans: [...after.values()].filter(namesRemoved),
    naming: [...after.values()].filter(({ text }) => text.includes(client.full_name)),
  }
}

test('deleting a client takes all that is theirs out of every room, and nothing of anybody else’s', async () => {
  const [runners] = store.list(conversations, { org_id: orgId, type: 'group' })
  const said = store.list(chatMessages, { conversation_id: runners!.id }, { order: 'created_at' })
  const client = store.must(clients, said.at(-1)!.from_client_id!)
  const others = store.list(clients, { org_id: orgId }).filter(({ id }) => id !== client.id)

  // What the demonstration lacks: words that others answered, a reaction to somebody else's, a file sent to two.
  const reactor = { reactor_type: 'client', reactor_id: client.id, reactor_name: client.full_name } as const
  const reaction = { id: 'r', emoji: '💪', ...reactor, created_at: '2026-01-01T08:00:00Z' }
  store.update(chatMessages, said[0]!.id, { reactions: [reaction] })
  const membership = store.list(groupMembers, { org_id: orgId }).find(({ client_id }) => client_id)!
  const inGroup = { org_id: orgId, group_id: membership.group_id }
  const own = store.insert(groupMembers, { ...inGroup, client_id: client.id, role: 'member' })
  const written = { ...inGroup, body: 'Hello', created_at: '2026-01-01T08:00:00Z' }
  const author = { author_member_id: own.id, author_client_id: client.id }
  const post = store.insert(groupPosts, { ...written, ...author, is_pinned: false })
  const answer = store.insert(groupComments, {
    ...written,
    post_id: post.id,
    author_member_id: membership.id,
    author_client_id: membership.client_id,
  })
  const liked = store.list(groupPosts, { group_id: membership.group_id }).find(({ id }) => id !== post.id)!
  for (const [target_id, member_id] of [
    [liked.id, own.id],
    [post.id, membership.id],
  ] as const) {
    store.insert(groupReactions, { ...inGroup, target_type: 'post', target_id, member_id, emoji: '👍' })
  }
  const shared = files.save(store, { name: 'both.png', type: 'image/png', bytes: new Uint8Array(3) }, { org_id: orgId })
  const attachment = { upload: shared, type: 'image', url: files.publicUrl(shared) } as const
  for (const to of [client, others[0]!]) sendToClient(store, to, null, { attachment })

  const { removed, changed, orphans, naming } = await erase(client)

  expect(kindsOf(removed).length).toBeGreaterThan(25)
  expect(kindsOf(orphans)).toEqual([])
  // A coach's own conversations with the assistant stay theirs.
  expect(kindsOf(naming).filter((kind) => kind !== 'ai_turns')).toEqual([])
  expect(kindsOf(changed)).toEqual(['chat_messages', 'conversations'])
  const ofOthers = removed.filter(({ text }) => others.some(({ id }) => text.includes(id)))
  expect(ofOthers.map(({ record }) => record.id)).toEqual([answer.id])
  expect(store.must(conversations, runners!.id).last_message?.body).toBe(said.at(-2)!.body)

  expect(store.get(uploads, shared.id)).toBeDefined()
  expect(store.list(uploads).filter((upload) => !existsSync(files.pathOf(upload)))).toEqual([])
  const gone = removed.filter(({ kind }) => kind === uploads.name)
  expect(gone.length).toBeGreaterThan(0)
  expect(gone.filter(({ record }) => existsSync(files.pathOf(record as never)))).toEqual([])
})

test('an import goes with the client whom alone it was about; one of several people stays', async () => {
  const all = store.list(imports, { org_id: orgId })
  const single = all.find(({ preview }) => preview?.clients_found?.length === 1)!
  await owner.delete(`/clients/${single.preview!.clients_found![0]!.client_id}`)
  const left = store.list(imports, { org_id: orgId })
  expect(left).toEqual(all.filter((job) => job !== single))
  expect(all.filter((job) => !existsSync(files.pathOf(job)))).toEqual([single])
})
