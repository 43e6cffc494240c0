import { newId } from '@/lib/base/ids'
import { isSameValue } from '@/lib/base/sameValue'
import { ApiError, isTakenId } from '@/lib/core/request'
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
    create: ({ workout }, orgId, _place, more) =>
      createSectionTemplate({ ...sectionTemplateBody(workout, orgId), ...more }),
    update: (id, { workout }, orgId, _place, more) =>
      updateSectionTemplate(id, { ...sectionTemplateBody(workout, orgId), ...more }),
    saveTags: setSectionTemplateTags,
    changed: sectionTemplatesChanged,
  },
}

/** Plain data, so that it can be kept with work that isn't saved yet. */
export interface RecordMemory extends Following {
  id: string | null
  /** Of the record to be made; the same for every try, so that a try whose answer was lost is found again. */
  idToMake: string
  name: string | null
  tagIds: string[]
}

/**
 * The stored record behind the builder page. It remembers what the server holds, so that a save goes on where the one
 * before it broke off: nothing is made twice, and no version of somebody else is written over unseen.
 */
export class BuilderRecord {
  #calls: Calls
  #known: RecordMemory = { id: null, idToMake: newId(), name: null, tagIds: [] }
  #trail = new RevisionTrail()

  constructor(mode: BuilderMode) {
    this.#calls = CALLS[mode]
  }

  load = async (id: string): Promise<LoadedRecord> => {
    const loaded = await this.#calls.load(id)
    const { workout, tagIds } = loaded.draft
    this.#known = { ...this.#known, id, name: workout.name, tagIds }
    this.#trail = new RevisionTrail(loaded)
    return loaded
  }

  memory = (): RecordMemory => ({ ...this.#known, follows: this.#trail.follows })

  /** Goes on where a page that is gone had stopped. */
  recall = ({ follows, ...known }: RecordMemory) => {
    this.#known = known
    this.#trail.follows = follows
  }

  /** The coach has decided: the next save replaces what somebody else has saved. */
  writeOver = () => this.#trail.writeOver()

  /** Stores the draft with its tags; answers the record's id. */
  save = async (draft: BuilderDraft, orgId: string, place: BuilderPlace): Promise<string> => {
    const { id } = await this.#trail.write((about) => this.#store(draft, orgId, place, about))
    const known = this.#known
    if (id !== known.id) known.tagIds = []
    known.id = id
    known.name = draft.workout.name

    try {
      if (!isSameValue(known.tagIds.toSorted(), draft.tagIds.toSorted())) {
        await this.#calls.saveTags(id, draft.tagIds)
        known.tagIds = draft.tagIds
      }
    } finally {
      void this.#calls.changed()
    }
    return id
  }

  #store(draft: BuilderDraft, orgId: string, place: BuilderPlace, { revision, follows }: ContentRevision & Following) {
    const known = this.#known
    const create = () =>
      this.#calls.create(draft, orgId, place, { id: known.idToMake, revision }).catch((error) => {
        if (!isTakenId(error)) throw error
        return this.#calls.update(known.idToMake, draft, orgId, place, { revision, follows })
      })
    if (!known.id) return create()

    // A name that wasn't changed here may have been changed elsewhere.
    const name = draft.workout.name === known.name ? { name: undefined } : {}
    return this.#calls.update(known.id, draft, orgId, place, { ...name, revision, follows }).catch((error) => {
      if (!hasStatus(error, 404)) throw error
      // Somebody has deleted it meanwhile. What stands here is kept as a new one.
      known.id = null
      known.idToMake = newId()
      return create()
    })
  }
}
