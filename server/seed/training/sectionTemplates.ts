/*
 * Stores ready-made sections that can be put into workouts. Each is written in the same short
 * notation as the plans, read by sectionFrom and, when it names a clock, timed by it. Tags are
 * made on first use and linked after the section is stored.
 */
import { sectionTimedJson } from '@/lib/workout/sections'
import { addTags, tags } from '../../rooms/tags/links'
import { sectionTemplates } from '../../rooms/workout/sectionTemplates'
import type { Practice } from '../practice'
import { type Clock, sectionFrom } from './timedSections'
import { madeBefore } from './workouts'

interface SeedTemplate {
  instructions: string
  tag?: string
  clock?: Clock
  /** Name and rows, as in plans.ts. */
  section: string
}

/**
 * The first line of a text is the name of the section, and a plus sign joins a row to the group
 * before it. A text must not contain an empty line, since sectionFrom keeps only what stands
 * before it.
 */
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
    clock: ['amrap', { amrap: { cap: 8, cycles: 1 } }],
    section: `
8 Minute Push and Squat
Push-Up 1x10-10 @2 0
Goblet Squat 1x12-12 @2 0`,
  },
  {
    instructions: 'Eight times all out, then walk it off',
    tag: 'Conditioning',
    clock: ['tabata', {}],
    section: `
Rowing Tabata
Rowing 1x20-20 @0 10`,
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

export function seedSectionTemplates({ store, orgId, today }: Practice) {
  // Ids by tag name, so that the two conditioning sections share one tag. These tags have the
  // category section and are separate from workout tags of the same name.
  const tagIds = new Map<string, string>()
  for (const [index, { instructions, tag, clock, section: text }] of TEMPLATES.entries()) {
    const section = sectionFrom(store, text, clock)
    const stored = store.insert(sectionTemplates, {
      org_id: orgId,
      name: section.name,
      instructions_text: instructions,
      groups_json: section.groups,
      timed_json: sectionTimedJson(section),
      created_at: madeBefore(today, TEMPLATES.length - index),
    })
    // Comes after the insert, so a section without a tag is stored all the same.
    if (!tag) continue
    const made = { org_id: orgId, name: tag, color: 'bg-teal-500', category: 'section' as const, is_system: false }
    if (!tagIds.has(tag)) tagIds.set(tag, store.insert(tags, made).id)
    addTags(store, stored, [tagIds.get(tag)!])
  }
}
