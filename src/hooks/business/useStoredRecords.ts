import { useEffect, useState } from 'react'
import { onSaved } from '@/lib/business/storedRecords'

/** Records of this browser, kept up to date with what is changed on this page and in other tabs. */
export function useStoredRecords<Value>(read: () => Value): Value {
  const [value, setValue] = useState(read)
  useEffect(() => {
    // The same object while nothing has changed, so nothing renders again.
    const refresh = () => setValue(read)
    refresh()
    const stop = onSaved(refresh)
    window.addEventListener('storage', refresh)
    return () => {
      stop()
      window.removeEventListener('storage', refresh)
    }
  }, [read])
  return value
}
