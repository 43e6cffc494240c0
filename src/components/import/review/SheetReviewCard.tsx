/*
 * Presents one sheet of the import with a switch to include or skip it, and below that a body that
 * depends on what the sheet holds. A skipped sheet shows its reason; an included one goes to the
 * structure summary, the plan block or the column table, tested in that order. What is shown about
 * the content comes from the preview, looked up by sheet_index, while the sheet itself holds the
 * editable mapping. No edits are kept here: a change produces a new sheet or answers object that
 * is passed to the parent.
 */
import { ChevronRight, TriangleAlert } from 'lucide-react'
import { useId } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Card } from '@/components/ui/Card'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { Switch } from '@/components/ui/Switch'
import { pluralize } from '@/lib/base/text'
import { DISPOSITION_OPTIONS, isMappedSheet, isPlanSheet, isStructureSheet } from '@/lib/import/jobs/mapping'
import {
  IMPORT_TARGET_LABELS,
  type ImportAnswers,
  type ImportDisposition,
  type ImportPreview,
  type ImportSheetMapping,
  type NutritionPlanPreview,
  type ProgramPreview,
} from '@/lib/import/jobs/records'
import { ExerciseMatchList, FoodMatchList } from './MatchLists'
import { ColumnTable, type ImportCatalog, SheetSampleTable } from './SheetTables'

interface SheetReviewCardProps {
  sheet: ImportSheetMapping
  preview: ImportPreview
  catalog: ImportCatalog
  answers: ImportAnswers
  /**
   * Kept apart from onChange: the switch reports only on or off, and the parent decides what that
   * changes in the sheet.
   */
  onSwitch: (on: boolean) => void
  /**
   * Gets the complete sheet with one property replaced, not just the part that changed.
   */
  onChange: (sheet: ImportSheetMapping) => void
  onAnswers: (answers: ImportAnswers) => void
}

/** One sheet of the file: whether it is imported, as what, and what of it. */
export function SheetReviewCard(props: SheetReviewCardProps) {
  // The props are also kept whole, because the plan and table blocks take the same set and get it
  // by spreading.
  const { sheet, preview, onSwitch } = props
  // Several cards stand on one page, so the ids of the heading and the switch have to be unique
  // per card. The switch takes its accessible name from the heading, which tells a screen reader
  // which sheet it belongs to.
  const id = useId()
  const isOn = sheet.action === 'import'
  // Undefined when the preview has no figures for this sheet; the row counts and the reasons for
  // skipped rows are then left out.
  const stats = preview.stats?.find(({ sheet_index }) => sheet_index === sheet.sheet_index)
  return (
    <Card className="flex min-w-0 flex-col gap-3 p-4">
      <div className="flex flex-wrap items-center gap-2">
        <h2 id={id} className="wrap-anywhere font-semibold text-heading">
          Sheet: {sheet.sheet_name}
        </h2>
        {isOn && sheet.target && <Badge variant="info">{IMPORT_TARGET_LABELS[sheet.target] ?? sheet.target}</Badge>}
        {isOn && stats && (
          <span className="text-muted-foreground text-xs">
            {pluralize(stats.rows_used, 'row')}
            {stats.rows_skipped > 0 && `, ${stats.rows_skipped} skipped`}
          </span>
        )}
        <label htmlFor={`${id}-switch`} className="ml-auto flex items-center gap-2 text-sm">
          {isOn ? 'Import' : 'Skipped'}
          <Switch id={`${id}-switch`} aria-labelledby={id} checked={isOn} onCheckedChange={onSwitch} />
        </label>
      </div>
      {!isOn && (
        <div className="text-muted-foreground text-sm">
          <p>{sheet.skip_reason || 'This sheet will not be imported.'}</p>
          {isMappedSheet(sheet) && (
            <p>It is mapped and ready: turn the switch on and it will be imported with everything else.</p>
          )}
        </div>
      )}
      {isOn &&
        (isStructureSheet(sheet) ? (
          <StructureSheetSummary sheet={sheet} />
        ) : isPlanSheet(sheet) ? (
          <PlanBlock {...props} />
        ) : (
          <TableBlock {...props} skipped={stats?.skipped_by_reason} />
        ))}
    </Card>
  )
}

/** What a supplement plan, questionnaire or food table holds. */
function StructureSheetSummary({ sheet }: { sheet: ImportSheetMapping }) {
  const { target, supplements, form, foods, columns = [] } = sheet
  const sections = form?.sections ?? []
  // Adds up the questions over all sections: two sections with 4 and 6 questions give 10. A
  // section without a question list adds 0.
  const questions = sections.reduce((sum, section) => sum + (section.questions?.length ?? 0), 0)
  const answers = form?.submissions?.length ?? 0
  // Each target adds its own phrases, and they are joined with dots at the end. A check-in form
  // can add up to three, the other two targets add one each.
  const facts: string[] = []
  if (target === 'supplement_plan')
    facts.push(`${pluralize(supplements?.items?.length ?? 0, 'supplement')} with dosage and timing`)
  if (target === 'checkin_form')
    facts.push(`${pluralize(questions, 'question')} in ${pluralize(sections.length, 'section')}`)
  // Sets of answers are mentioned only when there are some, whereas questions and sections are
  // stated even at zero.
  if (target === 'checkin_form' && answers > 0) facts.push(`${pluralize(answers, 'set')} of answers`)
  if (target === 'checkin_form' && columns.length > 0)
    facts.push(`measured values of ${columns.map(({ header }) => header).join(', ')}`)
  if (target === 'food_database') facts.push(`${pluralize(foods?.length ?? 0, 'food')} with their macros`)
  return (
    <div className="flex flex-col gap-1 text-sm">
      <p className="wrap-anywhere">{facts.join(' · ')}</p>
      <Warnings texts={sheet.warnings} />
      <p className="text-muted-foreground">Turn it on or off in the decisions at the top of this page.</p>
    </div>
  )
}

/**
 * The text serves as the key, so the warnings of one sheet should differ. Without texts the result
 * is an empty array, which renders nothing.
 */
const Warnings = ({ texts = [] }: { texts?: string[] }) =>
  texts.map((text) => (
    <p key={text} className="flex items-start gap-2 text-sm text-warning">
      <TriangleAlert className="mt-0.5 size-4 shrink-0" aria-hidden />
      {text}
    </p>
  ))

/**
 * Builds a phrase such as "4 workouts, a 7-day cycle, notes included", leaving out the cycle when
 * it is empty and the notes when there are none. A sheet without a program preview gets an empty
 * string, so the name stands alone.
 */
function programFacts(program: ProgramPreview | undefined): string {
  if (!program) return ''
  const { workouts, cycle = [], has_notes } = program
  return `${pluralize(workouts, 'workout')}${cycle.length > 0 ? `, a ${cycle.length}-day cycle` : ''}${has_notes ? ', notes included' : ''}`
}

/**
 * Sums up a nutrition plan in one line. With 2150 calculated and 2200 stated calories it ends in
 * "~2150 kcal/day (the sheet says 2200)", so a difference between the two is easy to see. A total
 * that is missing or 0 is left out.
 */
function planFacts(plan: NutritionPlanPreview | undefined): string {
  if (!plan) return ''
  const { days, meals, options = 0, items, totals, sheet_totals } = plan
  const energy = totals?.calories ? `, ~${totals.calories} kcal/day` : ''
  const stated = sheet_totals?.calories ? ` (the sheet says ${sheet_totals.calories})` : ''
  return `${pluralize(days, 'day')}, ${pluralize(meals, 'meal')}, ${pluralize(options, 'option')}, ${pluralize(items, 'item')}${energy}${stated}`
}

/**
 * Shown when the chosen disposition needs a client and the preview names none.
 */
const NOBODY =
  'There is nobody to assign this to, so it is saved in the library. To assign it, upload the file again with the full name of one client under "Whose data is it?".'

/**
 * Serves both workout programs and nutrition plans. A sheet whose target is not 'workout_program'
 * is treated as nutrition, which decides where the name, the facts and the match list come from.
 * The disposition select falls back to 'template' for a sheet that has none or has 'skip'; that is
 * display only, and the sheet changes when the user picks something.
 */
function PlanBlock({ sheet, preview, answers, onChange, onAnswers }: SheetReviewCardProps) {
  const isProgram = sheet.target === 'workout_program'
  // A program belongs to exactly one sheet index.
  const program = preview.programs?.find(({ sheet_index }) => sheet_index === sheet.sheet_index)
  // A nutrition plan can span several sheets: one with the indexes 1 and 2 is found by both cards,
  // and each of them shows it.
  const plan = preview.nutrition_plans?.find(({ sheet_indexes }) => sheet_indexes.includes(sheet.sheet_index))
  // Can only have entries if the program and its sample exist, which is what the non-null
  // assertions on the sample name further down rely on. The same holds for meals and the plan.
  const exercises = program?.sample?.exercises ?? []
  const meals = plan?.sample?.meals ?? []
  // Cells whose rep range was read back from a date. The sentence below gives the full number but
  // lists just the first three: with 5 repaired cells it counts 5 and shows 3.
  const repaired = program?.repaired ?? []
  // Both dispositions need a client, so either one brings up the warning while the preview has no
  // name to assign to.
  const isForSomebody = sheet.disposition === 'assign' || sheet.disposition === 'archive'
  return (
    <>
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
        <p className="wrap-anywhere min-w-48 flex-1 text-sm">
          <span className="font-medium">{isProgram ? sheet.program?.name : (plan?.name ?? sheet.plan?.name)}</span>{' '}
          <span className="text-muted-foreground">{isProgram ? programFacts(program) : planFacts(plan)}</span>
        </p>
        <NativeSelect
          aria-label={`What happens to ${sheet.sheet_name}`}
          className="w-72 max-w-full"
          value={sheet.disposition && sheet.disposition !== 'skip' ? sheet.disposition : 'template'}
          options={DISPOSITION_OPTIONS(preview.assign_target_label)}
          onChange={(disposition) => onChange({ ...sheet, disposition: disposition as ImportDisposition })}
        />
      </div>
      {isForSomebody && !preview.assign_target_label && <Warnings texts={[NOBODY]} />}
      {exercises.length > 0 && (
        <div className="rounded-card border border-border p-3 text-sm">
          <p className="font-medium">{program!.sample!.name}</p>
          {exercises.map(({ name, sets, reps, rir }, at) => (
            <p key={at} className="text-muted-foreground">
              {name} · {pluralize(sets, 'set')} · {reps || 'reps not set'}
              {rir && ` · RIR ${rir}`}
            </p>
          ))}
        </div>
      )}
      {meals.length > 0 && (
        <div className="flex flex-col gap-2 rounded-card border border-border p-3 text-sm">
          <p className="font-medium">{plan!.sample!.day}</p>
          {meals.map(({ name, options, items }, at) => (
            <div key={at}>
              <p>
                {name}
                {options > 1 && <span className="text-muted-foreground"> · {options} options</span>}
              </p>
              {items.map((item, index) => (
                <p key={index} className="pl-4 text-muted-foreground">
                  {item}
                </p>
              ))}
            </div>
          ))}
        </div>
      )}
      {repaired.length > 0 && (
        <p className="text-muted-foreground text-sm">
          {pluralize(repaired.length, 'rep range')} Excel had turned into dates {repaired.length === 1 ? 'is' : 'are'}{' '}
          read back (
          {repaired
            .slice(0, 3)
            .map(({ cell, reads_as }) => `${cell} → ${reads_as}`)
            .join(', ')}
          ).
        </p>
      )}
      {isProgram && program && (
        <ExerciseMatchList exercises={program.exercises ?? []} answers={answers} onChange={onAnswers} />
      )}
      {!isProgram && plan && <FoodMatchList foods={plan.foods ?? []} />}
      <Warnings texts={sheet.warnings} />
    </>
  )
}

/**
 * Adds the number of skipped rows per reason, which the card takes from the stats it has already
 * looked up. It is undefined when there are no stats.
 */
type TableBlockProps = SheetReviewCardProps & { skipped: Record<string, number> | undefined }

/**
 * Handles the sheets that are neither structure nor plan: warnings, sample rows, skipped rows by
 * reason, and the column mapping folded away at the end. Editing the columns replaces the whole
 * array in a copy of the sheet, and the rest of the sheet is carried over.
 */
function TableBlock({ sheet, preview, catalog, onChange, skipped = {} }: TableBlockProps) {
  // The heading of the folded part counts the columns that have a target: with 8 columns, 5 of
  // them mapped, it reads "5 of 8 imported".
  const columns = sheet.columns ?? []
  // The sample table appears only if there is at least one row; a sample without rows is treated
  // like no sample.
  const sample = preview.sheet_samples?.find(({ sheet_index }) => sheet_index === sheet.sheet_index)
  // Largest count first, so { duplicate: 2, empty: 9 } is listed as "9 empty · 2 duplicate".
  // Sorting works on the fresh array from Object.entries and leaves the stats untouched.
  const reasons = Object.entries(skipped).sort(([, a], [, b]) => b - a)
  return (
    <>
      <Warnings texts={sheet.warnings} />
      {sample && (sample.rows?.length ?? 0) > 0 && (
        <>
          <p className="text-muted-foreground text-sm">The first rows as they will land:</p>
          <SheetSampleTable sample={sample} />
        </>
      )}
      {reasons.length > 0 && (
        <p className="text-muted-foreground text-sm">
          Not imported: {reasons.map(([reason, count]) => `${count} ${reason}`).join(' · ')}
        </p>
      )}
      <Collapsible>
        <CollapsibleTrigger className="group flex min-h-9 items-center gap-1.5 font-medium text-sm touch:min-h-11">
          <ChevronRight className="size-4 transition-transform group-data-[state=open]:rotate-90" aria-hidden />
          Column by column ({columns.filter(({ target }) => target).length} of {columns.length} imported)
        </CollapsibleTrigger>
        <CollapsibleContent className="pt-2">
          <ColumnTable sheet={sheet} catalog={catalog} onChange={(next) => onChange({ ...sheet, columns: next })} />
        </CollapsibleContent>
      </Collapsible>
    </>
  )
}
