import { useEffect, useState } from 'react'
import { readStoredJson, store } from '@/lib/core/browserStorage'
import type { DailyDataColumn } from '@/lib/daily-data/columnRecords'

const NEW_COLUMN_SEEN_PREFIX = 'dd-seen:'
const NEW_COLUMN_DAYS = 7
const DAY_MS = 86_400_000

/** When each column was first seen; 0 for those that were there at the first visit. */
type Seen = Record<string, number>

const isRecord = (value: unknown): value is Seen => typeof value === 'object' && value !== null && !Array.isArray(value)

/** Remembers the columns that are seen for the first time. Returns those that count as new. */
function noteSeen(clientId: string, keys: string[], now: number): string[] {
  const place = `${NEW_COLUMN_SEEN_PREFIX}${clientId}`
  const before = readStoredJson<unknown>(place)
  const isFirstVisit = !isRecord(before)
  const seen: Seen = isFirstVisit ? {} : { ...before }
  for (const key of keys) seen[key] ??= isFirstVisit ? 0 : now
  store(place, JSON.stringify(seen))
  return isFirstVisit ? [] : keys.filter((key) => seen[key]! > 0 && now - seen[key]! < NEW_COLUMN_DAYS * DAY_MS)
}

/** The questions that joined a client's daily log since the coach last looked: they are marked for a week. */
export function useNewColumnKeys(clientId: string, columns: DailyDataColumn[]): ReadonlySet<string> {
  const [newKeys, setNewKeys] = useState<ReadonlySet<string>>(new Set())
  const asked = columns.filter((column) => column.source === 'form' || column.source === 'custom')
  const askedText = JSON.stringify(asked.map((column) => column.key).sort())

  useEffect(() => {
    const keys: string[] = JSON.parse(askedText)
    if (clientId && keys.length > 0) setNewKeys(new Set(noteSeen(clientId, keys, Date.now())))
  }, [clientId, askedText])

  return newKeys
}
