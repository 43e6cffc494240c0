/**
 * Tailwind classes shared by library rows and their icon buttons; "group" on the row is what
 * group-hover in its children refers to.
 */
export const LIBRARY_ROW_CLASS =
  'group flex min-h-11 cursor-grab bg-card select-none items-center gap-2 rounded-control py-1 pr-1 pl-0.5 hover:bg-accent/60 active:cursor-grabbing data-dragged:opacity-50'

export const QUIET_ACTION_CLASS =
  'flex size-7 shrink-0 items-center justify-center rounded-[6px] text-muted-foreground transition-colors duration-150 hover:bg-accent hover:text-foreground focus-visible:-outline-offset-2 touch:size-11'
