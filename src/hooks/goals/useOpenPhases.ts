import { useState } from 'react'
import { scrollWhileLoading } from '@/hooks/screen/scrollWhileLoading'
import type { CoachingPhase } from '@/lib/goals/phases'

/** Long enough for an opening card to take its place. */
const SCROLL_AFTER_MS = 350

/** Which phases are open on the roadmap, and the week that was looked for. At first the running phase is open. */
export function useOpenPhases(phases: CoachingPhase[]) {
  const [chosen, setChosen] = useState<ReadonlySet<string> | null>(null)
  const [highlight, setHighlight] = useState<string | null>(null)
  const open = chosen ?? new Set(phases.filter(({ status }) => status === 'active').map(({ id }) => id))

  function toggle(phaseId: string) {
    const next = new Set(open)
    if (!next.delete(phaseId)) next.add(phaseId)
    setChosen(next)
  }

  /** Opens a phase and brings it, or one of its weeks, into view. */
  function focus(phaseId: string, weekStart: string | null = null) {
    setChosen(new Set(open).add(phaseId))
    setHighlight(weekStart)
    setTimeout(() => scrollWhileLoading(() => scrollTo(phaseId, weekStart)), SCROLL_AFTER_MS)
  }

  return { isOpen: (phaseId: string) => open.has(phaseId), toggle, focus, highlight }
}

function scrollTo(phaseId: string, weekStart: string | null) {
  const card = document.getElementById(`phase-${phaseId}`)
  const week = weekStart && card?.querySelector(`[data-week="${weekStart}"]`)
  if (week) week.scrollIntoView({ behavior: 'smooth', block: 'center' })
  else card?.scrollIntoView({ behavior: 'smooth', block: 'start' })
}
