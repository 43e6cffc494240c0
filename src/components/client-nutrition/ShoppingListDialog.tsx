/*
 * Shows the shopping list for a client's plan in a dialog. One hook supplies everything: the bar
 * uses its plan, the followed plan and the time of the last sending, and the panel gets the whole
 * object.
 */
import { ShoppingCart } from 'lucide-react'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS, PHONE_SCREEN_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { useShoppingList } from '@/hooks/client-nutrition/useShoppingList'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { toIsoDate } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { ShoppingListPanel } from './shopping/ShoppingListPanel'

interface ShoppingListDialogProps extends DialogProps {
  clientId: string
  orgId: string
}

/** What the client has to buy for the plan, to copy or to send into the chat. */
export const ShoppingListDialog = resetOnClose(function ShoppingListDialog({
  clientId,
  orgId,
  ...dialog
}: ShoppingListDialogProps) {
  const shopping = useShoppingList(clientId, orgId)
  // The list can be based on another plan than the one the client follows. The bar names the
  // followed plan only when the ids differ.
  const { plan, followed, lastSentAt } = shopping
  // Without a plan the bar has no description, so the reference to one is switched off explicitly.
  // With a plan the attribute is not passed at all, which leaves the dialog's own value in place.
  // The time of the last sending is turned into a day and appears only together with a plan.
  return (
    <Dialog {...dialog}>
      <DialogContent
        hideClose
        {...(!plan && { 'aria-describedby': undefined })}
        className={cn(BARRED_DIALOG_CLASS, 'max-h-[min(52rem,90dvh)] max-w-2xl', PHONE_SCREEN_DIALOG_CLASS)}
      >
        <DialogBar
          icon={<ShoppingCart />}
          title="Shopping List"
          description={
            plan && (
              <>
                Based on: {plan.name}
                {followed && followed.id !== plan.id && <> · The client follows {followed.name}</>}
                {lastSentAt && <> · Last sent {formatDayMonthYear(toIsoDate(new Date(lastSentAt)))}</>}
              </>
            )
          }
        />
        <ShoppingListPanel shopping={shopping} />
      </DialogContent>
    </Dialog>
  )
})
