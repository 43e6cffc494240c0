/*
 * Draws the kinds in `FATIGUE_TYPES` as toggle buttons, three to a row, with the one equal to
 * `value` pressed. It keeps no state: a click reports the kind, and the pressed button moves when
 * the parent passes the new value back.
 */
import { cn } from '@/lib/base/classes'
import { FATIGUE_KINDS, FATIGUE_TYPES, type FatigueType } from '@/lib/program/fatigue'

interface FatigueKindButtonsProps {
  value: FatigueType
  onChange: (type: FatigueType) => void
  withSubtitles?: boolean
}

export const FatigueKindButtons = ({ value, onChange, withSubtitles = false }: FatigueKindButtonsProps) => (
  <div className="grid grid-cols-3 gap-2">
    {FATIGUE_TYPES.map((type) => {
      const { label, subtitle, text } = FATIGUE_KINDS[type]
      // A click on the chosen kind reports the same kind again, so a choice cannot be cleared
      // here.
      const isChosen = type === value
      return (
        <button
          key={type}
          type="button"
          aria-pressed={isChosen}
          onClick={() => onChange(type)}
          className={cn(
            'min-h-9 rounded-control border bg-card px-2 py-1.5 text-center transition-colors touch:min-h-11',
            isChosen ? 'border-foreground ring-1 ring-foreground' : 'border-border hover:bg-accent/60',
          )}
        >
          <span className={cn('block font-medium text-dense', isChosen && text)}>{label}</span>
          {withSubtitles && <span className="block text-caption text-muted-foreground">{subtitle}</span>}
        </button>
      )
    })}
  </div>
)
