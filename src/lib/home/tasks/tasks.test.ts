/*
 * Pins down how a coach's tasks are judged due, sorted, filtered, moved, grouped by category and
 * edited in the dialog. Cases that depend on time hang on one fixed clock, noon on 10 June 2026,
 * which is passed into the functions rather than read inside them. Two small builders supply the
 * data: one completes a task from a few overrides, the other turns a local day and hour into a
 * stored moment.
 */
import { describe, expect, test } from 'vitest'
import { arrangeTasks, PLAIN_TASK_VIEW, reorderTasks, urgencyLevel } from './arrange'
import { taskCategories } from './categories'
import { draftOfTask, EMPTY_TASK_DRAFT, NO_TIME, taskChanges, taskFromDraft } from './draft'
import { isTaskDueToday, isTaskOverdue, taskDueLabel, taskDueState } from './due'
import type { CoachTask } from './records'

const now = new Date(2026, 5, 10, 12, 0)
/**
 * Takes a local time and gives it in UTC; read back, it shows the same local hour, so the labels
 * hold in whatever zone the tests run. Months count from 0, so 5 is June.
 */
const at = (day: number, hour: number, minute = 0) => new Date(2026, 5, day, hour, minute).toISOString()

const task = (more: Partial<CoachTask> = {}): CoachTask => ({
  id: 'a',
  org_id: 'org',
  coach_id: 'coach',
  title: 'Call Anna',
  priority: 'normal',
  category: null,
  notes: null,
  due_date: null,
  due_at: null,
  completed: false,
  created_at: '2026-06-01T08:00:00Z',
  ...more,
})

describe('when a task is due', () => {
  const today = '2026-06-10'
  // A flag left out counts as false. The midnight suffix of tomorrow's date is cut off after ten
  // characters, and an unreadable `due_at` falls back to the day alone, so its label shows no
  // time.
  test.each<[string, Partial<CoachTask>, { overdue?: boolean; today?: boolean; label: string }]>([
    ['without a date', {}, { label: '' }],
    ['today without a time', { due_date: today }, { today: true, label: '10/06' }],
    ['today, later', { due_date: today, due_at: at(10, 17) }, { today: true, label: '10/06 17:00' }],
    ['today, earlier', { due_date: today, due_at: at(10, 9) }, { overdue: true, label: '10/06 09:00' }],
    ['yesterday', { due_date: '2026-06-09' }, { overdue: true, label: '09/06' }],
    ['tomorrow', { due_date: '2026-06-11T00:00:00' }, { label: '11/06' }],
    ['with an unreadable time', { due_date: today, due_at: 'soon' }, { today: true, label: '10/06' }],
    ['with an unreadable date', { due_date: 'soon' }, { label: '' }],
    ['done, though late', { due_date: '2026-06-09', completed: true }, { label: '09/06' }],
  ])('%s', (_, fields, expected) => {
    const one = task(fields)
    expect(isTaskOverdue(one, now)).toBe(expected.overdue ?? false)
    expect(isTaskDueToday(one, now)).toBe(expected.today ?? false)
    expect(taskDueLabel(one)).toBe(expected.label)
  })

  test('the day is the coach’s, also on a server that is a day behind', () => {
    // `now` is still 10 June: without the third argument this task would be due today, not
    // overdue.
    expect(taskDueState(task({ due_date: '2026-06-10' }), now, '2026-06-11')).toBe('overdue')
    expect(taskDueState(task({ due_date: '2026-06-11' }), now, '2026-06-11')).toBe('today')
  })
})

test('urgency puts undated tasks where their priority belongs', () => {
  const tasks = [
    task({ id: 'low', priority: 'low' }),
    task({ id: 'normal' }),
    task({ id: '4 days', due_date: '2026-06-14' }),
    task({ id: '30 hours', due_date: '2026-06-11', due_at: at(11, 18) }),
    task({ id: 'urgent', priority: 'urgent' }),
    task({ id: '10 hours', due_date: '2026-06-10', due_at: at(10, 22) }),
    task({ id: 'done', completed: true, due_date: '2026-06-01' }),
    task({ id: 'overdue', due_date: '2026-06-09' }),
  ]
  const sorted = arrangeTasks(tasks, PLAIN_TASK_VIEW, now)
  expect(sorted.map(({ id }) => id)).toEqual([
    'overdue',
    'urgent',
    '10 hours',
    '30 hours',
    '4 days',
    'normal',
    'low',
    'done',
  ])
  // The done task scores 1, like the urgent one, yet stands last: the level alone doesn't decide
  // the order.
  expect(sorted.map((one) => urgencyLevel(one, now))).toEqual([0, 1, 1, 2, 3, 4, 5, 1])

  const shown = (view: Partial<typeof PLAIN_TASK_VIEW>) =>
    arrangeTasks(tasks, { ...PLAIN_TASK_VIEW, ...view }, now).map(({ id }) => id)
  expect(shown({ status: 'due' })).toEqual(['overdue', '10 hours'])
  expect(shown({ status: 'completed' })).toEqual(['done'])
  // Undated tasks follow the dated ones in their input order, and the done one stays last although
  // its date is the earliest.
  expect(shown({ sort: 'due_date' })).toEqual([
    'overdue',
    '10 hours',
    '30 hours',
    '4 days',
    'low',
    'normal',
    'urgent',
    'done',
  ])
})

test('moving tasks of a filtered list leaves the hidden ones in their places', () => {
  const order = (ids: string[]) =>
    reorderTasks(
      [...'abcde'].map((id) => ({ id })),
      ids,
    )
      .map(({ id }) => id)
      .join('')
  // The moved tasks share the places they held, 0, 2 and 4; b and d stay at 1 and 3.
  expect(order(['e', 'a', 'c'])).toBe('ebadc')
  // An unknown id and a repeated one are passed over, so only c and a trade places.
  expect(order(['c', 'gone', 'c', 'a'])).toBe('cbade')
})

test('own categories follow the usual ones, once each', () => {
  const used = ['marketing ', 'Client calls', 'client calls', ' ', null].map((category) => ({ category }))
  expect(taskCategories(used).slice(5)).toEqual(['Marketing', 'Client calls'])
})

describe('the dialog’s fields', () => {
  // Minutes are shown as the nearest quarter of the same hour: 52 becomes 45 and 8 becomes 15, but
  // 58 stays at 45 instead of moving to the next hour.
  test.each([
    [52, '45'],
    [58, '45'],
    [8, '15'],
    [0, '00'],
  ])('a task due at :%i shows :%s and keeps its moment when only renamed', (minute, shown) => {
    const stored = task({ due_date: '2026-06-12', due_at: at(12, 10, minute) })
    const draft = draftOfTask(stored, [])
    expect(draft).toMatchObject({ day: '2026-06-12', hour: '10', minute: shown })
    // No `due_at` among the changes: a task due at 10:52 must not slip to 10:45 because the dialog
    // can only show quarters.
    expect(taskChanges(draft, { ...draft, title: ' Write to Anna ' })).toEqual({
      title: 'Write to Anna',
      was: { title: stored.title },
    })
    // Once the hour is touched, the shown minute is what gets stored: 10:52 becomes 11:45.
    expect(taskChanges(draft, { ...draft, hour: '11' }).due_at).toBe(at(12, 11, Number(shown)))
    expect(taskChanges(draft, { ...draft, hour: NO_TIME })).toEqual({ due_date: '2026-06-12', due_at: null, was: {} })
    // Removing the day clears the time as well, since a `due_at` never stands without a
    // `due_date`.
    expect(taskChanges(draft, { ...draft, day: null })).toEqual({ due_date: null, due_at: null, was: {} })
  })

  test('a new task is due at 17:00 of its day; without a day at no time', () => {
    expect(taskFromDraft({ ...EMPTY_TASK_DRAFT, day: '2026-06-12' }).due_at).toBe(at(12, 17))
    expect(taskFromDraft(EMPTY_TASK_DRAFT)).toMatchObject({ due_date: null, due_at: null, notes: null })
  })
})
