import { type DragEvent, useRef, useState } from 'react'
import { whenDragEnds } from '../rows/dragging'

/** Where a drop would land, shown, and kept for the drop itself, which may come before the render. */
export function useDropIndicator<Indicator extends string>() {
  const [shown, setShown] = useState<Indicator | null>(null)
  const latest = useRef<Indicator | null>(null)

  const show = (indicator: Indicator | null) => {
    // A row that takes the drop keeps it from its group, which shows an indicator as well.
    if (indicator && !latest.current) whenDragEnds(() => show(null))
    latest.current = indicator
    setShown(indicator)
  }
  const take = () => {
    const indicator = latest.current
    show(null)
    return indicator
  }
  /** Crossing into an element inside is no leaving. */
  const handleDragLeave = (event: DragEvent) => {
    if (!event.currentTarget.contains(event.relatedTarget as Node | null)) show(null)
  }
  return { shown, show, take, handleDragLeave }
}
