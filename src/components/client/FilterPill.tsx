import { cn } from '@/lib/base/classes'

interface FilterPillProps {
  pressed: boolean
  onClick: () => void
  children: string
}

/** One of a few views or filters inside a card on the desk. */
export const FilterPill = ({ pressed, onClick, children }: FilterPillProps) => (
  <button
    type="button"
    aria-pressed={pressed}
    onClick={onClick}
    className={cn(
      'finger-margin relative h-7 rounded-full px-3 font-medium text-xs transition-colors touch:h-9',
      pressed ? 'bg-foreground text-background' : 'bg-muted text-muted-foreground hover:text-foreground',
    )}
  >
    {children}
  </button>
)
