/*
 * Offers the filters of the recipe tab in two sizes: a full set with quick toggles, a popover and
 * chips, and a short one with sources and tags for a plain list. Both are controlled and send only
 * the changed fields through `onChange`, which the owner has to merge. In the full set the
 * toggles, ticks and chips work on the same lists, so a choice made in one place shows in the
 * others. `Bounds` pairs the two number fields of a range.
 */
import { Star } from 'lucide-react'
import { memo } from 'react'
import { Badge } from '@/components/ui/Badge'
import { ChoiceGroup } from '@/components/ui/ChoiceGroup'
import { NumberField } from '@/components/ui/NumberField'
import { TickRow } from '@/components/ui/TickRow'
import { EXCLUDABLE_ALLERGENS } from '@/data/nutrition/allergens'
import { MEAL_CATEGORIES, QUICK_MEAL_CATEGORIES } from '@/data/nutrition/mealCategories'
import { cn } from '@/lib/base/classes'
import { toggled } from '@/lib/base/lists'
import { ALLERGEN_INFO, type AllergenKey } from '@/lib/nutrition/allergens'
import {
  countHiddenSources,
  countRecipeBounds,
  countRecipePanelFilters,
  type LibraryRecipeFilters,
  type PlainRecipeFilters,
} from '@/lib/nutrition/libraryFilters'
import { type FilterChip, FilterChips, FilterPopover, TickColumns, ToggleBadge } from './FilterPopover'

/**
 * Only the first 20 tags are offered, in the order the caller gives them: of 35 tags the last 15
 * have no toggle. A chosen tag among those can still be taken away by its chip.
 */
const OFFERED_TAGS = 20
/**
 * Fewer than in the full set, since these stand in the sidebar itself and not in a popover that
 * scrolls.
 */
const OFFERED_PLAIN_TAGS = 10

interface SidebarRecipeFiltersProps {
  filters: LibraryRecipeFilters
  /**
   * The fields left out must keep their values, so the receiver merges and doesn't replace.
   */
  onChange: (changes: Partial<LibraryRecipeFilters>) => void
  availableTags: string[]
}

/**
 * Skips rendering as long as `filters`, `onChange` and `availableTags` are the same objects as
 * before.
 */
export const SidebarRecipeFilters = memo(function SidebarRecipeFilters({
  filters,
  onChange,
  availableTags,
}: SidebarRecipeFiltersProps) {
  const { categories, excludedAllergens, tags, showCoach, showPlatform, favouritesOnly } = filters
  // Serves the quick toggles, the rows in the popover and the chips, so a category that appears in
  // more than one of them is in the same state everywhere.
  const toggleCategory = (name: string) => onChange({ categories: toggled(categories, name) })
  // A tick means kept out here, the reverse of the category rows, where it means asked for.
  const toggleAllergen = (key: string) => onChange({ excludedAllergens: toggled(excludedAllergens, key) })
  const toggleTag = (tag: string) => onChange({ tags: toggled(tags, tag) })

  // Counts of zero are passed to the groups as null, so that no group is given a 0 to show. The
  // tag group is left out when there are no tags, and the chips need no check here because
  // `FilterChips` renders nothing for an empty list.
  return (
    <>
      <div className="flex flex-wrap gap-1.5">
        {QUICK_MEAL_CATEGORIES.map((name) => (
          <ToggleBadge key={name} pressed={categories.includes(name)} onToggle={() => toggleCategory(name)}>
            {name}
          </ToggleBadge>
        ))}
        <ToggleBadge pressed={favouritesOnly} onToggle={() => onChange({ favouritesOnly: !favouritesOnly })}>
          <span className="inline-flex items-center gap-1">
            <Star className={cn('size-3', favouritesOnly && 'fill-current')} aria-hidden />
            Favourites
          </span>
        </ToggleBadge>
      </div>
      <FilterPopover count={countRecipePanelFilters(filters)}>
        <ChoiceGroup title="Macros" badge={countRecipeBounds(filters) || null}>
          <Bounds
            label="Calories (kcal)"
            min={filters.minCalories}
            max={filters.maxCalories}
            onMin={(minCalories) => onChange({ minCalories })}
            onMax={(maxCalories) => onChange({ maxCalories })}
          />
          <Bounds
            label="Protein (g)"
            min={filters.minProtein}
            max={filters.maxProtein}
            onMin={(minProtein) => onChange({ minProtein })}
            onMax={(maxProtein) => onChange({ maxProtein })}
          />
        </ChoiceGroup>
        <ChoiceGroup startsOpen title="Category" badge={categories.length || null}>
          <TickColumns className="max-h-35 touch:max-h-57">
            {MEAL_CATEGORIES.map((name) => (
              <TickRow key={name} checked={categories.includes(name)} onToggle={() => toggleCategory(name)}>
                {name}
              </TickRow>
            ))}
          </TickColumns>
        </ChoiceGroup>
        <ChoiceGroup
          title={
            <>
              Exclude Allergens{' '}
              {excludedAllergens.length > 0 && <Badge variant="danger">{excludedAllergens.length}</Badge>}
            </>
          }
        >
          <TickColumns className="max-h-40 touch:max-h-57">
            {EXCLUDABLE_ALLERGENS.map((key) => (
              <TickRow key={key} checked={excludedAllergens.includes(key)} onToggle={() => toggleAllergen(key)}>
                {ALLERGEN_INFO[key].emoji} {ALLERGEN_INFO[key].label}
              </TickRow>
            ))}
          </TickColumns>
        </ChoiceGroup>
        {availableTags.length > 0 && (
          <ChoiceGroup title="Tags" badge={tags.length || null}>
            <div className="flex max-h-30 flex-wrap gap-1.5 overflow-y-auto phone:max-h-none">
              {availableTags.slice(0, OFFERED_TAGS).map((tag) => (
                <ToggleBadge key={tag} pressed={tags.includes(tag)} onToggle={() => toggleTag(tag)}>
                  {tag}
                </ToggleBadge>
              ))}
            </div>
          </ChoiceGroup>
        )}
        <ChoiceGroup title="Source" badge={countHiddenSources(filters) > 0 ? 1 : null}>
          <TickRow checked={showCoach} onToggle={() => onChange({ showCoach: !showCoach })}>
            Coach Created
          </TickRow>
          <TickRow checked={showPlatform} onToggle={() => onChange({ showPlatform: !showPlatform })}>
            System Templates
          </TickRow>
        </ChoiceGroup>
      </FilterPopover>
      <FilterChips chips={chipsOf(filters, onChange, { toggleCategory, toggleAllergen, toggleTag })} />
    </>
  )
})

/**
 * Turns the filters into chips in a fixed order: categories, bounds, allergens, tags, hidden
 * sources. Favourites get none, as their toggle stays in sight above the popover. The toggles are
 * handed in so that a chip undoes a choice in the same way as the control that made it.
 */
function chipsOf(
  filters: LibraryRecipeFilters,
  onChange: SidebarRecipeFiltersProps['onChange'],
  toggle: Record<'toggleCategory' | 'toggleAllergen' | 'toggleTag', (key: string) => void>,
): FilterChip[] {
  const { minCalories, maxCalories, minProtein, maxProtein } = filters
  // Gives a list of one chip or none, which can be spread into the result without leaving gaps.
  // With `minCalories` at 300 the chip reads "≥ 300 kcal" and a click sends `{ minCalories: null
  // }`.
  const chip = (isShown: boolean, label: string, cleared: Partial<LibraryRecipeFilters>): FilterChip[] =>
    isShown ? [{ label, onRemove: () => onChange(cleared) }] : []
  // The bounds are compared with null and not tested for truth, so a bound of 0 still gets its
  // chip. Their labels carry the unit, which keeps "≥ 20 kcal" and "≥ 20g protein" apart as React
  // keys.
  return [
    // The quick ones show above that they are chosen.
    ...filters.categories
      .filter((name) => !QUICK_MEAL_CATEGORIES.includes(name))
      .map((label) => ({ label, onRemove: () => toggle.toggleCategory(label) })),
    ...chip(minCalories !== null, `≥ ${minCalories} kcal`, { minCalories: null }),
    ...chip(maxCalories !== null, `≤ ${maxCalories} kcal`, { maxCalories: null }),
    ...chip(minProtein !== null, `≥ ${minProtein}g protein`, { minProtein: null }),
    ...chip(maxProtein !== null, `≤ ${maxProtein}g protein`, { maxProtein: null }),
    ...filters.excludedAllergens.map((key) => ({
      label: `🚫 ${ALLERGEN_INFO[key as AllergenKey].label}`,
      excludes: true,
      // Toggles by the key, as the label holds the display name and a picture. Each excluded key
      // needs an entry in `ALLERGEN_INFO`, because the label is read from it without a fallback.
      onRemove: () => toggle.toggleAllergen(key),
    })),
    ...filters.tags.map((label) => ({ label, onRemove: () => toggle.toggleTag(label) })),
    ...chip(!filters.showCoach, 'Coach items hidden', { showCoach: true }),
    ...chip(!filters.showPlatform, 'System items hidden', { showPlatform: true }),
  ]
}

interface BoundsProps {
  label: string
  /**
   * Null means no lower bound, which is not the same as 0.
   */
  min: number | null
  max: number | null
  onMin: (value: number | null) => void
  onMax: (value: number | null) => void
}

/** A least and a most value. */
export function Bounds({ label, min, max, onMin, onMax }: BoundsProps) {
  // Each field repeats the legend in its own label, such as "Protein (g), at least"; by the
  // placeholders alone the fields of two ranges would sound the same.
  return (
    <fieldset className="mb-2">
      <legend className="mb-1 text-muted-foreground text-xs">{label}</legend>
      <div className="grid grid-cols-2 gap-2">
        <NumberField min={0} value={min} onChange={onMin} placeholder="Min" aria-label={`${label}, at least`} />
        <NumberField min={0} value={max} onChange={onMax} placeholder="Max" aria-label={`${label}, at most`} />
      </div>
    </fieldset>
  )
}

/**
 * A plain list knows only tags and sources, so this has neither bounds nor allergens.
 */
interface SidebarRecipeTagFiltersProps {
  filters: PlainRecipeFilters
  onChange: (changes: Partial<PlainRecipeFilters>) => void
  availableTags: string[]
}

/** The few filters of a plain list of recipes. */
export const SidebarRecipeTagFilters = memo(function SidebarRecipeTagFilters({
  filters: { tags, showCoach, showPlatform },
  onChange,
  availableTags,
}: SidebarRecipeTagFiltersProps) {
  // No chips are needed here, since each choice is visible on its own tick or toggle. The tags are
  // cut to the first 10, and the whole row is left out when there are none.
  return (
    <>
      <div className="flex gap-5">
        <TickRow checked={showCoach} onToggle={() => onChange({ showCoach: !showCoach })}>
          Coach
        </TickRow>
        <TickRow checked={showPlatform} onToggle={() => onChange({ showPlatform: !showPlatform })}>
          Global
        </TickRow>
      </div>
      {availableTags.length > 0 && (
        <div className="flex flex-wrap gap-1.5">
          {availableTags.slice(0, OFFERED_PLAIN_TAGS).map((tag) => (
            <ToggleBadge key={tag} pressed={tags.includes(tag)} onToggle={() => onChange({ tags: toggled(tags, tag) })}>
              {tag}
            </ToggleBadge>
          ))}
        </div>
      )}
    </>
  )
})
