import { useEffect } from 'react'

/** On Android the back gesture closes what this stands in, just as Escape would, and doesn't leave the page. */
export function BackCloses() {
  useEffect(() => {
    if (!('CloseWatcher' in window)) return
    const watcher = new CloseWatcher()
    watcher.onclose = () => document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
    return () => watcher.destroy()
  }, [])
  return null
}
