import { changesOfOwn } from '@/lib/base/objects'
import { isSameValue } from '@/lib/base/sameValue'
import type { Loaded, RecordWrites } from '@/lib/core/storedRecord'
import {
  createWorkoutSession,
  fetchWorkoutSession,
  saveWorkoutSessionTags,
  updateWorkoutSession,
} from '@/lib/workout/api'
import {
  type BuilderDraft,
  type BuilderPlace,
  draftOfTemplate,
  draftOfWorkout,
  placeOfDraft,
  sectionTemplateBody,
  workoutBody,
} from '@/lib/workout/builderPage'
import { libraryWorkoutsChanged, sectionTemplatesChanged } from '@/lib/workout/cache'
import {
  createSectionTemplate,
  fetchSectionTemplate,
  fetchSectionTemplateTags,
  setSectionTemplateTags,
  updateSectionTemplate,
} from '@/lib/workout/sectionTemplates/api'

/** How the builder page reads and stores one kind of record. */
type BuilderSource = RecordWrites<BuilderDraft> & { load: (id: string) => Promise<Loaded<BuilderDraft>> }

export const workoutSource = (orgId: string, place: BuilderPlace): BuilderSource => ({
  nameOf,
  load: async (id) => {
    const { session, tags } = await fetchWorkoutSession(id)
    const tagIds = tags.flatMap(({ tag }) => tag?.id ?? [])
    return {
      value: { ...draftOfWorkout(session, tagIds), workoutType: session.workout_type },
      revision: session.revision,
      org_id: session.org_id,
    }
  },
  create: (draft, fields) => createWorkoutSession({ ...bodyOf(draft, orgId, place), ...fields }),
  update: (id, draft, fields, before) =>
    updateWorkoutSession(id, { ...bodyOf(draft, orgId, place), ...nameSince(draft, before), ...fields }),
  saveRelated: async (id, draft, before) => {
    if (!hasSameTags(draft, before)) await saveWorkoutSessionTags(id, draft.tagIds, before?.tagIds)
  },
  changed: () => libraryWorkoutsChanged(),
})

export const templateSource = (orgId: string): BuilderSource => ({
  nameOf,
  load: async (id) => {
    const [template, tagIds] = await Promise.all([fetchSectionTemplate(id), fetchSectionTemplateTags(id)])
    return { value: draftOfTemplate(template, tagIds), revision: template.revision, org_id: template.org_id }
  },
  create: ({ workout }, fields) => createSectionTemplate({ ...sectionTemplateBody(workout, orgId), ...fields }),
  update: (id, draft, fields, before) =>
    updateSectionTemplate(id, { ...sectionTemplateBody(draft.workout, orgId), ...nameSince(draft, before), ...fields }),
  saveRelated: async (id, draft, before) => {
    if (!hasSameTags(draft, before)) await setSectionTemplateTags(id, draft.tagIds, before?.tagIds)
  },
  changed: () => sectionTemplatesChanged(),
})

const bodyOf = (draft: BuilderDraft, orgId: string, place: BuilderPlace) =>
  workoutBody(draft.workout, orgId, placeOfDraft(draft, place))

/** A name that wasn't changed here is not sent: it may have been changed elsewhere. */
const nameSince = ({ workout: { name } }: BuilderDraft, before?: BuilderDraft) => ({
  name: undefined,
  ...changesOfOwn(before && { name: before.workout.name }, { name }),
})

const nameOf = ({ workout }: BuilderDraft) => workout.name

const hasSameTags = (draft: BuilderDraft, before?: BuilderDraft) =>
  isSameValue(draft.tagIds.toSorted(), before?.tagIds.toSorted() ?? [])
