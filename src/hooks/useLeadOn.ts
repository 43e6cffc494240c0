import { useCallback, useLayoutEffect, useRef } from 'react'
import { type To, useNavigate } from 'react-router'

/** Leads to another page once something is saved. Whoever has gone elsewhere before the answer came stays there. */
export function useLeadOn() {
  const navigate = useNavigate()
  const isHere = useRef(false)
  useLayoutEffect(() => {
    isHere.current = true
    return () => {
      isHere.current = false
    }
  }, [])
  return useCallback(
    (to: To, options?: { replace?: boolean; state?: unknown }) => void (isHere.current && navigate(to, options)),
    [navigate],
  )
}
