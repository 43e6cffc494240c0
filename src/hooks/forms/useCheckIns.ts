import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useOrg } from '@/hooks/core/useOrg'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useLatest } from '@/hooks/useLatest'
import { isNotFound } from '@/lib/core/apiError'
import { doneCheckInCountQuery } from '@/lib/forms/cache'
import { nextAfterRemoval, searchCheckIns } from '@/lib/forms/checkInInbox'
import type { ListedSubmission } from '@/lib/forms/records'
import { useCheckInInbox, useCheckInReviewed } from './useCheckInInbox'
import { useCheckInSelection } from './useCheckInSelection'
import { useMarkSubmissionReviewed } from './useMarkSubmissionReviewed'

/** The page of check-ins: its two lists, what is searched and open in them, and how they are closed without a reply. */
export function useCheckIns() {
  const orgId = useOrgId()
  const { permissions } = useOrg()
  const inbox = useCheckInInbox(orgId)
  const { tab, wantedId, selected, other, changeTab, select } = useCheckInSelection(inbox.data)
  const reviewed = useCheckInReviewed(tab === 'reviewed' ? orgId : null)
  const doneCount = useQuery(doneCheckInCountQuery(orgId))
  const [search, setSearch] = useState('')
  const list = tab === 'inbox' ? inbox : reviewed
  const shown = searchCheckIns(list.data ?? [], search)

  /** The one that was open last: coming back from it, the list stands there again. */
  const [lastOpenId, setLastOpenId] = useState<string | null>(null)
  if (selected && selected.id !== lastOpenId) setLastOpenId(selected.id)

  const marking = useMarkSubmissionReviewed()
  /** Closed with a reply that is written and not sent: in the list they would be out of sight. */
  const [withDrafts, setWithDrafts] = useState<ListedSubmission[]>([])
  const openNow = useLatest(selected?.id)
  const noteUnsent = (closed: ListedSubmission[]) =>
    setWithDrafts((before) => [...before, ...closed.filter(({ reply }) => reply?.draft_count)])
  function markReviewed(id: string) {
    const next = nextAfterRemoval(searchCheckIns(inbox.data ?? [], search), id)
    marking.mutate({ id }, { onSuccess: () => openNow.current === id && select(next?.id ?? null, 'inbox') })
    noteUnsent((inbox.data ?? []).filter((one) => one.id === id))
  }
  function markAllReviewed(checkIns: ListedSubmission[]) {
    for (const { id } of checkIns) marking.mutate({ id })
    noteUnsent(checkIns)
    select(null)
  }

  const isMissing = wantedId !== null && !selected
  return {
    tab,
    changeTab,
    counts: { inbox: inbox.data?.length ?? 0, reviewed: reviewed.data?.length ?? doneCount.data ?? 0 },
    /** The list of the open tab. */
    list,
    search,
    setSearch,
    /** What the search finds in it. */
    shown,
    wantedId,
    selected,
    select,
    lastOpenId,
    /** A check-in that the URL names is on its way. */
    isOpening: isMissing && (inbox.isPending || other.isLoading),
    // One that is deleted leaves the list.
    failedToOpen: isMissing && (inbox.isLoadingError || (other.isLoadingError && !isNotFound(other.error))),
    retry: () => (inbox.isLoadingError ? inbox.refetch() : other.refetch()),
    markReviewed,
    markAllReviewed,
    // One that could not be closed still waits in the list.
    unsentReplies: withDrafts.filter(({ id }) => inbox.data && !inbox.data.some((one) => one.id === id)),
    openUnsent({ id }: ListedSubmission) {
      setWithDrafts((before) => before.filter((one) => one.id !== id))
      select(id, 'reviewed')
    },
    canMark: permissions.can_respond_check_ins && tab === 'inbox',
  }
}

export type CheckInsState = ReturnType<typeof useCheckIns>
