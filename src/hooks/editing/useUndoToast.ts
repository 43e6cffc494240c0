import { useCallback, useEffect, useRef } from 'react'
import { toast } from '@/hooks/toast'
import { toastWithUndo } from './toastDeleted'

/**
 * Says what a single click has just taken out of an editor, and offers to put it back. Once the editor is closed, there
 * is nothing to put it back into.
 */
export function useUndoToast() {
  const shown = useRef<(string | number)[]>([])
  useEffect(() => () => shown.current.forEach(toast.dismiss), [])
  return useCallback((text: string, undo: () => unknown, description?: string) => {
    shown.current.push(toastWithUndo(text, undo, description))
  }, [])
}
