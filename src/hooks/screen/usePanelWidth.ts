import { type PointerEvent as ReactPointerEvent, useState } from 'react'

interface PanelWidthOptions {
  /** Where the browser keeps the width that was dragged. */
  storageKey: string
  min: number
  max: number
  /** Until it has been dragged; without it the panel's styles decide. */
  defaultWidth?: number
}

function readWidth(key: string): number | null {
  try {
    const width = Number.parseInt(localStorage.getItem(key) ?? '', 10)
    return Number.isFinite(width) ? width : null
  } catch {
    return null
  }
}

function storeWidth(key: string, width: number) {
  try {
    localStorage.setItem(key, String(width))
  } catch {
    // Storage is full or switched off: the width lasts as long as the panel.
  }
}

/** The width of a panel at the right edge, whose left edge is dragged: `startResize` is for a handle in the panel. */
export function usePanelWidth({ storageKey, min, max, defaultWidth }: PanelWidthOptions) {
  const [chosen, setChosen] = useState(() => readWidth(storageKey))
  const [isResizing, setIsResizing] = useState(false)

  const clamp = (width: number) => Math.min(max, Math.max(min, Math.round(width)))
  const wanted = chosen ?? defaultWidth
  const width = wanted === undefined ? undefined : clamp(wanted)

  function startResize(event: ReactPointerEvent) {
    event.preventDefault()
    const startX = event.clientX
    const startWidth = width ?? event.currentTarget.parentElement!.offsetWidth
    let current: number | null = null
    const follow = (move: PointerEvent) => {
      current = clamp(startWidth + startX - move.clientX)
      setChosen(current)
    }
    const finish = () => {
      window.removeEventListener('pointermove', follow)
      window.removeEventListener('pointerup', finish)
      window.removeEventListener('pointercancel', finish)
      setIsResizing(false)
      if (current !== null) storeWidth(storageKey, current)
    }
    window.addEventListener('pointermove', follow)
    window.addEventListener('pointerup', finish)
    window.addEventListener('pointercancel', finish)
    setIsResizing(true)
  }

  return { width, isResizing, startResize }
}
