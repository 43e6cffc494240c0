import { lazy, type ReactNode, Suspense, useEffect, useMemo, useState } from 'react'
import { useLocation } from 'react-router'
import { CommandPaletteContext } from '@/hooks/core/useCommandPalette'

const loadPalette = () => import('./CommandPalette').then((module) => ({ default: module.CommandPalette }))
const CommandPalette = lazy(loadPalette)

/** Ctrl+K or Cmd+K opens the palette anywhere in the shell. */
export function CommandPaletteProvider({ children }: { children: ReactNode }) {
  const { pathname, search } = useLocation()
  const address = pathname + search
  const [open, setIsOpen] = useState(false)
  const [wasOpened, setWasOpened] = useState(false)
  const [lastAddress, setLastAddress] = useState(address)
  // Going anywhere closes it.
  if (address !== lastAddress) {
    setLastAddress(address)
    setIsOpen(false)
  }

  const palette = useMemo(() => {
    const setOpen = (next: boolean) => {
      setIsOpen(next)
      if (next) setWasOpened(true)
    }
    return { open, setOpen }
  }, [open])

  useEffect(() => {
    const toggle = (event: KeyboardEvent) => {
      // The physical key, so that a Greek keyboard opens it too.
      if (event.code !== 'KeyK' || !(event.ctrlKey || event.metaKey)) return
      event.preventDefault()
      if (!event.repeat) palette.setOpen(!palette.open)
    }
    window.addEventListener('keydown', toggle)
    return () => window.removeEventListener('keydown', toggle)
  }, [palette])

  useEffect(() => whenIdle(loadPalette), [])

  return (
    <CommandPaletteContext value={palette}>
      {children}
      {wasOpened && (
        <Suspense>
          <CommandPalette open={open} onOpenChange={palette.setOpen} />
        </Suspense>
      )}
    </CommandPaletteContext>
  )
}

/** Fetches the palette's code once the page has settled, so that the first Ctrl+K opens it at once. */
function whenIdle(load: () => Promise<unknown>) {
  const timer = setTimeout(() => load().catch(() => {}), 2000)
  return () => clearTimeout(timer)
}
