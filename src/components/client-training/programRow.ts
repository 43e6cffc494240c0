/** The small buttons of a training list's row, whose row is a `group`. */
export const programRowActionClasses =
  'opacity-0 transition-opacity focus-visible:opacity-100 group-hover:opacity-100 touch:opacity-100 phone:size-10'
