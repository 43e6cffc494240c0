/*
 * Opens a menu with an entry for each vital that the caller passes in, followed by one for a
 * custom target. A choice goes back through a callback, and the menu keeps no list of its own.
 * With an empty list the separator goes too, and Add Custom stands alone.
 */
import { Plus } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import type { VitalDefinition, VitalKey } from '@/data/goals/vitals'
import { VITAL_ICONS } from './vitalIcons'

interface AddTargetMenuProps {
  available: VitalDefinition[]
  onAddVital: (key: VitalKey) => void
  onAddCustom: () => void
}

export function AddTargetMenu({ available, onAddVital, onAddCustom }: AddTargetMenuProps) {
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>
        <Button variant="ghost" size="sm" aria-label="Add a daily target">
          <Plus />
          Add
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {available.map(({ key, label }) => {
          // JSX needs a capitalised name to render a component from a lookup; a lower-case one
          // would be taken for an HTML tag.
          const Icon = VITAL_ICONS[key]
          return (
            <DropdownMenuItem key={key} onSelect={() => onAddVital(key)}>
              <Icon />
              {label}
            </DropdownMenuItem>
          )
        })}
        {available.length > 0 && <DropdownMenuSeparator />}
        <DropdownMenuItem onSelect={onAddCustom}>
          <Plus />
          Add Custom
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
