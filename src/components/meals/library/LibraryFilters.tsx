/*
 * Lets a coach narrow a nutrition library by category, calories, protein, allergens and dietary
 * tags. The filters are fully controlled: each control builds a new filter object from the current
 * props and sends it up through onChange, and nothing is stored here. The fields can stand alone
 * or inside the panel, which adds a button with the number of active filters and a way to clear
 * them.
 */
import { ListFilter } from 'lucide-react'
import type { ReactNode } from 'react'
import { TickColumns } from '@/components/nutrition/library/FilterPopover'
import { Bounds } from '@/components/nutrition/library/SidebarRecipeFilters'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Sheet, SheetContent, SheetTitle, SheetTrigger } from '@/components/ui/Sheet'
import { TickRow } from '@/components/ui/TickRow'
import { EXCLUDABLE_ALLERGENS } from '@/data/nutrition/allergens'
import { toggled } from '@/lib/base/lists'
import {
  countLibraryFilters,
  FILTER_DIETARY_TAGS,
  FILTER_MEAL_CATEGORIES,
  NO_LIBRARY_FILTERS,
  type NutritionLibraryFilters,
} from '@/lib/meals/libraryFilters'
import { ALLERGEN_INFO } from '@/lib/nutrition/allergens'

interface LibraryFiltersProps {
  filters: NutritionLibraryFilters
  /**
   * Receives the complete set of filters after a change, so the host can store it as it is.
   */
  onChange: (filters: NutritionLibraryFilters) => void
  /** Plan templates belong to no kind of meal. */
  hidesCategories?: boolean
}

/** Opens the filters of a library beside its list. On phones they are in the toolbar's own sheet. */
export function LibraryFilterPanel(props: LibraryFiltersProps) {
  // One count feeds both the badge on the button and "Clear all"; at 0 neither is shown. Clearing
  // replaces the whole object with NO_LIBRARY_FILTERS, so it also resets categories where that
  // group is hidden.
  const count = countLibraryFilters(props.filters)
  return (
    <Sheet>
      <SheetTrigger asChild>
        <Button variant="outline">
          <ListFilter />
          Filters
          {count > 0 && <Badge variant="default">{count}</Badge>}
        </Button>
      </SheetTrigger>
      <SheetContent aria-describedby={undefined} className="w-80 gap-0 sm:w-100 sm:max-w-none">
        <div className="flex min-h-9 items-center gap-3 pr-10 pb-2">
          <SheetTitle>Filters</SheetTitle>
          {count > 0 && (
            <Button variant="ghost" size="sm" onClick={() => props.onChange(NO_LIBRARY_FILTERS)}>
              Clear all ({count})
            </Button>
          )}
        </div>
        <LibraryFilters {...props} />
      </SheetContent>
    </Sheet>
  )
}

export function LibraryFilters({ filters, onChange, hidesCategories = false }: LibraryFiltersProps) {
  // Lays the changed keys over the filters of this render: change({ minCalories: 200 }) keeps the
  // tags, allergens and other bounds. Two calls within one render would both start from the same
  // filters, and the later one would undo the earlier, so changes that belong together go into one
  // call.
  const change = (changes: Partial<NutritionLibraryFilters>) => onChange({ ...filters, ...changes })
  const { categories, tags, excludeAllergens } = filters
  // hidesCategories removes the group from view but leaves filters.categories untouched. Ticks are
  // read from the filter lists by exact value, so the entries of the constants are what gets
  // stored. Each key of EXCLUDABLE_ALLERGENS needs an entry in ALLERGEN_INFO, because its emoji
  // and label are read without a check.
  return (
    <div className="flex flex-col divide-y divide-border">
      {!hidesCategories && (
        <FilterGroup title="Category">
          <TickColumns>
            {FILTER_MEAL_CATEGORIES.map((category) => (
              <TickRow
                key={category}
                checked={categories.includes(category)}
                onToggle={() => change({ categories: toggled(categories, category) })}
              >
                {category}
              </TickRow>
            ))}
          </TickColumns>
        </FilterGroup>
      )}
      <FilterGroup title="Macros">
        <Bounds
          label="Calories (kcal)"
          min={filters.minCalories}
          max={filters.maxCalories}
          onMin={(minCalories) => change({ minCalories })}
          onMax={(maxCalories) => change({ maxCalories })}
        />
        <Bounds
          label="Protein (g)"
          min={filters.minProtein}
          max={filters.maxProtein}
          onMin={(minProtein) => change({ minProtein })}
          onMax={(maxProtein) => change({ maxProtein })}
        />
      </FilterGroup>
      <FilterGroup title="Exclude Allergens" note="Hide items known to contain these allergens. Written plans stay.">
        <TickColumns className="max-h-45">
          {EXCLUDABLE_ALLERGENS.map((key) => (
            <TickRow
              key={key}
              checked={excludeAllergens.includes(key)}
              onToggle={() => change({ excludeAllergens: toggled(excludeAllergens, key) })}
            >
              {ALLERGEN_INFO[key].emoji} {ALLERGEN_INFO[key].label}
            </TickRow>
          ))}
        </TickColumns>
      </FilterGroup>
      <FilterGroup title="Dietary Tags">
        <TickColumns>
          {FILTER_DIETARY_TAGS.map((tag) => (
            <TickRow key={tag} checked={tags.includes(tag)} onToggle={() => change({ tags: toggled(tags, tag) })}>
              {tag}
            </TickRow>
          ))}
        </TickColumns>
      </FilterGroup>
    </div>
  )
}

interface FilterGroupProps {
  title: string
  /**
   * Explanation below the heading; its paragraph is left out when there is none.
   */
  note?: string
  children: ReactNode
}

/**
 * The groups carry no border of their own. The dividing lines come from the parent's divide-y,
 * which also works when the category group is absent.
 */
const FilterGroup = ({ title, note, children }: FilterGroupProps) => (
  <section className="py-3 phone:px-2">
    <h3 className="mb-1 font-semibold text-heading">{title}</h3>
    {note && <p className="mb-1 text-muted-foreground text-xs">{note}</p>}
    {children}
  </section>
)
