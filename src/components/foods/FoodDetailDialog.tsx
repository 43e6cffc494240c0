/*
 * Shows one food in a dialog: badges and an optional edit button in the bar, then macros,
 * household portions and the nutrient panel. The macro bar and the panel get the same totals per
 * 100 g, worked out once per render, while the portions read the food itself. The parent holds the
 * open state and the food, and editing is handed back to it.
 */
import { Pencil, Star } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { totalsPer100g } from '@/lib/foods/nutrientTotals'
import type { NormalizedFood } from '@/lib/foods/records'
import { VerifiedBadge } from './FoodBadges'
import { FoodPortions } from './FoodPortions'
import { MacroSummaryBar } from './MacroSummaryBar'
import { NutritionFactsPanel } from './NutritionFactsPanel'

interface FoodDetailDialogProps extends DialogProps {
  /**
   * May be empty, so a parent can keep the dialog mounted before a food is chosen.
   */
  food: NormalizedFood | null | undefined
  /** Without it the profile is only read. */
  onEdit?: (food: NormalizedFood) => void
}

/** The full profile of a food, for 100 g. */
export function FoodDetailDialog({ open, onOpenChange, food, onEdit }: FoodDetailDialogProps) {
  // Without a food nothing is rendered, even when open is true.
  if (!food) return null
  // The totals name the value "fat" while the macro bar expects "fats", so it is passed separately
  // beside the spread.
  const totals = totalsPer100g(food)

  function handleEdit() {
    // The profile asks to be closed before the parent hears of the edit, so whatever onEdit opens
    // is requested after the close.
    onOpenChange(false)
    // TypeScript doesn't carry the null check above into a function declaration, hence the
    // assertion; the early return guarantees a food here.
    onEdit?.(food!)
  }

  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        hideClose
        onOpenAutoFocus={focusProfile}
        className={cn(BARRED_DIALOG_CLASS, 'max-h-[85dvh] max-w-[68.75rem] phone:max-h-dvh')}
      >
        <DialogBar
          title={food.name}
          description={
            <span className="flex flex-wrap items-center gap-x-3 gap-y-1">
              Per 100g serving
              <ProfileBadges food={food} />
            </span>
          }
          action={
            onEdit && (
              <Button variant="outline" size="sm" onClick={handleEdit}>
                <Pencil />
                {food.isPlatform ? 'Customize' : 'Edit'}
              </Button>
            )
          }
        />
        <div className="flex min-h-0 flex-1 flex-col gap-6 overflow-y-auto overscroll-contain px-5 py-4 phone:px-4">
          <MacroSummaryBar {...totals} fats={totals.fat} />
          <FoodPortions food={food} />
          <NutritionFactsPanel totals={totals} />
        </div>
      </DialogContent>
    </Dialog>
  )
}

/** Otherwise the first button takes the focus. */
function focusProfile(event: Event) {
  // Cancelling the event stops the dialog from choosing the focus itself. The content element then
  // takes it, without the page scrolling to it.
  event.preventDefault()
  ;(event.currentTarget as HTMLElement).focus({ preventScroll: true })
}

function ProfileBadges({ food }: { food: NormalizedFood }) {
  // A state other than raw or cooked gets no badge here, whereas the table shows dashes for it.
  const { isPlatform, preparationState, isPreferred } = food
  return (
    <>
      {isPlatform ? (
        <span className="inline-flex items-center gap-1.5">
          <VerifiedBadge />
          Kalvoro Verified
        </span>
      ) : (
        <Badge>Custom</Badge>
      )}
      {preparationState === 'raw' && <Badge>Raw</Badge>}
      {preparationState === 'cooked' && <Badge>Cooked</Badge>}
      {isPreferred && (
        <Badge>
          <Star className="fill-yellow-500 text-yellow-500" />
          Preferred
        </Badge>
      )}
    </>
  )
}
