/*
 * Renders the filters of the food tab: a macro choice in plain sight, a popover with the longer
 * groups, and chips for what is chosen in it. The component is controlled, so each click sends
 * only the changed fields through `onChange` and the new `filters` come back as props. Ticks and
 * chips read the same lists, so taking a chip away also clears its tick.
 */
import { memo } from 'react'
import { ChoiceGroup } from '@/components/ui/ChoiceGroup'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { TickRow } from '@/components/ui/TickRow'
import { FOOD_FILTER_CATEGORIES } from '@/data/foods/categories'
import { DIETARY_FILTERS, PREPARATION_FILTERS } from '@/data/nutrition/libraryFilters'
import { toggled } from '@/lib/base/lists'
import { countFoodPanelFilters, countHiddenSources, type LibraryFoodFilters } from '@/lib/nutrition/libraryFilters'
import { type FilterChip, FilterChips, FilterPopover, TickColumns, ToggleBadge } from './FilterPopover'

interface SidebarFoodFiltersProps {
  filters: LibraryFoodFilters
  /**
   * Carries only the fields that change; the receiver has to merge them into the filters it holds,
   * or the others would be lost.
   */
  onChange: (changes: Partial<LibraryFoodFilters>) => void
}

/**
 * The picture stands alone in its segment, so the name is given to screen readers as a label and
 * to the mouse as a tooltip.
 */
const emoji = (picture: string, name: string) => (
  <span role="img" aria-label={name} title={name}>
    {picture}
  </span>
)
/**
 * `as const` keeps each value a literal such as 'protein'; as a plain string it would no longer
 * tell TypeScript which macros can be chosen.
 */
const MACRO_OPTIONS = [
  { value: 'all' as const, label: 'All' },
  { value: 'protein' as const, label: emoji('🥩', 'Protein') },
  { value: 'carbs' as const, label: emoji('🍚', 'Carbs') },
  { value: 'fats' as const, label: emoji('🥑', 'Fats') },
]

/**
 * The shape that categories, dietary tags and preparation states have in common, so that `chipsOf`
 * can serve all three.
 */
interface Option {
  key: string
  label: string
  emoji: string
}

/**
 * A title with 2 choices reads "Dietary (2)", one with none just "Dietary", so a closed group
 * still tells that something is set in it.
 */
const counted = (title: string, count: number) => (count > 0 ? `${title} (${count})` : title)

/**
 * Memoised, which helps only while the caller passes the same `filters` object and the same
 * `onChange` function between renders.
 */
export const SidebarFoodFilters = memo(function SidebarFoodFilters({ filters, onChange }: SidebarFoodFiltersProps) {
  const { categories, dietary, prepStates, showCoach, showPlatform, preferredOnly } = filters
  const toggleCategory = (key: string) => onChange({ categories: toggled(categories, key) })
  const toggleDietary = (key: string) => onChange({ dietary: toggled(dietary, key) })

  // Makes one chip for each chosen key, in the order of the chosen list and not that of the
  // options. Only chosen keys get a chip, so toggling from there takes the key out.
  const chipsOf = (options: readonly Option[], chosen: readonly string[], toggle: (key: string) => void) =>
    chosen.map((key): FilterChip => {
      // A key that is no longer among the options still gets a chip, labelled with the bare key,
      // so that the coach can take it away.
      const option = options.find((one) => one.key === key)
      return { label: option ? `${option.emoji} ${option.label}` : key, onRemove: () => toggle(key) }
    })
  // Guards the chips below as well as filling the popover's badge. The macro gets no chip, since
  // its segment already shows the choice.
  const count = countFoodPanelFilters(filters)
  const chips: FilterChip[] = [
    ...chipsOf(FOOD_FILTER_CATEGORIES, categories, toggleCategory),
    ...chipsOf(DIETARY_FILTERS, dietary, toggleDietary),
    ...chipsOf(PREPARATION_FILTERS, prepStates, (key) =>
      onChange({ prepStates: prepStates.filter((state) => state !== key) }),
    ),
  ]
  // The two sources get a chip when they are switched off, as that is what narrows the list;
  // favourites get one when switched on. Removing the chip sets the flag back to the opposite
  // value.
  if (!showCoach) chips.push({ label: 'Coach foods hidden', onRemove: () => onChange({ showCoach: true }) })
  if (!showPlatform) chips.push({ label: 'Global DB hidden', onRemove: () => onChange({ showPlatform: true }) })
  if (preferredOnly) chips.push({ label: '⭐ Favourites only', onRemove: () => onChange({ preferredOnly: false }) })

  return (
    <>
      <SegmentedChoice
        aria-label="Macro"
        value={filters.macro}
        options={MACRO_OPTIONS}
        onChange={(macro) => onChange({ macro })}
        className="flex-nowrap *:h-7 *:touch:h-11"
      />
      <FilterPopover count={count}>
        <ChoiceGroup startsOpen title={counted('Categories', categories.length)}>
          <TickColumns className="max-h-35 touch:max-h-57">
            {FOOD_FILTER_CATEGORIES.map((option) => (
              <TickRow
                key={option.key}
                checked={categories.includes(option.key)}
                onToggle={() => toggleCategory(option.key)}
              >
                {option.emoji} {option.label}
              </TickRow>
            ))}
          </TickColumns>
        </ChoiceGroup>
        <ChoiceGroup title={counted('Dietary', dietary.length)}>
          <TickColumns className="max-h-30 touch:max-h-57">
            {DIETARY_FILTERS.map((option) => (
              <TickRow
                key={option.key}
                checked={dietary.includes(option.key)}
                onToggle={() => toggleDietary(option.key)}
              >
                {option.emoji} {option.label}
              </TickRow>
            ))}
          </TickColumns>
        </ChoiceGroup>
        <ChoiceGroup title={counted('Prep State', prepStates.length)}>
          <div className="flex flex-wrap gap-1.5">
            {PREPARATION_FILTERS.map((option) => (
              <ToggleBadge
                key={option.key}
                pressed={prepStates.includes(option.key)}
                onToggle={() => onChange({ prepStates: toggled(prepStates, option.key) })}
              >
                {option.emoji} {option.label}
              </ToggleBadge>
            ))}
          </div>
        </ChoiceGroup>
        <ChoiceGroup title={counted('Source', countHiddenSources(filters))}>
          <TickRow checked={showCoach} onToggle={() => onChange({ showCoach: !showCoach })}>
            Coach Foods
          </TickRow>
          <TickRow checked={showPlatform} onToggle={() => onChange({ showPlatform: !showPlatform })}>
            Global Database
          </TickRow>
          <div className="mt-1.5 border-border border-t pt-1.5">
            <TickRow checked={preferredOnly} onToggle={() => onChange({ preferredOnly: !preferredOnly })}>
              ⭐ Show Favourites Only
            </TickRow>
          </div>
        </ChoiceGroup>
      </FilterPopover>
      {count > 0 && <FilterChips chips={chips} />}
    </>
  )
})
