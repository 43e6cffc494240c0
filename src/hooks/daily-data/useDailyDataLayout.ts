/*
 * Turns the stored layouts of a client into column groups and visible columns, and writes the
 * coach's changes back. The client's own layout and the default sit together in one cached query.
 * A change starts from the cached pair, shows its result at once through showLayouts and then
 * hands the save to queueLayoutWrite. Templates come from a query of their own, and applying one
 * takes the same path as any other change. No change starts before both the layouts and the
 * client's columns are known.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { toastWithUndo } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import { firstNameOf } from '@/lib/base/names'
import { queryClient } from '@/lib/core/cache'
import { deleteDailyDataLayout, promoteDailyDataLayout, saveDailyDataLayout } from '@/lib/daily-data/api'
import type { DailyDataColumn } from '@/lib/daily-data/columnRecords'
import type { ColumnGroupKey } from '@/lib/daily-data/columns'
import {
  buildColumnGroups,
  type ColumnTarget,
  type DailyDataLayout,
  moveColumn,
  moveGroupBefore,
  moveGroupBy,
  parseColumnLayout,
  reorderColumnInGroup,
  resolveColumnLayout,
  type SpreadsheetViewTemplate,
  type StoredLayouts,
  setColumnHidden,
  swapColumnWithNeighbour,
  toggleColumnsHidden,
} from '@/lib/daily-data/layout'
import {
  dailyDataLayoutKey,
  dailyDataLayoutQuery,
  dailyDataLayoutsChanged,
  queueLayoutWrite,
  showLayouts,
} from '@/lib/daily-data/layouts/cache'
import { useCreateSpreadsheetViewTemplate, useSpreadsheetViewTemplates } from './useLayoutTemplates'

interface LayoutOptions {
  clientId: string
  orgId: string
  clientName: string
  columns: DailyDataColumn[]
  /** The columns are those of the client's daily log, not only the ones that everybody has. */
  columnsReady: boolean
}

/**
 * Uses || and not ??, because an empty first name must fall back too: the result stands in the
 * middle of messages.
 */
export const clientFirstName = (name: string | null | undefined) => firstNameOf(name ?? '') || 'this client'

const resolve = (stored: StoredLayouts | undefined, columns: DailyDataColumn[]) =>
  resolveColumnLayout(parseColumnLayout(stored?.client), parseColumnLayout(stored?.default), columns)

/** Which columns one client's Daily Data shows, and every change that the coach makes to that. */
export function useDailyDataLayout({ clientId, orgId, clientName, columns, columnsReady }: LayoutOptions) {
  const query = useQuery(dailyDataLayoutQuery(clientId))
  const first = clientFirstName(clientName)
  // A layout made of half the columns, or in place of one that could not be read, must not be saved.
  const ready = query.data !== undefined && columnsReady

  const { layout, source } = useMemo(() => resolve(query.data, columns), [query.data, columns])
  const groups = useMemo(() => buildColumnGroups(layout, columns), [layout, columns])
  const visibleColumns = useMemo(() => groups.flatMap((group) => group.visible), [groups])
  const isCustom = source === 'client'

  const templates = useSpreadsheetViewTemplates(orgId)
  const creating = useCreateSpreadsheetViewTemplate()
  // A template whose layout can't be parsed is not offered, since applyTemplate would do nothing
  // with it.
  const validTemplates = useMemo(
    () => (templates.data ?? []).filter((template) => parseColumnLayout(template.layout_json)),
    [templates.data],
  )

  const stored = () => queryClient.getQueryData<StoredLayouts>(dailyDataLayoutKey(clientId))
  /** As it is at this moment: quick changes build on each other, rendered or not. */
  const current = () => resolve(stored(), columns)

  function update(next: DailyDataLayout, { silent = false } = {}) {
    if (!ready) return
    // Has to be asked before showLayouts: after that the cache holds an own layout, and the first
    // one could no longer be told from later ones.
    const isFirstOwn = current().source !== 'client'
    showLayouts(clientId, (stored) => ({ ...stored, client: next }))
    queueLayoutWrite(async () => {
      await saveDailyDataLayout(clientId, next)
      // Comes after the awaited save, so a save that throws shows no success message.
      if (isFirstOwn && !silent) toast.success(`Saved for ${first} only. Your default stays as it is.`)
    })
  }

  /** Saves what an operation makes of the newest layout, unless that is the layout itself. */
  function change(operation: (layout: DailyDataLayout) => DailyDataLayout | null): boolean {
    const before = current().layout
    const after = ready ? operation(before) : null
    // An operation says that there is nothing to do by returning null or the very object it was
    // given. Comparing by identity is therefore enough, and an operation that returns an equal
    // copy would cause a needless write.
    if (!after || after === before) return false
    update(after)
    return true
  }

  /** Returns what puts back the layouts of this moment. `former` has the default when that changes too. */
  function puttingBack(former?: Pick<StoredLayouts, 'default'>) {
    // Read when puttingBack is called, not when the undo runs. Callers must therefore call it
    // before their own showLayouts, which clears the client's layout from the cache.
    const own = stored()?.client
    return () => {
      if (!own) return
      showLayouts(clientId, (now) => ({ ...now, ...former, client: own }))
      queueLayoutWrite(async () => {
        // With former, the same call also restores the earlier default, where null means that
        // there was none. After a reset former is undefined and only the client's layout is sent.
        await saveDailyDataLayout(clientId, own, former)
        // Not awaited, so this queued write ends without waiting for the layouts to be refreshed.
        if (former) void dailyDataLayoutsChanged()
      })
    }
  }

  function makeDefault() {
    const { layout: own, source: from } = current()
    // Only an own layout can be promoted; a client who already follows the default has nothing to
    // give.
    if (!ready || from !== 'client') return
    const putBack = puttingBack({ default: stored()?.default ?? null })
    // The own layout moves into the default's place and the client's is cleared, so the same
    // columns stay on screen while the source changes.
    showLayouts(clientId, () => ({ client: null, default: own }))
    queueLayoutWrite(async () => {
      // Sends only the client's id and no layout, so it has to come after any saves that were
      // queued before it; otherwise an older layout would be promoted.
      await promoteDailyDataLayout(clientId)
      void dailyDataLayoutsChanged()
      const others = `Colleagues see ${first} in their own default.`
      toastWithUndo('Now your default. Clients with a custom layout keep theirs.', putBack, others)
    })
  }

  function resetToDefault() {
    if (!ready || current().source !== 'client') return
    const putBack = puttingBack()
    // Keeps the default in the cached pair and clears only the client's layout, so the default can
    // take over before the server has answered.
    showLayouts(clientId, (stored) => ({ ...stored, client: null }))
    queueLayoutWrite(async () => {
      await deleteDailyDataLayout(clientId)
      toastWithUndo(`${first} follows your default again`, putBack)
    })
  }

  function applyTemplate({ name, layout_json }: SpreadsheetViewTemplate) {
    const template = parseColumnLayout(layout_json)
    if (!template || !ready) return
    // Silent, because the message below already reports the change; the one about a first own
    // layout would be a second toast for the same click.
    update(template, { silent: true })
    queueLayoutWrite(async () => toast.success(`Applied "${name}" to ${first}`))
  }

  /** Rejects when that failed, which has then been reported. */
  async function saveAsTemplate(typed: string) {
    const name = typed.trim()
    if (!name || !ready) return
    // Takes the layout from the cache, so a change that is not yet rendered or saved is part of
    // the template. The success toast is skipped when this rejects.
    await creating.mutateAsync({ org_id: orgId, name, layout_json: current().layout })
    toast.success(`Saved template "${name}"`)
  }

  return {
    ready,
    failure: query.isError && !query.data ? query : null,
    layout,
    source,
    isCustom,
    groups,
    visibleColumns,
    update,
    // Like the other operations built on change, returns whether anything changed; false also when
    // the layout is not ready.
    setHidden: (key: string, hidden: boolean) => change((now) => setColumnHidden(now, key, hidden)),
    toggleGroup: (groupKey: ColumnGroupKey) => {
      // Takes all columns of the group and not just the visible ones, so a group that is hidden
      // completely can be brought back. An unknown group gives no keys and returns false.
      const keys = groups.find((group) => group.key === groupKey)?.columns.map((column) => column.key) ?? []
      return keys.length > 0 && change((now) => toggleColumnsHidden(now, keys))
    },
    moveColumn: (key: string, target: ColumnTarget) => change((now) => moveColumn(now, key, target)),
    moveColumnWithinGroup: (key: string, overKey: string) => change((now) => reorderColumnInGroup(now, key, overKey)),
    nudgeColumn: (key: string, delta: -1 | 1) => change((now) => swapColumnWithNeighbour(now, key, delta)),
    moveGroup: (groupKey: string, beforeKey?: string | null) =>
      change((now) => moveGroupBefore(now, groupKey, beforeKey)),
    nudgeGroup: (groupKey: string, delta: -1 | 1) => change((now) => moveGroupBy(now, groupKey, delta)),
    makeDefault,
    resetToDefault,
    templates: validTemplates,
    templatesFailure: templates.isError && !templates.data ? templates : null,
    applyTemplate,
    saveAsTemplate,
    savingTemplate: creating.isPending,
  }
}

export type DailyDataLayoutState = ReturnType<typeof useDailyDataLayout>
