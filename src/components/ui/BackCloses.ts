import { useEffect } from 'react'

/** On Android the back gesture closes what this stands in, just as Escape would, and doesn't leave the page. */
export function BackCloses() {
  useEffect(() => {
    if (!('CloseWatcher' in window)) return
    let watcher: CloseWatcher
    // Each watcher hears one gesture only. A form that asks about its changes first is still open after that.
    const watch = () => {
      watcher = new CloseWatcher()
      watcher.onclose = () => {
        watch()
        // Cancelable like the real key: a dialog that holds a draft refuses it.
        document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true }))
      }
    }
    watch()
    return () => watcher.destroy()
  }, [])
  return null
}
