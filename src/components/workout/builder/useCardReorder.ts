import { type PointerEvent as ReactPointerEvent, useCallback, useRef } from 'react'
import { useLatest } from '@/hooks/useLatest'
import { bringIntoSight, edgePull, scrollingParent } from './canvasScroll'

/** Movement below this is a click on the grip. */
const START_PX = 5
/** At the very edge, with every frame. */
const SCROLL_PX = 20

/** Where the dragged card belongs: below every card whose middle its leading edge has passed. */
export function placeOfCard(boxes: readonly { top: number; height: number }[], from: number, moved: number): number {
  const { top, height } = boxes[from]!
  const middles = boxes.map((box) => box.top + box.height / 2)
  if (moved > 0) return middles.findLastIndex((middle, index) => index <= from || top + height + moved > middle)
  const above = middles.findIndex((middle) => top + moved < middle)
  return above < 0 ? from : Math.min(above, from)
}

/**
 * Reorders the cards of a list by their grips. The cards are moved by style alone and nothing is rendered again before the
 * drop, and no context stands above them that would slow down typing in their rows.
 */
export function useCardReorder(onReorder: (from: number, to: number) => void) {
  const listRef = useRef<HTMLDivElement>(null)
  const latest = useLatest(onReorder)

  const dragControls = useCallback(
    (event: ReactPointerEvent) => {
      if (event.button !== 0 || !listRef.current) return
      const grip = event.target as Node
      const cards = [...listRef.current.children] as HTMLElement[]
      const from = cards.findIndex((card) => card.contains(grip))
      if (from >= 0) dragCard(cards, from, event.clientY, (to) => latest.current(from, to))
    },
    [latest],
  )
  return { listRef, dragControls }
}

function dragCard(cards: HTMLElement[], from: number, startY: number, onDrop: (to: number) => void) {
  const card = cards[from]!
  const area = scrollingParent(card)
  const startScroll = area.scrollTop
  const boxes = cards.map((one) => one.getBoundingClientRect())
  const next = boxes[from + 1] ?? boxes[from]!
  const before = boxes[from + 1] ? boxes[from]! : (boxes[from - 1] ?? boxes[from]!)
  const room = boxes[from]!.height + Math.max(0, next.top - before.bottom)
  const listening = new AbortController()
  let pointerY = startY
  let to = from
  let isDragging = false
  let frame = 0

  function follow() {
    const moved = pointerY - startY + area.scrollTop - startScroll
    to = placeOfCard(boxes, from, moved)
    for (const [index, one] of cards.entries()) {
      const makesRoom = index > from && index <= to ? -room : index < from && index >= to ? room : 0
      one.style.transform = `translateY(${index === from ? moved : makesRoom}px)`
    }
  }

  function scrollAtEdges() {
    const pull = edgePull(area, pointerY)
    if (pull) {
      area.scrollTop += pull * SCROLL_PX
      follow()
    }
    frame = requestAnimationFrame(scrollAtEdges)
  }

  function start() {
    isDragging = true
    for (const one of cards) one.style.transition = one === card ? 'none' : 'transform 150ms'
    Object.assign(card.style, { position: 'relative', zIndex: '30', boxShadow: 'var(--shadow-float)' })
    document.body.style.userSelect = 'none'
    scrollAtEdges()
  }

  function end(isDropped: boolean) {
    listening.abort()
    cancelAnimationFrame(frame)
    document.body.style.userSelect = ''
    for (const one of cards) {
      for (const name of ['transform', 'transition', 'position', 'z-index', 'box-shadow'])
        one.style.removeProperty(name)
    }
    if (!isDropped || !isDragging || to === from) return
    onDrop(to)
    // Its head, as the card may be taller than the screen.
    bringIntoSight(() => card.firstElementChild)
  }

  const on = <Type extends keyof WindowEventMap>(type: Type, handle: (event: WindowEventMap[Type]) => void) =>
    window.addEventListener(type, handle, { signal: listening.signal, capture: true })
  on('pointermove', (event) => {
    pointerY = event.clientY
    if (!isDragging && Math.abs(pointerY - startY) >= START_PX) start()
    if (isDragging) follow()
  })
  on('pointerup', () => end(true))
  on('pointercancel', () => end(false))
  on('keydown', (event) => {
    if (event.key !== 'Escape') return
    event.stopPropagation()
    end(false)
  })
}
