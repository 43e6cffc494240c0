import { type ComponentProps, useCallback } from 'react'
import { type EditingRight, useRefusal } from '@/hooks/core/useViewOnly'
import { ViewOnlyNote } from './ViewOnlyNote'

const CHOICE = '[role=switch], [role=checkbox], [role=radio], [type=checkbox], [type=radio]'

interface EditorFieldsProps extends ComponentProps<'div'> {
  /** What a member must have the right to do to save them. */
  right?: EditingRight | null
}

/** The fields of a form. Whoever may only look is told so above them, and no field takes a change. */
export function EditorFields({ right, children, ...props }: EditorFieldsProps) {
  const refuses = useRefusal(right)
  // The browser's own events: they come before any field has changed, whatever kind of field it is.
  const watch = useCallback(
    (area: HTMLElement | null) => {
      if (!area) return
      const refuse = (event: Event) => {
        const isChange = event.type !== 'click' || (event.target as Element).closest(CHOICE)
        if (!isChange || !refuses()) return
        event.preventDefault()
        event.stopPropagation()
      }
      const kinds = ['beforeinput', 'click']
      for (const kind of kinds) area.addEventListener(kind, refuse, true)
      return () => {
        for (const kind of kinds) area.removeEventListener(kind, refuse, true)
      }
    },
    [refuses],
  )
  return (
    <div ref={watch} {...props}>
      {right && <ViewOnlyNote right={right} className="col-span-full" />}
      {children}
    </div>
  )
}
