import { useEffect, useRef, useState } from 'react'
import { afterPaint } from '../screen/afterPaint'
import { useLatest } from '../useLatest'

/** Whatever may save, undo or leave begins with one of these. */
const NEXT_MOVES = ['keydown', 'pointerdown', 'focusout']

/**
 * For a field of a large editor: what is typed is on the screen first, and then the editor hears of it and renders itself.
 * It hears sooner when the person does anything else, or the field goes away. The owner may still change or refuse it.
 */
export function useBufferedInput<T>(value: T, onChange: (value: T) => void): [T, (typed: T) => void] {
  const [typed, setTyped] = useState<{ value: T } | null>(null)
  const owner = useLatest(onChange)
  const handOver = useRef<(() => void) | null>(null)
  useEffect(() => () => handOver.current?.(), [])

  function type(next: T) {
    // Text can also arrive without a key, as from dictation.
    handOver.current?.()
    const now = () => {
      handOver.current = null
      callOff()
      for (const move of NEXT_MOVES) window.removeEventListener(move, now, true)
      owner.current(next)
      setTyped(null)
    }
    const callOff = afterPaint(now)
    for (const move of NEXT_MOVES) window.addEventListener(move, now, true)
    handOver.current = now
    setTyped({ value: next })
  }

  return [typed ? typed.value : value, type]
}
