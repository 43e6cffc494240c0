import { createContext, use, useId, useMemo } from 'react'

type AskFirst = (leave: () => void, scope?: string) => void

let askFirst: AskFirst | null = null

/** For the guard of unsaved changes, while there is one on the page. */
export function setLeavePrompt(ask: AskFirst | null) {
  askFirst = ask
}

/** As a scope: what ends the session. Then also what would go on behind another page is asked about. */
export const SESSION = 'session'

/** For ways to leave a page that are no link, such as signing out: unsaved changes are asked about first. */
export function leavePage(leave: () => void, scope?: string) {
  if (askFirst) askFirst(leave, scope)
  else leave()
}

let answered = Promise.resolve()
let isAsked = false

/** Whether somebody who wants to leave is being asked. */
export const isLeaving = () => isAsked

/** For the question whether to discard: it stands open until the returned function is called. */
export function holdForAnswer(): () => void {
  isAsked = true
  let answer = () => {}
  answered = new Promise((resolve) => {
    answer = resolve
  })
  return () => {
    isAsked = false
    answer()
  }
}

/** What "Discard" is to stop waits for this before it goes out: it resolves once nobody is being asked. */
export const leaveAnswered = () => answered

/** The parts of the page around this place that can be closed by themselves, such as dialogs. */
export const LeaveScopes = createContext<readonly string[]>([])

/** For such a part: put `<LeaveScopes value={scopes}>` around it, and `leave` asks about the guards inside. */
export function useLeaveScope() {
  const id = useId()
  const outer = use(LeaveScopes)
  return useMemo(() => ({ scopes: [...outer, id], leave: (close: () => void) => leavePage(close, id) }), [outer, id])
}
