import { useMutation, useQuery } from '@tanstack/react-query'
import { saveRoadmapColumnConfig, saveRoadmapWeekNote } from '@/lib/goals/api'
import { roadmapColumnsChanged, roadmapColumnsQuery, weekNotesChanged, weekNotesQuery } from '@/lib/goals/cache'
import { normalizeRoadmapColumns, type RoadmapColumnKey, toggleRoadmapColumn } from '@/lib/goals/roadmap/columns'
import type { RoadmapWeekNote } from '@/lib/goals/roadmap/records'

/** The columns of a client's week tables. */
export function useRoadmapColumnConfig(clientId: string, orgId: string) {
  const query = useQuery(roadmapColumnsQuery(clientId, orgId))
  const saved = query.data?.columns_json
  const save = useMutation({
    scope: { id: `roadmap-columns:${clientId}` },
    mutationFn: (columns: RoadmapColumnKey[]) =>
      saveRoadmapColumnConfig({ org_id: orgId, client_id: clientId, columns_json: columns }),
    meta: { failed: 'Failed to save the columns' },
    onSettled: () => roadmapColumnsChanged(clientId, orgId),
  })
  // The last tick shows at once, and the next one builds on it.
  const columns = normalizeRoadmapColumns(save.isPending ? save.variables : saved)
  return {
    columns,
    /** Before the choice is known, a tick would replace it by the usual columns. */
    isReady: query.data !== undefined,
    toggleColumn: (key: RoadmapColumnKey) => save.mutate(toggleRoadmapColumn(columns, key)),
    saveColumns: save.mutate,
  }
}

export type RoadmapColumns = ReturnType<typeof useRoadmapColumnConfig>

const NO_NOTES: RoadmapWeekNote[] = []

/** What coaches wrote about the weeks of a client. */
export function useRoadmapWeekNotes(clientId: string, orgId: string) {
  const query = useQuery(weekNotesQuery(clientId))
  const upsertNote = useMutation({
    scope: { id: `week-notes:${clientId}` },
    mutationFn: (note: RoadmapWeekNote & { was: Pick<RoadmapWeekNote, 'value'> }) =>
      saveRoadmapWeekNote({ org_id: orgId, client_id: clientId, ...note }),
    meta: { failed: 'Failed to save the note' },
    onSuccess: () => weekNotesChanged(clientId),
  })
  return {
    notes: query.data ?? NO_NOTES,
    isLoading: query.isLoading,
    isFailed: query.isError && !query.data,
    reload: query.refetch,
    upsertNote,
  }
}
