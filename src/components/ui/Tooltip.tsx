import * as Primitive from 'radix-ui/tooltip'
import { type ComponentProps, createContext, type ReactNode, useContext, useState } from 'react'
import { cn } from '@/lib/base/classes'
import { FLOATING_CLASS } from './menuStyle'

const InsideProvider = createContext(false)

/** Lets neighbouring tooltips follow each other without a new delay. One around the application is enough. */
export function TooltipProvider({ delayDuration = 350, ...props }: ComponentProps<typeof Primitive.Provider>) {
  return (
    <InsideProvider value={true}>
      <Primitive.Provider delayDuration={delayDuration} {...props} />
    </InsideProvider>
  )
}

export function Tooltip(props: ComponentProps<typeof Primitive.Root>) {
  const provided = useContext(InsideProvider)
  const tooltip = <Primitive.Root {...props} />
  return provided ? tooltip : <TooltipProvider>{tooltip}</TooltipProvider>
}

export const TooltipTrigger = Primitive.Trigger

export function TooltipContent({
  className,
  sideOffset = 6,
  children,
  ...props
}: ComponentProps<typeof Primitive.Content>) {
  return (
    <Primitive.Portal>
      <Primitive.Content
        sideOffset={sideOffset}
        collisionPadding={8}
        className={cn(
          'motion-pop z-50 max-w-72 rounded-[6px] bg-foreground px-2 py-1 text-balance text-background text-xs shadow-float',
          className,
        )}
        {...props}
      >
        {children}
      </Primitive.Content>
    </Primitive.Portal>
  )
}

/** The short form: one element and the text that explains it. */
export function Hint({
  text,
  side,
  children,
}: {
  text: ReactNode
  side?: ComponentProps<typeof Primitive.Content>['side']
  children: ReactNode
}) {
  return (
    <Tooltip>
      <TooltipTrigger asChild>{children}</TooltipTrigger>
      <TooltipContent side={side}>{text}</TooltipContent>
    </Tooltip>
  )
}

/**
 * What a mark of a drawing stands for: on hover, by keyboard and on a tap. The child is a button that does nothing
 * else.
 */
export function MarkDetail({ detail, children }: { detail: ReactNode; children: ReactNode }) {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <Tooltip delayDuration={0} open={isOpen} onOpenChange={setIsOpen}>
      <TooltipTrigger
        asChild
        onClick={(event) => {
          // A press would close it, and a finger has no other way to open it.
          event.preventDefault()
          setIsOpen(true)
        }}
      >
        {children}
      </TooltipTrigger>
      <TooltipContent className={cn(FLOATING_CLASS, 'bg-popover px-2.5 py-2 text-popover-foreground')}>
        {detail}
      </TooltipContent>
    </Tooltip>
  )
}
