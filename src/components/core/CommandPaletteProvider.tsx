import { type ReactNode, useEffect, useMemo, useState } from 'react'
import { useLocation } from 'react-router'
import { CommandPaletteContext } from '@/hooks/core/useCommandPalette'
import { whenPageStands } from './whenPageStands'

type Palette = typeof import('./CommandPalette').CommandPalette

/** Ctrl+K or Cmd+K opens the palette anywhere in the shell. */
export function CommandPaletteProvider({ children }: { children: ReactNode }) {
  const { pathname, search } = useLocation()
  const url = pathname + search
  const [open, setOpen] = useState(false)
  const [lastUrl, setLastUrl] = useState(url)
  const [CommandPalette, setCommandPalette] = useState<Palette | null>(null)
  // Going anywhere closes it.
  if (url !== lastUrl) {
    setLastUrl(url)
    setOpen(false)
  }

  useEffect(() => {
    const toggle = (event: KeyboardEvent) => {
      // The physical key, so that a Greek keyboard opens it too.
      if (event.code !== 'KeyK' || !(event.ctrlKey || event.metaKey)) return
      event.preventDefault()
      if (!event.repeat) setOpen((isOpen) => !isOpen)
    }
    window.addEventListener('keydown', toggle)
    return () => window.removeEventListener('keydown', toggle)
  }, [])

  // Its code comes as soon as the first page stands, so that it opens at once and no letter typed after Ctrl+K is lost.
  useEffect(() => {
    if (CommandPalette) return
    const load = () =>
      import('./CommandPalette').then(
        (module) => setCommandPalette(() => module.CommandPalette),
        () => {
          // The next opening tries again.
        },
      )
    if (open) load()
    else return whenPageStands(load)
  }, [open, CommandPalette])

  const palette = useMemo(() => ({ open, setOpen }), [open])
  return (
    <CommandPaletteContext value={palette}>
      {children}
      {CommandPalette && <CommandPalette open={open} onOpenChange={setOpen} />}
    </CommandPaletteContext>
  )
}
