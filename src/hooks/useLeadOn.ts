import { useCallback, useLayoutEffect, useRef } from 'react'
import { type To, useNavigate } from 'react-router'
import { isLeaving } from './editing/leavePage'

let isLeading = false

/** Whether the page is being left by what was saved on it, and not by the person. */
export const isLedOn = () => isLeading

/**
 * Leads to another page once something is saved. Whoever has gone elsewhere before the answer came stays there, and whoever
 * is just leaving gets where they wanted.
 */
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
    (to: To, options?: { replace?: boolean; state?: unknown }) => {
      if (!isHere.current || isLeaving()) return
      isLeading = true
      void navigate(to, options)
      isLeading = false
    },
    [navigate],
  )
}
