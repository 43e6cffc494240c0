import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useTypedState } from '@/hooks/editing/keptForm'
import { leaveAnswered } from '@/hooks/editing/leavePage'
import { useCurrentOrgSettings } from '@/hooks/settings/useOrgSettings'
import { useTagChoice } from '@/hooks/tags/useTagChoice'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import { newId } from '@/lib/base/ids'
import { isSameValue } from '@/lib/base/sameValue'
import { reportFailure } from '@/lib/core/failures'
import {
  createExercise,
  createExerciseAlias,
  deleteExerciseAlias,
  fetchExerciseAliases,
  fetchExerciseOverrides,
  fetchExerciseTags,
  saveExerciseOverride,
  saveExerciseTags,
  updateExercise,
} from '@/lib/exercises/api'
import { exerciseAliasesChanged, exerciseKeys, exercisesChanged, exerciseTagsChanged } from '@/lib/exercises/cache'
import {
  changedDetails,
  type ExerciseEditorMode,
  type ExerciseFormState,
  exerciseDetailsOf,
  exerciseFormOf,
  overrideDetailsOf,
  untouchedDetailsOf,
} from '@/lib/exercises/exerciseForm'
import type { ExerciseAlias, LibraryRecord } from '@/lib/exercises/records'
import { uploadMedia } from '@/lib/media/api'

interface EditorOptions {
  exercise?: LibraryRecord
  mode: ExerciseEditorMode
  /** Name of a new exercise, when it was searched for in vain. */
  initialName?: string
  /** False once the editor is discarded: what waited for an upload is then not stored. */
  isOpen: boolean
  /** Everything is stored. After creating it gets the new exercise. */
  onSaved: (created?: { id: string; name: string }) => void
}

/** Lists of an exercise that are read each time the editor opens, and never while someone edits. */
const FRESH = { staleTime: Number.POSITIVE_INFINITY, gcTime: 0, retry: 1 } as const

/** The state of the exercise editor and its way to the server. */
export function useExerciseEditor({ exercise, mode, initialName = '', isOpen, onSaved }: EditorOptions) {
  const orgId = useOrgId()
  const { volumeFractionalValue, volumeCountingMode } = useCurrentOrgSettings()
  const [initialForm] = useState(() => ({ ...exerciseFormOf(exercise, mode), ...(!exercise && { name: initialName }) }))
  const [form, setForm] = useTypedState('form', initialForm)
  /**
   * What the server is known to have, as a form and as its record: only what differs is sent. It comes back with the form
   * after a lost page, so that what a colleague has changed since isn't taken for a change made here.
   */
  const [stored] = useTypedState<{ form: ExerciseFormState; record?: object }>('stored', {
    form: initialForm,
    record: exercise,
  })
  const [videoFile, setVideoFile] = useState<File | null>(null)
  const [uploadPercent, setUploadPercent] = useState<number | null>(null)
  // Kept, so that a second try after a failure does not send the clip again.
  const [uploaded, setUploaded] = useState<{ file: File; url: string }>()
  // Where tags or aliases failed after a new exercise was stored, the next try goes on with that exercise.
  const [storedId, setStoredId] = useState(exercise?.id)
  // Made here: what a try with a lost answer has stored is no other exercise of the same name.
  const [idToMake] = useState(newId)
  const [modalityRefusals, setModalityRefusals] = useState(0)

  const aliases = useAliases(orgId, storedId)
  const tags = useTagChoice(
    'exercise',
    mode === 'edit' || mode === 'platform-edit' ? exercise?.id : undefined,
    loadTagIds,
  )
  // A clip can take minutes to upload. What is typed meanwhile is saved too.
  const latest = useLatest({ form, videoFile, aliases, tags, isOpen })

  /** An override is replaced whole, so the changes go onto the newest one: another tab may have saved meanwhile. */
  async function storeOverride({ id }: LibraryRecord) {
    const detailsOf = (state: ExerciseFormState) => overrideDetailsOf(state, volumeFractionalValue)
    const overrides = await fetchExerciseOverrides(orgId)
    const newest = overrides.find((override) => override.platform_exercise_id === id)
    const details = { ...detailsOf(form), ...untouchedDetailsOf(exercise) }
    const kept = Object.entries(newest ?? {}).filter(([field]) => field in details)
    stored.record = await saveExerciseOverride(id, {
      ...details,
      ...Object.fromEntries(kept),
      ...changedDetails(detailsOf(stored.form), detailsOf(form), stored.record),
      org_id: orgId,
      platform_exercise_id: id,
    })
    stored.form = form
    return id
  }

  async function storeExercise(video_asset_id?: string) {
    const fieldsOf = (state: ExerciseFormState) => ({
      name: state.name.trim(),
      ...exerciseDetailsOf(state, volumeFractionalValue),
    })
    const now = latest.current.form
    const video = video_asset_id && { video_asset_id }
    let id = storedId
    if (id) {
      const changes = changedDetails(fieldsOf(stored.form), fieldsOf(now), stored.record)
      // One that somebody else has deleted meanwhile comes back: it would be told as saved, and be in no list.
      stored.record = await updateExercise(id, {
        ...changes,
        ...video,
        ...(!exercise?.is_archived && { is_archived: false }),
      })
    } else {
      const body = { ...fieldsOf(now), ...untouchedDetailsOf(undefined), ...video, org_id: orgId, is_platform: false }
      const created = await createExercise({ ...body, id: idToMake })
      id = created.id
      stored.record = created
      setStoredId(id)
    }
    stored.form = now
    return id
  }

  /** The exercise is worth more than its clip: without the clip saving goes on. */
  async function upload(file: File): Promise<string | undefined> {
    if (uploaded?.file === file) return uploaded.url
    setUploadPercent(0)
    try {
      const { url } = await uploadMedia(file, 'exercise', orgId, setUploadPercent)
      setUploaded({ file, url })
      return url
    } catch (error) {
      reportFailure(error, { failed: 'Video upload failed' })
    } finally {
      setUploadPercent(null)
    }
  }

  const saving = useMutation({
    mutationFn: async (videoUrl?: string) => {
      const id = mode === 'customize' && exercise ? await storeOverride(exercise) : await storeExercise(videoUrl)
      const { aliases, tags } = latest.current
      if (tags.isChanged) {
        await saveExerciseTags(id, tags.ids, tags.stored)
        tags.markSaved()
      }
      await aliases.sync(id)
      return id
    },
    meta: { title: 'Error', failed: 'Failed to save exercise' },
    onSuccess: () => {
      const { title, description } = savedToast(mode, exercise?.name ?? '', latest.current.form.name)
      toast.success(title, { description })
    },
    // Also after a failure: part of it may be stored.
    onSettled: () => {
      if (!orgId) return
      exercisesChanged(orgId)
      exerciseTagsChanged(orgId)
    },
  })

  /** False when nothing was stored and the editor stays. */
  async function save() {
    if (mode !== 'customize' && !form.name.trim()) return refuse('Error', 'Exercise name is required')
    if (!orgId) return refuse('Error', 'No organization selected')
    if (mode === 'create' && !form.modality) {
      setModalityRefusals(modalityRefusals + 1)
      return refuse('Modality required', 'Pick a modality so the exercise shows up in the filters')
    }
    const videoUrl = videoFile ? await upload(videoFile) : undefined
    await leaveAnswered()
    if (!latest.current.isOpen) return false
    await saving.mutateAsync(latest.current.videoFile === videoFile ? videoUrl : undefined, {
      // Not called once the editor was left.
      onSuccess: (id) => onSaved(mode === 'create' ? { id, name: latest.current.form.name } : undefined),
    })
  }

  return {
    exerciseId: storedId ?? idToMake,
    form,
    setForm,
    videoFile,
    setVideoFile,
    aliases,
    tags,
    fractionalShare: volumeCountingMode === 'direct_only' ? 0 : volumeFractionalValue,
    save,
    modalityRefusals,
    isDirty: !isSameValue(form, initialForm) || videoFile !== null || aliases.isChanged || tags.isChanged,
    /** How much of the clip has gone out; null while none is on its way. */
    uploadPercent,
  }
}

function refuse(title: string, description: string) {
  toast.error(title, { description })
  return false
}

function savedToast(mode: ExerciseEditorMode, exerciseName: string, typedName: string) {
  if (mode === 'customize') {
    return { title: 'Exercise Customized', description: `Your customizations for "${exerciseName}" have been saved` }
  }
  if (mode === 'create')
    return { title: 'Exercise Created', description: `${typedName} has been added to your library` }
  return { title: 'Exercise Updated', description: `${typedName} has been updated` }
}

const NO_ALIASES: ExerciseAlias[] = []

/** The organisation's search names. What is typed before the stored ones arrive is kept beside them. */
function useAliases(orgId: string, exerciseId: string | undefined) {
  const { data: stored = NO_ALIASES, refetch } = useQuery({
    ...FRESH,
    queryKey: [...exerciseKeys.aliases(orgId), exerciseId, 'editor'],
    queryFn: () => fetchExerciseAliases({ orgId, exerciseId }),
    enabled: Boolean(orgId && exerciseId),
  })
  const [added, setAdded] = useTypedState<string[]>('added aliases', [])
  const [removed, setRemoved] = useTypedState<string[]>('removed aliases', [])
  const storedTexts = stored.map((alias) => alias.alias_text)
  const texts = [
    ...storedTexts.filter((text) => !removed.includes(text)),
    ...added.filter((text) => !storedTexts.includes(text)),
  ]

  return {
    texts,
    isChanged: added.length + removed.length > 0,
    add(text: string) {
      if (texts.some((other) => other.toLowerCase() === text.toLowerCase())) return
      if (removed.includes(text)) setRemoved(removed.filter((other) => other !== text))
      else setAdded([...added, text])
    },
    remove(text: string) {
      setAdded(added.filter((other) => other !== text))
      if (storedTexts.includes(text)) setRemoved([...removed, text])
    },
    /** Makes the stored aliases those of the editor. */
    async sync(id: string) {
      const gone = stored.filter((alias) => !texts.includes(alias.alias_text))
      const fresh = texts.filter((text) => !storedTexts.includes(text))
      if (!orgId || gone.length + fresh.length === 0) return
      const changes = [
        ...gone.map((alias) => deleteExerciseAlias(alias.id)),
        ...fresh.map((alias_text) => createExerciseAlias({ org_id: orgId, exercise_id: id, alias_text })),
      ]
      const results = await Promise.allSettled(changes)
      exerciseAliasesChanged(orgId)
      const failure = results.find((result) => result.status === 'rejected')
      if (!failure) return
      // Some may be stored now: the next try must compare with what is really there.
      await refetch()
      throw failure.reason
    },
  }
}

const loadTagIds = async (exerciseId: string) => (await fetchExerciseTags(exerciseId)).map((link) => link.tag_id)
