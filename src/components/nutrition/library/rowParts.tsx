import { GripVertical, Plus, Star } from 'lucide-react'
import type { DragEvent, MouseEvent, ReactNode } from 'react'
import { markWhileDragged } from '@/components/workout/rows/dragging'
import { cn } from '@/lib/base/classes'
import type { Macros } from '@/lib/nutrition/planContent'

export const LIBRARY_ROW_CLASS =
  'group flex cursor-grab select-none items-center gap-2 rounded-control py-1.5 pr-1 pl-0.5 hover:bg-accent/60 active:cursor-grabbing data-dragged:opacity-50'

/** Quiet until the row is pointed at; always there under a finger and in a phone's library. */
const ACTION_CLASS =
  'flex size-6 shrink-0 items-center justify-center rounded-[6px] text-muted-foreground transition-colors duration-150 hover:bg-accent hover:text-foreground focus-visible:-outline-offset-2 touch:size-11 in-[[data-library-sheet]]:size-11'
const ON_HOVER_CLASS =
  'opacity-0 group-hover:opacity-100 focus-visible:opacity-100 touch:opacity-100 in-[[data-library-sheet]]:opacity-100'

/** The row around it opens with a click, which its buttons keep to themselves. */
const keepingClick = (action: () => void) => (event: MouseEvent) => {
  event.stopPropagation()
  action()
}

export const RowGrip = () => (
  <GripVertical
    aria-hidden
    className="-mr-1 size-3.5 shrink-0 text-muted-foreground/60 opacity-0 group-hover:opacity-100 touch:opacity-100"
  />
)

/** One above the other, so that a narrow panel has room for names; side by side where a finger needs them larger. */
export const RowActions = ({ of, children }: { of: string; children: ReactNode }) => (
  <span
    role="group"
    aria-label={of}
    className="flex shrink-0 flex-col touch:flex-row in-[[data-library-sheet]]:flex-row"
  >
    {children}
  </span>
)

export const StarButton = ({ label, isSet, onToggle }: { label: string; isSet: boolean; onToggle: () => void }) => (
  <button
    type="button"
    title={label}
    aria-label={label}
    aria-pressed={isSet}
    onClick={keepingClick(onToggle)}
    className={cn(ACTION_CLASS, isSet ? 'text-chart-4 hover:text-chart-4' : ON_HOVER_CLASS)}
  >
    <Star className={cn('size-3.5', isSet && 'fill-current')} aria-hidden />
  </button>
)

export const AddButton = ({ label, title, onAdd }: { label: string; title?: string; onAdd: () => void }) => (
  <button
    type="button"
    title={title}
    aria-label={label}
    onClick={keepingClick(onAdd)}
    className={cn(ACTION_CLASS, ON_HOVER_CLASS)}
  >
    <Plus className="size-4" aria-hidden />
  </button>
)

/** "231 kcal · 30P · 5C · 10F", with carbohydrate as the organisation shows it. */
export const figuresText = ({ calories, protein, fats }: Macros, shownCarbs: number) =>
  `${Math.round(calories)} kcal · ${Math.round(protein)}P · ${Math.round(shownCarbs)}C · ${Math.round(fats)}F`

export const dragsAs = (type: string, payload: object) => (event: DragEvent<HTMLElement>) => {
  event.dataTransfer.setData(type, JSON.stringify(payload))
  event.dataTransfer.effectAllowed = 'copy'
  markWhileDragged(event.currentTarget)
}
