import * as Primitive from 'radix-ui/tooltip'
import { type ComponentProps, createContext, type ReactNode, useContext } from 'react'
import { cn } from '@/lib/base/classes'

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
