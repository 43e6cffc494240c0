import { defaultTimedSettings } from '@/lib/workout/factories'
import type { ExerciseRow, TimedProtocol, TimedSettings } from '@/lib/workout/records'
import { addTags, tags } from '../../rooms/tags/links'
import { sectionTemplates } from '../../rooms/workout/sectionTemplates'
import type { Practice } from '../practice'
import { workoutsFrom } from './workouts'

interface SeedTemplate {
  instructions: string
  tag?: string
  timed?: [TimedProtocol, Partial<TimedSettings>]
  /** Name and rows, as in plans.ts. */
  section: string
}

const TEMPLATES: SeedTemplate[] = [
  {
    instructions: 'Two easy rounds, no rush',
    tag: 'Warm-up',
    section: `
Hip and Shoulder Warm-Up
Bird Dog 2x8-10 @4 15
Glute Bridge 2x12-15 @4 15
Face Pull 2x15-20 @4 15`,
  },
  {
    instructions: 'Alternate, then rest',
    tag: 'Finisher',
    section: `
Arm Superset
Barbell Curl 3x10-12 @1 60
+ Skull Crusher 3x10-12 @1 60`,
  },
  {
    instructions: 'Keep a pace you could hold for one more round',
    tag: 'Conditioning',
    timed: ['amrap', { amrap: { cap: 8, cycles: 1 } }],
    section: `
8 Minute Push and Squat
Push-Up 1x10-10 @2 0
Goblet Squat 1x12-12 @2 0`,
  },
  {
    instructions: '',
    section: `
Core Three
Plank 3x45-60 @2 30
Side Plank 3x30-45 @2 30
Dead Bug 3x8-10 @2 30`,
  },
]

const timedRow = (row: ExerciseRow): ExerciseRow => ({ ...row, timed: { reps: row.metric1Value.split('-')[0] } })

export function seedSectionTemplates({ store, orgId }: Practice) {
  for (const { instructions, tag, timed, section } of TEMPLATES) {
    const workout = workoutsFrom(store, section)[0]!
    const groups = workout.content.sections[0]!.groups.map((group) =>
      timed ? { ...group, exercises: group.exercises.map(timedRow) } : group,
    )
    const stored = store.insert(sectionTemplates, {
      org_id: orgId,
      name: workout.name,
      instructions_text: instructions,
      groups_json: groups,
      timed_json: timed
        ? {
            isTimed: true,
            timedSchemaVersion: 2,
            timedProtocol: timed[0],
            timedSettings: { ...defaultTimedSettings(), ...timed[1] },
          }
        : null,
    })
    if (!tag) continue
    const made = store.insert(tags, {
      org_id: orgId,
      name: tag,
      color: 'bg-teal-500',
      category: 'section',
      is_system: false,
    })
    addTags(store, stored, [made.id])
  }
}
