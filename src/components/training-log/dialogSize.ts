/** A large dialog has the whole screen on a phone. */
export const WIDE_DIALOG_CLASS =
  'phone:h-[var(--dlg-vh,100dvh)] phone:max-h-none phone:w-screen phone:max-w-none phone:rounded-none phone:border-0 phone:pt-(--safe-top)'
