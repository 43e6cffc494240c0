/*
 * Puts the current phase of a client into the header as a chip that opens a popover with the list
 * of phases. Starting a new phase from that list closes the popover and mounts the editor beside
 * it, outside the popover's content, so the closing doesn't take the editor along.
 */
import { Suspense, startTransition, useState } from 'react'
import { PhaseChip } from '@/components/goals/PhaseChip'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { preloadable } from '@/components/ui/preloadable'
import { Spinner } from '@/components/ui/Spinner'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useCoachingPhases } from '@/hooks/goals/useCoachingPhases'

/**
 * The list and the editor are imported on demand, which is why each is rendered inside a
 * `Suspense`.
 */
const PhaseList = preloadable(async () => (await import('@/components/goals/PhaseList')).PhaseList)
const NewPhaseEditor = preloadable(async () => (await import('@/components/goals/NewPhaseEditor')).NewPhaseEditor)

/** The client's active phase; a click shows them all. */
export function HeaderPhase(person: { clientId: string; orgId: string }) {
  const { currentPhase, isLoading, isFailed } = useCoachingPhases(person.clientId, person.orgId)
  const today = useClientToday(person.clientId)
  const [isOpen, setIsOpen] = useState(false)
  const [isStarting, setIsStarting] = useState(false)

  // The popover closes at once, while mounting the editor is a transition: React may wait for its
  // code without holding up the closing.
  function handleNewPhase() {
    setIsOpen(false)
    startTransition(() => setIsStarting(true))
  }

  // "No Phase" would be a claim about the client.
  if (isLoading || isFailed) return null
  return (
    <div className="max-w-full max-md:hidden">
      <Popover open={isOpen} onOpenChange={setIsOpen}>
        <PopoverTrigger asChild>
          <PhaseChip phase={currentPhase} today={today} />
        </PopoverTrigger>
        <PopoverContent align="start" className="w-96 p-3">
          <Suspense fallback={<Spinner label="Loading" />}>
            <PhaseList {...person} onNewPhase={handleNewPhase} />
          </Suspense>
        </PopoverContent>
      </Popover>
      <Suspense>{isStarting && <NewPhaseEditor {...person} onClose={() => setIsStarting(false)} />}</Suspense>
    </div>
  )
}
