import { useSearchParams } from 'react-router'
import { defaultRange } from '@/lib/admin/ai/range'

/** The days that the AI page reports on. An emptied end stays open, so it remains in the URL. */
export function useAiRange() {
  const [params, setParams] = useSearchParams()
  const usual = defaultRange()
  const range = { from: params.get('from') ?? usual.from, to: params.get('to') ?? usual.to }

  const change = (days: Partial<typeof range>) =>
    setParams(
      () => {
        const after = new URLSearchParams(window.location.search)
        // Other days have other pages of calls.
        after.delete('page')
        for (const [name, day] of Object.entries(days)) after.set(name, day)
        return after
      },
      { replace: true, preventScrollReset: true },
    )
  return { range, change }
}
