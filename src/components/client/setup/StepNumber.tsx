import { Check } from 'lucide-react'
import { cn } from '@/lib/base/classes'

interface StepNumberProps {
  number: number
  done: boolean
  current?: boolean
}

/** The circle before a step: its number, or a check once it is done. */
export const StepNumber = ({ number, done, current = false }: StepNumberProps) => (
  <span
    className={cn(
      'flex size-6 shrink-0 items-center justify-center rounded-full font-semibold text-xs tabular-nums',
      done ? 'bg-success text-background' : 'bg-muted text-muted-foreground',
      current && 'outline-2 outline-primary outline-offset-2',
    )}
  >
    {done ? <Check className="size-3.5" strokeWidth={3} aria-hidden="true" /> : number}
  </span>
)
