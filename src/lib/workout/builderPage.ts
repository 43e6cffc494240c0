import { newId } from '@/lib/base/ids'
import { isSameValue } from '@/lib/base/sameValue'
import { estimateWorkoutMinutes } from './estimate'
import { newSection, newWorkout } from './factories'
import { normalizeSectionGroups, renumberOrderIndex } from './groups'
import type { EditorWorkout, NewSectionTemplate, SectionTemplate, WorkoutSection, WorkoutSession } from './records'
import { applySectionTimedJson, editorWorkoutOf, sectionTimedJson } from './sections'

export type BuilderMode = 'workout' | 'section-template'

/** What the builder page edits and saves. A section template is a workout with one section. */
export interface BuilderDraft {
  workout: EditorWorkout
  tagIds: string[]
  /** Of a stored workout. The page doesn't change it. */
  workoutType?: string | null
}

/** Where the page was opened from. */
export interface BuilderPlace {
  mode: BuilderMode
  programId: string | null
  phaseId: string | null
  isCardio: boolean
}

/** A stored cardio workout is one also where the URL doesn't say so. */
export const placeOfDraft = ({ workoutType }: BuilderDraft, place: BuilderPlace): BuilderPlace =>
  workoutType === 'cardio' ? { ...place, isCardio: true } : place

export function backTargetOf({ mode, programId, isCardio }: BuilderPlace): string {
  if (mode === 'section-template') return '/section-templates'
  if (programId) return `/program/edit/${encodeURIComponent(programId)}`
  return isCardio ? '/cardio-templates' : '/master-workouts'
}

export function newDraft(mode: BuilderMode): BuilderDraft {
  const workout = newWorkout()
  return {
    workout: mode === 'workout' ? workout : { ...workout, sections: [{ ...newSection(), name: '' }] },
    tagIds: [],
  }
}

export function draftOfWorkout(session: WorkoutSession, tagIds: string[]): BuilderDraft {
  const { volumeTrackingEnabled } = session.content_json ?? {}
  return { workout: { ...editorWorkoutOf(session), volumeTrackingEnabled }, tagIds }
}

/** Opens a template itself, so its groups and rows keep their ids. */
export function draftOfTemplate(template: SectionTemplate, tagIds: string[]): BuilderDraft {
  const groups = normalizeSectionGroups(template.groups_json).map((group) => ({
    ...group,
    id: group.id || newId(),
    exercises: renumberOrderIndex((group.exercises ?? []).map((row) => ({ ...row, id: row.id || newId() }))),
  }))
  const section: WorkoutSection = {
    ...newSection(),
    name: '',
    instructionsText: template.instructions_text ?? '',
    groups: renumberOrderIndex(groups),
    countOnVolume: template.count_on_volume ?? undefined,
  }
  const sections = [applySectionTimedJson(section, template.timed_json)]
  return { workout: { id: template.id, name: template.name, notes: '', sections }, tagIds }
}

/** The content whose change is an unsaved one. A folded section is a matter of the view. */
export function builderSnapshot({ workout, tagIds }: BuilderDraft) {
  const sections = workout.sections.map((section) => ({ ...section, isCollapsedUI: undefined }))
  const { name, notes, volumeTrackingEnabled } = workout
  return { name, notes, volumeTrackingEnabled, sections, tagIds: tagIds.toSorted() }
}

export const isSameDraft = (a: BuilderDraft, b: BuilderDraft): boolean =>
  a === b || isSameValue(builderSnapshot(a), builderSnapshot(b))

export const workoutBody = ({ name, notes, sections }: EditorWorkout, orgId: string, place: BuilderPlace) => ({
  org_id: orgId,
  name,
  workout_type: place.isCardio ? ('cardio' as const) : ('structured' as const),
  estimated_minutes: estimateWorkoutMinutes(sections),
  content_json: { notes, sections, volumeTrackingEnabled: true },
  ...(place.programId && place.phaseId && { program_phase_id: place.phaseId }),
})

/** The workout's one section as it is stored in the library. */
export const sectionTemplateBody = (
  { name, sections: [section] }: EditorWorkout,
  orgId: string,
): NewSectionTemplate => ({
  org_id: orgId,
  name,
  instructions_text: section?.instructionsText ?? '',
  groups_json: section?.groups ?? [],
  timed_json: section ? sectionTimedJson(section) : null,
  count_on_volume: section?.countOnVolume ?? null,
})
