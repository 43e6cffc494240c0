import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useCurrentOrgSettings } from '@/hooks/settings/useOrgSettings'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import { newId } from '@/lib/base/ids'
import { reportFailure } from '@/lib/core/failures'
import { isTakenId } from '@/lib/core/request'
import {
  createExercise,
  createExerciseAlias,
  deleteExerciseAlias,
  fetchExerciseAliases,
  fetchExerciseTags,
  saveExerciseOverride,
  saveExerciseTags,
  updateExercise,
} from '@/lib/exercises/api'
import { exerciseAliasesChanged, exerciseKeys, exercisesChanged, exerciseTagsChanged } from '@/lib/exercises/cache'
import {
  type ExerciseEditorMode,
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
  /** Everything is stored. After creating it gets the new exercise. */
  onSaved: (created?: { id: string; name: string }) => void
}

/** Lists of an exercise that are read each time the editor opens, and never while someone edits. */
const FRESH = { staleTime: Number.POSITIVE_INFINITY, gcTime: 0, retry: 1 } as const

/** The state of the exercise editor and its way to the server. */
export function useExerciseEditor({ exercise, mode, initialName = '', onSaved }: EditorOptions) {
  const orgId = useOrgId()
  const { volumeFractionalValue } = useCurrentOrgSettings()
  const [form, setForm] = useState(() => ({
    ...exerciseFormOf(exercise, mode),
    ...(!exercise && { name: initialName }),
  }))
  const [videoFile, setVideoFile] = useState<File | null>(null)
  const [uploadPercent, setUploadPercent] = useState<number | null>(null)
  // Kept, so that a second try after a failure does not send the clip again.
  const [uploaded, setUploaded] = useState<{ file: File; url: string }>()
  // Where tags or aliases failed after a new exercise was stored, the next try goes on with that exercise.
  const [storedId, setStoredId] = useState(exercise?.id)
  // Made here, so that a try after a lost answer meets the first one instead of doubling it.
  const [idToMake] = useState(newId)
  const [modalityRefusals, setModalityRefusals] = useState(0)

  const aliases = useAliases(orgId, storedId)
  const tags = useTagChoice(mode === 'edit' || mode === 'platform-edit' ? exercise?.id : undefined)
  // A clip can take minutes to upload. What is typed meanwhile is saved too.
  const latest = useLatest({ form, videoFile, aliases, tags })

  async function store(): Promise<string> {
    const untouched = untouchedDetailsOf(exercise)
    if (mode === 'customize' && exercise) {
      const details = overrideDetailsOf(form, volumeFractionalValue)
      await saveExerciseOverride(exercise.id, {
        ...details,
        ...untouched,
        org_id: orgId,
        platform_exercise_id: exercise.id,
      })
      return exercise.id
    }

    const video_asset_id = videoFile ? await upload(videoFile) : undefined
    const now = latest.current
    const body = {
      name: now.form.name.trim(),
      ...exerciseDetailsOf(now.form, volumeFractionalValue),
      ...untouched,
      ...(mode !== 'platform-edit' && { org_id: orgId, is_platform: false }),
      ...(video_asset_id && now.videoFile === videoFile && { video_asset_id }),
    }
    if (storedId) {
      await updateExercise(storedId, body)
      return storedId
    }
    const { id } = await createExercise({ ...body, id: idToMake, org_id: orgId }).catch((error) => {
      if (!isTakenId(error)) throw error
      return updateExercise(idToMake, body)
    })
    setStoredId(id)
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
    mutationFn: async () => {
      const id = await store()
      const { aliases, tags } = latest.current
      const hasTags = mode !== 'customize' && tags.isKnown && (Boolean(storedId) || tags.ids.length > 0)
      if (hasTags) await saveExerciseTags(id, tags.ids)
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

  function save() {
    const refuse = (title: string, description: string) => toast.error(title, { description })
    if (mode !== 'customize' && !form.name.trim()) return refuse('Error', 'Exercise name is required')
    if (!orgId) return refuse('Error', 'No organization selected')
    if (mode === 'create' && !form.modality) {
      setModalityRefusals(modalityRefusals + 1)
      return refuse('Modality required', 'Pick a modality so the exercise shows up in the filters')
    }
    // Not called once the editor was left: it must not close the one that is open by then.
    saving.mutate(undefined, {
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
    fractionalShare: volumeFractionalValue,
    save,
    modalityRefusals,
    isSaving: saving.isPending,
    /** How much of the clip has gone out; null while none is on its way. */
    uploadPercent,
  }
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
  const [added, setAdded] = useState<string[]>([])
  const [removed, setRemoved] = useState<string[]>([])
  const [typed, setTyped] = useState('')
  const storedTexts = stored.map((alias) => alias.alias_text)
  const texts = [
    ...storedTexts.filter((text) => !removed.includes(text)),
    ...added.filter((text) => !storedTexts.includes(text)),
  ]
  const typedText = typed.trim()
  const isTypedNew = typedText !== '' && !texts.some((other) => other.toLowerCase() === typedText.toLowerCase())

  return {
    texts,
    typed,
    setTyped,
    addTyped() {
      setTyped('')
      if (!isTypedNew) return
      if (removed.includes(typedText)) setRemoved(removed.filter((other) => other !== typedText))
      else setAdded([...added, typedText])
    },
    remove(text: string) {
      setAdded(added.filter((other) => other !== text))
      if (storedTexts.includes(text)) setRemoved([...removed, text])
    },
    /** Makes the stored aliases those of the editor, also the one that still stands in the field. */
    async sync(id: string) {
      const wanted = isTypedNew ? [...texts, typedText] : texts
      const gone = stored.filter((alias) => !wanted.includes(alias.alias_text))
      const fresh = wanted.filter((text) => !storedTexts.includes(text))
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

/** The exercise's tags. They are saved only when they were read: else a quick save would wipe them. */
function useTagChoice(exerciseId: string | undefined) {
  const { data, isError, refetch } = useQuery({
    ...FRESH,
    queryKey: ['exercise-tags', exerciseId, 'editor'],
    queryFn: () => fetchExerciseTags(exerciseId as string),
    enabled: Boolean(exerciseId),
  })
  const [chosen, setChosen] = useState<string[]>()
  return {
    ids: chosen ?? data?.map((link) => link.tag_id) ?? [],
    setIds: setChosen,
    isKnown: !exerciseId || data !== undefined,
    isError,
    refetch,
  }
}
