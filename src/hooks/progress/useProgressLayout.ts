import { useQuery } from '@tanstack/react-query'
import { useCallback, useMemo } from 'react'
import { toastWithUndo } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import { isSameValue } from '@/lib/base/sameValue'
import { queryClient } from '@/lib/core/cache'
import { deleteProgressLayout, promoteProgressLayout, saveProgressLayout } from '@/lib/progress/api'
import {
  defaultProgressLayoutQuery,
  PROGRESS_LAYOUT_DEFAULT_KEY,
  progressLayoutKey,
  progressLayoutQuery,
  progressLayoutWrites,
} from '@/lib/progress/cache'
import type { GlancePart } from '@/lib/progress/glance/settings'
import {
  DEFAULT_PROGRESS_LAYOUT,
  forAllClients,
  hiddenParts,
  hiding,
  normalizeProgressLayout,
  type ProgressLayout,
} from '@/lib/progress/layout'

function show(queryKey: readonly unknown[], layout: ProgressLayout | null) {
  queryClient.setQueryData(queryKey, layout)
  // A response still on its way is older than this; what is shown is kept.
  queryClient.cancelQueries({ queryKey })
}

/** What the cache holds now; a render may be a click behind. */
const shownLayout = (clientId: string) =>
  normalizeProgressLayout(
    queryClient.getQueryData(progressLayoutKey(clientId)) ??
      queryClient.getQueryData(PROGRESS_LAYOUT_DEFAULT_KEY) ??
      DEFAULT_PROGRESS_LAYOUT,
  )

function save(clientId: string, widgets: ProgressLayout) {
  const key = progressLayoutKey(clientId)
  show(key, widgets)
  progressLayoutWrites(async () => {
    const stored = await saveProgressLayout(clientId, widgets)
    if (isSameValue(queryClient.getQueryData(key), widgets)) queryClient.setQueryData(key, stored)
  })
}

/** The client follows the default. From whom something is hidden has a board of their own all the same. */
function follow(clientId: string, hidden: GlancePart[], usual: ProgressLayout) {
  show(progressLayoutKey(clientId), hidden.length > 0 ? hiding(usual, hidden) : null)
}

/** The widgets of a client's progress board: the client's own, else the coach's default, else the built-in ones. */
export function useProgressLayout(clientId: string) {
  const ofClient = useQuery(progressLayoutQuery(clientId))
  const ofCoach = useQuery(defaultProgressLayoutQuery)
  const own = ofClient.data ?? null
  const shown = own ?? ofCoach.data ?? DEFAULT_PROGRESS_LAYOUT
  const layout = useMemo(() => normalizeProgressLayout(shown), [shown])
  // A client's own board needs no default.
  const needed = own ? [ofClient] : [ofClient, ofCoach]
  const failed = needed.filter((query) => query.isError && query.data === undefined)

  /** Saves the board that an edit makes of what is shown. */
  const change = useCallback(
    (edit: (layout: ProgressLayout) => ProgressLayout) => save(clientId, edit(shownLayout(clientId))),
    [clientId],
  )

  return {
    ready: !ofClient.isLoading && !ofCoach.isLoading,
    /**
     * What is needed could not be read. Nothing may be changed then: what is shown isn't what is stored, and the next
     * edit would replace it.
     */
    failure: failed.length > 0 && {
      error: failed[0]!.error,
      busy: failed.some((query) => query.isFetching),
      retry: () => failed.map((query) => query.refetch()),
    },
    layout,
    isCustomized: own !== null,

    change,
    resetToDefault() {
      const before = shownLayout(clientId)
      const hidden = hiddenParts(before) ?? []
      follow(clientId, hidden, normalizeProgressLayout(ofCoach.data ?? DEFAULT_PROGRESS_LAYOUT))
      progressLayoutWrites(async () => {
        await deleteProgressLayout(clientId)
        const kept = hidden.length > 0 ? 'What the client isn’t shown stays hidden.' : undefined
        toastWithUndo('Reset to your default', () => save(clientId, before), kept)
      })
    },
    /** Every client without a board of their own shows this one from then on. */
    setAsDefault() {
      const board = shownLayout(clientId)
      const usual = forAllClients(board)
      show(PROGRESS_LAYOUT_DEFAULT_KEY, usual)
      // What is said of this client alone stays on a board of their own.
      show(progressLayoutKey(clientId), isSameValue(board, usual) ? null : board)
      progressLayoutWrites(async () => {
        await promoteProgressLayout(clientId)
        toast.success('Set as your default')
      })
    },
  }
}
