import { type KeyboardEvent, type SyntheticEvent, useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { hasPendingText, takePendingText } from '@/hooks/editing/pendingText'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import { type ApiError, isUnanswered } from '@/lib/core/apiError'
import { queryClient } from '@/lib/core/cache'
import { isChangedElsewhere, replaceTheirs } from '@/lib/core/changedElsewhere'
import { type FailureMessage, takeFailure } from '@/lib/core/failures'
import { beginSubmission } from '@/lib/core/idempotency'

interface SubmitOptions {
  onSubmit: () => unknown
  canSubmit: boolean
  onSaved: () => void
  /** The words for an error that brings none. */
  failed: string
  keepsInput?: boolean
}

/** Enter in a search field belongs to the search: it must not send the form around it. */
function keepEnterInSearch(event: KeyboardEvent) {
  const isSearch = event.target instanceof Element && event.target.matches('input:is([type=search], [role=combobox])')
  if (event.key === 'Enter' && isSearch) event.preventDefault()
}

/** How a `FormDialog` submits: once at a time, with pending text taken first, and with its failure kept to be shown. */
export function useSubmit(options: SubmitOptions) {
  const latest = useLatest(options)
  const [isBusy, setIsBusy] = useState(false)
  const [failure, setFailure] = useState<FailureMessage | null>(null)
  const [conflict, setConflict] = useState<{ error: ApiError; form: HTMLFormElement } | null>(null)
  const isRunning = useRef(false)
  const mayBeStored = useRef(false)
  // Whoever gives up a form whose answer was lost sees whether it was stored, before they begin anew.
  useEffect(() => () => void (mayBeStored.current && queryClient.invalidateQueries()), [])

  async function handleSubmit(event: SyntheticEvent<HTMLFormElement>) {
    // React bubbles through portals: there may be a form around the dialog, and another in a popover inside it.
    event.stopPropagation()
    if (event.target !== event.currentTarget) return
    event.preventDefault()
    if (isRunning.current || !options.canSubmit) return
    const form = event.currentTarget
    const focused = document.activeElement
    isRunning.current = true
    flushSync(() => {
      setIsBusy(true)
      setFailure(null)
    })
    let isSaved = false
    const endSubmission = beginSubmission(form, { keepsInput: options.keepsInput })
    let hasFailed = false
    try {
      if (hasPendingText()) await takePendingText()
      isSaved = (await latest.current.onSubmit()) !== false
    } catch (error) {
      hasFailed = true
      mayBeStored.current ||= isUnanswered(error)
      const message = takeFailure(error, { failed: options.failed })
      if (form.isConnected && isChangedElsewhere(error)) setConflict({ error, form })
      else if (form.isConnected) setFailure(message)
      else toast.error(message.title, { description: message.description })
    }
    endSubmission(hasFailed)
    if (isSaved) mayBeStored.current = false
    isRunning.current = false
    // A form that was left meanwhile must not close the one that is open by now. What came in its place, such as a link to
    // pass on, may lead back to it.
    const isThere = form.isConnected
    flushSync(() => {
      setIsBusy(false)
      if (isSaved && isThere) latest.current.onSaved()
    })
    if (isSaved || !isThere) return
    // Locking the form has taken the focus away.
    const invalid = form.querySelector<HTMLElement>('[aria-invalid="true"]')
    if (invalid) invalid.focus()
    else if (focused instanceof HTMLElement) focused.focus({ preventScroll: true })
  }

  return {
    isBusy,
    failure,
    forgetFailure: () => setFailure(null),
    /** Set while the person has to decide about what somebody else has saved: see `ChangedElsewhereDialog`. */
    conflict: conflict && {
      onClose: () => setConflict(null),
      onReplace: () => {
        replaceTheirs(conflict.error)
        setConflict(null)
        conflict.form.requestSubmit()
      },
    },
    formProps: { noValidate: true, onSubmit: handleSubmit, onKeyDown: keepEnterInSearch },
  }
}
