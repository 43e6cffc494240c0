import { ArrowDownToLine, EyeOff, type LucideIcon } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { RowIcon } from './RowIcon'
import { focusInput, moveWithinField } from './rowFocus'

/**
 * One field of a row: its caption, what is typed, and the buttons that appear above it. It is a form of its own,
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
      onClick={focusInput}
      className={cn(
        // A text longer than its field scrolls in it. Without a layer of its own that costs the browser 10 ms with every key.
        'group/field relative flex h-8 min-w-0 shrink-0 items-center gap-1 rounded-control border border-border bg-card px-2 text-dense transition-[border-color,box-shadow] duration-150 focus-within:border-field-focus focus-within:ring-3 focus-within:ring-field-halo focus-within:will-change-transform hover:not-focus-within:border-input focus-within:z-10 touch:h-11.5',
        className,
      )}
    >
      {typeof caption === 'string' ? (
        <span className="shrink-0 whitespace-nowrap text-muted-foreground text-xs">{caption}</span>
      ) : (
        caption
      )}
      {children}
    </form>
  )
}

interface FieldToolsProps {
  /** Completes the test ids: "rest" gives "fill-down-rest" and "hide-rest". */
  name: string
  onFillDown?: () => void
  onHide?: () => void
  hideTitle?: string
}

/** The buttons above a field, there while the pointer or the keyboard is in it. Its parent is a `group/field`. */
export function FieldTools({ name, onFillDown, onHide, hideTitle = 'Hide this metric on this row' }: FieldToolsProps) {
  if (!onFillDown && !onHide) return null
  return (
    <span
      data-field-tools=""
      className="absolute -right-px bottom-[calc(100%-3px)] z-10 hidden divide-x divide-border overflow-hidden rounded-[7px] border border-input bg-popover shadow-hairline group-focus-within/field:flex group-hover/field:flex touch:bottom-full touch:shadow-float"
    >
      {onFillDown && (
        <FieldTool
          icon={ArrowDownToLine}
          title="Apply to all exercises below in this section"
          data-testid={`fill-down-${name}`}
          onClick={onFillDown}
        />
      )}
      {onHide && <FieldTool icon={EyeOff} title={hideTitle} data-testid={`hide-${name}`} onClick={onHide} />}
    </span>
  )
}

function FieldTool({ icon, title, ...props }: ComponentProps<'button'> & { icon: LucideIcon }) {
  return (
    <button
      type="button"
      tabIndex={-1}
      title={title}
      aria-label={title}
      // The field keeps the focus, and a tablet its keyboard.
      onMouseDown={(event) => event.preventDefault()}
      className="flex h-6 w-7 items-center justify-center text-muted-foreground -outline-offset-2 hover:bg-accent hover:text-foreground touch:size-11"
      {...props}
    >
      <RowIcon icon={icon} className="size-3.5 touch:size-4.5" />
    </button>
  )
}
