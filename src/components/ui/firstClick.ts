import type { MouseEvent } from 'react'

/** For a button whose row goes away at once: the second half of a double click would hit the next row's. */
export const firstClick = (act: () => void) => (event: MouseEvent) => {
  if (event.detail <= 1) act()
}
