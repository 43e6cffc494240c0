/*
 * Leads a spreadsheet through four steps, from the upload to a preview, and then hands it to the
 * import. Reading the file makes one plan per sheet, with a type and guessed columns; the steps
 * after it show and change these plans, and only those not skipped are previewed and started. The
 * state of the run comes from `useTemplateImport` and goes before the step: once a run exists, its
 * progress or its summary replaces the steps. Sheets are addressed by their position in the full
 * list of plans, never by that among the active ones.
 */
import { FileSpreadsheet } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { type SheetPlan, useTemplateImport } from '@/hooks/import/useTemplateImport'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { guessDailyLogColumns } from '@/lib/import/dailyLogColumns'
import { guessExerciseColumns, guessFoodColumns } from '@/lib/import/libraryRecords'
import { readWorkbook, type SheetType } from '@/lib/import/wizard'
import { AssignSheets, DoneStep, MappingStep, RunningStep, UploadStep, WizardStep } from './ImportTemplateSteps'
import { SheetPreviews } from './SheetPreviews'

export interface ImportTemplateModalProps extends DialogProps {
  /** Taken for a workbook of a single sheet, whatever it looks like. */
  preselectedType?: SheetType
}

/**
 * Running and done are not steps: they are read from `run.state`, so the step stays at `preview`
 * while an import is under way.
 */
type Step = 'upload' | 'assign' | 'mapping' | 'preview'

/**
 * The order here is the one shown, and the number on each badge is the position plus one.
 */
const STEPS: { key: Step; label: string }[] = [
  { key: 'upload', label: 'Upload' },
  { key: 'assign', label: 'Assign Sheets' },
  { key: 'mapping', label: 'Mapping' },
  { key: 'preview', label: 'Preview' },
]

/** Fills the food, exercise and daily-log libraries from a spreadsheet. */
const ImportTemplateModal = resetOnClose(ImportWizard)
/**
 * `ImportWizard` can be passed above its declaration because function declarations are hoisted; as
 * a `const` arrow it would not be initialized yet.
 */
export default ImportTemplateModal

function ImportWizard({ preselectedType, ...dialog }: ImportTemplateModalProps) {
  const { run, start, forget } = useTemplateImport()
  const [step, setStep] = useState<Step>('upload')
  const [plans, setPlans] = useState<SheetPlan[]>([])
  // Position in `plans`, skipped sheets included, of the sheet whose columns are being mapped.
  const [current, setCurrent] = useState(0)
  /** The coach has corrected a guess. */
  const [isEdited, setIsEdited] = useState(false)
  // Positions in this list differ from those in `plans` as soon as a sheet before them is skipped,
  // so they must not be given to `update`.
  const active = plans.filter(({ type }) => type !== 'skip')

  // Catches its own failures, which `UploadStep` relies on: it ends its busy state after this
  // promise resolves.
  async function handleFile(file: File) {
    try {
      const { sheets } = await readWorkbook(file)
      // Columns are guessed for all three libraries whatever the type, so a sheet can be given
      // another type later without being read again. With one sheet and a preselected
      // `food_library` the type is that; with two sheets the first part is false and each takes
      // its suggested type.
      setPlans(
        sheets.map((sheet) => ({
          sheet,
          type: (sheets.length === 1 && preselectedType) || sheet.suggestedType,
          foods: guessFoodColumns(sheet.headers),
          exercises: guessExerciseColumns(sheet.headers),
          dailyLog: guessDailyLogColumns(sheet.headers, sheet.rows),
        })),
      )
      // A new file replaces all the plans, and with them the corrections made to the last one.
      setIsEdited(false)
      setStep('assign')
    } catch (error) {
      // The step is set only after a successful read, so here the wizard stays at the upload.
      toast.error('Parse Error', { description: error instanceof Error ? error.message : 'The file can’t be read.' })
    }
  }

  // Used for the type of a sheet and for its columns alike. `at` counts in `plans`, and the other
  // plans are kept as they are.
  function update(at: number, changes: Partial<SheetPlan>) {
    setIsEdited(true)
    setPlans((last) => last.map((plan, index) => (index === at ? { ...plan, ...changes } : plan)))
  }

  // Every way of closing ends here. Only a finished run is forgotten; one still going is left in
  // the hook.
  function close(open: boolean) {
    if (!open && run.state === 'done') forget()
    dialog.onOpenChange(open)
  }

  // True for a finished run as well, so the summary too stands without the steps, and closing it
  // does not ask about corrections that were already used.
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
              // With the types skip and `food_library` this gives 1, although that sheet is the
              // first of `active`. It can't be -1, as the button is disabled while every sheet is
              // skipped.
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
