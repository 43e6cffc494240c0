/*
 * Builds four sample groups and fills them with posts, comments, reactions, stories, resources and
 * points given by hand. Each group is made first, and the record that comes back, with the coach's
 * member id and the members in order, is passed to the functions that fill it. Feeds and stories
 * name their authors by place in that order, so a different order of people moves the texts to
 * other clients. Clients have to exist beforehand; a program and a shared file are linked if they
 * are found.
 */
import { GROUP_COVER_PRESETS } from '@/lib/groups/covers'
import { ATTACHMENT_PLACEHOLDER_COLORS } from '@/lib/groups/posts'
import type { GroupPointsRule, PostAttachment } from '@/lib/groups/records'
import { AUTO_POINT_RULES, switchedOn } from '@/lib/groups/rules'
import { contentFiles } from '../rooms/content/records'
import { addCoach } from '../rooms/groups/members'
import {
  type GroupRow,
  groupComments,
  groupMembers,
  groupPoints,
  groupPosts,
  groupReactions,
  groupResources,
  groupStories,
  groups,
} from '../rooms/groups/records'
import { programs } from '../rooms/program/records'
import type { SeededPerson } from './clients'
import { sampleFile } from './exercises/catalogue'
import { makePdf, makePicture } from './madeFiles'
import type { Practice } from './practice'
import { Random } from './random'

const DAY_MS = 86_400_000

/**
 * Stands both in the groups' rules and in the awards: givePoints copies its key, label and points
 * into each row, so the two agree.
 */
const HELPING: GroupPointsRule = { key: 'manual_1', label: 'Helped someone in the group', type: 'manual', points: 5 }

/**
 * Switches on a built-in rule and lays changes over it. The key has to be one of AUTO_POINT_RULES;
 * the non-null assertion checks nothing at run time, so a misspelt key reaches switchedOn as
 * undefined.
 */
const auto = (key: string, more: Partial<GroupPointsRule>): GroupPointsRule => ({
  ...switchedOn(AUTO_POINT_RULES.find((rule) => rule.key === key)!),
  ...more,
})

const RULES: GroupPointsRule[] = [
  auto('workout_done', { points: 10 }),
  auto('steps_hit', {
    points: 5,
    target_value: 8000,
    streak_bonus: [
      { days: 5, bonus_pct: 10 },
      { days: 10, bonus_pct: 25 },
    ],
  }),
  auto('checkin_done', { points: 15 }),
  HELPING,
]

interface SamplePost {
  /**
   * Has to stay below the age of the group, or the post predates it: the program group is 22 days
   * old and its first post 20.
   */
  daysAgo: number
  /** A member by place; -1 is the coach. */
  by: number
  text: string
  comments?: [by: number, text: string][]
  attachments?: Omit<PostAttachment, 'id'>[]
  isPinned?: boolean
}

const CREW_FEED: SamplePost[] = [
  {
    daysAgo: 12,
    by: -1,
    isPinned: true,
    text: 'Welcome, everybody! Say hello and tell us one thing you want to do this month that you could not do in spring.',
    comments: [
      [0, 'One proper pull-up 😬'],
      [3, 'Run 5 km without stopping.'],
      [5, 'Sleep eight hours, three nights in a row.'],
      [7, 'Get through a birthday party without "starting again on Monday".'],
      [-1, 'I will hold every one of you to this.'],
    ],
  },
  {
    daysAgo: 9,
    by: 2,
    text: 'Batch-cooked lentil curry, six portions, 32 g of protein each. Recipe in the comments if anybody wants it.',
    comments: [
      [1, 'Yes please!'],
      [-1, 'That is how you win a Wednesday.'],
    ],
    attachments: [{ type: 'photo', filename: 'curry.jpg', placeholderColor: ATTACHMENT_PLACEHOLDER_COLORS[2] }],
  },
  {
    daysAgo: 8,
    by: -1,
    text: [
      'Three things I see in every client who keeps what they have reached:',
      '',
      '1. They weigh themselves often and care about the week, not the day.',
      '2. They have two breakfasts and two lunches that they never have to think about.',
      '3. After a bad day they do the next meal right. Not the next Monday.',
      '',
      'Which one is the hardest for you? Write it below, and I will answer everybody with one small step for this week.',
    ].join('\n'),
    attachments: [
      { type: 'pdf', filename: 'Two breakfasts, two lunches.pdf' },
      {
        type: 'link',
        url: 'https://example.com/steps',
        title: 'Link Preview',
        description: 'https://example.com/steps',
        placeholderColor: ATTACHMENT_PLACEHOLDER_COLORS[3],
      },
    ],
  },
  {
    daysAgo: 6,
    by: 4,
    text: 'First time under 25 minutes on 5 km!',
    comments: [
      [0, 'Wow 🔥'],
      [-1, 'Six months ago you told me you hate running.'],
    ],
    attachments: [{ type: 'video', filename: 'last-metres.mp4', placeholderColor: ATTACHMENT_PLACEHOLDER_COLORS[1] }],
  },
  {
    daysAgo: 3,
    by: -1,
    text: 'A reminder for the weekend: one dinner out is no problem. Three in a row are a plan.',
    comments: [[6, 'Noted 😅']],
  },
  { daysAgo: 1, by: 1, text: 'Rainy day, tired legs, went anyway.' },
]

const PROGRAM_FEED: SamplePost[] = [
  {
    daysAgo: 20,
    by: -1,
    isPinned: true,
    text: 'Six weeks, three sessions a week. The rules are in the challenge. Week one is meant to feel easy.',
  },
  {
    daysAgo: 13,
    by: 1,
    text: 'Week one done. My legs disagree with "easy".',
    comments: [[-1, 'They will forgive you.']],
  },
  { daysAgo: 2, by: 3, text: 'Added 5 kg to my squat and slept like a stone.' },
]

export function seedCommunity(practice: Practice) {
  const { people, store, orgId, today } = practice
  // The groups below are slices of this list and overlap: the clients at places 8 to 10 are in
  // three of them. With a shorter list slice returns what is there, so groups shrink instead of
  // failing.
  const active = people.filter((one) => one.story !== 'lead' && one.story !== 'archived' && one.story !== 'paused')
  const day = (from: number) => new Date(today.getTime() + from * DAY_MS).toISOString().slice(0, 10)

  const cover = storeFile(practice, 'sunrise.png', 'image/png', makePicture(1200, 420, [246, 170, 96], [58, 84, 140]))
  const crewGroup = { name: 'Northside Crew', type: 'Community', cover_image_url: cover.url } as const
  const crew = makeGroup(practice, crewGroup, active.slice(0, 16), 160)
  const moderator = crew.members[2]
  if (moderator) store.update(groupMembers, moderator.id, { role: 'moderator' })
  writeFeed(practice, crew, CREW_FEED)
  addStories(practice, crew)
  addResources(practice, crew)

  const program = store.first(programs, { org_id: orgId })
  const strong = makeGroup(
    practice,
    {
      name: 'Six Strong Weeks',
      type: 'Program',
      description: 'One program, six weeks, and points for showing up.',
      linked_program_id: program?.id ?? null,
      challenge_rules_json: RULES,
      challenge_active: true,
      challenge_start_date: day(-20),
      challenge_end_date: day(22),
    },
    active.slice(8, 18),
    22,
  )
  writeFeed(practice, strong, PROGRAM_FEED)
  givePoints(practice, strong, 18)

  const summer: Partial<GroupRow> & Pick<GroupRow, 'name' | 'type'> = {
    name: 'Summer Steps',
    type: 'Community',
    description: 'Our walking challenge. See you again in June.',
    cover_image_url: GROUP_COVER_PRESETS[1]!,
    challenge_rules_json: [HELPING],
    challenge_start_date: day(-120),
    challenge_end_date: day(-78),
  }
  // Awards start at most 100 days ago and end more than 82 days ago, which keeps them inside the
  // challenge that ran from 120 to 78 days ago.
  givePoints(practice, makeGroup(practice, summer, active.slice(3, 11), 125), 100)
  makeGroup(practice, { name: 'Early Birds', type: 'Community', description: null }, [], 5)

  // The coach has read all but the crew's last post.
  for (const { group, coachId } of [strong, crew]) {
    // Two days lies between the crew's last two posts, three days and one day old, so exactly one
    // is newer than the visit. If the ages in the feed change, this number has to follow.
    const days = group === crew.group ? 2 : 0
    store.update(groupMembers, coachId, { last_seen_at: new Date(today.getTime() - days * DAY_MS).toISOString() })
  }
}

interface Made {
  group: GroupRow
  coachId: string
  /**
   * Ids of member rows, not of clients; authors, reactions and points refer to these.
   */
  members: { id: string; person: SeededPerson }[]
}

/**
 * Inserts the group, then the coach as a member, then one member per person in the order given.
 * Defaults stand before the spread of more, so a caller can replace even created_at, or clear the
 * description with an explicit null.
 */
function makeGroup(
  { store, orgId, ownerId, today }: Practice,
  more: Pick<GroupRow, 'name' | 'type'> & Partial<GroupRow>,
  people: SeededPerson[],
  daysAgo: number,
): Made {
  const group = store.insert(groups, {
    org_id: orgId,
    description: 'Wins, questions and recipes. Be kind.',
    cover_image_url: null,
    created_by: ownerId,
    created_at: new Date(today.getTime() - daysAgo * DAY_MS).toISOString(),
    ...more,
  })
  const coachId = addCoach(store, group, ownerId).id
  const members = people.map((person) => {
    const member = { org_id: orgId, group_id: group.id, client_id: person.clientId, role: 'member' as const }
    return { id: store.insert(groupMembers, member).id, person }
  })
  return { group, coachId, members }
}

/**
 * Places wrap around, so a feed works for small groups too: with 10 members place 12 is member 2.
 * A negative place stays negative under the remainder and finds nobody, and an empty group gives
 * NaN as index; both fall back to the coach, who has a member id but no client id.
 */
const authorIn = ({ coachId, members }: Made, place: number) => {
  const member = members[place % members.length]
  return place < 0 || !member
    ? { author_member_id: coachId, author_client_id: null }
    : { author_member_id: member.id, author_client_id: member.person.clientId }
}

function writeFeed({ store, today, ownerId }: Practice, made: Made, feed: SamplePost[]) {
  const { group, members } = made
  const random = new Random(`feed ${group.name}`)
  const inGroup = { org_id: group.org_id, group_id: group.id }
  const ago = (days: number, hours = 0) => new Date(today.getTime() - days * DAY_MS + hours * 3_600_000).toISOString()

  for (const { daysAgo, by, text, comments = [], attachments = [], isPinned = false } of feed) {
    // A post by the coach carries the owner's user id in created_by, a client's post null.
    // Attachment ids count within the post, so att-1 occurs in several posts.
    const post = store.insert(groupPosts, {
      ...inGroup,
      ...authorIn(made, by),
      created_by: by < 0 ? ownerId : null,
      body: text,
      created_at: ago(daysAgo),
      is_pinned: isPinned,
      attachments_json: attachments.map((one, place) => ({ id: `att-${place + 1}`, ...one })),
    })
    comments.forEach(([commenter, body], place) => {
      // Comments follow the post in steps of one hour: on a post 12 days old the first is 11 days
      // and 23 hours old. A post from yesterday has room for 23 before they reach the present.
      const comment = { ...inGroup, post_id: post.id, body, created_at: ago(daysAgo, place + 1) }
      store.insert(groupComments, { ...comment, ...authorIn(made, commenter) })
    })
    // Each member is drawn once per post and so gives at most one reaction, with a chance of 35
    // percent. The coach is not in members and never reacts here.
    for (const { id } of members.filter(() => random.chance(0.35))) {
      const emoji = random.pick(['👍', '🔥', '💪', '👏'])
      store.insert(groupReactions, { ...inGroup, target_type: 'post', target_id: post.id, member_id: id, emoji })
    }
  }
}

function storeFile({ store, files, orgId, ownerId }: Practice, name: string, type: string, bytes: Uint8Array) {
  const upload = files.save(store, { name, type, bytes }, { org_id: orgId, uploaded_by: ownerId, folder: 'group' })
  return { url: files.publicUrl(upload), size: upload.size }
}

function addStories(practice: Practice, made: Made) {
  const { store, today } = practice
  const dawn = makePicture(540, 960, [252, 176, 98], [64, 78, 140])
  const plate = makePicture(540, 960, [150, 190, 110], [240, 214, 150])
  const add = (by: number, hoursAgo: number, name: string, caption: string | null, bytes: Uint8Array) => {
    // The ending of the file name decides both the media type and the MIME type, so a name has to
    // fit its bytes.
    const isVideo = name.endsWith('.mp4')
    store.insert(groupStories, {
      org_id: made.group.org_id,
      group_id: made.group.id,
      ...authorIn(made, by),
      media_type: isVideo ? 'video' : 'photo',
      media_url: storeFile(practice, name, isVideo ? 'video/mp4' : 'image/png', bytes).url,
      caption,
      created_at: new Date(today.getTime() - hoursAgo * 3_600_000).toISOString(),
    })
  }
  add(4, 9, 'morning.png', 'Up before the sun', dawn)
  add(4, 3, 'lunch.png', 'And a lunch to match', plate)
  add(1, 6, 'walk.png', null, makePicture(540, 960, [120, 160, 190], [70, 110, 90]))
  add(-1, 2, 'squat.mp4', 'Knees follow the toes', sampleFile('squat-side.mp4'))
}

function addResources(practice: Practice, { group }: Made) {
  const { store, ownerId } = practice
  const add = (name: string, more: { file_type: string; file_size: number; [key: string]: string | number }) =>
    store.insert(groupResources, {
      org_id: group.org_id,
      group_id: group.id,
      name,
      uploaded_by: ownerId,
      ...more,
    })
  const calendar = makePdf('Our month', ["First Sunday: a walk by the river, ten o'clock.", 'Third Sunday: questions.'])
  const { url, size } = storeFile(practice, 'Our month.pdf', 'application/pdf', calendar)
  add('Our month.pdf', { file_url: url, file_type: 'PDF', file_size: size })
  // Refers to a file of the content library by id instead of storing a second copy. Without a file
  // of that name the group has one resource less.
  const shared = store.first(contentFiles, { org_id: group.org_id, name: 'Shopping list.csv' })
  if (shared) add(shared.name, { content_file_id: shared.id, file_type: 'text', file_size: shared.file_size })
}

/** What the coach awarded by hand. The other rules score the clients' logs. */
function givePoints({ store, today }: Practice, { group, coachId, members }: Made, firstDaysAgo: number) {
  const random = new Random(`points ${group.name}`)
  for (const { id } of members) {
    // Starts up to 9 days after the given day and moves toward today in steps of 5 to 12 days,
    // within a window of 18 days. With 18 the limit is 0, so no award lies in the future: a start
    // at 15 days and steps of 7 and 9 give awards 15 and 8 days ago, and the next value, -1, ends
    // the loop.
    for (let days = firstDaysAgo - random.whole(0, 9); days > firstDaysAgo - 18; days -= random.whole(5, 12)) {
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
