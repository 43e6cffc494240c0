import { useState } from 'react'

/** The last thing given, so that a sheet keeps its content while it slides away. */
export function useLastGiven<T>(value: T | null): T | null {
  const [last, setLast] = useState(value)
  if (value !== null && value !== last) setLast(value)
  return value ?? last
}
