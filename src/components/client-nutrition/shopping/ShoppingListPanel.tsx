/*
 * Shows the body of the shopping list dialog: the choice of weeks, the meal options to include,
 * the list itself and the buttons to copy or send it. Nearly all state comes from the `shopping`
 * object, and choices go back to it. Only the brief "Copied" mark is kept here. The buttons appear
 * once there is a list with items.
 */
import { Check, Copy, Send, ShoppingBasket, UtensilsCrossed } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { Spinner } from '@/components/ui/Spinner'
import type { useShoppingList } from '@/hooks/client-nutrition/useShoppingList'
import { copyText } from '@/hooks/copyText'
import { useOrg } from '@/hooks/core/useOrg'
import { toast } from '@/hooks/toast'
import { type ShoppingList, weeksText } from '@/lib/client-nutrition/shoppingList'
import { ShoppingItems } from './ShoppingItems'
import { ShoppingOptions } from './ShoppingOptions'

const COPIED_MS = 1000
/**
 * The choice works with strings, so the weeks are turned into text here and back into a number in
 * its onChange.
 */
const WEEKS = [1, 2].map((weeks) => ({ value: String(weeks), label: weeksText(weeks) }))

/**
 * Taken from the hook's return type, so the panel follows the hook without an interface of its
 * own.
 */
type Shopping = ReturnType<typeof useShoppingList>

export function ShoppingListPanel({ shopping }: { shopping: Shopping }) {
  const { plan, list, weeks, isLoading, hasFailed } = shopping
  // The order of the cases matters. A failure outranks loading, and loading outranks a missing
  // plan, so "No active meal plan found" doesn't appear while the answer is still on its way.
  // After a failure the weeks can still be chosen if there is a plan, but the options are hidden.
  return (
    <>
      <div className="min-h-40 flex-1 space-y-4 overflow-y-auto overscroll-contain px-5 py-4">
        {plan && (
          <SegmentedChoice
            aria-label="Weeks"
            className="w-fit"
            value={String(weeks)}
            options={WEEKS}
            onChange={(value) => shopping.chooseWeeks(Number(value))}
          />
        )}
        {plan && !hasFailed && (
          <ShoppingOptions
            content={plan.content_json}
            isExcluded={shopping.isExcluded}
            onToggle={shopping.toggleOption}
          />
        )}
        {hasFailed ? (
          <LoadFailed what="What the client has to buy" onRetry={shopping.retry} />
        ) : isLoading ? (
          <p role="status" className="flex items-center justify-center gap-2 py-10 text-muted-foreground text-sm">
            <Spinner /> Preparing the list…
          </p>
        ) : !plan ? (
          <EmptyState
            icon={<UtensilsCrossed />}
            title="No active meal plan found"
            description="Assign a structured or smart meal plan first."
          />
        ) : list && list.items.length > 0 ? (
          <ShoppingItems list={list} />
        ) : (
          <EmptyState
            icon={<ShoppingBasket />}
            title="The plan has no foods yet"
            description="Add foods to the plan to build a shopping list."
          />
        )}
      </div>
      {list && list.items.length > 0 && <PassOn shopping={shopping} list={list} />}
    </>
  )
}

/**
 * The footer stays outside the scrolling area, so the buttons remain in reach below a long list.
 */
function PassOn({ shopping, list }: { shopping: Shopping; list: ShoppingList }) {
  // Sending is tracked by the hook, copying by this component. Once `isSent` is true the button is
  // disabled, so the same list isn't sent again by a second click.
  const { isSending, isSent } = shopping
  const { can_edit_nutrition: canSend } = useOrg().permissions
  const [isCopied, setIsCopied] = useState(false)

  async function handleCopy() {
    // When copying fails the function ends here: no "Copied" mark is shown and nothing is saved.
    if (!(await copyText(shopping.textOf(list)))) {
      toast.error('Could not copy')
      return
    }
    setIsCopied(true)
    setTimeout(() => setIsCopied(false), COPIED_MS)
    // Copying is open to whoever sees the panel, but the copied list is saved only for those who
    // may edit nutrition, the same permission that shows the send button.
    if (canSend) shopping.save(list)
  }

  return (
    <div
      data-pinned
      className="flex shrink-0 justify-end gap-2 border-border border-t px-5 py-3 phone:pb-[calc(0.75rem+var(--safe-bottom))] phone:*:grow"
    >
      <Button variant="outline" onClick={handleCopy}>
        {isCopied ? <Check /> : <Copy />}
        {isCopied ? 'Copied' : 'Copy'}
      </Button>
      {canSend && (
        <Button busy={isSending} disabled={isSent} onClick={() => shopping.send(list)}>
          {isSent ? <Check /> : <Send />}
          {isSending ? 'Sending…' : isSent ? 'Sent' : 'Send to client'}
        </Button>
      )}
    </div>
  )
}
