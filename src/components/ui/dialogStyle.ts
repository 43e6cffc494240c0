/**
 * Behind everything modal: the page, tinted and out of focus. Of several only the topmost blurs, which blurs all below
 * it: the browser does that anew for every letter typed. Below content with `data-fills-screen` nothing needs it.
 */
export const OVERLAY_CLASS =
  'modal-overlay motion-fade fixed inset-0 z-50 bg-foreground/15 backdrop-blur-[6px] [&:has(~.modal-overlay)]:backdrop-blur-none [&:has(+[data-fills-screen])]:backdrop-blur-none dark:bg-black/50'

/**
 * The box of dialogs and confirmations. Start-up keeps --dlg-top and --dlg-vh at the middle and the height of what the
 * on-screen keyboard leaves visible, so the box stays centred there and scrolls inside instead of growing beyond it.
 */
export const DIALOG_BOX_CLASS =
  'motion-dialog fixed top-[var(--dlg-top,50%)] left-1/2 z-50 grid max-h-[calc(var(--dlg-vh,100dvh)-2rem-var(--safe-top)-var(--safe-bottom))] w-[calc(100vw-2rem)] max-w-lg -translate-x-1/2 -translate-y-1/2 grid-cols-1 gap-4 overflow-y-auto overscroll-contain rounded-2xl border border-border bg-card p-6 text-card-foreground shadow-float outline-none phone:p-5'

/** The box of a dialog with a `DialogBar`: only its body scrolls. */
export const BARRED_DIALOG_CLASS = 'flex flex-col gap-0 overflow-hidden p-0 phone:p-0'

/** Titles start at the left edge at every width, as in sheets and in the `DialogBar`. */
export const DIALOG_HEADER_CLASS = 'flex flex-col gap-1.5 text-left'

/** Stays in sight while the dialog scrolls: what lies behind fades out above, and the shadow covers the padding below. */
export const DIALOG_FOOTER_CLASS =
  'sticky bottom-0 z-10 flex flex-col-reverse gap-2 bg-card shadow-[0_1.5rem_var(--color-card)] before:pointer-events-none before:absolute before:inset-x-0 before:bottom-full before:h-4 before:bg-linear-to-t before:from-card before:to-transparent sm:flex-row sm:justify-end'

/** The corner button that closes a dialog or a sheet: on the line of the title, its cross at the edge of the content. */
export const CLOSE_CLASS =
  'absolute top-4.5 right-3.5 z-10 flex size-9 items-center justify-center rounded-control text-muted-foreground transition-colors hover:bg-accent touch:top-3.5 touch:right-2.5 touch:size-11 phone:top-2.5 phone:right-2'

/** A large dialog has the whole screen on a phone. */
export const PHONE_SCREEN_DIALOG_CLASS =
  'phone:h-[var(--dlg-vh,100dvh)] phone:max-h-none phone:w-screen phone:max-w-none phone:rounded-none phone:border-0 phone:pt-(--safe-top)'
