/*
 * Draws a table with the day's macros in the first row and those of its meals below. The mode
 * decides which of the two holds input fields; the other shows rounded results. Typed grams go
 * through `update` to the edit functions, and the numbers return as new `day` and `rows` props.
 * `Row` and `MacroCell` keep the columns in line, and `GramsField` is the input used in both
 * places.
 */
import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '@/components/ui/Button'
import { NumberField } from '@/components/ui/NumberField'
import { cn } from '@/lib/base/classes'
import { formatInt } from '@/lib/base/formats'
import type { BuilderDayType, MealRow } from '@/lib/meals/smart/dayTargets'
import { resetDayMacros, setDayMacro, setMealMacro } from '@/lib/meals/smart/edits'
import { MACROS } from '@/lib/meals/smart/settings'
import type { SettingsProps } from './BuilderDays'
import { RenamableMeal } from './RenamableMeal'

interface DayNumbersTableProps extends SettingsProps {
  /**
   * Its `T` holds the numbers in force, typed or automatic, while its `key` finds what was typed
   * in the settings.
   */
  day: BuilderDayType
  rows: MealRow[]
  /** What the day's own row is called. */
  label: string
  /**
   * Gets the fixed name of the meal, not its label. The name is also the React key of the row, so
   * a rename doesn't remount it.
   */
  onRename: (mealName: string, label: string) => void
}

/**
 * In lower case because they follow a label, as in "Lunch carbs", the accessible name of a field.
 */
const MACRO_WORDS = { p: 'protein', c: 'carbs', f: 'fat' }

/** The day's numbers above those of its meals. Either the day's can be typed, or the meals'. */
export function DayNumbersTable({ settings, update, day, rows, label, onRename }: DayNumbersTableProps) {
  // Flips both parts of the table. When true, meals have fields and the day is marked "sum"; when
  // false, the day has fields and a reset button, and each meal shows its percentage. Figures are
  // rounded one by one, so they may not add up on screen: three meals of 33.4 g show 33 each,
  // while their sum of 100.2 shows 100.
  const isByMeal = settings.mmode === 'meals'
  // Undefined while nothing is typed for this day, which disables the reset button. A single macro
  // can be typed too: the others then stay null and show their automatic value.
  const typed = settings.dayset[day.key]
  return (
    <table className="w-full table-fixed text-dense tabular-nums">
      <thead className="text-caption text-muted-foreground">
        <tr>
          <th className="text-left font-medium">
            <span className="sr-only">Meal</span>
          </th>
          {['P', 'C', 'F', 'kcal'].map((title) => (
            <th key={title} className="w-16 pb-1 font-medium phone:w-13.5">
              {title}
            </th>
          ))}
          <th className="w-11 phone:w-10">
            <span className="sr-only">Share</span>
          </th>
        </tr>
      </thead>
      <tbody>
        <Row
          title={<span className="font-semibold">{label}</span>}
          kcal={day.T.kcal}
          last={
            isByMeal ? (
              <span className="text-muted-foreground text-xs">sum</span>
            ) : (
              <Button
                variant="ghost"
                size="icon-sm"
                aria-label="Day back to automatic"
                title="Day back to automatic"
                disabled={!typed}
                onClick={() => update((before) => resetDayMacros(before, day.key))}
              >
                <X />
              </Button>
            )
          }
          className="border-b-2"
        >
          {MACROS.map((macro) => (
            <MacroCell key={macro}>
              {isByMeal ? (
                <span className="font-semibold">{Math.round(day.T[macro])}</span>
              ) : (
                <GramsField
                  label={`${label} ${MACRO_WORDS[macro]}`}
                  value={typed?.[macro] ?? null}
                  automatic={day.T[macro]}
                  onChange={(grams) => update((before) => setDayMacro(before, day.key, macro, grams))}
                />
              )}
            </MacroCell>
          ))}
        </Row>
        {rows.map((row, at) => (
          <Row
            key={row.name}
            title={
              <RenamableMeal
                label={row.label}
                onRename={(next) => onRename(row.name, next)}
                className="wrap-anywhere touch:min-h-11"
              />
            }
            kcal={row.kcal}
            last={isByMeal ? null : <span className="text-muted-foreground">{row.pct}%</span>}
          >
            {MACROS.map((macro) => (
              <MacroCell key={macro}>
                {isByMeal ? (
                  <GramsField
                    label={`${row.label} ${MACRO_WORDS[macro]}`}
                    value={Math.round(row[macro])}
                    automatic={row[macro]}
                    isAutomatic={!settings.mB[day.key]?.[row.name]}
                    onChange={(grams) =>
                      update((before) => setMealMacro(before, day, { name: row.name, at }, macro, grams))
                    }
                  />
                ) : (
                  Math.round(row[macro])
                )}
              </MacroCell>
            ))}
          </Row>
        ))}
      </tbody>
    </table>
  )
}

/**
 * A row has six columns: the title, three macro cells as `children`, kcal and `last`. Fewer or
 * more children would shift it against the header.
 */
interface RowProps {
  title: ReactNode
  kcal: number
  /**
   * The narrow column at the end: a reset button, the word "sum", a percentage or nothing. Null
   * still leaves an empty cell, which keeps the borders even.
   */
  last: ReactNode
  className?: string
  children: ReactNode
}

/**
 * The title is a row header, so screen readers can name the meal along with each number. Below,
 * `className` comes last and can replace the thin border, as the day's row does.
 */
const Row = ({ title, kcal, last, className, children }: RowProps) => (
  <tr className={cn('h-10 border-border border-b last:border-b-0', className)}>
    <th scope="row" className="pr-2 text-left font-normal">
      {title}
    </th>
    {children}
    <td className="text-center">{formatInt(kcal)}</td>
    <td className="text-center">{last}</td>
  </tr>
)

/**
 * The callers map over `MACROS`, while the headings are written out as P, C, F, so the two orders
 * have to agree.
 */
const MacroCell = ({ children }: { children: ReactNode }) => <td className="px-1 py-1 text-center">{children}</td>

interface GramsFieldProps {
  label: string
  /**
   * Null means nothing is typed, and the placeholder shows through. In the day's row this is how
   * automatic numbers appear.
   */
  value: number | null
  /** Shown dimmed while nothing is typed. */
  automatic: number
  /**
   * Needed for meals, whose fields are always filled with the rounded number, so no placeholder
   * can mark it as automatic. The dimming goes by meal and not by macro: an entry for the meal in
   * `mB` lifts it from all three fields.
   */
  isAutomatic?: boolean
  /**
   * Null is passed on as it is, and the edit functions have to handle it.
   */
  onChange: (grams: number | null) => void
}

/**
 * The placeholder is rounded for display alone: an automatic 41.6 reads 42, and nothing is written
 * to the settings until the user types.
 */
const GramsField = ({ label, value, automatic, isAutomatic, onChange }: GramsFieldProps) => (
  <NumberField
    aria-label={label}
    min={0}
    max={5000}
    value={value}
    placeholder={`${Math.round(automatic)}`}
    onChange={onChange}
    className={cn('h-8 px-1 text-center text-dense', isAutomatic && 'text-muted-foreground')}
  />
)
