/*
 * Builds the menu of actions for one food and reports the chosen one to the parent, which carries
 * it out. The list depends on who owns the food: a platform food gets three or four entries, an
 * own food three, with archiving in place of the preferred mark.
 */
import { Archive, Eye, Pencil, RotateCcw, Star } from 'lucide-react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import type { ItemAction } from '@/components/ui/ItemActions'
import { cn } from '@/lib/base/classes'
import type { NormalizedFood } from '@/lib/foods/records'

/**
 * The table row and its star send 'profile' and 'preferred' through the same callback, so a
 * handler must expect them from outside the menu, too.
 */
export type FoodAction = 'profile' | 'edit' | 'preferred' | 'reset' | 'archive'

interface FoodActionsProps {
  food: NormalizedFood
  onAction: (action: FoodAction, food: NormalizedFood) => void
}

/** What can be done with a food of the database. The platform's are customised, the organisation's own edited. */
export function FoodActions({ food, onAction }: FoodActionsProps) {
  // Returns a handler rather than calling onAction, so building the list triggers nothing.
  const act = (action: FoodAction) => () => onAction(action, food)
  const { name, isPlatform, isPreferred, hasOverride } = food
  const actions: ItemAction[] = [{ label: 'View Full Profile', icon: <Eye />, onClick: act('profile') }]
  if (isPlatform) {
    actions.push(
      { label: 'Customize', icon: <Pencil />, onClick: act('edit') },
      {
        label: isPreferred ? 'Remove Preferred' : 'Set as Preferred',
        icon: <Star className={cn(isPreferred && 'fill-current')} />,
        onClick: act('preferred'),
      },
    )
    // Offered when there is an override to take back, and pushed last so that the other entries
    // keep their places.
    if (hasOverride) actions.push({ label: 'Reset to Original', icon: <RotateCcw />, onClick: act('reset') })
  } else {
    actions.push(
      { label: 'Edit', icon: <Pencil />, onClick: act('edit') },
      { label: 'Archive', icon: <Archive />, destructive: true, onClick: act('archive') },
    )
  }
  return <ActionsMenu itemName={name} actions={actions} />
}
