import type { MouseEvent } from 'react'
import { useNavigate } from 'react-router'

/**
 * For links back to a list. Who came straight from there goes back in the history, and finds the list as it was left:
 * its filters, and where it was scrolled to.
 */
export function useBackLink(to: string) {
  const navigate = useNavigate()
  return (event: MouseEvent) => {
    const opensElsewhere = event.metaKey || event.ctrlKey || event.shiftKey
    if (opensElsewhere || pathBefore() !== new URL(to, window.location.href).pathname) return
    event.preventDefault()
    navigate(-1)
  }
}

/** The path of the history entry before this one, where the browser tells. */
function pathBefore() {
  const { navigation }: Partial<Window> = window
  const before = navigation?.entries()[(navigation.currentEntry?.index ?? 0) - 1]
  return before?.url && new URL(before.url).pathname
}
