/*
 * Writes a coach's to-do list, a handful of proposals and about two months of work hours into the
 * store. Tasks and proposals look up clients by their story and put first names into the text, so
 * the people have to be seeded first, with stories that fit. Work hours are written for each
 * membership of the organisation, which means the team's memberships have to be there too. Dates
 * count from the practice's today.
 */
import { fromIsoDate, shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import type { CoachTask } from '@/lib/home/tasks/records'
import { memberships } from '../accounts'
import { propose } from '../rooms/assistant/suggestions'
import { workTimes } from '../rooms/core/workTime'
import { coachTasks } from '../rooms/home/tasks'
import type { SeededPerson } from './clients'
import type { Practice } from './practice'
import { Random } from './random'

const TRACKED_DAYS = 60

/** The coach's own side of the practice: what is to do, what the assistant proposes, and how long everybody worked. */
export function seedCoachWork(practice: Practice) {
  seedTasks(practice)
  seedSuggestions(practice)
  seedWelcomes(practice)
  const { store, orgId } = practice
  for (const { user_id, role } of store.list(memberships, { org_id: orgId })) {
    // The share scales the seconds within an hour, not the number of hours: an hour drawn as 3000
    // seconds stays 3000 for the owner and becomes 1800 for the others.
    seedWorkTimes(practice, user_id, role === 'owner' ? 1 : 0.6)
  }
}

/** The nth client of a story, so that tasks and suggestions are about the right people. */
const someone = ({ people }: Practice, story: SeededPerson['story'], index = 0) =>
  people.filter((person) => person.story === story)[index]!

function seedTasks(practice: Practice) {
  const { store, orgId, ownerId, today } = practice
  // Index 2 is 'thriving' and asks for the second such client; the other stories take their first.
  // Each lookup must find somebody, because reading firstName of a missing client throws and stops
  // the seeding.
  const [slipping, quiet, star, fresh, lead] = (['slipping', 'quiet', 'thriving', 'new', 'lead'] as const).map(
    (story, index) => someone(practice, story, index === 2 ? 1 : 0).firstName,
  )
  const day = toIsoDate(today)
  /** `in` days from today, at an hour or at no particular time. */
  const due = (days: number, hour?: number): Partial<CoachTask> => {
    const due_date = shiftIsoDate(day, days)
    const due_at = fromIsoDate(due_date)
    // Sets the hour in the time zone of the server, before the conversion to UTC. The test below
    // compares with undefined, so hour 0 would count as midnight and not as no time.
    due_at.setHours(hour ?? 0)
    return { due_date, due_at: hour === undefined ? null : due_at.toISOString() }
  }
  const tasks: (Pick<CoachTask, 'title'> & Partial<CoachTask>)[] = [
    {
      title: `Call ${quiet} and ask how she is`,
      priority: 'urgent',
      category: 'Follow-up',
      ...due(-1, 17),
      notes: 'No word for more than a week. Don’t talk about training first.',
    },
    { title: `Plan ${star}’s peak week`, category: 'Programming', ...due(0) },
    { title: `Answer ${lead}, who asked about prices`, category: 'Marketing', ...due(0, 20) },
    {
      title: `Swap ${slipping}’s squats until the knee is calm`,
      category: 'Programming',
      ...due(1, 12),
      notes: 'Box squat or split squat, and ask again on Friday.',
    },
    { title: `First month with ${fresh}: book the review call`, category: 'Follow-up', ...due(4, 10) },
    { title: 'Write three breakfasts with 35 g of protein', category: 'Nutrition', priority: 'low' },
    { title: 'Renew the gym’s insurance', category: 'Admin', ...due(11) },
    { title: 'Send the invoices for last month', category: 'Admin', completed: true, ...due(-3) },
    { title: 'Film the hip hinge from the side', completed: true },
  ]
  // Defaults stand before the spread so that a task can replace them; position and created_at
  // stand after it and always follow the list. Each task is 20 hours older than the one before:
  // the first was created 20 hours ago, the ninth 180.
  tasks.forEach((task, position) =>
    store.insert(coachTasks, {
      org_id: orgId,
      coach_id: ownerId,
      priority: 'normal',
      category: null,
      notes: null,
      due_date: null,
      due_at: null,
      completed: false,
      ...task,
      position,
      created_at: new Date(today.getTime() - (position + 1) * 20 * 3_600_000).toISOString(),
    }),
  )
}

function seedSuggestions(practice: Practice) {
  const { store, orgId } = practice
  const [slipping, steady] = (['slipping', 'steady'] as const).map((story) => someone(practice, story))
  propose(store, {
    org_id: orgId,
    client_id: null,
    feature: 'content_suggestions',
    payload: {
      title: 'Training when life gets in the way',
      angle: 'Three sessions that take 25 minutes, for weeks that fall apart',
      evidence: 'five clients wrote about deadlines this month',
    },
  })
  propose(store, {
    org_id: orgId,
    client_id: steady!.clientId,
    feature: 'client_notes',
    payload: {
      title: 'Trains before work',
      content: 'Gets up at 5:30 on training days and cannot stay longer than an hour. Evenings belong to the family.',
      category: 'general',
    },
  })
  propose(store, {
    org_id: orgId,
    client_id: slipping!.clientId,
    feature: 'draft_reply',
    payload: {
      draft: `Thanks for telling me about the knee, ${slipping!.firstName}. Leave out the squats this week and send me a short video of your split squat, then we decide together.`,
    },
  })
}

const WELCOMES = [
  'Hi {name}! Your first plan is in the app. Start with the short session, and tell me afterwards how it felt.',
  'Good to have you here, {name}. You wrote that you train at lunchtime, so every session fits into 45 minutes.',
  'Welcome, {name}! No diet for now: log what you eat on three ordinary days, and we build on that.',
  'Καλώς ήρθες, {name}! Το πρώτο σου πρόγραμμα είναι έτοιμο. Ξεκίνα με ελαφριά βάρη και γράψε μου πώς πήγε.',
  'Hello {name}, thank you for filling in your profile. Shall we have a short call this week, before I write your plan?',
]

function seedWelcomes({ store, orgId, people, today }: Practice) {
  const newcomers = people.filter(({ story }) => story === 'new')
  WELCOMES.forEach((text, index) => {
    // Texts and newcomers are paired by place: the fourth new client gets the Greek text, so
    // reordering the people changes who is greeted in it. With fewer newcomers than texts the rest
    // is skipped, and a sixth newcomer gets no proposal.
    const person = newcomers[index]
    if (!person) return
    propose(store, {
      org_id: orgId,
      client_id: person.clientId,
      feature: 'onboarding_digest',
      payload: { welcome_message: text.replace('{name}', person.firstName) },
      created_at: today.toISOString(),
    })
  })
}

/** Hours of the clock at which somebody works in the application; busier in the mornings, short on Saturdays. */
function seedWorkTimes({ store, today }: Practice, user_id: string, share: number) {
  const random = new Random(`work ${share}`)
  const day = toIsoDate(today)
  for (let back = TRACKED_DAYS; back >= 0; back -= 1) {
    const date = shiftIsoDate(day, -back)
    const weekday = fromIsoDate(date).getDay()
    const hours = weekday === 0 ? [] : weekday === 6 ? [8, 9] : [6, 7, 8, 10, 13, 14, 15]
    for (const clock of hours) {
      const hour = `${date}T${String(clock).padStart(2, '0')}:00:00.000Z`
      const seconds = Math.round(random.whole(1200, 3300) * share)
      // Keeps only hours that are already over. Both sides are ISO strings in UTC, so comparing
      // text compares time: at 10:30 the limit is 09:30, which drops the hour from 10:00 and keeps
      // the one from 08:00. Of those left, about 15 percent are skipped as gaps.
      if (hour >= new Date(today.getTime() - 3_600_000).toISOString() || random.chance(0.15)) continue
      store.put(workTimes, { id: `${user_id}:${hour}`, user_id, hour, seconds })
    }
  }
}
