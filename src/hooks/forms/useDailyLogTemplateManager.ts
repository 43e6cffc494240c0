/*
 * Loads an organisation's daily-log templates and the coach's library, and holds one template open
 * in a field editor. The selected id decides which template the editor gets, and creating,
 * duplicating or deleting moves that selection. Saving and the guard reach the editor through a
 * ref, because its state can change while they wait. The mutations tell of their own failures, so
 * the code here mostly adds the success toasts.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import {
  useCreateDailyLogTemplate,
  useDailyLogTemplates,
  useDeleteDailyLogTemplate,
  useDuplicateDailyLogTemplate,
  useToggleDefaultDailyLogTemplate,
  useUpdateDailyLogTemplate,
} from '@/hooks/daily-data/useDailyLog'
import { useDailyLogFieldEditor } from '@/hooks/daily-data/useDailyLogFieldEditor'
import type { DirtyGuard } from '@/hooks/editing/dirtyGuards'
import { takePendingText } from '@/hooks/editing/pendingText'
import { showTheirs } from '@/hooks/editing/showTheirs'
import { useKeptItems } from '@/hooks/editing/useKeptItems'
import { useRenaming } from '@/hooks/editing/useRenaming'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import { coachLibraryQuery } from '@/lib/daily-data/cache'
import { collectLibraryKeys } from '@/lib/daily-data/coachLibrary'
import { type DailyLogTemplate, DEFAULT_DAILY_LOG_SLOTS } from '@/lib/daily-data/dailyLog'

/** Told already by the mutation. */
const ignore = () => {}

/** The organisation's daily-log templates, one of them open in the editor. */
export function useDailyLogTemplateManager(orgId: string) {
  const query = useDailyLogTemplates(orgId)
  const library = useQuery(coachLibraryQuery(orgId))
  // The keys keep their identity between renders until the library data changes.
  const libraryKeys = useMemo(() => collectLibraryKeys(library.data), [library.data])
  const [selectedId, select] = useState<string | null>(null)
  const templates = useKeptItems(query.data, ({ id }) => id === selectedId) ?? []
  // Without a selection the default template opens, or else the first. An id that is not in the
  // list gives no active template, rather than falling back to another one.
  const active = selectedId
    ? templates.find((one) => one.id === selectedId)
    : (templates.find((one) => one.is_default) ?? templates[0])
  // It stays open when another one becomes the default.
  if (active && selectedId !== active.id) select(active.id)

  const isLoaded = query.data !== undefined && library.data !== undefined
  const builder = useDailyLogFieldEditor(active, isLoaded, 'template', libraryKeys)
  const latest = useLatest(builder)

  const create = useCreateDailyLogTemplate()
  const duplication = useDuplicateDailyLogTemplate(orgId)
  const update = useUpdateDailyLogTemplate()
  const remove = useDeleteDailyLogTemplate()
  const toggleDefault = useToggleDefaultDailyLogTemplate()
  // A template that has left the list by now is passed over without a message.
  const renaming = useRenaming(async (id, name, seen) => {
    const template = templates.find((one) => one.id === id)
    if (!template) return
    await update.mutateAsync({ template, updates: { name, was: { name: seen } } })
    toast.success('Template renamed')
  })

  /** True once it is stored; what was edited meanwhile stays unsaved. */
  async function save(): Promise<boolean> {
    if (!active) return false
    // Text still pending has to reach the editor before the payload is built. If that fails, the
    // save goes on with what the editor holds.
    await takePendingText().catch(ignore)
    // The default slots stand only where the payload brings no `sections_json` of its own, as the
    // later spread wins.
    const updates = { sections_json: DEFAULT_DAILY_LOG_SLOTS, ...latest.current.buildPayload() }
    try {
      await update.mutateAsync({ template: active, updates })
    } catch (error) {
      // False tells the caller that nothing was stored, and `markSaved` is not reached, so the
      // edits still count as unsaved.
      await showTheirs(error)
      return false
    }
    latest.current.markSaved()
    toast.success('Template saved')
    return true
  }

  const added = (template: DailyLogTemplate, message: string, isRenamed: boolean) => {
    select(template.id)
    if (isRenamed) renaming.start(template.id)
    toast.success(message)
  }

  return {
    /** Both lists: without the library its questions could not be told from those of older setups. */
    isLoading: !isLoaded && !query.isError && !library.isError,
    error: isLoaded ? null : (query.error ?? library.error),
    // Asks for both lists again, whichever of them failed.
    retry: () => Promise.all([query.refetch(), library.refetch()]),
    templates,
    library: library.data,
    libraryKeys,
    active,
    select,
    builder,
    /** What to ask about before another template takes the place of this one. */
    guard: {
      // A function rather than a value, so that the guard gets the state at the moment it asks.
      isDirty: () => latest.current.isDirty,
      save,
      // Puts the template as it was last listed back into the editor, marked as unchanged.
      discard: () => active && latest.current.load(active, { dirty: false }),
    } satisfies DirtyGuard,
    save,
    isSaving: update.isPending || create.isPending || duplication.isPending,
    isCreating: create.isPending || duplication.isPending,
    renaming,
    // The name counts on from the list: with two templates the new one is "Daily Log 3". With none
    // it is "Daily Log 1" and becomes the default.
    create: () =>
      create
        .mutateAsync({
          org_id: orgId,
          name: `Daily Log ${templates.length + 1}`,
          sections_json: DEFAULT_DAILY_LOG_SLOTS,
          fields_json: [],
          habits_json: [],
          columns_json: [],
          is_default: templates.length === 0,
        })
        .then((template) => added(template, 'Template created', true), ignore),
    duplicate: ({ id }: DailyLogTemplate) =>
      duplication.mutateAsync(id).then((template) => added(template, 'Template duplicated', false), ignore),
    toggleDefault: ({ id, is_default }: DailyLogTemplate) =>
      toggleDefault.mutate(
        { id, orgId, currentlyDefault: is_default },
        {
          // `is_default` is the state before the click, so true means that the default was just
          // taken away.
          onSuccess: () =>
            void (is_default
              ? toast.success('Default removed', { description: 'Clients whom you add singly get no daily log.' })
              : toast.success('Set as default', { description: 'Clients whom you add singly get this daily log.' })),
        },
      ),
    remove: ({ id }: DailyLogTemplate) =>
      remove.mutate(
        { id, orgId },
        {
          onSuccess: () => {
            // Only deleting the open template clears the selection; the next render then picks the
            // default or the first one in the list.
            if (id === selectedId) select(null)
            toast.success('Template deleted')
          },
        },
      ),
  }
}

export type DailyLogTemplateManagement = ReturnType<typeof useDailyLogTemplateManager>
