import { ArrowDownToLine, type LucideIcon, X } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { RowIcon } from './RowIcon'
import { moveWithinField } from './rowFocus'

export const CAPTION_CLASS = 'shrink-0 whitespace-nowrap text-muted-foreground text-xs'

/**
 * One field of a row: its caption, what is typed, and the small buttons that appear around it. It is a form of its own,
 * because with every key the browser's form filling reads all fields of the form: for a whole workout that takes 5 ms.
 */
export function FieldBox({
  caption,
  className,
  children,
}: {
  caption?: ReactNode
  className?: string
  children: ReactNode
}) {
  return (
    <form
      data-field=""
      onSubmit={(event) => event.preventDefault()}
      onKeyDown={moveWithinField}
      className={cn(
        // A text longer than its field scrolls in it. Without a layer of its own that costs the browser 10 ms with every key.
        'group/field relative flex h-8 focus-within:will-change-transform shrink-0 items-center gap-1 rounded-control border border-border bg-card px-2 text-dense transition-[border-color,box-shadow] duration-150 hover:border-input focus-within:border-field-focus focus-within:ring-3 focus-within:ring-field-halo phone:h-11',
        className,
      )}
    >
      {typeof caption === 'string' ? <span className={CAPTION_CLASS}>{caption}</span> : caption}
      {children}
    </form>
  )
}

const SHOWN_NEAR_CLASS =
  '[&_svg]:hidden group-focus-within/field:border-border group-focus-within/field:bg-card group-focus-within/field:[&_svg]:block group-hover/field:border-border group-hover/field:bg-card group-hover/field:[&_svg]:block'

/** A small round button at the corner of a field: seen while the pointer is near, on touch while the field is edited. */
function FieldTool({ icon, className, ...props }: ComponentProps<'button'> & { icon: LucideIcon }) {
  return (
    <button
      type="button"
      tabIndex={-1}
      data-field-tool=""
      // The field keeps the focus, and a phone its keyboard.
      onMouseDown={(event) => event.preventDefault()}
      className={cn(
        'absolute -right-1.5 z-10 flex size-4 items-center justify-center rounded-full border border-transparent text-muted-foreground',
        SHOWN_NEAR_CLASS,
        'hover:text-foreground [@media(hover:none)]:pointer-events-none [@media(hover:none)]:size-6 [@media(hover:none)]:group-focus-within/field:pointer-events-auto',
        className,
      )}
      {...props}
    >
      <RowIcon icon={icon} className="size-2.5" strokeWidth={2.5} />
    </button>
  )
}

export const FILL_DOWN_TITLE = 'Apply to all exercises below'

export const FillDownButton = ({ className, ...props }: Omit<ComponentProps<'button'>, 'title'>) => (
  <FieldTool
    icon={ArrowDownToLine}
    title={FILL_DOWN_TITLE}
    aria-label={FILL_DOWN_TITLE}
    className={cn('-bottom-1.5', className)}
    {...props}
  />
)

export const HideFieldButton = ({ title, className, ...props }: ComponentProps<'button'> & { title: string }) => (
  <FieldTool icon={X} title={title} aria-label={title} className={cn('-top-1.5', className)} {...props} />
)
