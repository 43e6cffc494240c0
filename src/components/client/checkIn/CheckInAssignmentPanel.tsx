/*
 * Shows and changes whether a client has a check-in, with which form, on what day and how often.
 * One panel object from useCheckInPanel holds the loaded state and the functions that change it,
 * and FormPart and RhythmPart both get it whole. Editing the form happens in a separate dialog,
 * opened with the choice it should start from. The wizard and the drawer lay out the same parts in
 * two ways.
 */
import { type ReactElement, Suspense, startTransition, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { UndoNotice } from '@/components/ui/editing/UndoNotice'
import { Field } from '@/components/ui/Field'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { preloadable } from '@/components/ui/preloadable'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { ChoiceSelect } from '@/components/ui/Select'
import { Skeleton } from '@/components/ui/Skeleton'
import { StepSection } from '@/components/ui/StepSection'
import { useCheckInPanel } from '@/hooks/client/checkIn/useCheckInPanel'
import { useDialog } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import { WEEKDAY_NAMES, type WeekdayName } from '@/lib/base/weekdays'
import { CHECK_IN_FREQUENCY_LABELS } from '@/lib/client/checkIn/frequencies'
import { BLANK_FORM, type LoadedChoice } from '@/lib/client/clientForms'
import type { Client } from '@/lib/client/records'
import type { CheckInFrequency } from '@/lib/forms/records'
import { AssignTemplateMenu } from './AssignTemplateMenu'

/**
 * The editor's code is imported dynamically, so the panel can show before it has loaded. The
 * Suspense around it has no fallback: nothing appears in its place meanwhile.
 */
const ClientFormEditor = preloadable(async () => (await import('./ClientFormEditor')).ClientFormEditor)

const TITLE = 'Check-in for this client'
/**
 * The values are passed on as check_in_mode, so they have to be modes that the panel knows. `as
 * const` keeps them as literal types.
 */
const MODES = [
  { value: 'on', label: 'Check-in' },
  { value: 'none', label: 'No check-in for this client' },
] as const
const DAYS = WEEKDAY_NAMES.map((day) => ({ value: day, label: day }))
/**
 * Object.entries turns the keys into plain strings, hence the cast back. The options follow the
 * order of the labels.
 */
const FREQUENCIES = Object.entries(CHECK_IN_FREQUENCY_LABELS).map(([value, label]) => ({
  value: value as CheckInFrequency,
  label,
}))

interface CheckInAssignmentPanelProps {
  client: Pick<Client, 'id' | 'full_name'>
  orgId: string
  /**
   * The wizard numbers the parts as steps and gives the editor its own breadcrumb and save label.
   * The drawer stacks them under one title.
   */
  ctx?: 'drawer' | 'wizard'
}

/** Sets one client's check-in: whether there is one, its form, its day and how often. */
export function CheckInAssignmentPanel({ client, orgId, ctx = 'drawer' }: CheckInAssignmentPanelProps) {
  const panel = useCheckInPanel(client, orgId)
  // Its subject is the choice the editor starts from: null by way of Edit, BLANK_FORM for a new
  // form.
  const editor = useDialog<LoadedChoice>()

  // Loading and failure are dealt with before anything below reads the mode or the assignment.
  if (panel.isLoading) return <Skeleton className="h-24" />
  if (panel.isFailed) return <LoadFailed inline what="The check-in" onRetry={panel.reload} />

  const isOff = panel.mode === 'none'
  // As a transition, opening may wait for the editor's code while React keeps the current screen
  // usable.
  const openEditor = (choice: LoadedChoice) => startTransition(() => editor.show(choice))
  // The disabled fieldset blocks the controls inside it while a change is being sent, so a second
  // one can't overtake it.
  const modeChoice = (
    <fieldset disabled={panel.isChangingMode} className="min-w-0 disabled:opacity-60">
      <SegmentedChoice
        aria-label={TITLE}
        options={MODES}
        value={panel.mode}
        onChange={(check_in_mode) => panel.changeMode({ check_in_mode })}
      />
    </fieldset>
  )
  // False while there is a check-in. The drawer relies on that: `offText ||` falls through to the
  // form and the rhythm.
  const offText = isOff && (
    <p className="text-muted-foreground text-sm">
      None is scheduled, no reminders go out, and the client never shows as overdue. Single forms that you gave stay
      due. Switch back any time.
    </p>
  )
  // Just elements at this point: FormPart and RhythmPart mount where a layout places them, and
  // while the check-in is off neither does. Switching it off therefore also drops FormPart's menu
  // state.
  const form = <FormPart panel={panel} openEditor={openEditor} />
  const rhythm = <RhythmPart panel={panel} />
  const isInWizard = ctx === 'wizard'

  return (
    <>
      {isInWizard ? (
        <div className="flex flex-col gap-5">
          <StepSection n={1} title={TITLE}>
            {modeChoice}
            {offText && <div className="mt-3">{offText}</div>}
          </StepSection>
          {!isOff && (
            <>
              <StepSection n={2} title="Form">
                {form}
              </StepSection>
              <StepSection n={3} title="Day and frequency" sub={panel.assignment ? undefined : 'after the form'}>
                {rhythm}
              </StepSection>
            </>
          )}
        </div>
      ) : (
        <div className="flex flex-col gap-3">
          <p className="font-medium text-dense">{TITLE}</p>
          {modeChoice}
          {offText || (
            <>
              {form}
              {rhythm}
            </>
          )}
        </div>
      )}
      <Suspense>
        {editor.wasOpened && (
          <ClientFormEditor
            {...editor.props}
            client={client}
            orgId={orgId}
            category="check_in"
            formId={panel.assignment?.form_id}
            initialChoice={editor.subject}
            checkInDay={panel.assignment?.check_in_day}
            {...(isInWizard && { breadcrumb: 'Initial Client Setup › Check-in', saveLabel: 'Save & back to setup' })}
          />
        )}
      </Suspense>
    </>
  )
}

/**
 * Taken from the hook's return type, so a change there shows up as a type error in the parts
 * below.
 */
type Panel = ReturnType<typeof useCheckInPanel>

/**
 * With an assignment it shows the form with Edit and Change, without one a single button to
 * assign. canAssign disables Change and the assign button; Edit doesn't depend on it.
 */
function FormPart({ panel, openEditor }: { panel: Panel; openEditor: (choice: LoadedChoice) => void }) {
  const { assignment, formLine, checkInCount, canAssign, banner } = panel
  const [isMenuOpen, setIsMenuOpen] = useState(false)
  // Called as a function and not used as a component. A component defined in here would be a new
  // type on each render, and React would mount the popover and its trigger afresh each time. The
  // spread brings in the templates with their loading and failure state.
  const menu = (trigger: ReactElement) => (
    <AssignTemplateMenu
      open={isMenuOpen}
      onOpenChange={setIsMenuOpen}
      trigger={trigger}
      {...panel.templates}
      onCreateNew={() => openEditor(BLANK_FORM)}
      onPick={panel.assign}
    />
  )
  // The last sentence speaks of check-ins already answered. A count of 1 gives "keeps the
  // questions it was answered with", 3 gives "keep the questions they were answered with", and 0
  // leaves the sentence out.
  return (
    <div className="flex flex-col gap-2">
      {assignment ? (
        <div className="flex flex-wrap items-center gap-2 rounded-control border border-border px-3 py-2">
          <div className="min-w-0 flex-1 basis-40">
            <p className="wrap-anywhere font-medium text-sm">{formLine.name}</p>
            <p className="text-muted-foreground text-xs">{formLine.details}</p>
          </div>
          <span className="flex gap-2">
            <Button variant="outline" size="sm" onClick={() => openEditor(null)}>
              Edit
            </Button>
            {menu(
              <Button variant="outline" size="sm" disabled={!canAssign}>
                Change
              </Button>,
            )}
          </span>
        </div>
      ) : (
        menu(
          <Button className="w-full" disabled={!canAssign}>
            Assign check-in
          </Button>,
        )
      )}
      {panel.onRetryForm && <LoadFailed inline what="The form" onRetry={panel.onRetryForm} />}
      {banner && <UndoNotice {...banner} />}
      <p className="text-muted-foreground text-xs">
        Only this client. Templates and other clients don't change.
        {checkInCount > 0 &&
          ` ${pluralize(checkInCount, 'check-in')} ${checkInCount === 1 ? 'keeps' : 'keep'} the questions ${checkInCount === 1 ? 'it was' : 'they were'} answered with.`}
      </p>
    </div>
  )
}

function RhythmPart({ panel }: { panel: Panel }) {
  // Day and frequency belong to an assignment, so without one there is nothing to change.
  const isWaiting = !panel.assignment
  // While waiting, the block is dimmed and inert, which takes it out of reach of pointer and
  // keyboard, and the selects are disabled too. The day's placeholder tells two cases apart:
  // "After the form" without an assignment, "Select day" when there is one but no day yet.
  return (
    <div className="grid grid-cols-2 gap-3 data-[waiting=true]:opacity-50" data-waiting={isWaiting} inert={isWaiting}>
      <Field label="Frequency">
        {(field) => (
          <ChoiceSelect
            {...field}
            value={isWaiting ? ('' as CheckInFrequency) : panel.frequency}
            placeholder="—"
            options={FREQUENCIES}
            disabled={isWaiting}
            onChange={panel.changeFrequency}
          />
        )}
      </Field>
      <Field label="Check-in Day">
        {(field) => (
          <ChoiceSelect
            {...field}
            value={panel.day ?? ('' as WeekdayName)}
            placeholder={isWaiting ? 'After the form' : 'Select day'}
            options={DAYS}
            disabled={isWaiting}
            onChange={panel.changeDay}
          />
        )}
      </Field>
    </div>
  )
}
