import { useEffect, useEffectEvent, useRef } from 'react'

/** Opens a list's own form whenever a button outside it raises the count. A list that comes later ignores old presses. */
export function useAddTrigger(count: number, add: () => void) {
  const seen = useRef(count)
  const onPressed = useEffectEvent(add)
  useEffect(() => {
    if (count === seen.current) return
    seen.current = count
    if (count > 0) onPressed()
  }, [count])
}
