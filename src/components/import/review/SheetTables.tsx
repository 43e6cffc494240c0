/*
 * Shows how an uploaded sheet will be imported: a preview of its first rows, and a table in which
 * the target and unit of its columns can be changed. Neither table keeps the mapping itself. An
 * edit in a row builds a changed column, the column table puts it into a copy of the list, and the
 * whole list goes up through onChange, to come back as props. The one piece of local state is
 * whether a column's select has been opened, which decides how many options it renders.
 */
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { FIELD_CLASS, Input } from '@/components/ui/Input'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { cn } from '@/lib/base/classes'
import { groupBy } from '@/lib/base/objects'
import { COLUMN_CREATE, COLUMN_NONE, mapColumn } from '@/lib/import/jobs/mapping'
import type { ImportColumnMapping, ImportJob, ImportSheetMapping, SheetSample } from '@/lib/import/jobs/records'

/**
 * Compared by exact equality with a cell's text. A match mutes the cell and gives it a tooltip; a
 * longer text that merely contains the dot is shown as an ordinary value.
 */
const LEFT_OUT = '·'

/** The first rows of a sheet as they will be written. */
export function SheetSampleTable({ sample }: { sample: SheetSample }) {
  // Missing rows count as none, and without rows nothing is rendered, not even the header. Cells
  // are looked up by the column's own id in values, so the order of columns alone decides the
  // order on screen.
  const { columns, rows = [] } = sample
  if (rows.length === 0) return null
  return (
    <div className="overflow-x-auto rounded-card border border-border">
      <Table className="[&_td]:whitespace-nowrap [&_th]:whitespace-nowrap">
        <TableHeader>
          <TableRow>
            <TableHead>Date</TableHead>
            {columns.map(({ column, header, metric, unit, unit_source }) => (
              <TableHead key={column}>
                <span className="normal-case">{header || column}</span>
                <span className="block font-normal text-caption normal-case tracking-normal">
                  {metric}
                  {unit && ` · ${unit}`}
                  {unit_source === 'inferred' && ' (unit guessed)'}
                </span>
              </TableHead>
            ))}
          </TableRow>
        </TableHeader>
        <TableBody>
          {rows.map(({ row, date, values }) => (
            <TableRow key={row}>
              <TableCell className="text-muted-foreground">{date}</TableCell>
              {columns.map(({ column }) => (
                <TableCell
                  key={column}
                  className={cn('tabular-nums', values[column] === LEFT_OUT && 'text-muted-foreground')}
                  title={values[column] === LEFT_OUT ? 'This cell will not be imported' : undefined}
                >
                  {values[column]}
                </TableCell>
              ))}
            </TableRow>
          ))}
        </TableBody>
      </Table>
    </div>
  )
}

/**
 * Both the manifest and its catalog may be absent on a job. This type has neither gap, so a caller
 * has to check for them before it can render the column table.
 */
export type ImportCatalog = NonNullable<NonNullable<ImportJob['manifest']>['catalog']>

interface ColumnTableProps {
  sheet: ImportSheetMapping
  catalog: ImportCatalog
  /**
   * Receives the complete list of columns after an edit, not just the changed one.
   */
  onChange: (columns: ImportColumnMapping[]) => void
}

/** Where each column of a sheet goes. */
export function ColumnTable({ sheet, catalog, onChange }: ColumnTableProps) {
  const columns = sheet.columns ?? []
  // A client list offers client fields in place of metrics, has no option to create a metric and
  // shows no unit inputs.
  const isClientList = sheet.target === 'clients'
  // Replaces by position and leaves the other column objects as they are: with columns A, B, C,
  // update(1, next) gives A, next, C. The incoming array is not mutated.
  const update = (at: number, next: ImportColumnMapping) =>
    onChange(columns.map((column, index) => (index === at ? next : column)))
  // Typing a unit also marks it as stated, which takes away the "Unit guessed" note of that row.
  // Emptying the input stores null instead of an empty string, and null is shown as an empty input
  // again. A column without a target is dimmed and has no unit input.
  return (
    <div className="overflow-x-auto rounded-card border border-border">
      <Table>
        <TableHeader>
          <TableRow>
            {['Col', 'Header in file', 'Imports as', 'Unit', 'Note'].map((title) => (
              <TableHead key={title}>{title}</TableHead>
            ))}
          </TableRow>
        </TableHeader>
        <TableBody>
          {columns.map((column, at) => (
            <TableRow key={column.column} className={cn(!column.target && 'opacity-60')}>
              <TableCell className="font-mono">{column.column}</TableCell>
              <TableCell className="wrap-anywhere min-w-32">{column.header || '(no header)'}</TableCell>
              <TableCell className="min-w-56">
                <ColumnSelect
                  column={column}
                  isClientList={isClientList}
                  catalog={catalog}
                  onChange={(value) => update(at, mapColumn(column, value))}
                />
                {column.new_metric && column.target === column.new_metric.key && (
                  <Badge variant="info" className="mt-1">
                    New metric: {column.new_metric.input_type}
                  </Badge>
                )}
              </TableCell>
              <TableCell>
                {!isClientList && column.target && (
                  <Input
                    aria-label={`Unit of column ${column.column}`}
                    placeholder="unit"
                    className="w-20"
                    value={column.unit ?? ''}
                    onChange={(event) =>
                      update(at, { ...column, unit: event.target.value || null, unit_source: 'stated' })
                    }
                  />
                )}
              </TableCell>
              <TableCell className="min-w-40 text-muted-foreground text-xs">
                {column.unit_source === 'inferred' && column.unit && 'Unit guessed from the values. '}
                {column.note}
              </TableCell>
            </TableRow>
          ))}
        </TableBody>
      </Table>
    </div>
  )
}

/**
 * Turns a category key into a heading: "body_size" becomes "Body Size". Only the first letter of
 * each word is changed, so capitals further on stay.
 */
const titleOf = (category: string) =>
  category.replaceAll('_', ' ').replace(/(^|\s)\S/g, (letter) => letter.toUpperCase())

interface ColumnSelectProps {
  column: ImportColumnMapping
  isClientList: boolean
  catalog: ImportCatalog
  /**
   * Gets the raw value of the chosen option: a metric key, a client field with its "client:"
   * prefix, or one of the two COLUMN_ constants. The table hands it to mapColumn, which makes the
   * new column from it.
   */
  onChange: (value: string) => void
}

function ColumnSelect({ column, isClientList, catalog, onChange }: ColumnSelectProps) {
  // Goes to true at the first press or focus and is not set back, so the full list stays rendered
  // for this column afterwards.
  const [isOpen, setIsOpen] = useState(false)
  const { metrics = [], client_fields: fields = [] } = catalog
  const { new_metric: own, side, target } = column
  // With a side of "left", a metric named "Biceps" reads "Biceps (left)"; without a side the name
  // stands alone.
  const metricLabel = (name: string) => (side ? `${name} (${side})` : name)
  // These values must have the same form as column.target, or the current choice is not found.
  // That is why client fields get the "client:" prefix here while metrics use their bare key.
  const known = isClientList
    ? fields.map(({ field, label }) => ({ value: `client:${field}`, label }))
    : metrics.map(({ key, name }) => ({ value: key, label: metricLabel(name) }))
  // Undefined when the column has no target, when the target is its own new metric, or when the
  // catalog no longer has it.
  const current = known.find(({ value }) => value === target)
  // A file can have hundreds of columns: only the one that is opened lists every metric.
  const open = () => setIsOpen(true)
  // A select needs an option that matches its value. While it is closed, the single current option
  // provides that; once open, the full list does, so the two are never rendered together. Pointer
  // down comes before the browser shows the list, and focus covers the keyboard.
  return (
    <select
      aria-label={`Column ${column.column} imports as`}
      value={target ?? COLUMN_NONE}
      onPointerDown={open}
      onFocus={open}
      onChange={(event) => onChange(event.target.value)}
      className={cn(FIELD_CLASS, 'h-9 w-full px-2 text-sm touch:h-11 phone:text-base')}
    >
      {/* A metric that was deleted since the analysis: "Do not import" would not be true. */}
      {target && !current && target !== own?.key && <option value={target} hidden />}
      <option value={COLUMN_NONE}>Do not import</option>
      {!isClientList &&
        (own?.key ? (
          <option value={own.key}>Create "{own.name}" (new metric)</option>
        ) : (
          <option value={COLUMN_CREATE}>Create new metric from this column</option>
        ))}
      {!isOpen && current && <option value={current.value}>{current.label}</option>}
      {isOpen &&
        isClientList &&
        known.map(({ value, label }) => (
          <option key={value} value={value}>
            {label}
          </option>
        ))}
      {isOpen &&
        !isClientList &&
        [...groupBy(metrics, ({ category }) => category)].map(([category, all]) => (
          <optgroup key={category} label={titleOf(category)}>
            {all.map(({ key, name }) => (
              <option key={key} value={key}>
                {metricLabel(name)}
              </option>
            ))}
          </optgroup>
        ))}
    </select>
  )
}
