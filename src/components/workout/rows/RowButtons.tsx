import { Copy, Ellipsis, type LucideIcon, SlidersHorizontal, StickyNote, Trash2 } from 'lucide-react'
import type { ComponentProps } from 'react'
import { DropdownMenuItem, DropdownMenuSeparator } from '@/components/ui/DropdownMenu'
import { Textarea } from '@/components/ui/Textarea'
import { cn } from '@/lib/base/classes'
import { MenuButton, PopoverButton } from './FloatingButton'
import { RowIcon } from './RowIcon'

/** Positioned only while a menu hangs on it: hundreds of positioned buttons cost some milliseconds with every key typed. */
export const ROW_BUTTON_CLASS =
  'flex size-7 aria-expanded:relative shrink-0 items-center justify-center rounded-[6px] text-muted-foreground transition-colors duration-150 hover:bg-accent hover:text-foreground disabled:pointer-events-none disabled:opacity-40 touch:size-11 [&_svg]:size-4'

/**
 * For what is needed seldom: seen while the pointer or the keyboard is in the row, always where nothing can hover.
 * The buttons keep their place and lose only their icons: thousands of icons, or of see-through elements, would cost
 * the browser 10 to 30 ms with every key typed.
 */
export const ON_HOVER_CLASS =
  '[&_svg]:hidden group-focus-within/row:[&_svg]:block group-hover/row:[&_svg]:block touch:[&_svg]:block'

export function RowButton({
  icon,
  title,
  className,
  ...props
}: ComponentProps<'button'> & { icon: LucideIcon; title: string }) {
  return (
    <button type="button" title={title} aria-label={title} className={cn(ROW_BUTTON_CLASS, className)} {...props}>
      <RowIcon icon={icon} />
    </button>
  )
}

const Dot = ({ testId }: { testId: string }) => (
  <span
    data-testid={testId}
    aria-hidden
    className="absolute top-1 right-1 size-1.5 rounded-full bg-primary touch:top-2.5 touch:right-2.5"
  />
)

const canHover = () => !window.matchMedia('(hover: none)').matches

/** The note that the client reads with the exercise. */
export function ExerciseNotesButton({ value, onChange }: { value: string; onChange: (note: string) => void }) {
  const hasNote = Boolean(value)
  return (
    <PopoverButton
      aria-label="Notes"
      title="Notes"
      className={cn(ROW_BUTTON_CLASS, hasNote && 'relative text-foreground')}
      content={() => (
        <div className="flex flex-col gap-2">
          <h3 className="font-medium text-dense">Notes</h3>
          <Textarea
            placeholder="Add a note for this exercise..."
            value={value ?? ''}
            onChange={(event) => onChange(event.target.value)}
            aria-label="Notes"
            className="min-h-24"
          />
        </div>
      )}
      // Under a finger the keyboard would cover what the coach wants to read first.
      contentProps={{ onOpenAutoFocus: (event) => canHover() || event.preventDefault() }}
    >
      <RowIcon icon={StickyNote} />
      {hasNote && <Dot testId="notes-dot" />}
    </PopoverButton>
  )
}

export function RowDetailsButton({
  isOpen,
  hasDetails,
  onClick,
}: {
  isOpen: boolean
  hasDetails: boolean
  onClick: () => void
}) {
  return (
    <button
      type="button"
      aria-label="Exercise details: tempo, intensifier, swaps"
      title="Tempo · Intensifier · Swaps"
      aria-pressed={isOpen}
      onClick={onClick}
      className={cn(ROW_BUTTON_CLASS, hasDetails && 'relative text-foreground', isOpen && 'bg-accent text-foreground')}
    >
      <RowIcon icon={SlidersHorizontal} />
      {hasDetails && !isOpen && <Dot testId="drawer-dot" />}
    </button>
  )
}

export interface RowMoves {
  onMove?: (step: -1 | 1) => void
  canMoveUp?: boolean
  canMoveDown?: boolean
}

interface RowActions extends RowMoves {
  onDuplicate?: () => void
  onDelete?: () => void
  canDelete?: boolean
}

/** With a mouse: copy and delete a row. */
export const RowEndButtons = ({ onDuplicate, onDelete, canDelete = true }: RowActions) => (
  <span className={cn('flex touch:hidden', ON_HOVER_CLASS)}>
    {onDuplicate && <RowButton icon={Copy} title="Duplicate exercise (Ctrl+D)" onClick={onDuplicate} />}
    {onDelete && (
      <RowButton
        icon={Trash2}
        title="Delete exercise"
        disabled={!canDelete}
        onClick={onDelete}
        className="hover:bg-destructive/10 hover:text-destructive"
      />
    )}
  </span>
)

/** On narrow screens and under a finger: everything that has no room in the row. */
export function RowPhoneMenu({ onMove, canMoveUp, canMoveDown, onDuplicate, onDelete, canDelete = true }: RowActions) {
  const hasMore = Boolean(onDuplicate || onDelete)
  return (
    <MenuButton
      aria-label="More actions"
      data-testid="row-phone-menu"
      align="end"
      className={cn(ROW_BUTTON_CLASS, 'hidden touch:flex')}
      menu={() => (
        <>
          {onMove && (
            <>
              <DropdownMenuItem disabled={!canMoveUp} onSelect={() => onMove(-1)}>
                Move up
              </DropdownMenuItem>
              <DropdownMenuItem disabled={!canMoveDown} onSelect={() => onMove(1)}>
                Move down
              </DropdownMenuItem>
              {hasMore && <DropdownMenuSeparator />}
            </>
          )}
          {onDuplicate && <DropdownMenuItem onSelect={onDuplicate}>Duplicate</DropdownMenuItem>}
          {onDelete && (
            <DropdownMenuItem variant="destructive" disabled={!canDelete} onSelect={onDelete}>
              Delete
            </DropdownMenuItem>
          )}
        </>
      )}
    >
      <RowIcon icon={Ellipsis} />
    </MenuButton>
  )
}
