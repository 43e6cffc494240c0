import { createContext, type ReactNode, useContext, useEffect, useLayoutEffect, useRef } from 'react'

/** What an editor or form deep inside a page tells the page that could make it disappear. */
export interface DirtyGuard {
  isDirty: () => boolean
  /** They are on their way: giving them up stops nothing. */
  isSaving?: () => boolean
  /** True once the changes are saved. It reports its own failures. Without it the question is only whether to discard. */
  save?: () => Promise<boolean>
  /** Called when the person gives the changes up. */
  discard?: () => void
  /** Asked about after this one. Nothing is discarded before both are answered. */
  next?: DirtyGuard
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

  const canSave = Boolean(guard.save)
  useEffect(() => {
    if (!guards) return
    const forwarding = {
      isDirty: () => latest.current.isDirty(),
      isSaving: () => latest.current.isSaving?.() ?? false,
      save: canSave ? async () => (await latest.current.save?.()) ?? false : undefined,
      discard: () => latest.current.discard?.(),
    }
    guards.add(forwarding)
    return () => void guards.delete(forwarding)
  }, [guards, canSave])
}

/** What to ask about: all small forms with unsaved input at once, then each editor with unsaved changes in turn. */
export function findDirtyGuard(guards: DirtyGuards): DirtyGuard | undefined {
  const dirty = [...guards].filter((guard) => guard.isDirty())
  const editors = dirty
    .filter((guard) => guard.save)
    .reduceRight<DirtyGuard | undefined>((next, guard) => ({ ...guard, next }), undefined)
  const forms = dirty.filter((guard) => !guard.save)
  if (forms.length === 0) return editors
  const discard = () => {
    for (const form of forms) form.discard?.()
  }
  const open = () => forms.filter((form) => guards.has(form) && form.isDirty())
  return {
    isDirty: () => open().length > 0,
    isSaving: () => open().length > 0 && open().every((form) => form.isSaving?.()),
    discard,
    next: editors,
  }
}
