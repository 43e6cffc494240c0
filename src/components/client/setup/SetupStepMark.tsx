/*
 * Turns a section's state into a small circle: filled with a check when done, outlined when to do,
 * dashed when optional and muted when not known.
 */
import { Check } from 'lucide-react'
import { cn } from '@/lib/base/classes'
import type { SetupSectionStatus } from '@/lib/client/setup'

/**
 * Spoken by screen readers in place of the circle, whose colours and dashes they cannot convey.
 */
const LABELS = { done: 'Done', todo: 'To do', optional: 'Optional', unknown: 'Not known' }

/** A small circle that says where one area of the setup stands. */
export const SetupStepMark = ({ state }: { state: SetupSectionStatus['state'] }) => (
  <span
    role="img"
    aria-label={LABELS[state]}
    className={cn(
      'flex size-4 shrink-0 items-center justify-center rounded-full border',
      state === 'done' && 'border-success bg-success text-background',
      state === 'todo' && 'border-muted-foreground',
      state === 'optional' && 'border-muted-foreground border-dashed',
      state === 'unknown' && 'border-border bg-muted',
    )}
  >
    {state === 'done' && <Check className="size-3" strokeWidth={3} aria-hidden="true" />}
  </span>
)
