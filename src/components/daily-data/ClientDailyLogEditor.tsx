/*
 * Shows a nearly full-screen dialog in which a coach edits the daily log questions of one client,
 * on top of the state held by useClientDailyLogEditor. Escape, Cancel and the link to the
 * templates all go through requestClose, which closes at once or puts the destination into leaving
 * and so opens the question about unsaved changes. From there the coach stays, discards or saves,
 * and both discarding and a successful save end in close. That function marks the editor as done
 * before anything else, so that the guard against leaving the page doesn't ask about the same
 * changes again.
 */
import { useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import {
  AlertDialog,
  AlertDialogCancel,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
} from '@/components/ui/AlertDialog'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS, PHONE_SCREEN_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { UndoNotice } from '@/components/ui/editing/UndoNotice'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Spinner } from '@/components/ui/Spinner'
import { useClientDailyLogEditor } from '@/hooks/daily-data/useClientDailyLogEditor'
import { hasPendingText } from '@/hooks/editing/pendingText'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { DailyLogQuestionList } from './editor/DailyLogQuestionList'
import { SaveAsTemplate } from './editor/SaveAsTemplate'
import { StartFromTemplate } from './editor/StartFromTemplate'

export interface ClientDailyLogEditorProps {
  open: boolean
  /**
   * Called here with false only. The dialog is controlled, so it stays on screen until the parent
   * answers by setting open to false.
   */
  onOpenChange: (open: boolean) => void
  clientId: string
  orgId: string
  /** Loads this template into the editor. Nothing changes for the client until the coach saves. */
  loadTemplateId?: string
  /** Starts from an empty list instead. */
  startBlank?: boolean
  /** A small line above the title. */
  breadcrumb?: string
  /** In place of "Save". */
  saveLabel?: string
}

/**
 * Handed through requestClose and leaving, so that unsaved changes are dealt with before the coach
 * is taken to this page.
 */
const TEMPLATES_PATH = '/forms?category=daily_log&tab=coaching_data'

/** The full-screen editor of what one client is asked every day. */
export const ClientDailyLogEditor = resetOnClose(OpenEditor)

/**
 * Nothing in here sets isDone back to false, so each opening needs a fresh instance of this
 * component. Render it through the wrapped export above, not directly.
 */
function OpenEditor(props: ClientDailyLogEditorProps) {
  const { open, onOpenChange, breadcrumb, saveLabel = 'Save' } = props
  const navigate = useNavigate()
  // The hook gets the whole props object: loadTemplateId and startBlank are read nowhere in this
  // component and can take effect only there.
  const editing = useClientDailyLogEditor(props)
  const { builder, ready, failed, isSaving, stateLabel } = editing
  const { isDirty, questionCount } = builder

  // A ref and not state, because close sets it and may navigate within the same call. The guard's
  // callback reads the ref at that moment, whereas a state update would show only after the next
  // render.
  const isDone = useRef(false)
  /** Where to go when the question about unsaved changes is answered; null while it isn't asked. */
  const [leaving, setLeaving] = useState<{ to?: string } | null>(null)

  // The order counts: first the flag that silences the guard, then the parent's state, then the
  // navigation. Without a destination, as after Cancel, the coach stays on the page underneath.
  function close(to?: string) {
    isDone.current = true
    onOpenChange(false)
    if (to) navigate(to)
  }

  // A request made during a save is dropped, since save closes the editor itself once it succeeds.
  // Click handlers call this and save through an arrow function; passed directly, they would take
  // the click event for the destination.
  function requestClose(to?: string) {
    if (isSaving) return
    // Pending text counts as a change even while the builder isn't dirty. The destination is
    // wrapped in an object so that leaving without one, { to: undefined }, still differs from null
    // and opens the question.
    if (isDirty || hasPendingText()) setLeaving({ to })
    else close(to)
  }

  // Puts the question away first, so that the coach sees the editor while the save runs. If
  // editing.save gives a falsy result the editor stays open and the destination is forgotten, so
  // the way out has to be chosen again.
  async function save(to?: string) {
    setLeaving(null)
    if (await editing.save()) close(to)
  }

  // The dialog's onOpenChange ignores the value it gets and merely asks to close, and a press
  // outside is prevented from dismissing it. The list shows as soon as ready is true, even if a
  // source has failed; the failure and the spinner appear only before that. In the question at the
  // end, closing it in any way other than Discard or Save just clears leaving, which means
  // staying.
  return (
    <Dialog open={open} onOpenChange={() => open && requestClose()}>
      <DialogContent
        hideClose
        data-fills-screen
        aria-describedby={undefined}
        onInteractOutside={(event) => event.preventDefault()}
        className={cn(
          BARRED_DIALOG_CLASS,
          'h-[94dvh] max-h-none w-[96vw] max-w-none',
          PHONE_SCREEN_DIALOG_CLASS,
          '[@media(max-height:499px)]:h-dvh [@media(max-height:499px)]:w-screen [@media(max-height:499px)]:rounded-none',
        )}
      >
        {/* Closing asks with words of its own, below. */}
        <UnsavedChangesGuard
          survivesClosing
          when={() => open && !isDone.current && (isDirty || hasPendingText())}
          onSave={editing.save}
          isSaving={isSaving}
        />
        {breadcrumb && (
          <p
            data-testid="editor-breadcrumb"
            className="-mb-1 shrink-0 px-5 pt-2 text-caption text-muted-foreground [@media(max-height:499px)]:hidden"
          >
            {breadcrumb}
          </p>
        )}
        <DialogBar title="Daily Log" description={`${editing.clientName} · what this client fills in every day`} />

        <div
          inert={isSaving}
          className="flex min-h-0 flex-1 flex-col gap-3 px-5 pt-3 pb-4 max-lg:overflow-y-auto phone:px-4"
        >
          <div className="flex shrink-0 flex-wrap items-end gap-x-4 gap-y-2">
            <StartFromTemplate editing={editing} />
            <div className="grow basis-72">
              <Badge className="h-auto min-h-5.5 whitespace-normal">
                {stateLabel} · {pluralize(questionCount, 'question')}
              </Badge>
              <p className="mt-1 text-caption text-muted-foreground leading-4 [@media(max-height:499px)]:hidden">
                Loading a template replaces the list. Nothing changes for the client until you press Save.
              </p>
            </div>
          </div>
          {editing.notice && (
            <UndoNotice text={editing.notice} onUndo={editing.undoLoad} onDismiss={editing.dismissNotice} />
          )}
          {ready && (
            <DailyLogQuestionList builder={builder} mode="client" fill library={editing.library} orgId={props.orgId} />
          )}
          {!ready && failed.length > 0 && (
            <LoadFailed
              what="The daily log"
              error={failed[0]?.error}
              busy={failed.some((source) => source.isFetching)}
              onRetry={() => failed.forEach((source) => void source.refetch())}
            />
          )}
          {!ready && failed.length === 0 && (
            <div className="grid flex-1 place-items-center">
              <Spinner label="Loading" className="size-6" />
            </div>
          )}
        </div>

        <div
          data-pinned
          className="flex shrink-0 flex-wrap items-center gap-2 border-border border-t px-5 py-3 phone:px-4 phone:py-2 phone:pb-[calc(0.75rem+var(--safe-bottom))]"
        >
          <SaveAsTemplate editing={editing} />
          <Button
            variant="link"
            className="px-1! phone:text-dense"
            disabled={isSaving}
            onClick={() => requestClose(TEMPLATES_PATH)}
          >
            Manage templates →
          </Button>
          <span className="grow text-right text-dense phone:basis-18 phone:text-left phone:leading-4">
            {ready && questionCount === 0 ? (
              <span data-testid="daily-log-empty" className="text-muted-foreground">
                Add at least one question to save
              </span>
            ) : (
              isDirty && <span className="text-warning">Unsaved changes</span>
            )}
          </span>
          <span className="flex gap-2">
            <Button variant="outline" disabled={isSaving} onClick={() => requestClose()}>
              Cancel
            </Button>
            <Button disabled={!ready || !isDirty || questionCount === 0} busy={isSaving} onClick={() => save()}>
              {isSaving ? 'Saving…' : saveLabel}
            </Button>
          </span>
        </div>

        <AlertDialog open={leaving !== null} onOpenChange={() => setLeaving(null)}>
          <AlertDialogContent>
            <AlertDialogHeader>
              <AlertDialogTitle>Leave without saving?</AlertDialogTitle>
              <AlertDialogDescription>The changes to this client's daily log are not saved.</AlertDialogDescription>
            </AlertDialogHeader>
            <AlertDialogFooter>
              <AlertDialogCancel>Stay</AlertDialogCancel>
              <Button variant="destructive" onClick={() => close(leaving?.to)}>
                Discard
              </Button>
              <Button onClick={() => save(leaving?.to)}>Save</Button>
            </AlertDialogFooter>
          </AlertDialogContent>
        </AlertDialog>
      </DialogContent>
    </Dialog>
  )
}
