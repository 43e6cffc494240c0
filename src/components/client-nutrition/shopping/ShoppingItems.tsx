/*
 * Shows a shopping list grouped by category, with a count of the foods the client already has. The
 * ticks live in local state here and change only how rows look and what the counter says; the list
 * passed in is left as it is. Rows hold no state and report a toggle back to the list component.
 */
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Checkbox } from '@/components/ui/Checkbox'
import { FOOD_CATEGORY_META, type FoodCategory } from '@/data/foods/categories'
import { cn } from '@/lib/base/classes'
import { groupBy } from '@/lib/base/objects'
import { pluralize } from '@/lib/base/text'
import {
  type ShoppingList,
  type ShoppingListItem,
  shoppingCategoryLabel,
  weeksText,
} from '@/lib/client-nutrition/shoppingList'

/** The list by category. What the client already has can be ticked off here; the message names it all the same. */
export function ShoppingItems({ list }: { list: ShoppingList }) {
  // Holds food ids, not item ids, so rows for the same food are ticked and cleared together. It
  // lasts as long as the component stays mounted.
  const [owned, setOwned] = useState<string[]>([])
  const { items, weeks } = list
  // Counted over the items on view rather than taken from `owned.length`. With two rows of food A
  // and one of B, ticking A gives 2 / 3; an id whose food has left the list adds nothing.
  const ownedCount = items.filter((item) => owned.includes(item.foodId)).length

  // Sections follow the order in which groupBy yields the categories. A category without an entry
  // in FOOD_CATEGORY_META still gets its section, just without a badge colour.
  return (
    <div className="space-y-4">
      <p className="flex flex-wrap justify-between gap-x-4 text-muted-foreground text-xs">
        <span>
          {pluralize(items.length, 'item')} · {weeksText(weeks)}
        </span>
        <span>
          {ownedCount} / {items.length} already have
        </span>
      </p>
      {[...groupBy(items, (item) => item.category)].map(([category, ofCategory]) => (
        <section key={category} aria-label={shoppingCategoryLabel(category)}>
          <h3 className="flex items-center gap-2 text-muted-foreground text-xs">
            <Badge className={FOOD_CATEGORY_META[category as FoodCategory]?.color}>
              {shoppingCategoryLabel(category)}
            </Badge>
            {ofCategory.length}
          </h3>
          <ul className="mt-1 divide-y divide-border">
            {ofCategory.map((item) => (
              <ShoppingRow
                key={item.id}
                item={item}
                isOwned={owned.includes(item.foodId)}
                onToggle={() =>
                  setOwned((last) =>
                    last.includes(item.foodId) ? last.filter((id) => id !== item.foodId) : [...last, item.foodId],
                  )
                }
              />
            ))}
          </ul>
        </section>
      ))}
    </div>
  )
}

interface ShoppingRowProps {
  item: ShoppingListItem
  isOwned: boolean
  /**
   * Takes no argument: the new state of the checkbox is ignored, and the parent adds or removes
   * the id based on its latest state.
   */
  onToggle: () => void
}

/**
 * The label wraps the whole row, so a tap on the name or the amount toggles the checkbox too.
 */
function ShoppingRow({ item, isOwned, onToggle }: ShoppingRowProps) {
  return (
    <li>
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the check box inside */}
      <label className={cn('flex min-h-11 cursor-pointer items-center gap-3 py-1.5 text-sm', isOwned && 'opacity-50')}>
        <Checkbox checked={isOwned} onCheckedChange={onToggle} />
        <span className="min-w-0 flex-1">
          <span className={cn('wrap-anywhere block', isOwned && 'line-through')}>{item.displayName}</span>
          <span className="block text-muted-foreground text-xs tabular-nums">Exact: {item.exactLabel}</span>
        </span>
        <span className={cn('shrink-0 font-medium tabular-nums', isOwned && 'line-through')}>{item.shoppingLabel}</span>
      </label>
    </li>
  )
}
