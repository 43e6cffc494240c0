/*
 * Tells the coach on which day the program ended and offers one button that moves it on. The same
 * day that the sentence shows is handed to the moveToPast mutation, and that mutation's pending
 * state makes the button busy. The caller picks the button's label.
 */
import { Flag } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import type { ClientProgram } from '@/hooks/client-training/useClientProgram'
import { planDay } from '@/lib/client-training/planLabels'

/** A program that is over stays among the current ones until the coach moves it. */
export function FinishedNote({ program, moveLabel }: { program: ClientProgram; moveLabel: string }) {
  const { finishedOn, lifecycle } = program
  // Without a finish day nothing renders, so the text and the mutation below can count on having
  // one.
  if (!finishedOn) return null
  return (
    <div
      data-testid="program-finished-note"
      className="flex flex-wrap items-center gap-x-3 gap-y-2 rounded-panel bg-info/11 px-4 py-2.5 text-dense"
    >
      <Flag className="size-4 shrink-0 text-info" aria-hidden />
      <p className="min-w-0 flex-1 basis-52">
        This program finished on {planDay(finishedOn)}. It stays current until you move it.
      </p>
      <Button
        variant="outline"
        size="sm"
        busy={lifecycle.moveToPast.isPending}
        onClick={() => lifecycle.moveToPast.mutate(finishedOn)}
      >
        {moveLabel}
      </Button>
    </div>
  )
}
