import { useEffect, useRef, useState } from 'react'
import { toast } from '@/hooks/toast'

/**
 * An answer that the assistant has ready, after the time that a real one might take. It is dropped with the page's
 * section.
 */
export function useFixedAnswer<Answer>(answer: Answer, delayMs: number, done: string) {
  const [given, setGiven] = useState<Answer>()
  const [isBusy, setIsBusy] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])

  function ask() {
    setIsBusy(true)
    clearTimeout(timer.current)
    timer.current = setTimeout(() => {
      setGiven(answer)
      setIsBusy(false)
      toast.success(done)
    }, delayMs)
  }

  return { answer: given, isBusy, ask }
}
