/*
 * Draws one vital as a desk row: icon, name, actions and current range. The row keeps no state;
 * editing, history and removal go to the callbacks of the parent list, while the popover and the
 * remove button look after their own.
 */
import { History } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { ToneIcon } from '@/components/ui/ToneIcon'
import { type Vital, vitalRangeText } from '@/lib/goals/coreVitals'
import { RemoveTargetButton } from './RemoveTargetButton'
import { rowActionClasses } from './rowActions'
import type { SaveRange } from './useRangeForm'
import { VitalRangePopover } from './VitalRangePopover'
import { VITAL_ICONS } from './vitalIcons'

interface VitalRowProps {
  vital: Vital
  /**
   * Handed to the popover as onSave, so its promise decides whether the editor closes or stays
   * open.
   */
  onTargetChange: SaveRange
  onHistory: (vital: Vital) => void
  /**
   * Gets the whole vital, although the button calls back without arguments; the row fills it in.
   */
  onRemove: (vital: Vital) => void
}

export function VitalRow({ vital, onTargetChange, onHistory, onRemove }: VitalRowProps) {
  // Read into a capitalised name because JSX treats a lower-case tag as an HTML element.
  const Icon = VITAL_ICONS[vital.key]
  // The group class is needed by rowActionClasses, which reveals the buttons when the row is
  // hovered or holds the focus.
  return (
    <li className="group flex min-h-9 items-center gap-2 text-dense">
      <ToneIcon tone={vital.tone} size="xs">
        <Icon />
      </ToneIcon>
      <span className="min-w-0 flex-1">{vital.label}</span>
      <span className={rowActionClasses}>
        <VitalRangePopover vital={vital} onSave={onTargetChange} />
        <Button
          variant="ghost"
          size="icon-sm"
          aria-label={`${vital.label} history`}
          title={`${vital.label} history`}
          onClick={() => onHistory(vital)}
        >
          <History className="size-3.5" />
        </Button>
        <RemoveTargetButton label={vital.label} onRemove={() => onRemove(vital)} />
      </span>
      <span className="min-w-24 shrink-0 text-right font-medium">
        {vitalRangeText(vital)} <span className="font-normal text-muted-foreground">{vital.unit}</span>
      </span>
    </li>
  )
}
