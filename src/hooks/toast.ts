import { type ExternalToast, toast as show } from 'sonner'

interface ToastAction {
  label: string
  onClick: () => void
}

interface ToastOptions {
  description?: string
  /** Milliseconds; a few seconds when left out. */
  duration?: number
  action?: ToastAction
  /** Showing a toast with the id of one on screen replaces it. */
  id?: string | number
}

interface TitledToast extends ToastOptions {
  title: string
  variant?: 'default' | 'destructive'
}

/** A short message at the edge of the screen. Answers an id for `toast.dismiss`. */
export function toast({ title, variant, ...options }: TitledToast) {
  return variant === 'destructive' ? show.error(title, given(options)) : show(title, given(options))
}

toast.success = (text: string, options?: ToastOptions) => show.success(text, given(options))
toast.error = (text: string, options?: ToastOptions) => show.error(text, given(options))
toast.info = (text: string, options?: ToastOptions) => show.info(text, given(options))
toast.warning = (text: string, options?: ToastOptions) => show.warning(text, given(options))
toast.dismiss = (id?: string | number) => show.dismiss(id)

/** An option that is present but undefined would replace the toaster's own default. */
const given = (options: ToastOptions = {}): ExternalToast =>
  Object.fromEntries(Object.entries(options).filter(([, value]) => value !== undefined))
