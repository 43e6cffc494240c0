import { type RefObject, useCallback, useEffect, useRef, useState } from 'react'
import { toast } from '@/hooks/toast'
import { isSameValue } from '@/lib/base/sameValue'
import {
  buildImportMapping,
  type ImportEdits,
  initialResolutions,
  isReadableSheet,
  type LeftReview,
  switchSheet,
  withLeftReview,
} from '@/lib/import/jobs/mapping'
import type { ImportJob, ImportMapping, ImportPreview, ImportSheetMapping } from '@/lib/import/jobs/records'
import { usePreviewImportMapping } from './useImports'

const PREVIEW_DEBOUNCE_MS = 700

/**
 * The coach's changes to a proposed mapping, and what importing it would do now. `left` outlasts the review: an update of
 * the server has the file read anew.
 */
export function useImportReview(job: ImportJob & { mapping: ImportMapping }, left: RefObject<LeftReview | null>) {
  const [initial] = useState(
    (): ImportEdits => ({
      sheets: job.mapping.sheets,
      answers: job.mapping.answers ?? {},
      resolutions: initialResolutions(job.mapping, job.preview),
    }),
  )
  const [edits, setEdits] = useState(() =>
    left.current?.importId === job.id ? withLeftReview(initial, left.current) : initial,
  )
  useEffect(() => {
    left.current = { importId: job.id, proposed: initial, edits }
  }, [left, job.id, initial, edits])
  const [preview, setPreview] = useState<ImportPreview>(job.preview ?? {})
  /** Those that the preview tells of. */
  const [previewed, setPreviewed] = useState(initial)
  const { mutateAsync: refresh } = usePreviewImportMapping(job.id)
  const latest = useRef(0)

  const { mapping } = job
  useEffect(() => {
    if (edits === previewed) return
    const timer = setTimeout(async () => {
      const request = ++latest.current
      // Where it fails, the mutation says so, and what was shown before stays.
      const next = await refresh(buildImportMapping(mapping, edits)).catch(() => null)
      // Of several under way only the last one knows all edits.
      if (request !== latest.current) return
      if (next) setPreview(next)
      setPreviewed(edits)
    }, PREVIEW_DEBOUNCE_MS)
    return () => clearTimeout(timer)
  }, [edits, previewed, mapping, refresh])

  const change = useCallback((changes: Partial<ImportEdits>) => setEdits((last) => ({ ...last, ...changes })), [])
  const changeSheet = (at: number, next: ImportSheetMapping) =>
    setEdits((last) => ({ ...last, sheets: last.sheets.map((sheet, index) => (index === at ? next : sheet)) }))

  function setSheetImported(at: number, on: boolean) {
    const sheet = edits.sheets[at]!
    if (on && !isReadableSheet(sheet)) {
      toast.error('This sheet holds nothing the importer can read: no table, no program, no plan.')
      return
    }
    changeSheet(at, switchSheet(sheet, on))
  }

  return {
    edits,
    preview,
    isRefreshing: edits !== previewed,
    isDirty: !isSameValue(edits, initial),
    change,
    changeSheet,
    setSheetImported,
    mappingToSend: () => buildImportMapping(mapping, edits),
  }
}
