import { useEffect, useRef, useState } from 'react'
import { useSearchParams } from 'react-router'
import { useOrgOfRecord } from '@/hooks/core/useOrgSwitch'
import { usePersistedState } from '@/hooks/usePersistedState'
import type { CheckInTab } from '@/lib/forms/checkInInbox'
import type { FormSubmission, ListedSubmission } from '@/lib/forms/records'
import { useFormSubmissionDetail } from './useCheckInReply'

/** Which check-in is open and in which list the coach is. The URL says both; a link may name only the check-in. */
export function useCheckInSelection(inbox: ListedSubmission[] | undefined) {
  const [params, setParams] = useSearchParams()
  const [lastTab, setLastTab] = usePersistedState<CheckInTab>('checkins-tab', 'inbox')

  /** Asked for, whether there is such a check-in or not. */
  const wantedId = params.get('submission')
  // Those that wait come with their answers.
  const waiting = inbox?.find((one) => one.id === wantedId) as FormSubmission | undefined
  /** One that no longer waits is read by itself. */
  const other = useFormSubmissionDetail(inbox && !waiting ? wantedId : null)
  const found = waiting ?? (other.data?.form?.category === 'check_in' ? other.data : undefined)
  // Somebody else may delete it while a note on it is being written.
  const [last, setLast] = useState(found)
  if (found && found !== last) setLast(found)
  const selected = found ?? (last?.id === wantedId ? last : undefined)
  useOrgOfRecord(selected?.org_id)

  const asked = params.get('tab')
  const holder = selected && (waiting ? 'inbox' : 'reviewed')
  const tab: CheckInTab = asked === 'inbox' || asked === 'reviewed' ? asked : (holder ?? lastTab)
  useEffect(() => setLastTab(tab), [tab, setLastTab])

  const change = (changes: Record<string, string | null>) =>
    setParams(
      (before) => {
        for (const [name, value] of Object.entries(changes)) {
          if (value === null) before.delete(name)
          else before.set(name, value)
        }
        return before
      },
      { replace: true },
    )

  // A link may name a check-in together with the other list. Once opened, the coach may look into either.
  const openedHere = useRef<string | null>(null)
  useEffect(() => {
    if (!holder || openedHere.current === wantedId) return
    openedHere.current = wantedId
    if (asked !== holder) change({ tab: holder })
  })

  return {
    tab,
    wantedId,
    selected,
    other,
    changeTab: (next: CheckInTab) => change({ tab: next }),
    select(submission: string | null, from = tab) {
      openedHere.current = submission
      change({ tab: from, submission })
    },
  }
}
