import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import type { NavHub } from '@/lib/core/navigation'

const OPEN_AFTER_MS = 300
const CLOSE_AFTER_MS = 250

/**
 * The panel that lists a hub's pages beside the rail. A mouse opens it by resting on the hub and follows the link with
 * a click; a finger can't rest, so its tap opens and closes the panel instead. From the keyboard the panel follows the
 * focus, and the arrow keys lead into it and back.
 */
export function useHubPanel(rail: RefObject<HTMLElement | null>, panel: RefObject<HTMLElement | null>) {
  const [openHub, setOpenHub] = useState<NavHub | null>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const lastPointer = useRef('mouse')
  /** What was open when the pointer went down: the focus that follows may open a panel before the click arrives. */
  const openAtPress = useRef<NavHub | null>(null)

  const cancelTimer = () => clearTimeout(timer.current)
  const show = (hub: NavHub | null) => {
    cancelTimer()
    setOpenHub(hub)
  }

  const handlePress = useEffectEvent((event: PointerEvent) => {
    lastPointer.current = event.pointerType || 'mouse'
    openAtPress.current = openHub
    const isInside = [rail, panel].some(({ current }) => current?.contains(event.target as Node))
    if (lastPointer.current !== 'mouse' && !isInside) show(null)
  })
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    const isInPanel = panel.current?.contains(event.target as Node)
    const leadsBack = event.key === 'Escape' || (event.key === 'ArrowLeft' && isInPanel)
    if (!openHub || !leadsBack) return
    // The focus goes first, since it opens the panel of the hub that it comes to.
    if (isInPanel) rail.current?.querySelector<HTMLElement>('[aria-expanded="true"]')?.focus()
    show(null)
  })
  const handleFocus = useEffectEvent((event: FocusEvent) => {
    const target = event.target as Element
    const isElsewhere = !panel.current?.contains(target) && !target.matches('[aria-expanded="true"]')
    if (openHub && isElsewhere && target.matches(':focus-visible')) show(null)
  })
  useEffect(() => {
    const press = (event: PointerEvent) => handlePress(event)
    const key = (event: KeyboardEvent) => handleKey(event)
    document.addEventListener('pointerdown', press, { capture: true })
    const focus = (event: FocusEvent) => handleFocus(event)
    document.addEventListener('keydown', key)
    // Captured, so that the hub which the focus comes to still has the last word.
    document.addEventListener('focusin', focus, { capture: true })
    return () => {
      document.removeEventListener('focusin', focus, { capture: true })
      document.removeEventListener('pointerdown', press, { capture: true })
      document.removeEventListener('keydown', key)
      clearTimeout(timer.current)
    }
  }, [])

  const closeSoon = () => {
    if (lastPointer.current !== 'mouse') return
    cancelTimer()
    timer.current = setTimeout(() => setOpenHub(null), CLOSE_AFTER_MS)
  }

  return {
    openHub,
    hubProps: (hub: NavHub) => ({
      onPointerEnter: (event: { pointerType: string }) => {
        // A finger "enters" on its way to the tap, which has its own rule below.
        if (event.pointerType === 'touch') return
        cancelTimer()
        if (openHub) setOpenHub(hub)
        else timer.current = setTimeout(() => setOpenHub(hub), OPEN_AFTER_MS)
      },
      onPointerLeave: closeSoon,
      onFocus: (event: { currentTarget: Element }) => {
        if (event.currentTarget.matches(':focus-visible')) show(hub)
      },
      onKeyDown: (event: { key: string; preventDefault: () => void }) => {
        if (event.key !== 'ArrowRight') return
        event.preventDefault()
        panel.current?.querySelector('a')?.focus()
      },
      onClick: (event: { detail: number; preventDefault: () => void }) => {
        const isTap = event.detail > 0 && lastPointer.current !== 'mouse'
        if (!isTap) return
        event.preventDefault()
        show(openAtPress.current === hub ? null : hub)
      },
    }),
    panelProps: {
      onPointerEnter: cancelTimer,
      onPointerLeave: closeSoon,
    },
    /** A finger that has chosen a page is done with the panel; a mouse still rests on it. */
    handleChosen: () => {
      if (lastPointer.current !== 'mouse') show(null)
    },
    close: () => show(null),
  }
}
