import { GripVertical } from 'lucide-react'
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

/** What a row is dragged by, with the pointer or the keys: it takes the `handle` of `useSortableRow`. */
export const DragHandle = ({ className, ...props }: ComponentProps<'button'>) => (
  <button
    type="button"
    className={cn(
      'grid h-9 w-9 shrink-0 cursor-grab touch-none place-items-center rounded-control text-muted-foreground hover:bg-accent touch:size-11',
      className,
    )}
    {...props}
  >
    <GripVertical className="size-4" aria-hidden />
  </button>
)
