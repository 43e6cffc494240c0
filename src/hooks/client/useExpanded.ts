import { useState } from 'react'

/** Which rows of a list are unfolded, each by itself. */
export function useExpanded() {
  const [ids, setIds] = useState<readonly string[]>([])
  return {
    isExpanded: (id: string) => ids.includes(id),
    toggle: (id: string) => setIds(ids.includes(id) ? ids.filter((one) => one !== id) : [...ids, id]),
  }
}
