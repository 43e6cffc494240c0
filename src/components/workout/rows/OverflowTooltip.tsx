import { type PointerEvent, type ReactNode, useState } from 'react'
import { Tooltip, TooltipContent, TooltipTrigger } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'

/** Shows the whole text of a field above it while the pointer is over it and the field cuts it off. */
export function OverflowTooltip({
  text,
  className,
  children,
}: {
  text: string
  className?: string
  children: ReactNode
}) {
  const [isOpen, setIsOpen] = useState(false)

  function handleEnter(event: PointerEvent<HTMLElement>) {
    const field = event.currentTarget.querySelector('input') ?? event.currentTarget
    setIsOpen(text !== '' && field.scrollWidth > field.clientWidth + 1)
  }

  return (
    <span
      className={cn('flex h-full min-w-0 flex-1', isOpen && 'relative', className)}
      onPointerEnter={handleEnter}
      onPointerLeave={() => setIsOpen(false)}
      // While someone types they look at the field.
      onInput={() => setIsOpen(false)}
    >
      {children}
      {isOpen && (
        <Tooltip open>
          <TooltipTrigger asChild>
            <span aria-hidden className="pointer-events-none absolute inset-0" />
          </TooltipTrigger>
          <TooltipContent>{text}</TooltipContent>
        </Tooltip>
      )}
    </span>
  )
}
