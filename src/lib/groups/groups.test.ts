/*
 * Checks the pure helpers behind the group screens: ranking, the coach's acting membership,
 * covers, initials, top emojis and story circles. Most cases are about ties, missing values and
 * fallbacks, where a small change in sorting or defaults would show up first.
 */
import { expect, test } from 'vitest'
import { GROUP_COVER_PRESETS, groupInitial, resolveGroupCover } from './covers'
import { actingMemberOf, leaderboardOf } from './members'
import { topEmojis } from './posts'
import type { GroupMember } from './records'
import { newestByAuthor } from './stories'

/**
 * The cast lets a test give just the fields it needs. `more` is spread last, so it can override
 * the role. A null name stands for a membership without a client.
 */
const member = (id: string, name: string | null, more: Partial<GroupMember> = {}) =>
  ({ id, role: 'member', client: name ? { full_name: name } : null, ...more }) as GroupMember

test('the leaderboard sums points in tenths, keeps ties in order, and leaves out who has left', () => {
  const members = [member('a', 'Anna Berg'), member('b', 'Boris Dahl'), member('c', null, { role: 'coach' })]
  const entries = [
    ['b', 0.8],
    ['gone', 90],
    // In binary numbers a little less than 0.8.
    ['a', 0.1],
    ['a', 0.7],
    ['c', 11.5],
  ].map(([member_id, points]) => ({ member_id, points }) as { member_id: string; points: number })
  // The 90 points of "gone" would lead the list if they weren't filtered out. 0.1 + 0.7 is rounded
  // to 0.8, a tie with Boris, who stays ahead because his entry came first. Ranks still count on,
  // 2 and 3.
  expect(leaderboardOf(entries, members)).toMatchObject([
    { rank: 1, display_name: 'Coach', avatar_initials: 'C', total_points: 11.5 },
    { rank: 2, display_name: 'Boris Dahl', total_points: 0.8 },
    { rank: 3, display_name: 'Anna Berg', avatar_initials: 'AB', total_points: 0.8 },
  ])
})

test('a coach acts through their own membership, else through that of the first coach', () => {
  const members = [
    member('client', 'Anna'),
    member('first', null, { role: 'coach', user_id: '1' }),
    member('second', null, { role: 'coach', user_id: '2' }),
  ]
  expect(actingMemberOf(members, '2')?.id).toBe('second')
  expect(actingMemberOf(members, '3')?.id).toBe('first')
  // Without a coach among the members there is nobody to act through, so callers must expect
  // undefined.
  expect(actingMemberOf([members[0]!], '3')).toBeUndefined()
})

// An empty id equals a missing one. The presets at 5 and 0 pin the hash of the name: another hash,
// or another number of presets, would repaint groups that have no cover of their own. In the last
// case quotes and slashes fail the gradient pattern, so a preset is used.
test.each([
  [
    { id: '', name: 'Fat Loss Crew' },
    { isImage: false, value: GROUP_COVER_PRESETS[5] },
  ],
  [{ name: 'abc' }, { isImage: false, value: GROUP_COVER_PRESETS[0] }],
  [{ cover_image_url: 'radial-gradient(red, blue)' }, { isImage: false, value: 'radial-gradient(red, blue)' }],
  [{ cover_image_url: 'https://example.com/a.jpg' }, { isImage: true, value: 'https://example.com/a.jpg' }],
  // What could load something is no gradient, and no picture either.
  [{ name: 'abc', cover_image_url: 'linear-gradient(red, url("//evil"))' }, { isImage: false }],
])('the cover of %o', (group, cover) => expect(resolveGroupCover(group)).toMatchObject(cover))

// "demo:" alone leaves nothing after the prefix is cut, so the whole name is used and gives D.
test('the letter of a group leaves out a leading "demo:"', () => {
  expect(['Demo: fat loss', 'demo:', 'élan'].map(groupInitial)).toEqual(['F', 'D', 'É'])
})

test('the emojis given most come first, equal ones as they came', () => {
  // Spreading splits the text into whole emojis. The counts are 3, 2, 1 and 1; of the two single
  // ones the earlier takes the third place.
  const reactions = [...'👍🔥👍💪🔥👍👏'].map((emoji) => ({ emoji }))
  expect(topEmojis(reactions)).toEqual(['👍', '🔥', '💪'])
})

test('each author has one circle, for the newest story', () => {
  const story = (id: string, author_member_id: string, hour: number) => ({
    id,
    author_member_id,
    created_at: `2026-05-01T0${hour}:00:00Z`,
  })
  // Author a goes from hour 3 to 5 and ignores the later listed hour 1. Story 3 at hour 5 then
  // precedes story 2 at hour 4.
  const stories = [story('1', 'a', 3), story('2', 'b', 4), story('3', 'a', 5), story('4', 'a', 1)]
  expect(newestByAuthor(stories).map(({ id }) => id)).toEqual(['3', '2'])
})
