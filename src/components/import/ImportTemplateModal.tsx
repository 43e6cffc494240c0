import { CircleCheck, FileSpreadsheet, TriangleAlert, Upload } from 'lucide-react'
import { type DragEvent, type ReactNode, useRef, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { Progress } from '@/components/ui/Progress'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Spinner } from '@/components/ui/Spinner'
import { type ImportSummary, type SheetPlan, useTemplateImport } from '@/hooks/import/useTemplateImport'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { guessDailyLogColumns } from '@/lib/import/dailyLogColumns'
import { guessExerciseColumns, guessFoodColumns } from '@/lib/import/libraryRecords'
import { readWorkbook, SHEET_TYPE_LABELS, type SheetType } from '@/lib/import/wizard'
import { DailyLogColumns, FieldColumns } from './ColumnMappings'
import { SheetPreviews } from './SheetPreviews'

export interface ImportTemplateModalProps extends DialogProps {
  /** Taken for a workbook of a single sheet, whatever it looks like. */
  preselectedType?: SheetType
}

type Step = 'upload' | 'assign' | 'mapping' | 'preview'
const STEPS: { key: Step; label: string }[] = [
  { key: 'upload', label: 'Upload' },
  { key: 'assign', label: 'Assign Sheets' },
  { key: 'mapping', label: 'Mapping' },
  { key: 'preview', label: 'Preview' },
]

const TYPE_OPTIONS = Object.entries(SHEET_TYPE_LABELS).map(([value, label]) => ({ value, label }))

/** Fills the food, exercise and daily-log libraries from a spreadsheet. */
const ImportTemplateModal = resetOnClose(ImportWizard)
export default ImportTemplateModal

function ImportWizard({ preselectedType, ...dialog }: ImportTemplateModalProps) {
  const { run, start, forget } = useTemplateImport()
  const [step, setStep] = useState<Step>('upload')
  const [plans, setPlans] = useState<SheetPlan[]>([])
  const [current, setCurrent] = useState(0)
  /** The coach has corrected a guess. */
  const [isEdited, setIsEdited] = useState(false)
  const active = plans.filter(({ type }) => type !== 'skip')

  async function handleFile(file: File) {
    try {
      const { sheets } = await readWorkbook(file)
      setPlans(
        sheets.map((sheet) => ({
          sheet,
          type: (sheets.length === 1 && preselectedType) || sheet.suggestedType,
          foods: guessFoodColumns(sheet.headers),
          exercises: guessExerciseColumns(sheet.headers),
          dailyLog: guessDailyLogColumns(sheet.headers, sheet.rows),
        })),
      )
      setIsEdited(false)
      setStep('assign')
    } catch (error) {
      toast.error('Parse Error', { description: error instanceof Error ? error.message : 'The file can’t be read.' })
    }
  }

  function update(at: number, changes: Partial<SheetPlan>) {
    setIsEdited(true)
    setPlans((last) => last.map((plan, index) => (index === at ? { ...plan, ...changes } : plan)))
  }

  function close(open: boolean) {
    if (!open && run.state === 'done') forget()
    dialog.onOpenChange(open)
  }

  const isRunning = run.state !== 'none'
  return (
    <Dialog open={dialog.open} onOpenChange={close}>
      {dialog.open && <UnsavedChangesGuard when={isEdited && !isRunning} onDiscard={() => close(false)} />}
      <DialogContent
        hideClose
        aria-describedby={undefined}
        className={cn(BARRED_DIALOG_CLASS, 'max-h-[85dvh] max-w-3xl phone:h-dvh phone:max-h-dvh')}
      >
        <DialogBar icon={<FileSpreadsheet />} title="Import from Spreadsheet">
          <ol className="mt-1 mb-1 flex flex-wrap gap-1.5">
            {STEPS.map(({ key, label }, at) => (
              <li key={key} aria-current={!isRunning && key === step ? 'step' : undefined}>
                <Badge variant={isRunning ? 'neutral' : key === step ? 'default' : 'outline'}>
                  {at + 1}. {label}
                </Badge>
              </li>
            ))}
          </ol>
        </DialogBar>
        {run.state === 'running' && <RunningStep progress={run.progress} />}
        {run.state === 'done' && <DoneStep summary={run.summary} onDone={() => close(false)} />}
        {!isRunning && step === 'upload' && <UploadStep onFile={handleFile} />}
        {!isRunning && step === 'assign' && (
          <WizardStep
            back={() => setStep('upload')}
            next="Next: Column Mapping"
            canContinue={active.length > 0}
            onNext={() => {
              setCurrent(plans.findIndex(({ type }) => type !== 'skip'))
              setStep('mapping')
            }}
          >
            <AssignSheets plans={plans} onAssign={(at, type) => update(at, { type })} />
          </WizardStep>
        )}
        {!isRunning && step === 'mapping' && (
          <WizardStep back={() => setStep('assign')} next="Next: Preview" onNext={() => setStep('preview')}>
            <MappingStep plans={plans} current={current} onShow={setCurrent} onChange={update} />
          </WizardStep>
        )}
        {!isRunning && step === 'preview' && (
          <WizardStep back={() => setStep('mapping')} next="Import Now" onNext={() => void start(active)}>
            <SheetPreviews plans={active} />
          </WizardStep>
        )}
      </DialogContent>
    </Dialog>
  )
}

interface WizardStepProps {
  back: () => void
  next: string
  onNext: () => void
  canContinue?: boolean
  children: ReactNode
}

const WizardStep = ({ back, next, onNext, canContinue = true, children }: WizardStepProps) => (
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

function UploadStep({ onFile }: { onFile: (file: File) => Promise<void> }) {
  const picker = useRef<HTMLInputElement>(null)
  const [isOver, setIsOver] = useState(false)
  const [isReading, setIsReading] = useState(false)

  async function take(file: File | undefined) {
    if (!file) return
    setIsReading(true)
    await onFile(file)
    setIsReading(false)
  }

  function handleDrop(event: DragEvent) {
    event.preventDefault()
    setIsOver(false)
    void take(event.dataTransfer.files[0])
  }

  return (
    <div className="p-5 phone:p-4">
      <button
        type="button"
        disabled={isReading}
        onClick={() => picker.current?.click()}
        onDragOver={(event) => {
          event.preventDefault()
          setIsOver(true)
        }}
        onDragLeave={() => setIsOver(false)}
        onDrop={handleDrop}
        className={cn(
          'flex w-full flex-col items-center gap-1 rounded-card border-2 border-input border-dashed px-4 py-14 text-center transition-colors hover:border-primary',
          isOver && 'border-primary bg-primary/6',
        )}
      >
        {isReading ? <Spinner className="mb-2 size-7" /> : <Upload className="mb-2 size-7 text-muted-foreground" />}
        <span className="font-medium text-sm max-md:hidden">Drop your XLSX or CSV file here</span>
        <span className="text-muted-foreground text-xs max-md:hidden">or click to browse</span>
        <span className="font-medium text-sm md:hidden">Choose an XLSX or CSV file</span>
      </button>
      <input
        ref={picker}
        id="import-file-input"
        type="file"
        hidden
        aria-label="Spreadsheet"
        accept=".xlsx,.xls,.csv"
        onChange={(event) => {
          const file = event.target.files?.[0]
          event.target.value = ''
          void take(file)
        }}
      />
    </div>
  )
}

interface AssignSheetsProps {
  plans: SheetPlan[]
  onAssign: (at: number, type: SheetType) => void
}

const AssignSheets = ({ plans, onAssign }: AssignSheetsProps) => (
  <div className="flex flex-col gap-3">
    <p className="text-muted-foreground text-sm">{plans.length} sheet(s) detected. Assign each to a data type:</p>
    <ul className="flex flex-col gap-2">
      {plans.map(({ sheet, type }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: sheets don't move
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
  current: number
  onShow: (at: number) => void
  onChange: (at: number, changes: Partial<SheetPlan>) => void
}

function MappingStep({ plans, current, onShow, onChange }: MappingStepProps) {
  const plan = plans[current]
  const active = plans.flatMap((one, at) => (one.type === 'skip' ? [] : [{ name: one.sheet.name, at }]))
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
        <FieldColumns headers={sheet.headers} map={plan.foods} onChange={(foods) => onChange(current, { foods })} />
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

const RunningStep = ({ progress }: { progress: number }) => (
  <div role="status" className="flex flex-col items-center gap-3 px-5 py-14 text-center">
    <Spinner className="size-7" />
    <p className="font-medium text-sm">Importing data...</p>
    <Progress value={progress} aria-label="Import" className="w-full max-w-sm" />
    <p className="text-muted-foreground text-sm tabular-nums">{Math.round(progress)}%</p>
  </div>
)

function DoneStep({ summary, onDone }: { summary: ImportSummary; onDone: () => void }) {
  const { foods, exercises, templates, errors } = summary
  const isFailed = errors.length > 0 && foods + exercises + templates === 0
  return (
    <div className="flex min-h-0 flex-1 flex-col items-center gap-3 overflow-y-auto px-5 py-10 text-center">
      {errors.length > 0 ? (
        <TriangleAlert className="size-9 text-warning" aria-hidden />
      ) : (
        <CircleCheck className="size-9 text-success" aria-hidden />
      )}
      <h3 className="font-semibold text-lg">{isFailed ? 'Import failed' : 'Import Complete'}</h3>
      <div className="text-sm">
        {foods > 0 && <p>✓ {pluralize(foods, 'food')} imported</p>}
        {exercises > 0 && <p>✓ {pluralize(exercises, 'exercise')} imported</p>}
        {templates > 0 && <p>✓ {templates} daily log template(s) created</p>}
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
