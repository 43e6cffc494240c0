/*
 * Turns a food's stored tags into at most three small chips, with a count of those left over.
 */
import { CATEGORY_DEFAULT_TAGS, CHIP_TAG_PRIORITY, type FoodTagMeta, NUTRITION_TAG_META } from '@/data/foods/tags'

const MOST_CHIPS = 3

/** What is remarkable about a food: its stored nutrition tags, those last that its whole category has. */
export function FoodTagChips({ tags, category }: { tags: string[]; category: string }) {
  const usual: string[] = CATEGORY_DEFAULT_TAGS[category] ?? []
  // Filtering the priority list, not the stored tags, puts the result in priority order. Stored
  // tags that the list lacks drop out here and count nowhere.
  const known = CHIP_TAG_PRIORITY.filter((tag) => tags.includes(tag))
  const sorted = [...known.filter((tag) => !usual.includes(tag)), ...known.filter((tag) => usual.includes(tag))]
  if (sorted.length === 0) return null

  // Five known tags give 2, shown as "+2"; three or fewer give zero or less, and no counter.
  const more = sorted.length - MOST_CHIPS
  return (
    <span className="mt-0.5 flex flex-wrap gap-1">
      {sorted.slice(0, MOST_CHIPS).map((tag) => {
        const { label, emoji, short = label }: FoodTagMeta = NUTRITION_TAG_META[tag]
        return (
          <span key={tag} title={short} className="rounded-full bg-muted px-1.5 text-caption text-muted-foreground">
            <span aria-hidden>{emoji}</span> {short}
          </span>
        )
      })}
      {more > 0 && <span className="text-caption text-muted-foreground">+{more}</span>}
    </span>
  )
}
