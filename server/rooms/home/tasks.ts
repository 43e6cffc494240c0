/*
 * Keeps each coach's private to-do list: the usual list, create, update and remove routes, plus
 * one that reorders. Every route goes through the same ownership test, either by filtering the
 * rows or by refusing with a 404. The order lives in `position`, lowest first: creating writes a
 * number below the lowest, and reordering numbers the list from 0 again.
 */
import { z } from 'zod'
import { reorderTasks } from '@/lib/home/tasks/arrange'
import type { CoachTask } from '@/lib/home/tasks/records'
import { isOwn, signedIn } from '../../access'
import { type Call, route } from '../../app'
import { notFound } from '../../errors'
import { idList, isoDay, isoMoment } from '../../fields'
import { resource } from '../../resource'
import { collection, type Stored } from '../../store'
import { refuseIfSuspended } from '../../workspaces'

/** `position` holds the coach's own order, from the top. */
export type CoachTaskRow = Stored<CoachTask> & { position: number }

export const coachTasks = collection<CoachTaskRow>('coach_tasks', { org: 'org_id', parent: 'coach_id', label: 'Task' })

/** Tasks are private: to others in the practice they don't exist. */
const isMine = (call: Call, task: CoachTaskRow) => isOwn(call, task.org_id, task.coach_id)

function refuseOthers(call: Call, task: CoachTaskRow) {
  if (!isMine(call, task)) throw notFound('Task')
}

/**
 * Sorted by position, so the first row is the top of the list; creating a task relies on that.
 */
export const ownTasks = (call: Call, org_id: string | string[]): CoachTaskRow[] =>
  call.store.list(coachTasks, { org_id }, { order: 'position' }).filter((task) => isMine(call, task))

const word = z.string().max(255)

resource<CoachTaskRow>({
  path: '/coach-tasks',
  of: coachTasks,
  write: 'member',
  fields: z.object({
    title: z.string().trim().min(1, 'Please give the task a title.').max(1000),
    priority: z.enum(['urgent', 'normal', 'low']).default('normal'),
    category: z.string().max(100).nullable().default(null),
    notes: z.string().max(20_000).nullable().default(null),
    due_date: isoDay.nullable().default(null),
    due_at: isoMoment.nullable().default(null),
    completed: z.boolean().default(false),
    attachments: z
      .array(z.object({ name: word, url: z.string().max(2000), type: word }))
      .max(100)
      .nullish(),
  }),
  notStored: ['coach_id'],
  order: 'position',
  only: ['list', 'create', 'update', 'remove'],
  // The position stays on the server; whoever reads the list knows the order from the order of the
  // rows.
  present: (tasks, call) => tasks.filter((task) => isMine(call, task)).map(({ position: _, ...task }) => task),
  // Without `before` it is a new task. Its owner is whoever is signed in, whatever the request
  // says, and its position is one less than the top one's: 0 gives -1, and an empty list gives -1
  // too.
  beforeWrite: (changes, call, before) => {
    if (before) {
      refuseOthers(call, before)
      return changes
    }
    // New tasks go to the top.
    return {
      ...changes,
      coach_id: signedIn(call).id,
      position: (ownTasks(call, changes.org_id!)[0]?.position ?? 0) - 1,
    }
  },
  beforeRemove: (task, call) => refuseOthers(call, task),
})

route('POST', '/coach-tasks/reorder', 'self', (call) => {
  const { task_ids } = z.object({ task_ids: idList }).parse(call.body)
  // The request names no organisation, so it is found from the tasks. All of the coach's tasks
  // there are loaded, as those not named must keep their places; ids of other people's tasks drop
  // out here.
  const tasks = ownTasks(call, [...new Set(call.store.list(coachTasks, { id: task_ids }).map(({ org_id }) => org_id))])
  const moved = tasks.filter(({ id }) => task_ids.includes(id))
  // Checked for every organisation before the first write, so a refusal leaves the order
  // untouched.
  for (const orgId of new Set(moved.map(({ org_id }) => org_id))) refuseIfSuspended(call.store, orgId)
  reorderTasks(tasks, task_ids).forEach((task, position) => {
    // Tasks that already have the right number are not written again.
    if (task.position !== position) call.store.update(coachTasks, task.id, { position })
  })
  return null
})
