import type { FocusEvent } from 'react'

/** For `onFocus`: what is typed replaces the text of the field. */
export function selectText({ currentTarget: field }: FocusEvent<HTMLInputElement | HTMLTextAreaElement>) {
  field.select()
  // Safari takes the selection back when the mouse that gave the focus is released. A later press places the cursor.
  const press = new AbortController()
  const { signal } = press
  field.addEventListener('mousedown', () => press.abort(), { signal })
  field.addEventListener(
    'mouseup',
    (event) => {
      event.preventDefault()
      press.abort()
    },
    { signal },
  )
}
