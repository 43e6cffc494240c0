import { type ExternalToast, toast as show } from 'sonner'

interface ToastAction {
  label: string
  onClick: () => void
}

export interface ToastOptions {
  description?: string
  /** Milliseconds; a few seconds when left out. */
  duration?: number
  action?: ToastAction
  /** Showing a toast with the id of one on screen replaces it. */
  id?: string | number
}

/**
 * Short messages at the edge of the screen; each returns an id for `dismiss`. A request that failed is not told from
 * here: see `lib/core/failures.ts`.
 */
export const toast = {
  success: (title: string, options?: ToastOptions) => show.success(title, given(options)),
  /** The same words a second time replace the first. */
  error: (title: string, options?: ToastOptions) =>
    show.error(title, { id: `${title}:${options?.description}`, ...given(options) }),
  info: (title: string, options?: ToastOptions) => show.info(title, given(options)),
  warning: (title: string, options?: ToastOptions) => show.warning(title, given(options)),
  dismiss: (id?: string | number) => show.dismiss(id),
}

/** An option that is present but undefined would replace the toaster's own default. */
const given = (options: ToastOptions = {}): ExternalToast =>
  Object.fromEntries(Object.entries(options).filter(([, value]) => value !== undefined))
