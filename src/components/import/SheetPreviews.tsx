/*
 * Shows the beginning of each planned sheet the way the import would take it. Foods and exercises
 * go through the same record builders as the library code, and daily logs through the builder of
 * template fields, so a wrong column shows up here before anything is stored. `previewOf` turns a
 * plan into plain texts, and the component draws these as one table per sheet without knowing the
 * types apart. Nothing is sent from here.
 */
import { Badge } from '@/components/ui/Badge'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import type { SheetPlan } from '@/hooks/import/useTemplateImport'
import { formatNumber } from '@/lib/base/formats'
import { pluralize } from '@/lib/base/text'
import { buildTemplateFields } from '@/lib/import/dailyLogColumns'
import { buildExerciseRecord, buildFoodRecord } from '@/lib/import/libraryRecords'
import { SHEET_TYPE_LABELS } from '@/lib/import/wizard'

/**
 * The sentence above the tables says 5 in words of its own and has to be changed together with
 * this.
 */
const PREVIEW_ROWS = 5
const DASH = '—'

/**
 * An empty text stays empty, as `charAt(0)` then gives an empty string.
 */
const capital = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)

/**
 * Every row has as many cells as there are columns, in the same order, since the table matches
 * them by position alone.
 */
interface Preview {
  about: string
  columns: string[]
  rows: string[][]
}

/**
 * Gives null for a type that has nothing to preview, such as `checkin`.
 */
function previewOf({ sheet, type, foods, exercises, dailyLog }: SheetPlan): Preview | null {
  // Cut before the records are built, so a table can be shorter than five rows: if one of the
  // first five gives no record, four are shown and the sixth does not move up.
  const rows = sheet.rows.slice(0, PREVIEW_ROWS)
  // Counts all rows of the sheet, including those that give no record.
  const total = `${sheet.name} · ${sheet.rows.length} rows total`
  if (type === 'food_library') {
    // Records hold amounts per gram while the table speaks of 100 g: 0.05 g of protein per gram is
    // 5 here.
    const per100 = (value: number) => formatNumber(value * 100, 1)
    return {
      about: total,
      columns: ['Name', 'Category', 'Cal/100g', 'P', 'C', 'F'],
      rows: rows.flatMap((row) => {
        const food = buildFoodRecord(row, foods, '')
        // An empty list makes `flatMap` drop the row.
        if (!food) return []
        const { caloriesPerG, proteinPerG, carbsPerG, fatsPerG } = food.nutrients_per_gram_json
        const macros = [proteinPerG, carbsPerG, fatsPerG].map(per100)
        // Calories are rounded to whole numbers, so 1.304 per gram is shown as 130. The outer
        // brackets are needed: `flatMap` removes one level, and without them each cell would
        // become a row.
        return [[food.name, food.category, String(Math.round(caloriesPerG * 100)), ...macros]]
      }),
    }
  }
  if (type === 'exercise_library') {
    return {
      about: total,
      columns: ['Name', 'Muscle', 'Equipment', 'Pattern'],
      rows: rows.flatMap((row) => {
        const exercise = buildExerciseRecord(row, exercises, '')
        if (!exercise) return []
        return [
          [
            exercise.name,
            capital((exercise.primary_muscle ?? DASH).replace('-', ' ')),
            exercise.equipment_json?.join(', ') ?? DASH,
            capital((exercise.movement_pattern ?? DASH).replaceAll('-', ' ')),
          ],
        ]
      }),
    }
  }
  // Below this only daily logs are left, and `type` needs no further check.
  if (type !== 'daily_log') return null
  // The headings and the cells both come from this list, which keeps them in line when a column is
  // skipped.
  const asked = dailyLog.filter(({ skip }) => !skip)
  // Built for the counts of fields and habits in the heading only.
  const { fields, habits } = buildTemplateFields(asked)
  // Cells show the sheet's own values. Only a missing one becomes a dash; a 0 is shown as 0.
  return {
    about: `${sheet.name} · ${pluralize(fields.length, 'field')}, ${pluralize(habits.length, 'habit')}`,
    columns: asked.map(({ metricName, isHabit }) => (isHabit ? `${metricName} (habit)` : metricName)),
    rows: rows.map((row) => asked.map(({ header }) => String(row[header] ?? DASH))),
  }
}

/** The first rows of every sheet as they would be stored. */
export function SheetPreviews({ plans }: { plans: SheetPlan[] }) {
  return (
    <div className="flex flex-col gap-5">
      <p className="text-muted-foreground text-sm">Preview of first 5 rows per active sheet:</p>
      {plans.map((plan, at) => {
        const preview = previewOf(plan)
        // The sheet is passed over without a heading, and the others still follow.
        if (!preview) return null
        return (
          <section key={at} className="min-w-0">
            <div className="mb-2 flex flex-wrap items-center gap-2 text-sm">
              <Badge variant="info">{SHEET_TYPE_LABELS[plan.type]}</Badge>
              <span className="wrap-anywhere">{preview.about}</span>
            </div>
            <div className="overflow-x-auto rounded-card border border-border">
              <Table>
                <TableHeader>
                  <TableRow>
                    {preview.columns.map((column, index) => (
                      <TableHead key={index} className="whitespace-nowrap">
                        {column}
                      </TableHead>
                    ))}
                  </TableRow>
                </TableHeader>
                <TableBody>
                  {preview.rows.map((row, line) => (
                    <TableRow key={line}>
                      {row.map((cell, index) => (
                        <TableCell key={index}>{cell}</TableCell>
                      ))}
                    </TableRow>
                  ))}
                </TableBody>
              </Table>
            </div>
          </section>
        )
      })}
    </div>
  )
}
