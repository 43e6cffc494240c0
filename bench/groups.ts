/*
 * Measures a practice with one crowded group: typing below a long feed, searching a long list of
 * files, and adding up the points of a challenge. The data is written straight into the store
 * before the server starts, by a function handed to practiceOf. The points are asked for several
 * times unchanged, then one member's value is logged and they are asked for once more. So the two
 * rows for points depend on that order. The group's id is looked up through the API, since only
 * its name is known here.
 */
import type { Browser } from '@playwright/test'
import { AUTO_POINT_RULES, switchedOn } from '@/lib/groups/rules'
import { clients } from '../server/accounts'
import { contentFiles } from '../server/rooms/content/records'
import { addCoach } from '../server/rooms/groups/members'
import { groupComments, groupMembers, groupPosts, groups } from '../server/rooms/groups/records'
import { PEOPLE } from '../server/seed/people'
import type { Store } from '../server/store'
import { startServer } from '../tests/support/server'
import { freshCoach, typeSlowedDown } from './browser'
import { practiceId, practiceOf } from './practice'
import { type Figure, ms, requestFigure, slowedFigure } from './table'
import { askAsCoach } from './training'

const MEMBERS = 100
const POSTS = 500
const COMMENTS = 3000
const FILES = 2000
const GROUP = 'A large group'
const AT_MOST = 50
const POINTS_ANEW_AT_MOST = 200

/**
 * Fills the store in the order in which records refer to each other: the group, its members, the
 * posts, then the comments on them. The files stand apart and belong to no folder.
 */
function addLargeGroup(store: Store) {
  const org_id = practiceId(store)
  const all = store.list(clients, { org_id })
  // 84 days ago, which gives the challenge the twelve weeks named in the table.
  const start = new Date(Date.now() - 12 * 7 * 86_400_000).toISOString()
  const group = store.insert(groups, {
    org_id,
    name: GROUP,
    description: null,
    type: 'Community',
    cover_image_url: null,
    challenge_active: true,
    challenge_rules_json: AUTO_POINT_RULES.map(switchedOn),
    challenge_start_date: start.slice(0, 10),
    created_by: null,
    created_at: start,
  })
  const inGroup = { org_id, group_id: group.id }
  // The coach joins first, because this membership is the author of the posts and comments below.
  const author_member_id = addCoach(store, group, '').id
  for (const client of all.slice(0, MEMBERS)) {
    store.insert(groupMembers, { ...inGroup, client_id: client.id, role: 'member' })
  }
  // The cast to never switches off the check of the record's type here, so the compiler won't
  // report a field that is later renamed or added.
  const posts = Array.from({ length: POSTS }, (_, index) =>
    store.insert(groupPosts, { ...inGroup, author_member_id, body: `Post ${index + 1}`, is_pinned: false } as never),
  )
  for (let index = 0; index < COMMENTS; index++) {
    // Deals the comments out in turn: comment 0 and comment 500 both go to the first post, and
    // each post ends up with six.
    const post_id = posts[index % POSTS]!.id
    store.insert(groupComments, { ...inGroup, post_id, author_member_id, body: 'Well done.' } as never)
  }
  // Creates records only; no file is written under the storage path.
  for (let index = 0; index < FILES; index++) {
    store.insert(contentFiles, {
      org_id,
      folder_id: null,
      name: `Plan ${index + 1}.pdf`,
      file_type: 'pdf',
      mime_type: 'application/pdf',
      file_size: 1000,
      storage_path: `content/none-${index}`,
      give_to_new_clients: false,
    } as never)
  }
}

/**
 * Ten people more than the group takes. The list of people is repeated as often as needed, and
 * from the second round on the position is added to the name to keep names apart: if there were 30
 * people, index 30 would be the first one's name followed by 31.
 */
const crowd = Array.from({ length: MEMBERS + 10 }, (_, index) => {
  const person = PEOPLE[index % PEOPLE.length]!
  return index < PEOPLE.length ? person : { ...person, name: `${person.name} ${index + 1}` }
})

/** A long feed, a large folder, and the points of a challenge. */
export async function measureGroups(browser: Browser): Promise<Figure[]> {
  const server = await startServer(await practiceOf('large-group', crowd, addLargeGroup))
  const { ask, clientId } = await askAsCoach(server)
  const context = await freshCoach(browser, server)
  const page = await context.newPage()
  await page.goto('/groups')
  await page.getByRole('button', { name: GROUP }).click()
  // The post inserted last; once it is shown, the feed is there and typing can begin.
  await page.getByText(`Post ${POSTS}`, { exact: true }).waitFor()
  await page.getByPlaceholder('Write something…').focus()
  const inComposer = await typeSlowedDown(page, 'see you soon')
  await page.getByPlaceholder('Write something…').fill('')

  // The function runs in the page and can't see the constants of this module, so the group's name
  // and the key of the token are passed in.
  const groupId = await page.evaluate(
    async ([name, token]) => {
      const headers = { authorization: `Bearer ${localStorage.getItem(token!)}` }
      const { data } = await (await fetch('/api/groups', { headers })).json()
      return data.find((group: { name: string }) => group.name === name).id as string
    },
    [GROUP, 'laravel_jwt_token'],
  )
  const points: number[] = []
  // These six come before anything is logged, so they show the points of an unchanged group.
  for (let run = 0; run < 6; run++) points.push(await ask(`/groups/${groupId}/points`))
  await page.evaluate(
    async ([id, token]) => {
      // The date is the current day in UTC, not in the local time zone.
      const entry = { metric_key: 'sys-steps', recorded_date: new Date().toISOString().slice(0, 10), value: 9000 }
      await fetch(`/api/clients/${id}/metric-entries/upsert`, {
        method: 'POST',
        headers: { authorization: `Bearer ${localStorage.getItem(token!)}`, 'content-type': 'application/json' },
        body: JSON.stringify({ entries: [entry] }),
      })
    },
    [clientId, 'laravel_jwt_token'],
  )
  // Asked once, because only the first request after the change tells what the change costs; a
  // second one would already be a repetition.
  const anew = await ask(`/groups/${groupId}/points`)

  await page.goto('/content')
  await page.getByPlaceholder('Search files...').focus()
  // Apart from the capital letter, eleven names contain this text: Plan 199 and Plan 1990 to 1999.
  const inSearch = await typeSlowedDown(page, 'plan 199')
  await context.close()
  await server.stop()
  return [
    slowedFigure(`Key in a post above ${POSTS} others`, inComposer, AT_MOST),
    slowedFigure(`Key in the search of ${FILES} files`, inSearch, AT_MOST),
    requestFigure(`Points of ${MEMBERS} members, seven rules, twelve weeks`, points, AT_MOST),
    {
      what: 'The same, after one of them has logged something',
      figure: ms(anew),
      target: ms(POINTS_ANEW_AT_MOST),
      missed: anew > POINTS_ANEW_AT_MOST,
    },
  ]
}
