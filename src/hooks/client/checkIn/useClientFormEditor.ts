import { useEffect, useMemo, useRef, useState } from 'react'
import { useRefusal } from '@/hooks/core/useViewOnly'
import { hasPendingText, takePendingText } from '@/hooks/editing/pendingText'
import { tellSavedForClient } from '@/hooks/editing/tellSavedForClient'
import { useComposer } from '@/hooks/editing/useComposer'
import { useFormStructureEditor } from '@/hooks/forms/builder/useFormStructureEditor'
import { createMetricsForNewQuestions } from '@/hooks/forms/newQuestionMetrics'
import { useFormAnsweredFields } from '@/hooks/forms/useForms'
import { toast } from '@/hooks/toast'
import { useFreshQuery } from '@/hooks/useFreshQuery'
import { useLatest } from '@/hooks/useLatest'
import { RevisionTrail } from '@/lib/base/revisions'
import { pluralize } from '@/lib/base/text'
import { clientCheckInChanged } from '@/lib/client/checkIn/cache'
import {
  BLANK_FORM,
  CLIENT_FORM_KIND_LABELS,
  type ClientFormKind,
  clientFormSave,
  isReplacedCheckIn,
  type LoadedChoice,
} from '@/lib/client/clientForms'
import type { Client } from '@/lib/client/records'
import type { ApiError } from '@/lib/core/apiError'
import { queryClient } from '@/lib/core/cache'
import { isChangedElsewhere, replaceTheirs } from '@/lib/core/changedElsewhere'
import { Refusal, reportFailure, withdrawLastFailure } from '@/lib/core/failures'
import { goOnAnew } from '@/lib/core/idempotency'
import { createClientForm, createForm, saveFormAsTemplate, updateForm } from '@/lib/forms/api'
import { formPublishBlocker, formSaveMessage } from '@/lib/forms/builder/publishBlocker'
import { clientFormAssignmentsQuery, formQuery } from '@/lib/forms/cache'
import { countFormQuestions, findTemplateForFields } from '@/lib/forms/questions'
import type { Form, FormAssignment } from '@/lib/forms/records'
import { type FormStructure, normalizeFormStructure } from '@/lib/forms/structure'
import { useFormTemplates } from './useFormTemplates'

export interface ClientFormSubject {
  client: Pick<Client, 'id' | 'full_name'>
  orgId: string
  category: ClientFormKind
  /** The form to start from; nothing for a new one. */
  formId?: string | null
  /** A template's id or "blank", put in place of the form's questions at once. */
  initialChoice?: LoadedChoice
}

interface Editing {
  /** The stored form behind the questions; nothing for a new one. */
  form: Form | null
  name: string
  choice: LoadedChoice
  /** The questions before a template or a blank form replaced them. */
  undo: { structure: FormStructure; choice: LoadedChoice; isDirty: boolean } | null
  notice: string | null
}

/** Edits the questions of one client's form in memory. Nothing reaches the client before it is saved. */
export function useClientFormEditor({ client, orgId, category, formId, initialChoice = null }: ClientFormSubject) {
  const builder = useFormStructureEditor(useRefusal('can_respond_check_ins'))
  const { edits } = builder
  // An older copy in the cache could bring back questions that were replaced meanwhile.
  const stored = useFreshQuery(formQuery(formId ?? ''))
  const templates = useFormTemplates(orgId, category)
  const [state, setState] = useState<Editing | null>(null)
  const [isSaving, setIsSaving] = useState(false)
  const [conflict, setConflict] = useState<ApiError | null>(null)
  // What is written after a lost answer must not make the client a second form.
  const attempt = useComposer(false)
  /** Which stored questions the editor's build on. */
  const trail = useRef(new RevisionTrail())
  const latest = useLatest({ state, isDirty: builder.isDirty })

  const form = state?.form ?? null
  const answered = useFormAnsweredFields(form?.id ?? formId)
  const kindLabel = CLIENT_FORM_KIND_LABELS[category]

  const needsTemplates = initialChoice !== null && initialChoice !== BLANK_FORM
  // Which questions have answers decides what an edit means.
  const isStoredKnown = !formId || (stored.fresh !== undefined && answered.data !== undefined)
  const canStart = isStoredKnown && (!needsTemplates || templates.data !== undefined)
  useEffect(() => {
    if (state || !canStart) return
    const start = stored.fresh ?? null
    const structure = normalizeFormStructure(start?.fields_json)
    edits.load(structure)
    trail.current = new RevisionTrail(start ?? undefined)
    const opened = { form: start, name: start?.name ?? kindLabel, choice: null, undo: null, notice: null }
    setState(withChoice(opened, initialChoice, templates.data ?? [], { structure, isDirty: false }, edits.load))
  }, [state, canStart, stored.fresh, templates.data, initialChoice, kindLabel, edits])

  /** Puts a template's questions, or none, in place of those on screen. */
  function load(choice: string) {
    const before = { structure: edits.current(), isDirty: builder.isDirty }
    if (state) setState(withChoice(state, choice, templates.data ?? [], before, edits.load))
  }

  function undo() {
    if (!state?.undo) return
    edits.load(state.undo.structure, { dirty: state.undo.isDirty })
    setState({ ...state, choice: state.undo.choice, undo: null, notice: null })
  }

  /** What is on the screen, and the questions as they are stored. */
  async function finished() {
    if (hasPendingText()) await takePendingText().catch(() => {})
    const editing = latest.current.state
    const structure = edits.current()
    const blocker = formPublishBlocker(structure)
    if (blocker || !editing) throw new Refusal(`Not saved. ${blocker ?? 'The form has not been loaded yet.'}`)
    return { editing, structure, questions: await createMetricsForNewQuestions(structure, orgId) }
  }

  /** Stores the questions and goes on with the form that holds them now. */
  async function store(): Promise<Form> {
    const { editing, structure, questions } = await finished()
    const write = (form: Form | null) => {
      const save = clientFormSave(client.id, { ...editing, form, kind: category }, questions)
      return 'update' in save
        ? trail.current.write((about) => updateForm(save.update, { ...save.changes, ...about }))
        : attempt(() => createClientForm(client.id, save.create)).then((made) => made.form)
    }
    const written = await write(editing.form)
    // A colleague may have given the client another one since: that is replaced only after a question.
    const saved = isReplacedCheckIn(written) ? await write(written) : written
    trail.current = new RevisionTrail(saved)
    // What was edited meanwhile stays, and stays unsaved.
    edits.markSaved(structure)
    setState(
      (now) =>
        now && { ...now, form: saved, name: now.name.trim() || saved.name, choice: null, undo: null, notice: null },
    )
    void clientCheckInChanged(client.id)
    return saved
  }

  async function run(failed: string, work: () => Promise<void>): Promise<boolean> {
    setIsSaving(true)
    setConflict(null)
    try {
      await work()
      withdrawLastFailure({ failed })
      return true
    } catch (error) {
      if (isChangedElsewhere(error)) setConflict(error)
      else if (error instanceof Refusal) toast.error(error.message)
      else reportFailure(error, { failed })
      return false
    } finally {
      setIsSaving(false)
    }
  }

  /** True once the questions are stored. */
  const save = () =>
    run('Failed to save the form', async () => {
      const { text, warn } = formSaveMessage(edits.current(), 'Saved')
      const { id } = await store()
      const kept = `Past ${category === 'check_in' ? 'check-ins' : 'answers'} keep the questions they were answered with.`
      const tell = (asked?: FormAssignment[]) => {
        const isPast = asked?.every(({ form_id }) => form_id !== id)
        if (warn && !isPast) toast.warning(`${text} ${kept}`)
        else tellSavedForClient(isPast ? 'form' : false, `Saved. ${kept}`)
      }
      // Nobody waits for it: it is saved.
      void queryClient.fetchQuery(clientFormAssignmentsQuery(client.id)).then(tell, () => tell())
    })

  const isOwn = form?.client_id === client.id
  const isNamed = Boolean(state && state.name.trim() !== '' && state.name.trim() !== (form?.name ?? kindLabel))
  const isDirty = builder.isDirty || isNamed

  const saveAsTemplate = (name: string) =>
    run('Failed to save the template', async () => {
      goOnAnew()
      if (form && isOwn && !isDirty && !hasPendingText()) await saveFormAsTemplate(form.id, name.trim())
      else {
        // The client's own form keeps what is stored, and the editor what isn't.
        const { questions: fields_json } = await finished()
        const { description, settings_json } = form ?? {}
        const template = { org_id: orgId, name: name.trim(), category, description, settings_json, fields_json }
        await createForm({ ...template, status: 'active' })
      }
      void clientCheckInChanged(client.id)
      toast.success(`Template "${name.trim()}" is in Forms. ${client.full_name} keeps their own form.`)
    })

  const loadedTemplate = templates.data?.find((one) => one.id === state?.choice)
  const likelyTemplateId = loadedTemplate?.id ?? form?.source_form_id
  const match = useMemo(
    () => findTemplateForFields(builder.structure, templates.data ?? [], likelyTemplateId),
    [builder.structure, templates.data, likelyTemplateId],
  )
  return {
    builder,
    templates,
    answeredFieldIds: answered.data,
    isReady: state !== null,
    /** The form to start from can't be had. */
    loadError: state
      ? null
      : stored.isError && !stored.isFetching
        ? stored.error
        : ((formId && answered.error) ?? (needsTemplates ? templates.error : null)),
    reload: () => Promise.all([formId && Promise.all([stored.refetch(), answered.refetch()]), templates.refetch()]),
    description: form?.description,

    name: state?.name ?? '',
    rename: (name: string) => setState((known) => known && { ...known, name }),
    /** What the editor was filled with, if anything. */
    loadedLabel: state?.choice === BLANK_FORM ? 'Blank form' : (loadedTemplate?.name ?? null),
    match,
    matchLabel: match ? `Same as ${match.name}` : 'Custom for this client',
    questionCount: countFormQuestions(builder.structure),
    notice: state?.notice ?? null,
    canUndo: Boolean(state?.undo),
    load,
    undo,
    dismissNotice: () => setState((known) => known && { ...known, notice: null }),

    isDirty,
    isSaving,
    canSave: state !== null && !isSaving && (isDirty || !isOwn),
    save,
    saveAsTemplate,
    /** Whether something was edited while the last save ran. */
    isStillDirty: () => latest.current.isDirty,
    /** For `RecordEditorDialogs`. */
    leaving: {
      flush: save,
      prompts: {
        kind: 'form',
        savesByItself: false,
        conflict,
        closeConflict: () => setConflict(null),
        overwrite: () => {
          trail.current.writeOver()
          if (conflict) replaceTheirs(conflict)
        },
        // Closed with its dialog: nothing is kept for a later tab.
        discard: () => {},
        offers: [],
        postponeOffers: () => {},
      },
    },
  }
}

export type ClientFormEditorState = ReturnType<typeof useClientFormEditor>

const EMPTY: FormStructure = { fields: [], groups: [], sections: [], steps: [] }

/** Loads the choice into the editor; a template that is gone changes nothing. */
function withChoice(
  state: Editing,
  choice: LoadedChoice,
  templates: Form[],
  before: { structure: FormStructure; isDirty: boolean },
  load: (structure: FormStructure, options: { dirty: boolean }) => void,
): Editing {
  const template = templates.find((one) => one.id === choice)
  if (!template && choice !== BLANK_FORM) return state
  const structure = template ? normalizeFormStructure(template.fields_json) : EMPTY
  load(structure, { dirty: true })
  const loaded = template
    ? `Loaded ${template.name}: ${pluralize(countFormQuestions(structure), 'question')}.`
    : 'Blank form loaded.'
  return {
    ...state,
    name: template && !state.form ? template.name : state.name,
    choice,
    undo: { ...before, choice: state.choice },
    notice: `${loaded} Nothing is saved until you press Save.`,
  }
}
