/*
 * Draws what each stage of the template import shows, from choosing the file to the summary. The
 * plans, the step and the run belong to the caller: these components get them as props and report
 * choices through callbacks, and the only state kept here is whether a file is being read.
 * `WizardStep` is the frame with the Back and Next buttons that the caller puts around the
 * assigning, the mapping and the preview. Callbacks about a sheet pass its position in the full
 * list of plans, so skipped sheets count.
 */
import { CircleCheck, TriangleAlert } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { FileDrop } from '@/components/ui/files/FileDrop'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { Progress } from '@/components/ui/Progress'
import { Spinner } from '@/components/ui/Spinner'
import type { ImportSummary, SheetPlan } from '@/hooks/import/useTemplateImport'
import { pluralize } from '@/lib/base/text'
import { SHEET_TYPE_LABELS, type SheetType } from '@/lib/import/wizard'
import { DailyLogColumns, FieldColumns } from './ColumnMappings'

/**
 * `Object.entries` types its keys as plain strings, which is why the chosen value is cast back to
 * `SheetType` in `AssignSheets`.
 */
const TYPE_OPTIONS = Object.entries(SHEET_TYPE_LABELS).map(([value, label]) => ({ value, label }))

interface WizardStepProps {
  back: () => void
  /**
   * The label of the button that leads on; what it does is `onNext`.
   */
  next: string
  onNext: () => void
  /**
   * Left out, the step can always be left forwards. The wizard sets it for the assigning alone,
   * where at least one sheet must not be skipped.
   */
  canContinue?: boolean
  children: ReactNode
}

/**
 * Only the middle part scrolls: `min-h-0` lets it get smaller than its content, and the bar with
 * the buttons does not shrink, so it stays in view under a long table.
 */
export const WizardStep = ({ back, next, onNext, canContinue = true, children }: WizardStepProps) => (
  <>
    <div className="min-h-0 flex-1 overflow-y-auto p-5 phone:p-4">{children}</div>
    <div
      data-pinned
      className="flex shrink-0 justify-between gap-2 border-border border-t px-5 py-3 phone:pb-[calc(0.75rem+var(--safe-bottom))]"
    >
      <Button variant="outline" onClick={back}>
        Back
      </Button>
      <Button disabled={!canContinue} onClick={onNext}>
        {next}
      </Button>
    </div>
  </>
)

/**
 * Takes a single file, the first one, even if several are dropped.
 */
export function UploadStep({ onFile }: { onFile: (file: File) => Promise<void> }) {
  const [isReading, setIsReading] = useState(false)

  // `onFile` has to deal with its own failures. If it rejected, the line after the `await` would
  // not run and the field would stay busy.
  async function take(file: File) {
    // Set before the reading starts, so that the field shows as busy for as long as it takes.
    setIsReading(true)
    await onFile(file)
    setIsReading(false)
  }

  return (
    <div className="p-5 phone:p-4">
      <FileDrop
        label="Spreadsheet"
        accept=".xlsx,.xls,.csv"
        busy={isReading}
        onFiles={([file]) => void take(file!)}
        className="py-14"
      >
        <span className="font-medium text-sm max-md:hidden">Drop your XLSX or CSV file here</span>
        <span className="text-muted-foreground text-xs max-md:hidden">or click to browse</span>
        <span className="font-medium text-sm md:hidden">Choose an XLSX or CSV file</span>
      </FileDrop>
    </div>
  )
}

interface AssignSheetsProps {
  plans: SheetPlan[]
  onAssign: (at: number, type: SheetType) => void
}

/**
 * Lists skipped sheets as well, so that a sheet can be brought back by giving it a type. Position
 * serves as the key, as the list is never reordered here and two entries need not differ in name.
 */
export const AssignSheets = ({ plans, onAssign }: AssignSheetsProps) => (
  <div className="flex flex-col gap-3">
    <p className="text-muted-foreground text-sm">{plans.length} sheet(s) detected. Assign each to a data type:</p>
    <ul className="flex flex-col gap-2">
      {plans.map(({ sheet, type }, at) => (
        <li key={at} className="flex flex-wrap items-center gap-3 rounded-card border border-border px-3 py-2">
          <div className="min-w-40 flex-1">
            <p className="wrap-anywhere font-medium text-sm">{sheet.name}</p>
            <p className="text-muted-foreground text-xs">
              {sheet.rows.length} rows · {sheet.headers.length} columns
            </p>
          </div>
          <NativeSelect
            aria-label={`Data type of ${sheet.name}`}
            className="w-44"
            value={type}
            options={TYPE_OPTIONS}
            onChange={(next) => onAssign(at, next as SheetType)}
          />
        </li>
      ))}
    </ul>
  </div>
)

interface MappingStepProps {
  plans: SheetPlan[]
  /**
   * Position in `plans`, not among the buttons shown.
   */
  current: number
  onShow: (at: number) => void
  /**
   * Gets just the part that changed, such as `{ foods }`, which the caller merges into the plan at
   * that position.
   */
  onChange: (at: number, changes: Partial<SheetPlan>) => void
}

/**
 * Shows one sheet at a time, with the editor that fits its type. Each editor writes to its own
 * part of the plan, so the columns chosen for foods are still there after the sheet was an
 * exercise list for a while.
 */
export function MappingStep({ plans, current, onShow, onChange }: MappingStepProps) {
  const plan = plans[current]
  // Leaves the skipped sheets out but keeps the original positions: food, skip, exercise gives
  // buttons for 0 and 2. A `filter` followed by the index of `map` would give 0 and 1, and the
  // second button would open the skipped sheet.
  const active = plans.flatMap((one, at) => (one.type === 'skip' ? [] : [{ name: one.sheet.name, at }]))
  // A position outside the list, as with no plans at all, draws nothing instead of failing on the
  // lines below.
  if (!plan) return null
  const { sheet, type } = plan
  return (
    <div className="flex flex-col gap-4">
      {active.length > 1 && (
        <div className="flex flex-wrap gap-1.5">
          {active.map(({ name, at }) => (
            <Button
              key={at}
              size="sm"
              variant={at === current ? 'default' : 'outline'}
              aria-pressed={at === current}
              onClick={() => onShow(at)}
            >
              {name}
            </Button>
          ))}
        </div>
      )}
      <div className="flex flex-wrap items-center gap-2">
        <Badge variant="info">{SHEET_TYPE_LABELS[type]}</Badge>
        <span className="wrap-anywhere font-medium text-sm">{sheet.name}</span>
      </div>
      {type === 'food_library' && (
        <>
          <p className="text-muted-foreground text-sm">
            Calories and macros are taken as those of 100 g. For a table by servings use Data Import, which asks.
          </p>
          <FieldColumns headers={sheet.headers} map={plan.foods} onChange={(foods) => onChange(current, { foods })} />
        </>
      )}
      {type === 'exercise_library' && (
        <FieldColumns
          headers={sheet.headers}
          map={plan.exercises}
          onChange={(exercises) => onChange(current, { exercises })}
        />
      )}
      {type === 'daily_log' && (
        <DailyLogColumns mappings={plan.dailyLog} onChange={(dailyLog) => onChange(current, { dailyLog })} />
      )}
      {type === 'checkin' && (
        <p className="text-muted-foreground text-sm">Check-in template import will be available in a future update.</p>
      )}
    </div>
  )
}

/**
 * `progress` is a percentage from 0 to 100, not a fraction: 66.7 is written as 67%. Rounding
 * touches the text alone; the bar gets the exact value.
 */
export const RunningStep = ({ progress }: { progress: number }) => (
  <div role="status" className="flex flex-col items-center gap-3 px-5 py-14 text-center">
    <Spinner className="size-7" />
    <p className="font-medium text-sm">Importing data...</p>
    <Progress value={progress} aria-label="Import" className="w-full max-w-sm" />
    <p className="text-muted-foreground text-sm tabular-nums">{Math.round(progress)}%</p>
  </div>
)

/**
 * Shows a part that succeeded and a part that failed side by side: the counts of what was created,
 * the lines on what was already known, and the errors. Counts of zero are left out.
 */
export function DoneStep({ summary, onDone }: { summary: ImportSummary; onDone: () => void }) {
  const { foods, exercises, templates, errors, known } = summary
  // Looks at what was created only. What was already known does not count, so a repeated import is
  // empty.
  const isEmpty = foods + exercises + templates === 0
  // Two foods and one error give "Import Complete", though with the warning icon, as the icon goes
  // by the errors alone. Nothing created gives "Import failed" if there are errors, and "Nothing
  // new to import" if there are none.
  const title = !isEmpty ? 'Import Complete' : errors.length > 0 ? 'Import failed' : 'Nothing new to import'
  return (
    <div className="flex min-h-0 flex-1 flex-col items-center gap-3 overflow-y-auto px-5 py-10 text-center">
      {errors.length > 0 ? (
        <TriangleAlert className="size-9 text-warning" aria-hidden />
      ) : (
        <CircleCheck className="size-9 text-success" aria-hidden />
      )}
      <h3 className="font-semibold text-lg">{title}</h3>
      <div className="text-sm">
        {foods > 0 && <p>✓ {pluralize(foods, 'food')} imported</p>}
        {exercises > 0 && <p>✓ {pluralize(exercises, 'exercise')} imported</p>}
        {templates > 0 && <p>✓ {templates} daily log template(s) created</p>}
        {known.map((line) => (
          <p key={line} className="wrap-anywhere text-muted-foreground">
            {line}
          </p>
        ))}
      </div>
      {errors.length > 0 && (
        <ul className="wrap-anywhere max-h-32 w-full max-w-lg shrink-0 overflow-y-auto rounded-card border border-border p-3 text-left text-destructive text-xs">
          {errors.map((error) => (
            <li key={error}>{error}</li>
          ))}
        </ul>
      )}
      <Button onClick={onDone}>Done</Button>
    </div>
  )
}
