type AskFirst = (leave: () => void) => void

let askFirst: AskFirst | null = null

/** For the guard of unsaved changes, while there is one on the page. */
export function setLeavePrompt(ask: AskFirst | null) {
  askFirst = ask
}

/** For ways to leave a page that are no link, such as signing out: editors with unsaved changes are asked about first. */
export function leavePage(leave: () => void) {
  if (askFirst) askFirst(leave)
  else leave()
}
