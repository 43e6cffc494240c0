/*
 * Checks the pure rules for tags, for starting a program and for calendars whose phases are
 * deleted or change length. The later tests share one calendar of three phases, built with
 * phaseWeeks, and compare week numbers or whole sentences. They derive changed copies by
 * spreading, so the shared fixtures stay the same from test to test.
 */
import { expect, it } from 'vitest'
import { storedWeeks, weeksTaken, withoutPhase, withPhaseAgain } from './deletedPhases'
import { newEditorPhase, phaseWeeks } from './editor'
import { misplacedNotes } from './misplaced'
import { defaultProgramSchedule, firstWeekNote, hasSchedule, isProgramRunValid, spreadNote } from './run'
import { programTags } from './tags'

it('shows a name on the record only when no linked tag has it', () => {
  const program = {
    program_tags: [{ id: 't1', name: 'Hypertrophy', color: null }],
    tags_json: ['hypertrophy', 'Deload', 'deload'],
  }
  // Names are compared without regard to case: the linked tag covers "hypertrophy", and of
  // "Deload" and "deload" the first spelling stays. A name without a linked tag serves as its own
  // id.
  expect(programTags(program)).toEqual([
    { id: 't1', name: 'Hypertrophy' },
    { id: 'Deload', name: 'Deload' },
  ])
})

const entry = { id: 'e', workout_id: 'w', workout_name: 'A', phase_id: 'p', week_index: 1, day_index: 0 }

it('starts a program without a calendar on Monday, Wednesday and Friday', () => {
  expect(defaultProgramSchedule()).toEqual({
    run_mode: 'calendar',
    days: [1, 3, 5],
    sessions_per_week: 3,
    progression_basis: 'week',
  })
  // A stored calendar already fixes the days, so none are preselected.
  expect(defaultProgramSchedule({ schedule_json: [entry] }).days).toEqual([])
})

it('accepts a run only with days to train on, or with a weekly number', () => {
  expect(isProgramRunValid({ schedule_json: null }, { run_mode: 'calendar', days: [] })).toBe(false)
  expect(isProgramRunValid({ schedule_json: [entry] }, { run_mode: 'calendar', days: [] })).toBe(true)
  expect(isProgramRunValid({}, { run_mode: 'calendar', days: [2] })).toBe(true)
  // A calendar doesn't make up for a missing weekly number when workouts run in order.
  expect(isProgramRunValid({ schedule_json: [entry] }, { run_mode: 'in_order', sessions_per_week: 0 })).toBe(false)
  expect(isProgramRunValid({}, { run_mode: 'in_order', sessions_per_week: 2 })).toBe(true)
})

it('says what becomes of the first week’s workouts before the start', () => {
  const schedule_json = [entry, { ...entry, day_index: 2 }, { ...entry, week_index: 2 }]
  // The entries stand on Monday and Wednesday of week 1 and Monday of week 2. Before Thursday lie
  // the first two, before Tuesday only one; the entry of week 2 isn't counted.
  const thursday = firstWeekNote({ schedule_json }, '2026-07-30')
  expect(thursday).toContain('(27 Jul - 2 Aug). Its 2 workouts before Thu 30 Jul move forward')
  expect(firstWeekNote({ schedule_json }, '2026-07-28')).toContain('Its 1 workout before Tue 28 Jul moves forward')
  expect(firstWeekNote({ schedule_json }, '2026-07-23')).toContain('(20-26 Jul)')
  expect(firstWeekNote({ schedule_json }, '2026-07-27')).toBeNull()
})

it('names the workouts that find none of the chosen days', () => {
  // Out of order on purpose: the dropped names below show that order_index decides who goes
  // without a day, not the position in the list.
  const workouts = [3, 1, 2, 5, 4, 6].map((order_index) => ({ name: `W${order_index}`, order_index }))
  const phases = [
    { duration_value: 2, workouts: [...workouts, { name: 'Walk', order_index: 7, is_optional: true }] },
    { duration_value: 2, workouts },
  ]
  const [monday, wednesday, sunday] = ['2026-07-27', '2026-07-29', '2026-08-02'] as const
  expect(spreadNote(phases, [1, 3, 5], monday)).toBeNull()
  // Weeks run from Monday, so a Wednesday start leaves two days in the first week and three in the
  // second: five for six workouts. The optional walk isn't counted, and the second phase has all
  // its six days, hence 1 of 12.
  expect(spreadNote(phases, [1, 3, 5], wednesday)).toContain('1 of 12 workouts is dropped, as no day is left: "W6".')
  // Day 0 is Sunday, the last day of its week: one day plus three leaves four for six workouts.
  expect(spreadNote(phases, [0, 1, 3], sunday)).toContain(
    '2 of 12 workouts are dropped, as no day is left: "W5", "W6".',
  )
  expect(spreadNote(phases, [], monday)).toBeNull()
})

/** Three phases of four weeks, with a workout in the first and the last week of each. */
const phases = ['Learn', 'Build', 'Peak'].map((name, at) => ({ ...newEditorPhase(at), id: name, name }))
/**
 * Gives weeks 1, 4, 5, 8, 9 and 12, with ids such as "Build 5".
 */
const schedule = phaseWeeks(phases).flatMap(({ id, firstWeek, lastWeek }) =>
  [firstWeek, lastWeek].map((week_index) => ({ ...entry, id: `${id} ${week_index}`, phase_id: id, week_index })),
)
const weeksOf = (entries: typeof schedule) => entries.map(({ week_index }) => week_index)

it.each([
  ['Learn', [1, 4, 5, 8]],
  ['Build', [1, 4, 5, 8]],
  ['Peak', [1, 4, 5, 8]],
])('a deleted phase takes its weeks along, and brings them back: %s', (name, left) => {
  const deleted = phaseWeeks(phases).find(({ id }) => id === name)!
  const rest = withoutPhase(schedule, deleted)
  expect(weeksOf(rest)).toEqual(left)
  // Placed meanwhile, in the last week.
  const added = { ...rest.at(-1)!, id: 'new' }
  // The new entry is unknown to the old calendar, so its week 8 is shifted by the four returning
  // weeks to 12, unless the phase comes back behind it, as Peak does in week 9.
  const again = withPhaseAgain([...rest, added], deleted, schedule)
  expect(again.filter(({ id }) => id !== 'new')).toEqual(expect.arrayContaining(schedule))
  expect(again.find(({ id }) => id === 'new')!.week_index).toBe(name === 'Peak' ? 8 : 12)
})

it.each([
  ['Learn', 4, [1, 4]],
  ['Learn', 6, [1, 4]],
  ['Learn', 2, [1, 4]],
  ['Build', 6, [5, 8]],
  ['Build', 2, [5, 8]],
])('takes the weeks of its workouts, whatever the length of the first phase has become: %s, %i', (id, weeks, taken) => {
  const changed = [{ ...phases[0]!, durationWeeks: weeks }, ...phases.slice(1)]
  // With Learn at six weeks, Build would nominally span 7-10. Learn's last workout in week 4 and
  // Peak's first in week 9 confine it to 5-8.
  const { firstWeek, lastWeek } = weeksTaken(id, { phases: changed, schedule })
  expect([firstWeek, lastWeek]).toEqual(taken)
  // One that was moved among those of another phase says nothing.
  const moved = schedule.map((one) => (one.id === 'Peak 12' ? { ...one, week_index: 2 } : one))
  // Peak now has a workout in week 2, before Learn's last, so the phases no longer follow one
  // another and the nominal weeks count.
  expect(weeksTaken('Build', { phases, schedule: moved })).toEqual({ id: 'Build', firstWeek: 5, lastWeek: 8 })
})

it('shows what the server still counts in the old weeks where it will be once the deletion is saved', () => {
  // Learn goes first with weeks 1-4; Peak then stands in 5-8, no longer 9-12. Stored week 9
  // therefore becomes 5 and falls into Peak, which gives null. The way back undoes the deletions
  // in reverse order.
  const { shownAs, storedAs } = storedWeeks({ phases, schedule }, phases.slice(1, 2))
  expect([1, 5, 8, 9].map(shownAs)).toEqual([null, 1, 4, null])
  expect([1, 4].map(storedAs)).toEqual([5, 8])
})

it('names the workouts that a changed length has left outside their phase, or behind the end, and the weeks that it left empty', () => {
  const withFirst = (durationWeeks: number) => phaseWeeks([{ ...phases[0]!, durationWeeks }, ...phases.slice(1)])
  expect(misplacedNotes(schedule, phaseWeeks(phases))).toEqual([])
  expect(misplacedNotes(schedule, withFirst(3))).toEqual([
    '1 workout of "Learn" stands outside that phase, in week 4.',
    '1 workout of "Build" stands outside that phase, in week 8.',
    '1 workout of "Peak" stands after week 11, the last one, and won\'t come.',
  ])
  // Build's workout in week 5 also fills that week for Learn, so only week 6 is empty. Peak's
  // empty weeks 13 and 14 go unmentioned, because its misplaced workout is reported instead.
  expect(misplacedNotes(schedule, withFirst(6))).toEqual([
    '"Learn" has no workouts in week 6.',
    '1 workout of "Build" stands outside that phase, in week 5.',
    '1 workout of "Peak" stands outside that phase, in week 9.',
  ])
  const longer = phaseWeeks([...phases.slice(0, 2), { ...phases[2]!, durationWeeks: 8 }])
  expect(misplacedNotes(schedule, longer)).toEqual(['"Peak" has no workouts from week 13 to 16.'])
  const short = [{ duration_value: 4 }] as never
  expect(hasSchedule({ schedule_json: schedule, phases: short })).toBe(true)
  // Without the first two entries the calendar begins in week 5, behind the only phase's four
  // weeks, and counts as none.
  expect(hasSchedule({ schedule_json: schedule.slice(2), phases: short })).toBe(false)
})
