import { Sparkles } from 'lucide-react'
import { Suspense, useEffect, useEffectEvent, useState } from 'react'
import { preloadable } from '@/components/ui/preloadable'
import { Hint } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'

const AssistantPanel = preloadable(async () => (await import('./AssistantPanel')).AssistantPanel)

/** Above the phone's tab bar and the strip that phones keep for gestures. */
const LAUNCHER_BOTTOM_ABOVE_TAB_BAR = 'calc(4rem + var(--safe-bottom) + 0.75rem)'

export interface AssistantLauncherProps {
  /** Lifts the button clear of the phone's tab bar. */
  aboveTabBar?: boolean
  className?: string
}

/** Opens the assistant for the whole roster, from any page: by a click or with Ctrl+J. */
export function AssistantLauncher({ aboveTabBar = false, className }: AssistantLauncherProps) {
  const [open, setOpen] = useState(false)
  // The panel loads on first use and then stays, with the thread that was open.
  const [wasOpened, setWasOpened] = useState(false)
  if (open && !wasOpened) setWasOpened(true)

  const toggleByKey = useEffectEvent((event: KeyboardEvent) => {
    // By its place, too: a Greek keyboard writes another letter with it.
    const isJ = event.key.toLowerCase() === 'j' || event.code === 'KeyJ'
    if (!(event.ctrlKey || event.metaKey) || !isJ) return
    event.preventDefault()
    setOpen(!open)
  })
  useEffect(() => {
    const listener = (event: KeyboardEvent) => toggleByKey(event)
    window.addEventListener('keydown', listener)
    return () => window.removeEventListener('keydown', listener)
  }, [])

  return (
    <>
      <Hint text="Assistant (Ctrl+J)">
        <button
          type="button"
          aria-label="Assistant (Ctrl+J)"
          onPointerEnter={() => void AssistantPanel.preload()}
          onClick={() => setOpen(true)}
          style={aboveTabBar ? { bottom: LAUNCHER_BOTTOM_ABOVE_TAB_BAR } : undefined}
          className={cn(
            'fixed right-5 bottom-5 z-30 grid size-11 place-items-center rounded-full border border-border bg-card text-primary shadow-float transition-colors hover:bg-accent',
            className,
          )}
        >
          <Sparkles className="size-5" aria-hidden />
        </button>
      </Hint>
      {wasOpened && (
        <Suspense>
          <AssistantPanel open={open} onOpenChange={setOpen} />
        </Suspense>
      )}
    </>
  )
}
