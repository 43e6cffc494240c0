/*
 * Draws the top line of a meal card: grip, fold button, name, deviation badge, whatever the card
 * puts beside them, notes and delete. Whether the name is being edited is the only state held
 * here; each change goes straight to a callback, and the parent answers with new props. Optional
 * parts follow from the props: without `onCollapsedChange` there is no fold button, without a
 * deviation no badge, and the length of `notes` decides between no button, a direct button and a
 * menu.
 */
import { ChevronDown, ChevronRight, GripVertical, StickyNote, Trash2 } from 'lucide-react'
import { type PointerEvent, type ReactNode, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from '@/components/ui/DropdownMenu'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { GRIP_CLASS, moveByArrows } from '@/components/workout/rows/RowGrip'
import { cn } from '@/lib/base/classes'
import type { GenerationDeviation } from '@/lib/nutrition/planContent'

interface MealHeaderProps {
  name: string
  onRename: (name: string) => void
  /**
   * Undefined when no report matches the meal; the badge is then left out.
   */
  deviation: GenerationDeviation | undefined
  /** The notes that can be opened: those of the meal, and with several options also those of the one shown. */
  notes: { label: string; onOpen: () => void }[]
  onDelete: () => void
  dragControls: (event: PointerEvent) => void
  /**
   * One place up or down. `MealCard` adds the step to its index, so -1 at index 2 asks for a move
   * to index 1.
   */
  onMove: (step: -1 | 1) => void
  isDense: boolean
  isCollapsed: boolean
  /**
   * Given in the dense layout only. It receives the wanted state, not a toggle, so the caller
   * needs no look at the current one.
   */
  onCollapsedChange?: (isCollapsed: boolean) => void
  /** Follows the name on the same line. */
  children?: ReactNode
}

export function MealHeader({
  name,
  onRename,
  deviation,
  notes,
  onDelete,
  dragControls,
  onMove,
  isDense,
  isCollapsed,
  onCollapsedChange,
  children,
}: MealHeaderProps) {
  // While true the input takes the place of the name button; committing and cancelling both set it
  // back.
  const [isRenaming, setIsRenaming] = useState(false)
  // Stands in for an empty name on screen and in the labels. The rename input gets the raw `name`,
  // so that this text can't be saved as the meal's name by accident.
  const shownName = name || 'Unnamed meal'
  return (
    <div className={cn('flex items-start gap-1 px-2', isDense ? 'py-1.5' : 'py-2')}>
      {/* No real button: some browsers don't drag buttons. */}
      <span
        role="button"
        tabIndex={0}
        aria-label={`Move ${shownName} with the arrow keys`}
        title="Drag to reorder"
        onPointerDown={dragControls}
        onKeyDown={moveByArrows(onMove)}
        className={cn(GRIP_CLASS, 'mt-0.5')}
      >
        <GripVertical />
      </span>
      {onCollapsedChange && (
        <Button
          variant="ghost"
          size="icon-sm"
          aria-label={isCollapsed ? 'Expand meal' : 'Collapse meal'}
          aria-expanded={!isCollapsed}
          onClick={() => onCollapsedChange(!isCollapsed)}
          className="mt-1"
        >
          {isCollapsed ? <ChevronRight /> : <ChevronDown />}
        </Button>
      )}
      <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-2 gap-y-1.5">
        {isRenaming ? (
          <InlineRenameInput
            value={name}
            label="Meal name"
            optional
            onCommit={(typed) => {
              // The name goes out before the input closes; cancelling closes it without a call, so
              // the old name stays.
              onRename(typed)
              setIsRenaming(false)
            }}
            onCancel={() => setIsRenaming(false)}
            className="h-9 w-64 max-w-full text-sm"
          />
        ) : (
          <button
            type="button"
            title="Click to rename"
            onClick={() => setIsRenaming(true)}
            className={cn(
              'wrap-anywhere min-h-9 rounded-control px-1.5 text-left font-semibold text-sm hover:bg-accent touch:min-h-11',
              !name && 'text-muted-foreground',
            )}
          >
            {shownName}
          </button>
        )}
        {deviation && <DeviationBadge {...deviation} />}
        {children}
      </div>
      <NotesButton notes={notes} isDense={isDense} />
      <Button
        variant="ghost"
        size="icon"
        aria-label={`Delete ${shownName}`}
        title="Delete meal"
        onClick={onDelete}
        className="text-muted-foreground hover:text-destructive"
      >
        <Trash2 />
      </Button>
    </div>
  )
}

/**
 * Chooses by the number of notes: none gives nothing, one gives a button that opens it directly,
 * and more turn that same button into the trigger of a menu.
 */
function NotesButton({ notes, isDense }: Pick<MealHeaderProps, 'notes' | 'isDense'>) {
  // Undefined for an empty list, as for a recipe with a single option, where the card offers no
  // notes at all.
  const [only] = notes
  if (!only) return null
  const label = notes.length > 1 ? 'Notes' : 'Meal Notes'
  // With several notes the button has no click handler of its own, because the menu trigger that
  // wraps it supplies the opening. Keeping `only.onOpen` there would toggle the first note on the
  // way to the menu.
  const button = (
    <Button
      variant="ghost"
      size={isDense ? 'icon' : 'default'}
      title={label}
      aria-label={label}
      onClick={notes.length > 1 ? undefined : only.onOpen}
      className="px-2 text-muted-foreground"
    >
      <StickyNote />
      {!isDense && <span className="@max-[560px]/meals:hidden">{label}</span>}
    </Button>
  )
  if (notes.length <= 1) return button
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>{button}</DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {notes.map((note) => (
          <DropdownMenuItem key={note.label} onSelect={note.onOpen}>
            {note.label}
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

/**
 * Needs an entry for every quality that a `GenerationDeviation` can have, as the badge
 * destructures the result without a fallback. The sign repeats what the colour says, so the rating
 * can be read without it.
 */
const QUALITY = {
  good: { sign: '✓', variant: 'success', words: 'Excellent fit' },
  moderate: { sign: '~', variant: 'warning', words: 'Acceptable deviation' },
  bad: { sign: '!', variant: 'danger', words: 'Consider manual adjustment' },
} as const

/** How near a generated meal came to the numbers that it was asked for. */
function DeviationBadge({ quality, worstDevPct }: GenerationDeviation) {
  // For `moderate` and 12 the badge reads "~ 12%", with the title "Max macro deviation: 12%.
  // Acceptable deviation".
  const { sign, variant, words } = QUALITY[quality]
  return (
    <Badge variant={variant} title={`Max macro deviation: ${worstDevPct}%. ${words}`}>
      {sign} {worstDevPct}%
    </Badge>
  )
}
