/** The buttons of a row: shown while it is pointed at or holds the focus, and always where nothing can hover. */
export const rowActionClasses =
  'flex shrink-0 items-center opacity-0 transition-opacity group-hover:opacity-100 group-focus-within:opacity-100 touch:opacity-100'
