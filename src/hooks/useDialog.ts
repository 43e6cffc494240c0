import { useCallback, useMemo, useState } from 'react'

export interface DialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

export interface DialogState<Subject> {
  /** Spread onto the dialog. */
  props: DialogProps
  /** What it was last opened for. It stays after closing, so that no text changes while the dialog fades out. */
  subject: Subject | undefined
  /** For a dialog whose code loads on first use: render it only once this is true. */
  wasOpened: boolean
  show: (subject: Subject) => void
  close: () => void
}

/** Whether a dialog or sheet is open, and for what. `show` and `close` stay the same between renders. */
export function useDialog<Subject = void>(): DialogState<Subject> {
  const [state, setState] = useState<{ open: boolean; subject: Subject }>()
  const show = useCallback((subject: Subject) => setState({ open: true, subject }), [])
  const onOpenChange = useCallback((open: boolean) => setState((last) => last && { ...last, open }), [])
  const close = useCallback(() => onOpenChange(false), [onOpenChange])
  return useMemo(
    () => ({
      props: { open: state?.open ?? false, onOpenChange },
      subject: state?.subject,
      wasOpened: state !== undefined,
      show,
      close,
    }),
    [state, onOpenChange, show, close],
  )
}
