import { newId } from '@/lib/base/ids'
import { defaultTimedSettings, newExerciseGroup } from './factories'
import { normalizeSectionGroups, withFreshGroupIds } from './groups'
import type { EditorWorkout, ExerciseGroup, SectionTimedJson, WorkoutSection, WorkoutSession } from './records'
import { migrateTimedSection, needsTimedMigration } from './timed/legacyTimed'

/** Makes stored sections ready for editing. Every loader of a workout runs it; ids never change here. */
export function normalizeSections(sections: WorkoutSection[] | null | undefined): WorkoutSection[] {
  return (sections ?? []).map((stored) => {
    const section = stored.groups?.length ? stored : { ...stored, groups: [newExerciseGroup()] }
    const current = needsTimedMigration(section) ? migrateTimedSection(withEmomReps(section)) : section
    return { ...current, groups: normalizeSectionGroups(current.groups) }
  })
}

export const editorWorkoutOf = ({ id, name, content_json }: WorkoutSession): EditorWorkout => ({
  id,
  name,
  notes: content_json?.notes ?? '',
  sections: normalizeSections(content_json?.sections),
})

/** The first schema stored the repetitions of an EMOM in the second metric. */
function withEmomReps(section: WorkoutSection): WorkoutSection {
  if ((section as { timedPreset?: string }).timedPreset !== 'emom') return section
  const groups = section.groups.map((group) => ({
    ...group,
    exercises: (group.exercises ?? []).map((row) =>
      row.metric2Value ? { ...row, metric1Value: row.metric2Value, metric2Value: '' } : row,
    ),
  }))
  return { ...section, groups }
}

/** What a section template stores of a timed section; null for a plain one. */
export function sectionTimedJson(section: WorkoutSection): SectionTimedJson | null {
  if (!section.isTimed) return null
  return {
    isTimed: true,
    timedSchemaVersion: section.timedSchemaVersion ?? 2,
    timedProtocol: section.timedProtocol ?? 'general',
    timedSettings: section.timedSettings ?? defaultTimedSettings(),
  }
}

export function applySectionTimedJson(section: WorkoutSection, timed: Partial<SectionTimedJson> | null | undefined) {
  return timed?.isTimed === true ? { ...section, ...sectionTimedJson({ ...section, ...timed }) } : section
}

export interface SectionTemplateContent {
  name: string
  instructions_text?: string | null
  groups_json?: ExerciseGroup[] | null
  timed_json?: Partial<SectionTimedJson> | null
  count_on_volume?: boolean | null
}

/** A new section with the template's content. Everything in it gets new ids, so a template can be added twice. */
export function sectionFromTemplate(template: SectionTemplateContent, orderIndex: number): WorkoutSection {
  const section: WorkoutSection = {
    id: newId(),
    name: template.name,
    instructionsText: template.instructions_text ?? '',
    orderIndex,
    isCollapsedUI: false,
    groups: withFreshGroupIds(normalizeSectionGroups(template.groups_json)),
    isTimed: false,
    countOnVolume: template.count_on_volume ?? undefined,
  }
  return applySectionTimedJson(section, template.timed_json)
}
