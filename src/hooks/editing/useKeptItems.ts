import { useState } from 'react'

/**
 * The items of a list whose rows hold editors. One that somebody else has removed stays in its place as long as it
 * `isOpen`: what is being typed there doesn't go with it. Give it the list as it was loaded, not one made anew for each
 * render.
 */
export function useKeptItems<T extends { id: string }>(items: T[] | undefined, isOpen: (item: T) => boolean) {
  const [last, setLast] = useState({ items, shown: items })
  let shown = items
  last.shown?.forEach((item, at) => {
    if (shown && isOpen(item) && !shown.some(({ id }) => id === item.id)) shown = shown.toSpliced(at, 0, item)
  })
  if (items !== last.items) setLast({ items, shown })
  return shown
}
