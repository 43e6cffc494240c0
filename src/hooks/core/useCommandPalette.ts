/*
 * Shares the open state of the command palette through context; the hook throws where no provider
 * has supplied a value.
 */
import { createContext, useContext } from 'react'

interface CommandPaletteState {
  open: boolean
  setOpen: (open: boolean) => void
}

export const CommandPaletteContext = createContext<CommandPaletteState | null>(null)

export function useCommandPalette(): CommandPaletteState {
  const palette = useContext(CommandPaletteContext)
  if (!palette) throw new Error('useCommandPalette must be used within a CommandPaletteProvider')
  return palette
}
