/*
 * Checks the short lines that the phone editor writes on its cards, from one row's prescription up
 * to the counts of a whole workout. Sections, groups and rows come from the shared fixtures, and
 * each case states the exact text, so separators, units and fallbacks are pinned along with the
 * numbers.
 */
import { expect, test } from 'vitest'
import { row, section, superset } from './fixtures'
import { mobileIntensifierChoices } from './phoneIntensifiers'
import {
  mobileGroupLabel,
  mobileRowSubtitle,
  mobileSectionSubtitle,
  recentExerciseIds,
  timedSectionBadge,
  workoutCountsLine,
} from './phoneTexts'
import type { ExerciseRow, TimedProtocol } from './records'

/**
 * The rows may stay out, because the row subtitle gets its row as an argument and reads only the
 * protocol and its settings from the section.
 */
const timed = (timedProtocol: TimedProtocol, rows: ExerciseRow[] = []) =>
  section('s', [superset('g', rows)], { isTimed: true, timedProtocol })

// Inside a group the rounds are left out, which is why an empty general row there has nothing to
// say and falls back to the prompt. For tabata the row's own 30s work wins, while the missing rest
// still comes from the section as 10s.
test.each<[TimedProtocol, ExerciseRow['timed'], inGroup: boolean, text: string]>([
  ['general', { rounds: 3, workSec: 40, restSec: 20, reps: '12' }, false, '3 sets · 40s work · 20s rest · 12 reps'],
  ['general', { reps: '12', hiddenReps: true }, false, '1 set'],
  ['general', {}, true, 'Tap to set the prescription'],
  ['tabata', undefined, false, '8 rounds · 20s work · 10s rest'],
  ['tabata', { workSec: 30, rounds: 4 }, true, '30s work · 10s rest'],
  // Hiding reps is known to the general protocol only.
  ['amrap', { reps: '8-10', hiddenReps: true, workSec: 40 }, false, '8-10 reps'],
  ['fortime', { reps: '15 cal' }, false, '15 cal'],
])('a row of a section that runs as %s with %j reads "%s"', (protocol, values, inGroup, text) => {
  expect(mobileRowSubtitle(row('a', { timed: values }), timed(protocol), inGroup, false)).toBe(text)
})

test('sections, groups and counts are named by how they run', () => {
  // The second row has no exercise yet, so the subtitle counts one exercise and not two.
  const plain = section('s', [superset('g', [row('a'), row('b', { exerciseId: '' })])])
  expect(mobileSectionSubtitle(plain, false)).toBe('1 exercise · 3 sets')
  expect(mobileSectionSubtitle(plain, true)).toBe('1 exercise · 3 intervals')
  expect(mobileSectionSubtitle(section('s', []), false)).toBe('No exercises yet')
  expect(mobileRowSubtitle(row('b', { exerciseId: '' }), plain, true, false)).toBe('Tap to choose an exercise')

  expect([plain, timed('tabata'), timed('emom'), timed('general')].map(timedSectionBadge)).toEqual([
    null,
    'Tabata · 20s/10s',
    'EMOM · 12′',
    'General',
  ])
  expect(mobileGroupLabel(plain, 'A')).toBe('Superset A')
  expect(mobileGroupLabel(plain)).toBe('Superset')
  expect(mobileGroupLabel(timed('general'), 'B')).toBe('Group B · Station')
  expect(mobileGroupLabel(timed('emom'))).toBe('Group · Same interval')

  // Zero sections are still written, whereas null for sections or minutes drops that piece.
  expect(workoutCountsLine(0, { totalExercises: 0, totalSets: 0 }, null, false)).toBe(
    '0 sections · 0 exercises · 0 sets',
  )
  expect(workoutCountsLine(null, { totalExercises: 1, totalSets: 4 }, 25, true)).toBe(
    '1 exercise · 4 intervals · ~25 min',
  )
})

test('the exercises used last come first, each once', () => {
  const rows = ['squat', 'row', 'squat', ''].map((exerciseId, index) => row(String(index), { exerciseId }))
  // The empty slot is dropped, the rest reversed to squat, row, squat, and the repeated squat then
  // falls away.
  expect(recentExerciseIds([section('s', [superset('g', rows)])])).toEqual(['squat', 'row'])
})

test('a technique that is offered no longer stays in the list of a row that has it', () => {
  const settings = { workoutEnabledIntensifiers: ['drop-set'] }
  const labels = (current?: string) => mobileIntensifierChoices(settings, current).map(({ label }) => label)
  expect(labels()).toEqual(['None', 'Dropset'])
  // A current kind that is on offer must not be listed a second time. One that is not gets its
  // label from its own key, with hyphens and underscores turned into spaces.
  expect(labels('drop-set')).toEqual(['None', 'Dropset'])
  expect(labels('my_own-kind')).toEqual(['None', 'Dropset', 'my own kind'])
})
