import { cn } from '@/lib/base/classes'

/** Widths of the fields of an exercise row. Every row leaves the same room, so that they stand in columns. */
export const SETS_WIDTH = 'w-19'
export const METRIC_WIDTH = 'w-24'
export const REST_WIDTH = 'w-28'
export const ADD_WIDTH = 'w-6'
/** Four icon buttons. */
export const ACTIONS_WIDTH = 'w-28'

/** An input that shares its box with other things; the box draws the frame. */
export const BARE_INPUT_CLASS =
  'h-full w-full min-w-0 flex-1 rounded-none border-0 bg-transparent p-0 text-center text-[13px] tabular-nums outline-none placeholder:text-muted-foreground/70 focus-visible:ring-0 phone:h-full phone:text-base'

/** Below this width of the canvas the fields of a row go below its name. */
export const ROW_CLASS =
  'flex min-w-0 flex-wrap items-center gap-x-1.5 gap-y-1 py-1.5 pr-2 pl-1.5 transition-colors duration-150'
export const ROW_FIELDS_CLASS =
  'flex flex-wrap items-center justify-end gap-1.5 @max-3xl/canvas:order-last @max-3xl/canvas:basis-full @max-3xl/canvas:justify-start @max-3xl/canvas:pl-9'

/** The room of a field that the row hides, so that the others keep their columns. */
export const FieldGap = ({ className }: { className: string }) => (
  <span aria-hidden className={cn('h-8 shrink-0 @max-3xl/canvas:hidden', className)} />
)
