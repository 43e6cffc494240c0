import { cn } from '@/lib/base/classes'

/** Widths of the fields of an exercise row. Every row leaves the same room, so that they stand in columns. */
/** Holds "Load 102.5 kg" whole. */
export const METRIC_WIDTH = 'w-25'
export const REST_WIDTH = 'w-26'
export const TIMED_WIDTH = 'w-24'
export const ADD_WIDTH = 'w-6'
/** Room for four icon buttons at the end of a row. */
export const ACTIONS_WIDTH = 'w-28'
export const ROW_ACTIONS_CLASS = 'flex min-w-28 shrink-0 justify-end max-md:min-w-0'

/** An input that shares its box with other things; the box draws the frame. */
export const BARE_INPUT_CLASS =
  'h-full w-full min-w-0 flex-1 text-ellipsis rounded-none border-0 bg-transparent p-0 text-center text-dense tabular-nums outline-none placeholder:text-muted-foreground/70 focus-visible:ring-0 phone:h-full phone:text-base'

/** On a canvas narrower than 840 px the fields of a row go below its name. */
export const ROW_CLASS =
  'flex min-w-0 items-center gap-x-1.5 gap-y-1 py-1.5 pr-2 pl-1.5 transition-colors duration-150 @max-[840px]/canvas:flex-wrap'
export const ROW_FIELDS_CLASS =
  'flex shrink-0 items-center justify-end gap-1.5 @max-[840px]/canvas:shrink @max-[840px]/canvas:flex-wrap @max-[840px]/canvas:order-last @max-[840px]/canvas:basis-full @max-[840px]/canvas:justify-start @max-[840px]/canvas:pl-23 @max-[540px]/canvas:pl-5'

/** Around a sample row: where nothing can hover, the small buttons at its fields are always there. */
export const SAMPLE_ROW_CLASS =
  '[@media(hover:none)]:[&_[data-field-tool]]:pointer-events-auto [@media(hover:none)]:[&_[data-field-tool]]:border-border [@media(hover:none)]:[&_[data-field-tool]]:bg-card [@media(hover:none)]:[&_[data-field-tool]_svg]:block phone:gap-y-2 phone:[&_[data-field-tool]]:size-7'

/** Around the exercise's name: the sign that it can be changed shows with the pointer. */
export const EXERCISE_CLASS =
  'relative min-w-0 max-w-full pr-3 [&_svg]:absolute [&_svg]:top-[calc(50%-7px)] [&_svg]:right-0 [&_svg]:hidden group-focus-within/row:[&_svg]:block group-hover/row:[&_svg]:block [@media(hover:none)]:[&_svg]:block'

/** The room of a field that the row hides, so that the others keep their columns. */
export const FieldGap = ({ className }: { className: string }) => (
  <span aria-hidden className={cn('h-8 shrink-0 @max-[840px]/canvas:hidden', className)} />
)
