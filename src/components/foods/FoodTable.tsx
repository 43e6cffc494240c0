/*
 * Lists foods in a virtual table that switches between a column layout and a single-cell layout by
 * its own measured width, not by that of the screen. A click on a row opens the profile, while the
 * star and the menu report their own actions; all go through the one onAction callback, together
 * with the food. Skeleton rows or a text take the place of the list while it loads or when it is
 * empty. Memoised props and a stable row renderer keep unrelated renders of the parent from
 * redrawing the rows.
 */
import { BadgeCheck, Star, UserRound } from 'lucide-react'
import { memo, type ReactNode, useCallback } from 'react'
import { Card } from '@/components/ui/Card'
import { VirtualTableBody, type VirtualTableRowProps } from '@/components/ui/lists/VirtualTableBody'
import { Skeleton } from '@/components/ui/Skeleton'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { Hint } from '@/components/ui/Tooltip'
import { useElementWidth } from '@/hooks/screen/useElementWidth'
import { cn } from '@/lib/base/classes'
import { foodRowMacros, tableServingLabel } from '@/lib/foods/foodTable'
import type { FoodSource, NormalizedFood } from '@/lib/foods/records'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { type FoodAction, FoodActions } from './FoodActions'
import { CategoryBadge, HintedIcon, MacroGroupBadge, PreparationStateBadge, VERIFIED_TITLE } from './FoodBadges'
import { FoodTagChips } from './FoodTagChips'
import { MacroRing } from './MacroRing'

interface FoodTableProps {
  foods: NormalizedFood[]
  isLoading: boolean
  /** In place of the rows when there are none. */
  emptyText: string
  /**
   * Affects the carbohydrate figure that a row prints, and a change of it redraws the rows.
   */
  carbBasis: CarbDisplayBasis
  /** A star is on its way to the server. */
  isTogglingPreferred: boolean
  /** Must stay the same between renders. */
  onAction: (action: FoodAction, food: NormalizedFood) => void
}

/** Below this width the columns would squeeze the names, and each row tells everything in one cell. */
const COLUMNS_FIT = 720
/**
 * The order must match the cells in FoodRow. The name comes first because the narrow layout keeps
 * just that column; it has no width, so in the fixed table it gets the space that the others
 * leave.
 */
const COLUMNS = [
  { title: 'Food Name' },
  { title: 'State', width: 'w-14' },
  { title: 'Category', width: 'w-28 2xl:w-40' },
  { title: 'Macro', width: 'w-18' },
  { title: 'Serving', width: 'w-21' },
  // The serving beside them is only a food's usual one: without the weight, an apple would be read as 52 kcal.
  { title: 'Macros per 100g', width: 'w-48' },
]

/**
 * Defined outside the component so that it is the same function at each render.
 */
const keyOf = (food: NormalizedFood) => food.id

/** Renders only what changed since the last time. */
export const FoodTable = memo(function FoodTable({
  foods,
  isLoading,
  emptyText,
  carbBasis,
  isTogglingPreferred,
  onAction,
}: FoodTableProps) {
  const [ref, width] = useElementWidth()
  // A width of 0 counts as wide, so the columns are shown until a real width is known. At 719 the
  // row is narrow, at 720 it is not.
  const isNarrow = width > 0 && width < COLUMNS_FIT
  const columns = isNarrow ? COLUMNS.slice(0, 1) : COLUMNS
  // The star and the actions have columns of their own: 6 + 2 = 8 when wide, 1 + 2 = 3 when
  // narrow. The skeletons and the empty text span this many, so a further fixed column must be
  // added here as well.
  const columnCount = columns.length + 2
  // Keeps its identity until a dependency changes. An onAction made anew at each render would
  // defeat this, and a value used in the row but missing from the list would go stale.
  const renderRow = useCallback(
    (food: NormalizedFood, place: VirtualTableRowProps) => (
      <FoodRow
        food={food}
        place={place}
        isNarrow={isNarrow}
        carbBasis={carbBasis}
        isTogglingPreferred={isTogglingPreferred}
        onAction={onAction}
      />
    ),
    [isNarrow, carbBasis, isTogglingPreferred, onAction],
  )
  // The row count includes the header: 300 foods are announced as 301 rows, however many are in
  // the DOM. Loading takes precedence, so skeletons replace foods that are already there. The row
  // height passed on depends on the layout, so a change to the contents of a row may call for new
  // values.
  return (
    <Card ref={ref} className="overflow-hidden">
      <Table className="table-fixed [&_td]:px-2 [&_th]:px-2" aria-rowcount={foods.length + 1}>
        <TableHeader>
          <TableRow>
            <TableHead className="w-10 pr-0">
              <span className="sr-only">Preferred</span>
            </TableHead>
            {columns.map(({ title, width }) => (
              <TableHead key={title} className={width}>
                {title}
                {isNarrow && <span className="ml-3 font-normal normal-case">Macros per 100g</span>}
              </TableHead>
            ))}
            <TableHead className="w-11 touch:w-15">
              <span className="sr-only">Actions</span>
            </TableHead>
          </TableRow>
        </TableHeader>
        {foods.length > 0 && !isLoading ? (
          <VirtualTableBody items={foods} rowHeight={isNarrow ? 110 : 56} getKey={keyOf} renderRow={renderRow} />
        ) : (
          <TableBody>
            {isLoading ? (
              Array.from({ length: 5 }, (_, at) => (
                <TableRow key={at}>
                  <TableCell colSpan={columnCount}>
                    <Skeleton className="h-8" />
                  </TableCell>
                </TableRow>
              ))
            ) : (
              <TableRow>
                <TableCell colSpan={columnCount} className="py-10 text-center text-muted-foreground">
                  {emptyText}
                </TableCell>
              </TableRow>
            )}
          </TableBody>
        )}
      </Table>
    </Card>
  )
})

type FoodRowProps = Pick<FoodTableProps, 'carbBasis' | 'isTogglingPreferred' | 'onAction'> & {
  food: NormalizedFood
  place: VirtualTableRowProps
  isNarrow: boolean
}

/**
 * Name, category and macros are built once and placed in either layout. The narrow one gathers
 * them in a single cell and leaves out the macro group.
 */
function FoodRow({ food, place, isNarrow, carbBasis, isTogglingPreferred, onAction }: FoodRowProps) {
  const name = (
    <span className="flex items-start gap-1.5 [&>[role=img]]:mt-0.5">
      <FoodSourceBadge isPlatform={food.isPlatform} sourceJson={food.sourceJson} />
      {/* The click reaches the row, which opens; the button brings the keyboard. */}
      <button type="button" className="wrap-anywhere min-w-0 rounded-sm text-left font-medium phone:text-roomy">
        {food.name}
      </button>
    </span>
  )
  const category = <CategoryBadge category={food.category} />
  const macros = <RowMacros food={food} carbBasis={carbBasis} />
  // The props in place come from the virtual body and have to reach the row element. The click
  // handler stands after them, so it would win over one of theirs.
  return (
    <TableRow {...place} className="cursor-pointer" onClick={() => onAction('profile', food)}>
      <QuietCell className="pr-0">
        <PreferredStar food={food} disabled={isTogglingPreferred} onToggle={() => onAction('preferred', food)} />
      </QuietCell>
      {isNarrow ? (
        <TableCell className="py-2">
          {name}
          <span className="mt-1 flex flex-wrap items-center gap-x-2 gap-y-1">
            {category}
            <PreparationStateBadge state={food.preparationState} />
            <span className="text-muted-foreground text-xs">{tableServingLabel(food)}</span>
          </span>
          <span className="mt-1.5 block">{macros}</span>
          <FoodTagChips tags={food.tags} category={food.category} />
        </TableCell>
      ) : (
        <>
          <TableCell>
            {name}
            <FoodTagChips tags={food.tags} category={food.category} />
          </TableCell>
          <TableCell>
            <PreparationStateBadge state={food.preparationState} />
          </TableCell>
          <TableCell>{category}</TableCell>
          <TableCell>
            <MacroGroupBadge group={food.macroGroup} />
          </TableCell>
          <TableCell className="text-muted-foreground text-xs">{tableServingLabel(food)}</TableCell>
          <TableCell>{macros}</TableCell>
        </>
      )}
      <QuietCell className="text-right">
        <FoodActions food={food} onAction={onAction} />
      </QuietCell>
    </TableRow>
  )
}

/** A click in it doesn't open the food. */
const QuietCell = ({ className, children }: { className: string; children: ReactNode }) => (
  <TableCell className={className} onClick={(event) => event.stopPropagation()}>
    {children}
  </TableCell>
)

/**
 * The disabled flag is the same for the whole table: while one star is being saved, the stars of
 * the other rows can't be pressed either.
 */
function PreferredStar({
  food: { name, isPreferred },
  disabled,
  onToggle,
}: {
  food: NormalizedFood
  disabled: boolean
  onToggle: () => void
}) {
  return (
    <Hint text={isPreferred ? 'Remove preferred status' : 'Set as preferred for the whole practice'}>
      <button
        type="button"
        aria-label={`Preferred: ${name}`}
        aria-pressed={isPreferred}
        disabled={disabled}
        onClick={onToggle}
        className="flex size-8 items-center justify-center rounded-control text-muted-foreground transition-colors hover:bg-accent touch:size-11"
      >
        <Star className={cn('size-4', isPreferred && 'fill-yellow-500 text-yellow-500')} />
      </button>
    </Hint>
  )
}

/**
 * Tells where a food comes from. Ownership is checked first, so the source data of a coach's food
 * is never looked at.
 */
function FoodSourceBadge({ isPlatform, sourceJson }: { isPlatform: boolean; sourceJson: FoodSource | null }) {
  if (!isPlatform) {
    return (
      <HintedIcon
        text="Custom (added by a coach)"
        icon={<UserRound />}
        className="text-purple-600 dark:text-purple-400"
      />
    )
  }
  // A platform food may have no source data; the empty object keeps the destructuring from
  // throwing and leaves origin undefined.
  const { origin } = sourceJson ?? {}
  if (origin === 'uk_cof') {
    return (
      <HintedIcon text="UK Composition of Foods" icon={<BadgeCheck />} className="text-green-700 dark:text-green-400" />
    )
  }
  // Any origin that begins with "usda" gets the same title. Other origins, and a missing one, fall
  // back to the general title.
  const title = origin?.startsWith('usda') ? 'USDA Foundation' : VERIFIED_TITLE
  return <HintedIcon text={title} icon={<BadgeCheck />} className="text-blue-600 dark:text-blue-400" />
}

/** For 100 g. The ring's shares always count the stored carbohydrate. */
function RowMacros({ food, carbBasis }: { food: NormalizedFood; carbBasis: CarbDisplayBasis }) {
  // Two carbohydrate values come back: carbsDisplay, which goes into the C pill, and carbs, which
  // goes to the ring. Where the two differ, the pill and the ring's share rest on different
  // figures, so they mustn't be swapped.
  const { calories, protein, carbs, carbsDisplay, fat } = foodRowMacros(food, carbBasis)
  const pill = 'rounded-full border border-current/40 px-1.5 font-medium text-caption tabular-nums'
  return (
    <span className="flex items-center gap-1.5">
      <MacroRing calories={calories} protein={protein} carbs={carbs} fats={fat} />
      <span className={cn(pill, 'text-blue-700 dark:text-blue-300')}>P{protein}</span>
      <span className={cn(pill, 'text-amber-800 dark:text-amber-300')}>C{carbsDisplay}</span>
      <span className={cn(pill, 'text-purple-700 dark:text-purple-300')}>F{fat}</span>
    </span>
  )
}
