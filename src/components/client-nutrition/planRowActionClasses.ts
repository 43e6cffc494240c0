/** An action at the end of a plan's row: it shows itself to whoever points at the row or comes by the keyboard. */
export const planRowActionClasses =
  'opacity-0 transition-opacity group-focus-within:opacity-100 group-hover:opacity-100 phone:size-10 touch:opacity-100'
