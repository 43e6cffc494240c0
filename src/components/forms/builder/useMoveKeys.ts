import { useEffect, useRef } from 'react'
import type { BuilderActions } from './useBuilderActions'

/** Alt with the arrow keys moves the selected question. Returns the ref of the element in which the keys count. */
export function useMoveKeys(actions: BuilderActions) {
  const workspace = useRef<HTMLDivElement>(null)

  useEffect(() => {
    function handleKeyDown(event: KeyboardEvent) {
      const delta = { ArrowUp: -1 as const, ArrowDown: 1 as const }[event.key]
      const id = actions.edits.latest().selectedFieldId
      if (!event.altKey || !delta || !id || event.defaultPrevented) return
      // Without a focus of its own, the page has it, or the dialog around the workspace.
      const focused = document.activeElement
      const element = workspace.current
      if (!element?.contains(focused) && !focused?.contains(element)) return
      // Formatted text has its own use for the keys, and a handle moves its own item.
      if ((event.target as Element).closest('[contenteditable="true"], button[aria-label^="Drag"]')) return
      event.preventDefault()
      actions.onNudge(id, delta)
    }
    window.addEventListener('keydown', handleKeyDown)
    return () => window.removeEventListener('keydown', handleKeyDown)
  }, [actions])

  return workspace
}
