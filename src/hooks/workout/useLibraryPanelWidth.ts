import { type PointerEvent as ReactPointerEvent, useState } from 'react'
import { useLaptopLayout } from '@/hooks/layout'

const STORAGE_KEY = 'exerciseLibraryPanelWidth'
const WIDEST = 430

function readWidth(): number | null {
  try {
    const width = Number.parseInt(localStorage.getItem(STORAGE_KEY) ?? '', 10)
    return Number.isFinite(width) ? width : null
  } catch {
    return null
  }
}

function storeWidth(width: number) {
  try {
    localStorage.setItem(STORAGE_KEY, String(width))
  } catch {
    // Storage is full or switched off: the width lasts as long as the panel.
  }
}

/** The width of the library beside a workout: the coach's own once it has been dragged, else one for the screen. */
export function useLibraryPanelWidth(defaultWidth: number, laptopDefaultWidth?: number) {
  const isLaptop = useLaptopLayout()
  const [chosen, setChosen] = useState(readWidth)
  const [isResizing, setIsResizing] = useState(false)

  const clamp = (width: number) => Math.min(WIDEST, Math.max(isLaptop ? 240 : 280, width))
  const width = clamp(chosen ?? (isLaptop ? (laptopDefaultWidth ?? Math.min(defaultWidth, 280)) : defaultWidth))

  function startResize(event: ReactPointerEvent) {
    event.preventDefault()
    const startX = event.clientX
    let current = width
    const follow = (move: PointerEvent) => {
      current = clamp(width + startX - move.clientX)
      setChosen(current)
    }
    const finish = () => {
      window.removeEventListener('pointermove', follow)
      window.removeEventListener('pointerup', finish)
      window.removeEventListener('pointercancel', finish)
      setIsResizing(false)
      storeWidth(current)
    }
    window.addEventListener('pointermove', follow)
    window.addEventListener('pointerup', finish)
    window.addEventListener('pointercancel', finish)
    setIsResizing(true)
  }

  return { width, isResizing, startResize }
}
