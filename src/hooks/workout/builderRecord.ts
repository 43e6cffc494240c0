import { newId } from '@/lib/base/ids'
import { isSameValue } from '@/lib/base/sameValue'
import { ApiError } from '@/lib/core/request'
import {
  createWorkoutSession,
  fetchWorkoutSession,
  saveWorkoutSessionTags,
  updateWorkoutSession,
} from '@/lib/workout/api'
import {
  type BuilderDraft,
  type BuilderMode,
  type BuilderPlace,
  draftOfTemplate,
  draftOfWorkout,
  sectionTemplateBody,
  workoutBody,
} from '@/lib/workout/builderPage'
import { libraryWorkoutsChanged, sectionTemplatesChanged, workoutTagsChanged } from '@/lib/workout/cache'
import type { ContentRevision, Following } from '@/lib/workout/records'
import { RevisionTrail } from '@/lib/workout/revisionTrail'
import {
  createSectionTemplate,
  fetchSectionTemplate,
  fetchSectionTemplateTags,
  setSectionTemplateTags,
  updateSectionTemplate,
} from '@/lib/workout/sectionTemplates/api'

export interface LoadedRecord {
  draft: BuilderDraft
  workoutType: string | null
}

const isTakenId = (error: unknown) => error instanceof ApiError && Boolean(error.response?.errors?.id)
const hasStatus = (error: unknown, status: number) => error instanceof ApiError && error.status === status

type StoredRecord = ContentRevision & { id: string }

interface Calls {
  load: (id: string) => Promise<LoadedRecord & ContentRevision>
  create: (draft: BuilderDraft, orgId: string, place: BuilderPlace, more: object) => Promise<StoredRecord>
  update: (id: string, draft: BuilderDraft, orgId: string, place: BuilderPlace, more: object) => Promise<StoredRecord>
  saveTags: (id: string, tagIds: string[]) => Promise<unknown>
  changed: () => unknown
}

const CALLS: Record<BuilderMode, Calls> = {
  workout: {
    load: async (id) => {
      const { session, tags } = await fetchWorkoutSession(id)
      const tagIds = tags.flatMap(({ tag }) => tag?.id ?? [])
      return { draft: draftOfWorkout(session, tagIds), workoutType: session.workout_type, revision: session.revision }
    },
    create: ({ workout }, orgId, place, more) =>
      createWorkoutSession({ ...workoutBody(workout, orgId, place), ...more }),
    update: (id, { workout }, orgId, place, more) =>
      updateWorkoutSession(id, { ...workoutBody(workout, orgId, place), ...more }),
    saveTags: async (id, tagIds) => {
      await saveWorkoutSessionTags(id, tagIds)
      void workoutTagsChanged(id)
    },
    changed: libraryWorkoutsChanged,
  },
  'section-template': {
    load: async (id) => {
      const [template, tagIds] = await Promise.all([fetchSectionTemplate(id), fetchSectionTemplateTags(id)])
      return { draft: draftOfTemplate(template, tagIds), workoutType: null, revision: template.revision }
    },
    create: ({ workout }, org_id, _place, more) =>
      createSectionTemplate({ ...sectionTemplateBody(workout.sections[0], { org_id, name: workout.name }), ...more }),
    update: (id, { workout }, org_id, _place, more) =>
      updateSectionTemplate(id, {
        ...sectionTemplateBody(workout.sections[0], { org_id, name: workout.name }),
        ...more,
      }),
    saveTags: setSectionTemplateTags,
    changed: sectionTemplatesChanged,
  },
}

/**
 * The stored record behind the builder page. It remembers what the server holds, so that a save goes on where the one
 * before it broke off: nothing is made twice, and no version of somebody else is written over unseen.
 */
export class BuilderRecord {
  #calls: Calls
  #id: string | null = null
  /** Of the record to be made; the same for every try, so that a try whose answer was lost is found again. */
  #idToMake = newId()
  #name: string | null = null
  #tagIds: string[] = []
  #trail = new RevisionTrail()

  constructor(mode: BuilderMode) {
    this.#calls = CALLS[mode]
  }

  load = async (id: string): Promise<LoadedRecord> => {
    const loaded = await this.#calls.load(id)
    this.#id = id
    this.#name = loaded.draft.workout.name
    this.#tagIds = loaded.draft.tagIds
    this.#trail = new RevisionTrail(loaded)
    return loaded
  }

  /** The coach has decided: the next save replaces what somebody else has saved. */
  writeOver = () => this.#trail.writeOver()

  /** Stores the draft with its tags; answers the record's id. */
  save = async (draft: BuilderDraft, orgId: string, place: BuilderPlace): Promise<string> => {
    const { id } = await this.#trail.write((about) => this.#store(draft, orgId, place, about))
    if (id !== this.#id) this.#tagIds = []
    this.#id = id
    this.#name = draft.workout.name

    if (!isSameValue(this.#tagIds.toSorted(), draft.tagIds.toSorted())) {
      await this.#calls.saveTags(id, draft.tagIds)
      this.#tagIds = draft.tagIds
    }
    void this.#calls.changed()
    return id
  }

  #store(draft: BuilderDraft, orgId: string, place: BuilderPlace, { revision, follows }: ContentRevision & Following) {
    const create = () =>
      this.#calls.create(draft, orgId, place, { id: this.#idToMake, revision }).catch((error) => {
        if (!isTakenId(error)) throw error
        return this.#calls.update(this.#idToMake, draft, orgId, place, { revision })
      })
    if (!this.#id) return create()

    // A name that wasn't changed here may have been changed elsewhere.
    const name = draft.workout.name === this.#name ? { name: undefined } : {}
    return this.#calls.update(this.#id, draft, orgId, place, { ...name, revision, follows }).catch((error) => {
      if (!hasStatus(error, 404)) throw error
      // Somebody has deleted it meanwhile. What stands here is kept as a new one.
      this.#id = null
      this.#idToMake = newId()
      return create()
    })
  }
}
