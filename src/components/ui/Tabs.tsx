import * as Primitive from 'radix-ui/tabs'
import { type ComponentProps, createContext, use, useEffect, useMemo, useRef, useState } from 'react'
import { cn } from '@/lib/base/classes'
import { keepActiveTabInView } from './tabScroll'

const PanelsContext = createContext({ hasPanels: false, setHasPanels: (_hasPanels: boolean) => {} })

/** Works with a `TabsContent` for each tab, or without any, where the tabs only narrow or switch the page below. */
export function Tabs(props: ComponentProps<typeof Primitive.Root>) {
  const [hasPanels, setHasPanels] = useState(false)
  return (
    <PanelsContext value={useMemo(() => ({ hasPanels, setHasPanels }), [hasPanels])}>
      <Primitive.Root {...props} />
    </PanelsContext>
  )
}

/** The row of tabs. Where it is wider than its place it scrolls, fades at its ends and keeps the active tab in view. */
export function TabsList({ className, ...props }: ComponentProps<typeof Primitive.List>) {
  const list = useRef<HTMLDivElement>(null)
  useEffect(() => keepActiveTabInView(list.current!), [])
  return (
    <Primitive.List
      ref={list}
      className={cn(
        'inline-flex h-9 items-center gap-0.5 rounded-control bg-muted p-0.5 text-muted-foreground touch:h-11',
        'scrollbar-none max-w-full justify-start overflow-x-auto',
        'data-[fade=right]:mask-r-from-[calc(100%-2.5rem)] data-[fade=left]:mask-l-from-[calc(100%-2.5rem)] data-[fade=both]:mask-x-from-[calc(100%-2.5rem)]',
        className,
      )}
      {...props}
    />
  )
}

export function TabsTrigger({ className, ...props }: ComponentProps<typeof Primitive.Trigger>) {
  const { hasPanels } = use(PanelsContext)
  return (
    <Primitive.Trigger
      // The primitive always names a panel, and a screen reader would offer a jump to nothing.
      {...(!hasPanels && { 'aria-controls': undefined })}
      // Only the focus from another tab selects. Given back by a question about unsaved changes, it would ask again.
      onFocus={(event) => event.relatedTarget?.getAttribute('role') !== 'tab' && event.preventDefault()}
      // The primitive focuses a pressed tab by script, which browsers take for the keyboard's: no ring for a mouse.
      onPointerDown={(event) => event.currentTarget.setAttribute('data-pressed', '')}
      onKeyDown={(event) => event.currentTarget.removeAttribute('data-pressed')}
      onBlur={(event) => event.currentTarget.removeAttribute('data-pressed')}
      className={cn(
        'finger-margin relative inline-flex h-full shrink-0 items-center justify-center gap-1.5 whitespace-nowrap rounded-[6px] px-3 font-medium text-dense transition-colors duration-150 hover:text-foreground disabled:pointer-events-none disabled:opacity-50 max-md:text-sm',
        'data-[state=active]:bg-card dark:data-[state=active]:bg-input data-[state=active]:text-foreground data-[state=active]:shadow-hairline focus-visible:-outline-offset-2 data-pressed:outline-none [&_svg]:shrink-0 [&_svg:not([class*=size-])]:size-4',
        className,
      )}
      {...props}
    />
  )
}

export function TabsContent({ className, ...props }: ComponentProps<typeof Primitive.Content>) {
  const { setHasPanels } = use(PanelsContext)
  useEffect(() => setHasPanels(true), [setHasPanels])
  return <Primitive.Content className={cn('mt-3 focus-visible:outline-offset-4', className)} {...props} />
}
