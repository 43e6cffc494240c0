/*
 * Checks the figures that the section and workout libraries show, mainly for items with parts
 * missing. The settings are called directly as plain functions, without rendering anything.
 */
import { expect, it } from 'vitest'
import { row, single, superset } from '@/lib/workout/fixtures'
import type { WorkoutSession } from '@/lib/workout/records'
import { SECTION_TEMPLATES, type TaggedSectionTemplate } from './sectionTemplates'
import { WORKOUT_TEMPLATES } from './workoutTemplates'

/**
 * The cast lets a case leave out fields, so groups_json can be undefined as well as null.
 */
const template = (more: Partial<TaggedSectionTemplate>) =>
  ({ id: 's', name: 'S', tags: [], ...more }) as TaggedSectionTemplate
/**
 * One superset of three exercises and one single: 2 groups, 4 exercises.
 */
const groups_json = [superset('sup', ['a', 'b', 'c']), single(row('d'))]

it.each([
  [template({ groups_json }), ['2 groups', '4 exercises'], [2, 4]],
  [template({ groups_json: null }), ['0 groups', '0 exercises'], ['-', '-']],
  [
    template({ groups_json, timed_json: { isTimed: true, timedProtocol: 'tabata' } }),
    ['2 groups', '4 exercises', 'Tabata'],
    [2, 4],
  ],
  [template({ timed_json: { isTimed: false as true } }), ['0 groups', '0 exercises'], ['-', '-']],
])('section template %#: figures of card and list', (item, stats, cells) => {
  expect(SECTION_TEMPLATES.card(item).stats?.map((stat) => stat.label)).toEqual(stats)
  // Relies on the two count columns coming first in the settings; a column put before them breaks
  // these cases.
  expect(SECTION_TEMPLATES.columns.slice(0, 2).map((column) => column.cell(item))).toEqual(cells)
})

it('a workout without content or estimate, and with a link whose tag is gone', () => {
  const workout = {
    id: 'w',
    name: 'W',
    content_json: null,
    estimated_minutes: null,
    workout_session_tags: [{ tag: null }],
  }
  const { stats, tags } = WORKOUT_TEMPLATES.card(workout as WorkoutSession)
  // With no sections the section figure is left out entirely, so the duration stands alone.
  expect(stats).toEqual([{ label: 'Duration TBD' }])
  expect(tags).toEqual([])
})
