/*
 * Keeps a list of questions in the field editor and connects it with the client's stored log, the
 * library and the templates. Editing starts once all three have been read; then the requested
 * template or an empty list is loaded, at most once. Loading changes only the list on the screen
 * and leaves a notice from which it can be undone. Saving first takes in text still being typed,
 * then works from the latest rendered values.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import { takePendingText } from '@/hooks/editing/pendingText'
import { showTheirs } from '@/hooks/editing/showTheirs'
import { toast } from '@/hooks/toast'
import { useFreshQuery } from '@/hooks/useFreshQuery'
import { useLatest } from '@/hooks/useLatest'
import { useOneAtATime } from '@/hooks/useOneAtATime'
import { pluralize } from '@/lib/base/text'
import { clientQuery } from '@/lib/client/cache'
import { clientDailyLogConfigQuery, coachLibraryQuery, dailyLogTemplatesQuery } from '@/lib/daily-data/cache'
import { collectLibraryKeys } from '@/lib/daily-data/coachLibrary'
import {
  activeDailyLogKeys,
  buildColumnOrder,
  columnsAfterChange,
  type DailyLogItem,
  type DailyLogTemplate,
  DEFAULT_DAILY_LOG_SLOTS,
  dailyLogHabits,
  dailyLogMetricFields,
  findMatchingTemplate,
  makeFieldFilter,
  templateQuestionItems,
} from '@/lib/daily-data/dailyLog'
import { useCreateDailyLogTemplate, useSaveClientDailyLogConfig } from './useDailyLog'
import { useDailyLogFieldEditor } from './useDailyLogFieldEditor'

interface EditorOptions {
  clientId: string
  orgId: string
  loadTemplateId?: string
  startBlank?: boolean
}

/** Says what was just loaded, and holds the list before it. */
interface Notice {
  /**
   * The dirty flag goes with the items, so that undoing a load over an untouched list leaves it
   * untouched again.
   */
  text: string
  before: { items: DailyLogItem[]; isDirty: boolean }
}

const UNTIL_SAVED = 'Nothing is saved until you press Save.'

/** One client's daily log while a coach edits it: from what the client has, from a template or from nothing. */
export function useClientDailyLogEditor({ clientId, orgId, loadTemplateId, startBlank }: EditorOptions) {
  const { data: client } = useQuery(clientQuery(clientId))
  // Saving replaces the client's log, and questions unknown to the library are dropped: both must be known for certain.
  const sources = [
    useFreshQuery(clientDailyLogConfigQuery(clientId)),
    useFreshQuery(coachLibraryQuery(orgId)),
    useFreshQuery(dailyLogTemplatesQuery(orgId)),
  ] as const
  const [{ data: config = null }, { data: library }, { data: templates = [] }] = sources
  const failed = sources.filter((source) => source.isError)

  const [isRead, setIsRead] = useState(false)
  // Null is an answer too, for a client without a log; only undefined holds this back. Once set it
  // stays set, so a later refetch doesn't take the editor back to its unread state.
  if (!isRead && sources.every(({ fresh }) => fresh !== undefined)) setIsRead(true)

  const libraryKeys = useMemo(() => collectLibraryKeys(library), [library])
  const builder = useDailyLogFieldEditor(config, isRead, 'client', libraryKeys)
  const { items, isDirty, questionCount, load } = builder
  const ready = builder.initialized

  // Follows each change of the list: one edit to a loaded template can turn the label from "Same
  // as" to "Custom", and taking the edit back restores it.
  const match = useMemo(
    () => (ready ? findMatchingTemplate(activeDailyLogKeys(items), templates, makeFieldFilter(libraryKeys)) : null),
    [ready, items, templates, libraryKeys],
  )
  /** Undefined until the coach has started from a template, or, with null, from nothing. */
  const [chosenId, setChosenId] = useState<string | null | undefined>(undefined)
  const [notice, setNotice] = useState<Notice | null>(null)

  function loadTemplate(template: DailyLogTemplate) {
    const count = templateQuestionItems(template.fields_json, template.habits_json, true, libraryKeys).length
    // Must come before `load`, while `items` and `isDirty` still describe the old list. There is
    // one step of undo: a second load overwrites the notice of the first.
    setNotice({
      text: `Loaded ${template.name}: ${pluralize(count, 'question')}. ${UNTIL_SAVED}`,
      before: { items, isDirty },
    })
    load(template, { dropLegacy: true })
    setChosenId(template.id)
  }

  function startNew() {
    setNotice({
      text: `New list for this client: add the questions from the library. ${UNTIL_SAVED}`,
      before: { items, isDirty },
    })
    load({ fields_json: [], habits_json: [] }, { dropLegacy: true })
    setChosenId(null)
  }

  function undoLoad() {
    // The old dirty flag is passed along, since the restored list may have held unsaved changes of
    // its own.
    if (notice) load(notice.before.items, { dirty: notice.before.isDirty })
    setChosenId(undefined)
    setNotice(null)
  }

  // A ref, so that the start happens once for this editor even if the effect runs again; a second
  // run would replace what the coach has edited since.
  const isStarted = useRef(false)
  const start = useEffectEvent(() => {
    const template = templates.find((one) => one.id === loadTemplateId)
    // A blank start wins over a template. An id that no template has does nothing, and the
    // client's own log stays in the editor.
    if (startBlank) startNew()
    else if (template) loadTemplate(template)
  })
  useEffect(() => {
    if (!ready || isStarted.current) return
    isStarted.current = true
    start()
  }, [ready])

  const saving = useSaveClientDailyLogConfig()
  const creating = useCreateDailyLogTemplate('Could not save the template')
  const latest = useLatest({ items, questionCount, match, before: config })

  /** True once the client has the new log. */
  const save = useOneAtATime(async (): Promise<boolean> => {
    if (!ready) return false
    // Pending text can still change the items, so the values are read from `latest` only after
    // this wait; those captured by this function would be from before it.
    await takePendingText()
    const asked = latest.current
    if (asked.questionCount === 0) {
      toast.error('Add at least one question first', {
        description: 'A daily log with no questions shows the client nothing to fill in.',
      })
      return false
    }
    const { before } = asked
    // A list equal to a template takes that template's id. Otherwise an untouched choice keeps the
    // stored id, and a made one counts: with A stored, loading B and changing a question saves B
    // with `is_customized` true, while starting from nothing saves null.
    const template_id = asked.match?.id ?? (chosenId === undefined ? (before?.template_id ?? null) : chosenId)
    try {
      // Sections and column groups can't be edited here, so they are carried over from the stored
      // log; leaving them empty would lose them, as saving replaces the whole log.
      await saving.mutateAsync({
        before,
        org_id: orgId,
        client_id: clientId,
        template_id,
        is_customized: !asked.match,
        sections_json: before?.sections_json ?? [],
        fields_json: dailyLogMetricFields(asked.items),
        habits_json: dailyLogHabits(asked.items),
        columns_json: columnsAfterChange(before, asked.items),
        column_groups_json: before?.column_groups_json ?? [],
        is_active: true,
      })
    } catch (error) {
      // The list stays dirty after a failure, since the flag is cleared only below, and false
      // tells the caller that the client doesn't have the new log.
      await showTheirs(error)
      return false
    }
    builder.setIsDirty(false)
    toast.success('Daily log saved')
    return true
  })

  /** The list as a template of the organisation, without the questions of older setups. */
  async function saveAsTemplate(name: string) {
    await takePendingText()
    const current = latest.current.items.filter((item) => !item.legacy)
    // A failure rejects to the caller before the success message. The client's log and the dirty
    // flag are not touched either way, so the list itself still has to be saved.
    await creating.mutateAsync({
      org_id: orgId,
      name,
      sections_json: DEFAULT_DAILY_LOG_SLOTS,
      fields_json: dailyLogMetricFields(current),
      habits_json: dailyLogHabits(current),
      columns_json: buildColumnOrder(current),
      is_default: false,
    })
    toast.success('Template saved', {
      description: `"${name}" is in Daily Log templates. This client keeps their own list.`,
    })
  }

  return {
    builder,
    ready,
    failed,
    clientName: client?.full_name || 'Client',
    library,
    libraryKeys,
    templates,
    stateLabel: match ? `Same as ${match.name}` : 'Custom for this client',
    notice: notice?.text ?? null,
    // Gives up the undo as well, because the earlier list lives in the notice. The chosen template
    // stays and still counts when saving.
    dismissNotice: () => setNotice(null),
    undoLoad,
    loadTemplate,
    startNew,
    save,
    isSaving: saving.isPending,
    saveAsTemplate,
    isSavingTemplate: creating.isPending,
  }
}

export type ClientDailyLogEditing = ReturnType<typeof useClientDailyLogEditor>
