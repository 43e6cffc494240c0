import { createContext, type ReactNode, useContext, useEffect, useLayoutEffect, useRef } from 'react'

/** What an editor deep inside a page tells the page that could make it disappear. */
export interface DirtyGuard {
  isDirty: () => boolean
  /** True once the changes are saved. It reports its own failures. */
  save: () => Promise<boolean>
  /** Called when the person gives the changes up. */
  discard?: () => void
}

/** Kept by a host: `useState(() => new Set<DirtyGuard>())`. */
export type DirtyGuards = Set<DirtyGuard>

const Registry = createContext<DirtyGuards | null>(null)

export function DirtyGuardsProvider({ guards, children }: { guards: DirtyGuards; children: ReactNode }) {
  return <Registry value={guards}>{children}</Registry>
}

/** Declares an editor's unsaved changes to the nearest host; without one it does nothing. */
export function useDirtyGuard(guard: DirtyGuard) {
  const guards = useContext(Registry)
  const latest = useRef(guard)
  useLayoutEffect(() => {
    latest.current = guard
  })

  useEffect(() => {
    if (!guards) return
    const forwarding = {
      isDirty: () => latest.current.isDirty(),
      save: () => latest.current.save(),
      discard: () => latest.current.discard?.(),
    }
    guards.add(forwarding)
    return () => void guards.delete(forwarding)
  }, [guards])
}

/** The first editor with unsaved changes, in the order in which they appeared. */
export const findDirtyGuard = (guards: DirtyGuards) => [...guards].find((guard) => guard.isDirty())
