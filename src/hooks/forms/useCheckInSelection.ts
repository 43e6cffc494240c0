import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { usePersistedState } from '@/hooks/usePersistedState'
import type { CheckInTab } from '@/lib/forms/checkInInbox'
import type { FormSubmission } from '@/lib/forms/records'

type CheckIns = FormSubmission[] | undefined

/** Which check-in is open and in which list the coach is. The URL says both; a link may name only the check-in. */
export function useCheckInSelection(inbox: CheckIns, done: CheckIns) {
  const [params, setParams] = useSearchParams()
  const [lastTab, setLastTab] = usePersistedState<CheckInTab>('checkins-tab', 'inbox')

  /** Asked for, whether there is such a check-in or not. */
  const wantedId = params.get('submission')
  const waiting = inbox?.find((one) => one.id === wantedId)
  const selected = waiting ?? done?.find((one) => one.id === wantedId)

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

  return {
    tab,
    wantedId,
    selected,
    changeTab: (next: CheckInTab) => change({ tab: next }),
    select: (submission: string | null, from = tab) => change({ tab: from, submission }),
  }
}
