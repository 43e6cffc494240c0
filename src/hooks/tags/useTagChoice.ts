import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTypedState } from '@/hooks/editing/keptForm'
import { isSameValue } from '@/lib/base/sameValue'

/**
 * The organisation's tags of the record that an editor has open. They can be changed only when they were read: else a save
 * would wipe them.
 */
export function useTagChoice(
  kind: string,
  recordId: string | undefined,
  load: (recordId: string) => Promise<string[]>,
) {
  const { data, isError, refetch } = useQuery({
    queryKey: ['record-tags', kind, recordId, 'editor'],
    queryFn: () => load(recordId!),
    enabled: Boolean(recordId),
    // Read each time the editor opens, and never while someone edits.
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 0,
    retry: 1,
  })
  const [chosen, setChosen] = useTypedState<string[] | undefined>('tags', undefined)
  const [saved, setSaved] = useState<string[]>()
  const stored = saved ?? data ?? []
  return {
    ids: chosen ?? stored,
    /** As this editor has last read or saved them. */
    stored,
    /** For an editor that stays open, since a later step has failed. */
    markSaved: () => setSaved(chosen),
    isChanged: chosen !== undefined && !isSameValue(chosen, stored),
    setIds: setChosen,
    isKnown: !recordId || data !== undefined,
    isError,
    refetch,
  }
}
