import type { GroupPointsRule } from '@/lib/groups/records'
import { addCoach } from '../rooms/groups/members'
import {
  type GroupRow,
  groupComments,
  groupMembers,
  groupPoints,
  groupPosts,
  groupReactions,
  groupStories,
  groups,
} from '../rooms/groups/records'
import type { SeededPerson } from './clients'
import { makePicture } from './madeFiles'
import type { Practice } from './practice'
import { Random } from './random'

const DAY_MS = 86_400_000

const HELPING: GroupPointsRule = { key: 'manual_1', label: 'Helped someone in the group', type: 'manual', points: 5 }

const RULES: GroupPointsRule[] = [
  { key: 'workout_done', label: 'Workout Completed', type: 'auto', source: 'client_sessions', icon: '💪', points: 10 },
  {
    key: 'checkin_done',
    label: 'Check-In Done On Time',
    type: 'auto',
    source: 'form_submissions',
    icon: '✅',
    points: 15,
  },
  HELPING,
]

// Days ago, who writes (-1 is the coach), text, comments
const FEED: [number, number, string, [number, string][]][] = [
  [
    12,
    -1,
    'Welcome, everybody! Say hello and tell us one thing you want to do this month that you could not do in spring.',
    [
      [0, 'One proper pull-up 😬'],
      [3, 'Run 5 km without stopping.'],
      [5, 'Sleep eight hours, three nights in a row.'],
    ],
  ],
  [
    9,
    2,
    'Batch-cooked lentil curry, six portions, 32 g of protein each. Recipe in the comments if anybody wants it.',
    [
      [1, 'Yes please!'],
      [-1, 'That is how you win a Wednesday.'],
    ],
  ],
  [
    6,
    4,
    'First time under 25 minutes on 5 km!',
    [
      [0, 'Wow 🔥'],
      [-1, 'Six months ago you told me you hate running.'],
    ],
  ],
  [3, -1, 'A reminder for the weekend: one dinner out is no problem. Three in a row are a plan.', [[6, 'Noted 😅']]],
  [1, 1, 'Rainy day, tired legs, went anyway.', []],
]

export function seedCommunity(practice: Practice) {
  const { people } = practice
  const active = people.filter((one) => one.story !== 'lead' && one.story !== 'archived' && one.story !== 'paused')
  const crew = makeGroup(practice, { name: 'Northside Crew', type: 'Community' }, active.slice(0, 16))
  writeFeed(practice, crew)

  const start = new Date(practice.today.getTime() - 20 * DAY_MS).toISOString().slice(0, 10)
  const end = new Date(practice.today.getTime() + 22 * DAY_MS).toISOString().slice(0, 10)
  const challenge = { challenge_active: true, challenge_start_date: start, challenge_end_date: end }
  const strong = { name: 'Six Strong Weeks', type: 'Program', challenge_rules_json: RULES, ...challenge } as const
  givePoints(practice, makeGroup(practice, strong, active.slice(8, 18)))
}

interface Made {
  group: GroupRow
  coachId: string
  members: { id: string; person: SeededPerson }[]
}

function makeGroup(
  { store, orgId, ownerId }: Practice,
  more: Pick<GroupRow, 'name' | 'type'> & Partial<GroupRow>,
  people: SeededPerson[],
): Made {
  const group = store.insert(groups, {
    org_id: orgId,
    description: 'Wins, questions and recipes. Be kind.',
    cover_image_url: null,
    created_by: ownerId,
    ...more,
  })
  const coachId = addCoach(store, group, ownerId).id
  const members = people.map((person) => {
    const member = { org_id: orgId, group_id: group.id, client_id: person.clientId, role: 'member' as const }
    return { id: store.insert(groupMembers, member).id, person }
  })
  return { group, coachId, members }
}

function writeFeed({ store, files, today }: Practice, { group, coachId, members }: Made) {
  const random = new Random('feed')
  const inGroup = { org_id: group.org_id, group_id: group.id }
  const author = (index: number) =>
    index < 0
      ? { author_member_id: coachId, author_client_id: null }
      : { author_member_id: members[index]!.id, author_client_id: members[index]!.person.clientId }
  const daysAgo = (days: number, hours = 0) =>
    new Date(today.getTime() - days * DAY_MS + hours * 3_600_000).toISOString()

  FEED.forEach(([days, writer, body, comments], index) => {
    const about = { ...inGroup, body, created_at: daysAgo(days), is_pinned: index === 0 }
    const post = store.insert(groupPosts, { ...about, ...author(writer), attachments_json: [] })
    comments.forEach(([commenter, text], place) => {
      const comment = { ...inGroup, post_id: post.id, body: text, created_at: daysAgo(days, place + 1) }
      store.insert(groupComments, { ...comment, ...author(commenter) })
    })
    for (const { id } of members.filter(() => random.chance(0.35))) {
      const reaction = {
        target_type: 'post',
        target_id: post.id,
        member_id: id,
        emoji: random.pick(['👍', '🔥', '💪', '👏']),
      }
      store.insert(groupReactions, { ...inGroup, ...reaction })
    }
  })
  const picture = files.save(
    store,
    { name: 'morning.png', type: 'image/png', bytes: makePicture(540, 960, [252, 176, 98], [64, 78, 140]) },
    { org_id: group.org_id, folder: 'group' },
  )
  store.insert(groupStories, {
    ...inGroup,
    ...author(4),
    media_type: 'photo',
    media_url: files.publicUrl(picture),
    caption: 'Up before the sun',
    created_at: daysAgo(0, -3),
  })
}

/** What the coach awarded by hand. The other rules score the clients' logs. */
function givePoints({ store, today }: Practice, { group, coachId, members }: Made) {
  const random = new Random('points')
  for (const { id } of members) {
    for (let days = random.whole(0, 18); days > 0; days -= random.whole(5, 12)) {
      store.insert(groupPoints, {
        org_id: group.org_id,
        group_id: group.id,
        member_id: id,
        points: HELPING.points,
        reason: HELPING.label,
        rule_key: HELPING.key,
        awarded_by: coachId,
        is_auto: false,
        created_at: new Date(today.getTime() - days * DAY_MS).toISOString(),
      })
    }
  }
}
