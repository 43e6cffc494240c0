/*
 * Lets the user narrow the food list by source, macro group, category, state, tags and the
 * preferred mark. The panel keeps no state of its own: each control shows a value from the filters
 * it is given and answers a click with a complete new filters object, which the parent must store
 * and pass back. Categories and tags take several choices at once, macro group and state exactly
 * one. The heading, when shown, offers to clear everything as soon as at least one filter counts
 * as active.
 */
import { Star } from 'lucide-react'
import { memo, type ReactNode } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { ChoiceGroup } from '@/components/ui/ChoiceGroup'
import { Switch } from '@/components/ui/Switch'
import { TickRow } from '@/components/ui/TickRow'
import { FOOD_FILTER_CATEGORIES } from '@/data/foods/categories'
import { MACRO_GROUP_META } from '@/data/foods/macroGroups'
import { DIETARY_TAG_META, DIETARY_TAGS, NUTRITION_TAG_META, NUTRITIONAL_FILTER_TAGS } from '@/data/foods/tags'
import { cn } from '@/lib/base/classes'
import { toggled } from '@/lib/base/lists'
import { countFoodFilters, type FoodTableFilters, NO_FOOD_FILTERS } from '@/lib/foods/foodTable'
import { MACRO_GROUPS } from '@/lib/foods/records'

interface FoodFilterPanelProps {
  /**
   * The single source for every tick and badge in the panel. If the parent doesn't pass the new
   * object back, a click leaves no visible trace.
   */
  filters: FoodTableFilters
  /**
   * Receives the whole set of filters, not just the changed part, so it can be stored as it is.
   * Clearing sends the shared NO_FOOD_FILTERS object itself, which must therefore not be mutated.
   * The panel is memoised, so a new function at each render of the parent makes it render again.
   */
  onChange: (filters: FoodTableFilters) => void
  /** Off where the place around it has a title and a way to clear already. */
  showHeading?: boolean
  className?: string
}

/**
 * Pairs of filter value and label, in display order. 'all' stands for no narrowing and gets no
 * badge. The badge looks up its label here and asserts that it finds one, so a state added to the
 * filters needs a pair here, or the panel throws when it is chosen. "as const" keeps the values as
 * literal types, which the filters require.
 */
const PREPARATIONS = [
  ['all', 'All States'],
  ['raw', 'Raw'],
  ['cooked', 'Cooked'],
  ['other', 'Other'],
] as const

/** Everything that the food database can be narrowed by. */
export const FoodFilterPanel = memo(function FoodFilterPanel({
  filters,
  onChange,
  showHeading = true,
  className,
}: FoodFilterPanelProps) {
  // Merges one level deep, so a nested object must be passed complete. With both sources on,
  // switching off the platform foods sends { platform: false, custom: true }; sending platform
  // alone would lose the custom flag. The merge starts from the filters of the current render.
  const change = (changes: Partial<FoodTableFilters>) => onChange({ ...filters, ...changes })
  const { categories, source, macroGroup, preparation, preferredOnly, dietary, nutritional } = filters

  // The badges tell which groups narrow the list. A list shows its length, with 0 turned into null
  // so that no "0" appears: two categories show 2. Macro group and state show the label of the
  // choice, or nothing for 'all'. Source shows "Filtered" as soon as one of its two ticks is off,
  // and also when both are.
  return (
    <div className={className}>
      {showHeading && (
        <div className="flex h-8 items-center gap-2">
          <h3 className="font-semibold text-heading">Filters</h3>
          {countFoodFilters(filters) > 0 && (
            <>
              <Badge variant="info">Active</Badge>
              <Button variant="ghost" size="sm" className="ml-auto" onClick={() => onChange(NO_FOOD_FILTERS)}>
                Clear all
              </Button>
            </>
          )}
        </div>
      )}

      {/* biome-ignore lint/a11y/noLabelWithoutControl: the switch inside */}
      <label className="flex min-h-10 cursor-pointer items-center gap-2 border-border border-b font-medium text-dense touch:min-h-12 phone:text-roomy">
        <Star className={cn('size-4', preferredOnly && 'fill-yellow-500 text-yellow-500')} />
        Preferred only
        <Switch
          className="ml-auto"
          checked={preferredOnly}
          onCheckedChange={(checked) => change({ preferredOnly: checked })}
        />
      </label>

      <ChoiceGroup title="Source" badge={source.platform && source.custom ? null : 'Filtered'}>
        <TickRow
          checked={source.platform}
          onToggle={() => change({ source: { ...source, platform: !source.platform } })}
        >
          Platform Foods
        </TickRow>
        <TickRow checked={source.custom} onToggle={() => change({ source: { ...source, custom: !source.custom } })}>
          Custom (added by a coach)
        </TickRow>
      </ChoiceGroup>

      <ChoiceGroup title="Macro Group" badge={macroGroup === 'all' ? null : MACRO_GROUP_META[macroGroup].label}>
        {(['all', ...MACRO_GROUPS] as const).map((group) => (
          <OneOf key={group} isChosen={macroGroup === group} onChoose={() => change({ macroGroup: group })}>
            {group === 'all' ? (
              'All Macros'
            ) : (
              <span className={MACRO_GROUP_META[group].color}>{MACRO_GROUP_META[group].label}</span>
            )}
          </OneOf>
        ))}
      </ChoiceGroup>

      <ChoiceGroup title="Categories" badge={categories.length || null}>
        {FOOD_FILTER_CATEGORIES.map(({ key, emoji, label }) => (
          <TickRow
            key={key}
            checked={categories.includes(key)}
            onToggle={() => change({ categories: toggled(categories, key) })}
          >
            {emoji} {label}
          </TickRow>
        ))}
      </ChoiceGroup>

      <ChoiceGroup
        title="State"
        badge={preparation === 'all' ? null : PREPARATIONS.find(([state]) => state === preparation)![1]}
      >
        {PREPARATIONS.map(([state, label]) => (
          <OneOf key={state} isChosen={preparation === state} onChoose={() => change({ preparation: state })}>
            {label}
          </OneOf>
        ))}
      </ChoiceGroup>

      <h4 className="border-border border-b pt-4 pb-1 font-semibold text-caption text-muted-foreground uppercase tracking-[0.06em]">
        Tags & Claims
      </h4>
      <ChoiceGroup title="Dietary" badge={dietary.length || null}>
        {DIETARY_TAGS.map((tag) => (
          <TickRow
            key={tag}
            checked={dietary.includes(tag)}
            onToggle={() => change({ dietary: toggled(dietary, tag) })}
          >
            {DIETARY_TAG_META[tag].emoji} {DIETARY_TAG_META[tag].label}
          </TickRow>
        ))}
      </ChoiceGroup>
      <ChoiceGroup title="Nutritional" badge={nutritional.length || null}>
        {NUTRITIONAL_FILTER_TAGS.map((tag) => (
          <TickRow
            key={tag}
            checked={nutritional.includes(tag)}
            onToggle={() => change({ nutritional: toggled(nutritional, tag) })}
          >
            {NUTRITION_TAG_META[tag].emoji} {NUTRITION_TAG_META[tag].label}
          </TickRow>
        ))}
      </ChoiceGroup>
    </div>
  )
})

/** One of several, of which another must be chosen to leave it. */
function OneOf({ isChosen, onChoose, children }: { isChosen: boolean; onChoose: () => void; children: ReactNode }) {
  // Choosing the option that is already chosen sends the same value again instead of clearing it.
  // The way back to no narrowing is the 'all' option of the group. The pressed state tells screen
  // readers what the background shows by colour.
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      onClick={onChoose}
      className={cn(
        'flex min-h-7 w-full items-center rounded-control px-2 text-left text-dense transition-colors hover:bg-accent/60 touch:min-h-11 phone:text-roomy',
        isChosen && 'bg-accent font-medium',
      )}
    >
      {children}
    </button>
  )
}
