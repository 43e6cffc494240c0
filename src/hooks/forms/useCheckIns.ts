import { useState } from 'react'
import { useOrg } from '@/hooks/core/useOrg'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useLatest } from '@/hooks/useLatest'
import { nextAfterRemoval, searchCheckIns } from '@/lib/forms/checkInInbox'
import type { FormSubmission } from '@/lib/forms/records'
import { useCheckInInbox, useCheckInReviewed } from './useCheckInInbox'
import { useFormSubmissionDetail } from './useCheckInReply'
import { useCheckInSelection } from './useCheckInSelection'
import { useMarkSubmissionReviewed } from './useMarkSubmissionReviewed'

/** The page of check-ins: its two lists, what is searched and open in them, and how they are closed without a reply. */
export function useCheckIns() {
  const orgId = useOrgId()
  const { permissions } = useOrg()
  const inbox = useCheckInInbox(orgId)
  const reviewed = useCheckInReviewed(orgId)
  const { tab, wantedId, selected, changeTab, select } = useCheckInSelection(inbox.data, reviewed.data)
  const [search, setSearch] = useState('')
  const list = tab === 'inbox' ? inbox : reviewed
  const shown = searchCheckIns(list.data ?? [], search)

  /** The one that was open last: coming back from it, the list stands there again. */
  const [lastOpenId, setLastOpenId] = useState<string | null>(null)
  if (selected && selected.id !== lastOpenId) setLastOpenId(selected.id)

  const marking = useMarkSubmissionReviewed()
  const openNow = useLatest(selected?.id)
  function markReviewed(id: string) {
    const next = nextAfterRemoval(searchCheckIns(inbox.data ?? [], search), id)
    marking.mutate({ id }, { onSuccess: () => openNow.current === id && select(next?.id ?? null, 'inbox') })
  }
  function markAllReviewed() {
    for (const { id } of shown) marking.mutate({ id })
    select(null)
  }

  // The list of done ones has no answers: the open one is read by itself.
  const isWhole = Boolean(selected?.responses_json)
  const detail = useFormSubmissionDetail(isWhole ? null : selected?.id)
  const opened = isWhole ? (selected as FormSubmission) : selected && detail.data

  const isMissing = wantedId !== null && !selected
  return {
    tab,
    changeTab,
    counts: { inbox: inbox.data?.length ?? 0, reviewed: reviewed.data?.length ?? 0 },
    /** The list of the open tab. */
    list,
    search,
    setSearch,
    /** What the search finds in it. */
    shown,
    wantedId,
    selected,
    /** The selected one with its answers. */
    opened,
    select,
    lastOpenId,
    /** A check-in that the URL names is in neither list yet, or its answers are on their way. */
    isOpening: isMissing ? inbox.isPending || reviewed.isPending : Boolean(selected && !opened && !detail.isError),
    failedToOpen: isMissing ? inbox.isLoadingError || reviewed.isLoadingError : Boolean(selected && !opened),
    retry: () => (isMissing ? Promise.all([inbox.refetch(), reviewed.refetch()]) : detail.refetch()),
    markReviewed,
    markAllReviewed,
    canMark: permissions.can_respond_check_ins && tab === 'inbox',
  }
}

export type CheckInsState = ReturnType<typeof useCheckIns>
