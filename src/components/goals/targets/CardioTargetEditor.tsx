/*
 * Shows a client's cardio target as a row and lets it be edited, within the row on a desk and in a
 * bottom sheet on a phone. CardioTargetEditor gets the target once and hands it to whichever row
 * fits the layout. InlineEditor and CardioSheet both put it through useCardioForm, which gives
 * them values, validity and submit, so both save the same way. The history dialog belongs to the
 * outer component, so it stays mounted while a row switches between reading and editing.
 */
import { HeartPulse, History, Pencil, Plus } from 'lucide-react'
import { useId, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { MobileListRow } from '@/components/ui/phone/MobileList'
import { keepKeyboardOpen } from '@/components/ui/phone/phoneKeyboard'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ToneIcon } from '@/components/ui/ToneIcon'
import { useCardioTarget } from '@/hooks/goals/useCardioTarget'
import { usePhoneLayout } from '@/hooks/layout'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { cardioTargetSummary } from '@/lib/goals/targetTexts'
import type { CardioTarget } from '@/lib/training-log/statistics'
import { CardioFields } from './CardioFields'
import { TargetHistoryDialog } from './TargetHistoryDialog'
import { type Cardio, useCardioForm } from './useCardioForm'

interface CardioTargetEditorProps {
  clientId: string
  orgId: string
}

/** The cardio row of the daily targets: minutes and sessions a week, and a note. */
export function CardioTargetEditor({ clientId, orgId }: CardioTargetEditorProps) {
  const cardio = useCardioTarget(clientId, orgId)
  // The history dialog is mounted only once wasOpened is true, so until then it costs no render
  // and no request.
  const history = useDialog()
  // Both rows take the same props. When the layout changes, React unmounts one and mounts the
  // other, so an open editor closes, while the target and the history dialog live on out here.
  const Row = usePhoneLayout() ? PhoneCardio : DeskCardio
  return (
    <>
      <Row cardio={cardio} onHistory={history.show} />
      {history.wasOpened && (
        <TargetHistoryDialog
          {...history.props}
          clientId={clientId}
          kind="cardio"
          title="Cardio target"
          formatValue={(values) => cardioTargetSummary(values as CardioTarget) ?? 'No target'}
        />
      )}
    </>
  )
}

interface CardioRowProps {
  cardio: Cardio
  onHistory: () => void
}

function DeskCardio({ cardio, onHistory }: CardioRowProps) {
  // Unknown until it was opened once: the button that then comes back gets the focus back.
  const [isEditing, setIsEditing] = useState<boolean>()
  // The editor is mounted anew at each opening, so its form starts from the target as it is then.
  // Closing unmounts it along with its state.
  if (isEditing) return <InlineEditor cardio={cardio} onClose={() => setIsEditing(false)} />
  const { summary, note, isLoaded } = cardio
  // A note alone counts as a target. With the note "incline walk" and no summary, the row reads
  // "No cardio target", yet the button says Edit, since there is something to change.
  const hasTarget = Boolean(summary || note)
  return (
    <div className="@container">
      <div className="flex flex-wrap items-center justify-end gap-x-2 text-dense">
        <span className="flex min-h-9 flex-auto items-center gap-2">
          <ToneIcon tone="cardio" size="xs">
            <HeartPulse />
          </ToneIcon>
          <span className="flex-1">Cardio</span>
          <span className={summary ? 'font-medium' : 'text-muted-foreground'}>{summary ?? 'No cardio target'}</span>
        </span>
        <span className="-mr-2.5 flex items-center">
          <Button
            variant={hasTarget ? 'ghost' : 'outline'}
            size="sm"
            disabled={!isLoaded}
            autoFocus={isEditing === false}
            onClick={() => setIsEditing(true)}
          >
            {hasTarget ? 'Edit' : 'Set target'}
          </Button>
          <Button variant="ghost" size="sm" aria-label="History" title="Cardio history" onClick={onHistory}>
            <History />
            <span className="@max-md:hidden">History</span>
          </Button>
        </span>
      </div>
      {note && <p className="wrap-anywhere whitespace-pre-line pl-8 text-muted-foreground text-xs">{note}</p>}
    </div>
  )
}

/**
 * onClose goes to the form as well as to Cancel, so the form can close the editor itself. Both
 * buttons are blocked while a save runs. The browser's own checks are off through noValidate,
 * which leaves form.isValid to decide whether Save can be pressed.
 */
function InlineEditor({ cardio, onClose }: { cardio: Cardio; onClose: () => void }) {
  const form = useCardioForm(cardio, onClose)
  return (
    <form
      noValidate
      aria-label="Cardio target"
      onSubmit={form.submit}
      className="my-1 flex flex-col gap-3 rounded-card border border-border p-3"
    >
      <UnsavedChangesGuard when={form.isDirty} isSaving={form.isSaving} />
      <CardioFields form={form} autoFocus />
      <div className="flex justify-end gap-2">
        <Button variant="outline" size="sm" disabled={form.isSaving} onClick={onClose}>
          Cancel
        </Button>
        <Button type="submit" size="sm" disabled={!form.isValid} busy={form.isSaving}>
          Save
        </Button>
      </div>
    </form>
  )
}

/**
 * Two sheets take turns here: a tap on the row opens the actions, and one of those opens the
 * editor. They are siblings with a dialog state each, so closing the first doesn't take the second
 * with it.
 */
function PhoneCardio({ cardio, onHistory }: CardioRowProps) {
  const actions = useDialog()
  const editor = useDialog()
  const { summary, note, isLoaded } = cardio
  const hasTarget = Boolean(summary || note)

  return (
    <>
      <MobileListRow
        icon={
          <ToneIcon tone="cardio" shape="circle">
            <HeartPulse />
          </ToneIcon>
        }
        label="Cardio"
        sublabel={note || undefined}
        value={summary ?? 'No target'}
        onClick={() => actions.show()}
      />
      <BottomSheet {...actions.props} title="Cardio target" subtitle={summary ?? 'No cardio target'}>
        <SheetRow
          icon={hasTarget ? <Pencil /> : <Plus />}
          tone={hasTarget ? 'default' : 'primary'}
          label={hasTarget ? 'Edit target' : 'Set target'}
          sublabel="Minutes per week, sessions, a note"
          disabled={!isLoaded}
          onClick={() => {
            // Has to run within the tap itself. Phone browsers such as Safari on iOS bring up the
            // keyboard only for a focus made during a tap, and the editor sheet opens after this
            // handler has returned.
            keepKeyboardOpen()
            actions.close()
            editor.show()
          }}
        />
        <SheetRow
          icon={<History />}
          label="History"
          sublabel="Every change of the cardio target"
          onClick={() => {
            // The actions close first, so that they don't lie under the history. That dialog is
            // mounted by CardioTargetEditor, beside this row, and doesn't depend on the sheet.
            actions.close()
            onHistory()
          }}
        />
      </BottomSheet>
      <CardioSheet {...editor.props} cardio={cardio} />
    </>
  )
}

/**
 * PhoneCardio keeps this sheet in its tree even while it is closed, unlike InlineEditor, which is
 * unmounted. The form's state therefore needs resetOnClose to start afresh at the next opening.
 */
const CardioSheet = resetOnClose(function EditorSheet({ cardio, ...sheet }: DialogProps & { cardio: Cardio }) {
  // The Save button sits in the footer, outside the form element. It submits through its form
  // attribute, which needs an id that is unique on the page.
  const formId = useId()
  // Cancel and the form both close through onOpenChange, so the owner's dialog state stays the
  // only record of whether the sheet is open.
  const close = () => sheet.onOpenChange(false)
  const form = useCardioForm(cardio, close)
  return (
    <BottomSheet
      {...sheet}
      autoFocusSearch
      title="Cardio target"
      subtitle="Minutes per week: one number or a range"
      footer={
        <div className="grid grid-cols-2 gap-2">
          <Button variant="outline" disabled={form.isSaving} onClick={close}>
            Cancel
          </Button>
          <Button type="submit" form={formId} disabled={!form.isValid} busy={form.isSaving}>
            Save
          </Button>
        </div>
      }
    >
      <UnsavedChangesGuard when={form.isDirty} isSaving={form.isSaving} />
      <form id={formId} noValidate onSubmit={form.submit} className="px-2 py-1">
        <CardioFields form={form} />
      </form>
    </BottomSheet>
  )
})
