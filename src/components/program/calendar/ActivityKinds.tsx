/*
 * Draws a row of pill buttons of which the one matching the value is pressed. The caller owns the
 * value: a click only reports the id through onChange, also when that kind is already chosen.
 */
import type { LucideIcon } from 'lucide-react'
import { cn } from '@/lib/base/classes'

/**
 * Kind is inferred from the caller, so the ids, the value and the callback share one union and a
 * misspelt id doesn't compile.
 */
interface ActivityKindsProps<Kind extends string> {
  kinds: readonly { id: Kind; label: string; icon: LucideIcon }[]
  value: Kind
  onChange: (kind: Kind) => void
}

/** What to put on a calendar, a program's or a client's. */
export const ActivityKinds = <Kind extends string>({ kinds, value, onChange }: ActivityKindsProps<Kind>) => (
  <div role="group" aria-label="Kind" className="flex flex-wrap gap-1.5">
    {kinds.map(({ id, label, icon: Icon }) => (
      <button
        key={id}
        type="button"
        aria-pressed={id === value}
        onClick={() => onChange(id)}
        className={cn(
          'flex h-8 items-center gap-1.5 rounded-full border px-3 font-medium text-dense transition-colors touch:h-11',
          id === value
            ? 'border-primary bg-primary/10 text-primary dark:text-foreground'
            : 'border-border hover:bg-accent/60',
        )}
      >
        <Icon className="size-3.5" aria-hidden />
        {label}
      </button>
    ))}
  </div>
)
