import { type ReactNode, use, useLayoutEffect, useRef, useState } from 'react'
import { type EditingRight, useViewOnly } from '@/hooks/core/useViewOnly'
import { type KeptForm, OpenFormContext } from '@/hooks/editing/keptForm'
import { hasPendingText } from '@/hooks/editing/pendingText'
import { isPhoneLayout, useHeldLayout } from '@/hooks/layout'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { AlertBox } from './AlertBox'
import { Button } from './Button'
import { Dialog, DialogBar, DialogClose, DialogContent } from './Dialog'
import { BARRED_DIALOG_CLASS } from './dialogStyle'
import { ChangedElsewhereDialog } from './editing/ChangedElsewhereDialog'
import type { DiscardWords } from './editing/DiscardDialog'
import { EditorFields } from './editing/EditorFields'
import { UnfinishedForm } from './editing/UnfinishedForm'
import { UnsavedChangesGuard } from './editing/UnsavedChangesGuard'
import { keepInSheet } from './phone/phoneKeyboard'
import { useSubmit } from './useSubmit'

/** On a phone the form is a sheet that sits on the on-screen keyboard, so that its buttons stay in reach. */
const PHONE_SHEET_CLASS =
  'phone:top-auto phone:bottom-[calc(100dvh-var(--vvt,0px)-var(--vvh,100dvh))] phone:max-h-[calc(var(--vvh,100dvh)-var(--safe-top)-0.75rem)] phone:w-screen phone:max-w-none phone:translate-y-0 phone:origin-bottom phone:rounded-b-none phone:border-x-0 phone:border-b-0 low:overflow-y-auto'

const SIZES = {
  sm: 'max-w-md',
  md: 'max-w-lg',
  wide: 'max-w-3xl',
  lg: 'h-[90dvh] max-w-4xl phone:h-dvh',
  full: 'w-[95vw] max-w-none',
}

export interface FormDialogProps extends DialogProps {
  title: string
  icon?: ReactNode
  description?: ReactNode
  /** Whether closing would lose input. Then every way out asks first. */
  isDirty: boolean
  /**
   * Saves: `await mutateAsync(…)` and catch nothing. The dialog closes when it resolves and shows the failure when it
   * rejects. Return false to stay open: for invalid input, or for a next step.
   */
  onSubmit: () => unknown
  submitLabel: ReactNode
  /** In its place while saving: "Creating...". */
  busyLabel?: ReactNode
  canSubmit?: boolean
  /**
   * What a member must have the right to do to save it. Whoever lacks it is told so first, and changes nothing. Null where
   * everybody may who sees it.
   */
  right: EditingRight | null
  /** It takes something away. */
  destructive?: boolean
  /** The words for a failure that doesn't come from a mutation. */
  failed?: string
  /**
   * What `useKeptInput` returns. Its values stay for the next opening: closing doesn't ask. Leaving the page while the
   * dialog is open does, and empties them when the answer is to discard.
   */
  keepsInput?: { form: KeptForm; reset: () => void }
  /** With `keepsInput`: "Cancel" empties them too. */
  cancelDiscards?: boolean
  /** With `keepsInput`: only "Cancel" keeps them, and every other way out asks. */
  onlyCancelKeeps?: boolean
  /** A step of the save that can take minutes is running: meanwhile the form can be edited and discarded. */
  isUploading?: boolean
  discardWords?: DiscardWords
  size?: keyof typeof SIZES
  /**
   * False leaves the cursor out of the first field. One with `data-autofocus` gets it in place of the first. Phones focus
   * only a field with `data-phone-autofocus`, which comes before the first on the desk too.
   */
  autoFocus?: boolean
  headerAction?: ReactNode
  /** Above the buttons, to be read before saving however far the form is scrolled. */
  footerNote?: ReactNode
  /** At the other end of the buttons: "Delete". */
  footerAction?: ReactNode
  /** In the place of "Cancel"; null for none. */
  cancelButton?: ReactNode
  /** Replaces the whole form after saving, such as a link to pass on. It brings its own `DialogTitle`. */
  result?: ReactNode
  children: ReactNode
}

/**
 * The dialog for every form. Wrap the component that holds its values in `resetOnClose`, unless it `keepsInput`. What is
 * typed comes back when the page was lost before it was saved.
 */
export function FormDialog(props: FormDialogProps) {
  const { open, onOpenChange, title, icon, description, isDirty, onSubmit, submitLabel, busyLabel, result } = props
  const isAllowed = useViewOnly(props.right) === null
  const canSubmit = isAllowed && props.canSubmit !== false
  const { destructive = false, failed = 'Failed to save', size = 'md', autoFocus = true } = props
  const { keepsInput, isUploading, discardWords, headerAction, footerNote, footerAction, cancelButton, children } =
    props

  const { isBusy, failure, forgetFailure, conflict, formProps } = useSubmit({
    onSubmit: submit,
    canSubmit,
    failed,
    keepsInput: Boolean(keepsInput),
    onSaved: close,
  })
  const isLocked = isBusy && !isUploading && !result
  useHeldLayout(open)
  const ownForm = use(OpenFormContext)
  const form = keepsInput?.form ?? ownForm
  const forgetInput = useRef(() => {})

  // Another title is another step, which has not failed.
  const [step, setStep] = useState(title)
  if (step !== title) {
    setStep(title)
    forgetFailure()
  }
  const body = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the next step is read from its top
  useLayoutEffect(() => {
    if (body.current) body.current.scrollTop = 0
  }, [title])

  async function submit() {
    const outcome = await onSubmit()
    if (outcome !== false) forgetInput.current()
    return outcome
  }

  function close() {
    forgetFailure()
    if (!keepsInput) forgetInput.current()
    onOpenChange(false)
  }

  function giveUpInput() {
    keepsInput?.reset()
    forgetInput.current()
  }

  function handleOpenFocus(event: Event) {
    event.preventDefault()
    const dialog = event.currentTarget as HTMLElement
    const find = (selector: string) => dialog.querySelector<HTMLElement>(selector)
    const field = isPhoneLayout()
      ? find('[data-phone-autofocus]')
      : (find('[data-autofocus]') ?? find('[data-phone-autofocus]') ?? find('input:not([aria-hidden]), textarea'))
    ;((autoFocus && field) || dialog).focus({ preventScroll: true })
  }

  return (
    <Dialog open={open} onOpenChange={() => open && !isLocked && close()}>
      {open && (
        <UnsavedChangesGuard
          when={() => !result && (isDirty || hasPendingText())}
          survivesClosing={(keepsInput && !props.onlyCancelKeeps) || isLocked}
          isSaving={isLocked}
          discardWords={discardWords}
          onDiscard={() => {
            giveUpInput()
            close()
          }}
        />
      )}
      {open && form && <UnfinishedForm form={form} title={title} isDirty={isDirty && !result} forget={forgetInput} />}
      {conflict && <ChangedElsewhereDialog {...conflict} />}
      <DialogContent
        hideClose={!result}
        onOpenAutoFocus={handleOpenFocus}
        {...(!description && { 'aria-describedby': undefined })}
        className={result ? SIZES.sm : cn(BARRED_DIALOG_CLASS, SIZES[size], PHONE_SHEET_CLASS)}
      >
        {result || (
          <>
            <DialogBar
              icon={icon}
              title={title}
              description={description}
              action={headerAction && <div inert={isLocked}>{headerAction}</div>}
            />
            <form
              {...formProps}
              aria-busy={isBusy}
              onFocus={(event) => keepInSheet(event.target)}
              className="flex min-h-0 flex-1 flex-col low:flex-none"
            >
              <div
                ref={body}
                className="relative flex min-h-0 flex-1 flex-col overflow-y-auto overscroll-contain low:flex-none low:overflow-visible"
              >
                {/* What was typed while saving would be lost when the dialog closes. */}
                <EditorFields right={props.right} inert={isLocked} className="flex flex-col gap-4 p-5 phone:py-4">
                  {children}
                </EditorFields>
              </div>
              <div
                data-pinned
                className="flex shrink-0 flex-wrap items-center justify-end gap-2 border-border border-t px-5 py-3 phone:pb-[calc(0.75rem+var(--safe-bottom))]"
              >
                {failure && (
                  <AlertBox tone="destructive" title={failure.title} className="mb-1 basis-full">
                    {failure.description && <p>{failure.description}</p>}
                  </AlertBox>
                )}
                {footerNote && <div className="mb-1 basis-full empty:hidden">{footerNote}</div>}
                {footerAction && (
                  <div inert={isLocked} className="mr-auto empty:hidden">
                    {footerAction}
                  </div>
                )}
                <div className={cn('flex gap-2 phone:grow phone:*:grow', cancelButton === null && 'grow *:grow')}>
                  {cancelButton && (
                    <div inert={isLocked} className="grid">
                      {cancelButton}
                    </div>
                  )}
                  {cancelButton === undefined && (
                    <DialogClose asChild>
                      <Button
                        variant="outline"
                        disabled={isLocked}
                        onClick={(event) => {
                          if (props.cancelDiscards) giveUpInput()
                          if (!props.onlyCancelKeeps) return
                          event.preventDefault()
                          close()
                        }}
                      >
                        Cancel
                      </Button>
                    </DialogClose>
                  )}
                  <Button
                    // A second Enter must not send the step that has just appeared.
                    key={title}
                    type="submit"
                    variant={destructive ? 'destructive' : 'default'}
                    disabled={!canSubmit}
                    busy={isBusy}
                  >
                    {(isBusy && busyLabel) || submitLabel}
                  </Button>
                </div>
              </div>
            </form>
          </>
        )}
      </DialogContent>
    </Dialog>
  )
}
