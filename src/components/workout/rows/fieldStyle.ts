import type { RowColumn } from '@/lib/workout/rows/rowColumns'

/** Puts a child of `.row-fields` into its column of the `RowTable`. */
export const COLUMN_CLASS: Record<RowColumn | 'add', string> = {
  sets: '[--column:sets]',
  metric1: '[--column:metric1]',
  metric2: '[--column:metric2]',
  // Last where the fields wrap, so that the others keep their places.
  metric3: 'order-1 [--column:metric3]',
  work: '[--column:work]',
  // The last fields have their buttons on the left, clear of the row's own.
  rest: '[--column:rest] *:data-field-tools:right-auto *:data-field-tools:-left-px',
  reps: '[--column:reps] *:data-field-tools:right-auto *:data-field-tools:-left-px',
  add: '[--column:add]',
}

/** An input that shares its box with other things; the box has the frame. */
export const BARE_INPUT_CLASS =
  'h-full w-full min-w-0 flex-1 text-ellipsis rounded-none border-0 bg-transparent p-0 text-center text-dense outline-none placeholder:text-muted-foreground/70 focus-visible:ring-0 touch:h-full phone:text-base'

/** The end of a `FieldBox` that opens a menu. Its arrow is a background: hundreds of icons would slow down every key. */
export const FIELD_MENU_CLASS =
  'menu-arrow h-full shrink-0 whitespace-nowrap bg-muted/70 pr-4 pl-1.5 text-muted-foreground text-xs -outline-offset-2 hover:bg-accent hover:text-foreground aria-expanded:relative aria-expanded:bg-accent touch:min-w-11'

/**
 * Around a sample row: under a finger the buttons of its fields are always there, each at the right end of its field, and lie flat.
 * On a phone each field has a line of its own, and its button in it.
 */
export const SAMPLE_ROW_CLASS =
  'touch:[&_.row-fields]:gap-y-12 touch:[&_.row-fields]:pt-10 phone:[&_.row-fields]:grid-cols-1 phone:[&_.row-fields]:gap-y-1.5 phone:[&_.row-fields]:pt-0 touch:[&_[data-field-tools]]:flex touch:[&_[data-field-tools]]:-right-px! touch:[&_[data-field-tools]]:left-auto! touch:[&_[data-field-tools]]:border-transparent touch:[&_[data-field-tools]]:bg-transparent touch:[&_[data-field-tools]]:shadow-none phone:[&_[data-field-tools]]:static'

/** Around the exercise's name: the sign that it can be changed shows with the pointer. */
export const EXERCISE_CLASS =
  'relative min-w-0 max-w-full pr-3 [&_svg]:absolute [&_svg]:top-[calc(50%-7px)] [&_svg]:right-0 [&_svg]:hidden group-focus-within/row:[&_svg]:block group-hover/row:[&_svg]:block touch:[&_svg]:block'
