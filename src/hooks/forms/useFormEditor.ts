import { type RefObject, useEffect, useRef, useState } from 'react'
import { useAuth } from '@/hooks/core/useAuth'
import { useRefusal } from '@/hooks/core/useViewOnly'
import { hasPendingText, takePendingText } from '@/hooks/editing/pendingText'
import { UnfinishedWork } from '@/hooks/editing/unfinishedWork'
import { useUnfinishedWork } from '@/hooks/editing/useUnfinishedWork'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import { type Following, type NextRevision, RevisionTrail } from '@/lib/base/revisions'
import { isSameValue } from '@/lib/base/sameValue'
import { isNotFound } from '@/lib/core/apiError'
import { isChangedElsewhere } from '@/lib/core/changedElsewhere'
import { reportFailure, withdrawLastFailure } from '@/lib/core/failures'
import { createForm, updateForm } from '@/lib/forms/api'
import { formPublishBlocker } from '@/lib/forms/builder/publishBlocker'
import { formsChanged } from '@/lib/forms/cache'
import type { Form, FormStatus } from '@/lib/forms/records'
import { type FormStructure, normalizeFormStructure } from '@/lib/forms/structure'
import { useFormStructureEditor } from './builder/useFormStructureEditor'
import { createMetricsForNewQuestions } from './newQuestionMetrics'
import { outOfUseNote, tellSaved, useUpdateForm } from './useFormChanges'
import { useFormDetail } from './useForms'

const STATUS_TOASTS: Partial<Record<FormStatus, string>> = { active: 'Form published', paused: 'Form paused' }

/** What still stands in a field belongs to the form too. */
const settleText = async () => void (hasPendingText() && (await takePendingText().catch(() => {})))

interface Work extends Following {
  name?: string
  structure: FormStructure
}

/** A stored form and the editor of its questions: loading, saving, publishing, and what a closed tab left unsaved. */
export function useFormEditor(formId: string) {
  const query = useFormDetail(formId)
  const form = query.data
  const builder = useFormStructureEditor(useRefusal('can_respond_check_ins'))
  const latest = useLatest(builder)
  const [running, setRunning] = useState<'save' | 'status' | null>(null)
  /** Which stored questions the editor's build on. */
  const trail = useRef(new RevisionTrail())
  const isReady = useStoredStructure(form, builder, trail)
  const [conflict, setConflict] = useState<object | null>(null)

  /** A template that somebody has deleted meanwhile comes back with what was written into it. */
  async function write(changes: Partial<Form>, about: NextRevision): Promise<Form> {
    try {
      return await updateForm(formId, { ...changes, ...about })
    } catch (error) {
      if (!form || form.client_id || !isNotFound(error)) throw error
      const { id, org_id, name, description, category, status, settings_json, schedule_json } = form
      const known = { id, org_id, name, description, category, status, settings_json, schedule_json }
      return createForm({ ...known, ...changes, revision: about.revision })
    }
  }

  /** Sends changes together with the questions, as far as those have unsaved edits. */
  async function send(changes: { status?: FormStatus }): Promise<FormStructure | null> {
    await settleText()
    const edited = latest.current.isDirty ? builder.current() : null
    const questions = edited && { fields_json: await createMetricsForNewQuestions(edited, form?.org_id ?? '') }
    if (questions) await trail.current.write((about) => write({ ...changes, ...questions }, about))
    else await updateForm(formId, changes)
    // What was typed meanwhile stays, and stays unsaved.
    if (edited) builder.markSaved(edited)
    void formsChanged()
    return edited
  }

  async function run(kind: 'save' | 'status', failed: string, work: () => Promise<void>): Promise<boolean> {
    setRunning(kind)
    setConflict(null)
    try {
      await work()
      withdrawLastFailure({ failed })
      return true
    } catch (error) {
      if (isChangedElsewhere(error)) setConflict({})
      else reportFailure(error, { failed })
      // Perhaps only the answer was lost.
      void formsChanged()
      return false
    } finally {
      setRunning(null)
    }
  }

  /** True once nothing is left to save. */
  async function save(): Promise<boolean> {
    if (!isReady || (!latest.current.isDirty && !hasPendingText())) return true
    const isInUse = form?.status === 'active'
    await settleText()
    const refusal = isInUse && form.client_id && formPublishBlocker(builder.current())
    if (refusal) {
      toast.error('Not saved: this form is with the client', { description: refusal })
      return false
    }
    return run('save', 'Failed to save form', async () => {
      const saved = await send({})
      if (saved) tellSaved(saved, undefined, isInUse)
    })
  }

  async function setFormStatus(status: FormStatus) {
    if (!isReady) return
    await settleText()
    const refusal = status === 'active' && formPublishBlocker(builder.current())
    if (refusal) return void toast.error(`Not published. ${refusal}`)
    await run('status', 'Failed to update form status', async () => {
      await send({ status })
      const done = STATUS_TOASTS[status] ?? 'Form updated'
      if (status === 'active') tellSaved(builder.current(), done)
      else toast.success(done, { description: form && (await outOfUseNote([form], status)) })
    })
  }

  const update = useUpdateForm()
  const leftWork = useLeftWork(formId, builder, trail, isReady, form?.name)
  return {
    builder,
    form,
    /** Whether the editor shows the stored questions. Nothing is saved before. */
    isReady,
    query,
    isSaving: running === 'save',
    isUpdatingStatus: running === 'status',
    save,
    setFormStatus,
    renameForm: (name: string, seen: string) => update.mutateAsync({ id: formId, name, was: { name: seen } }),
    updateFormDescription: (description: string, seen: string) =>
      update.mutateAsync({ id: formId, description: description || null, was: { description: seen } }),
    /** For `RecordEditorDialogs`. */
    leaving: {
      isDirty: () => latest.current.isDirty,
      flush: save,
      prompts: {
        kind: 'form',
        savesByItself: false,
        conflict,
        closeConflict: () => setConflict(null),
        overwrite: () => trail.current.writeOver(),
        ...leftWork,
      },
    },
  }
}

type Builder = ReturnType<typeof useFormStructureEditor>
type Trail = RefObject<RevisionTrail>

/** Loads what the server holds into the editor, anew after each refetch, but never over unsaved edits. */
function useStoredStructure(form: Form | undefined, { edits, isDirty }: Builder, trail: Trail): boolean {
  const shown = useRef<{ formId: string; stored: unknown } | null>(null)
  const [readyId, setReadyId] = useState<string | null>(null)
  useEffect(() => {
    if (!form) return
    const before = shown.current
    const isOther = before?.formId !== form.id
    if (before?.stored === form.fields_json && !isOther) return
    // Also one that unsaved edits keep out: it is older than they are, and must not come in once they are saved.
    shown.current = { formId: form.id, stored: form.fields_json }
    if (isDirty && !isOther) return
    trail.current = new RevisionTrail(form)
    const structure = normalizeFormStructure(form.fields_json)
    if (isOther || !isSameValue(structure, edits.current())) edits.load(structure)
    setReadyId(form.id)
  }, [form, isDirty, edits, trail])
  return form !== undefined && readyId === form.id
}

/** Keeps unsaved questions in the browser, for a tab that is closed or crashes, and offers them again. */
function useLeftWork(formId: string, builder: Builder, trail: Trail, isReady: boolean, name?: string) {
  const userId = String(useAuth().user?.id)
  const [held, hold] = useState(() => ({ formId, unfinished: new UnfinishedWork<Work>(userId, `form:${formId}`) }))
  if (held.formId !== formId) hold({ formId, unfinished: new UnfinishedWork<Work>(userId, `form:${formId}`) })
  const { unfinished } = held
  const { edits, isDirty, fields, groups, sections, steps } = builder

  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of any part is one of the whole
  useEffect(() => {
    if (!isReady) return
    if (!isDirty) return unfinished.clear()
    unfinished.edited(() => ({ name, structure: edits.current(), follows: trail.current.follows }))
  }, [isReady, isDirty, fields, groups, sections, steps, unfinished, edits, name])

  const leftWork = useUnfinishedWork(unfinished, {
    isReady,
    isShown: ({ structure }) => isSameValue(structure, edits.current()),
    restore: ({ structure, follows = trail.current.follows }) => {
      trail.current.follows = follows
      edits.load(structure, { dirty: true })
    },
  })
  return { discard: unfinished.clear, ...leftWork }
}
