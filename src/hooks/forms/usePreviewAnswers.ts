import { useState } from 'react'
import { useLatestMetricEntries } from '@/hooks/metrics/useLatestMetricEntries'
import { lookUp } from '@/lib/base/objects'
import { isEmptyAnswer } from '@/lib/forms/answers'
import type { FormAnswers } from '@/lib/forms/builder/conditions'
import { METRIC_SOURCE_LABELS, PREFILL_WINDOW_DAYS, prefillAnswerFromEntry } from '@/lib/forms/preview'
import type { FormField } from '@/lib/forms/structure'

interface PrefillHint {
  sourceLabel: string
  recordedDate: string
}

/**
 * The answers tried out in a form's preview: what the coach typed, and around it the values of a chosen client. An
 * answer that the coach touched is theirs: it is not filled in again until another client is chosen.
 */
export function usePreviewAnswers(fields: FormField[]) {
  const [clientId, setClientId] = useState('')
  const [own, setOwn] = useState<FormAnswers>({})
  const [touched, setTouched] = useState<ReadonlySet<string>>(new Set())

  const metricKeys = [...new Set(fields.flatMap((field) => field.metricId || []))]
  const { data: entries = {} } = useLatestMetricEntries(clientId, metricKeys, { windowDays: PREFILL_WINDOW_DAYS })

  const answers: FormAnswers = { ...own }
  const hints = new Map<string, PrefillHint>()
  for (const field of fields) {
    const entry = clientId && field.metricId ? lookUp(entries, field.metricId) : undefined
    if (!entry || touched.has(field.id) || !isEmptyAnswer(own[field.id])) continue
    const value = prefillAnswerFromEntry(field, entry)
    if (value === undefined) continue
    answers[field.id] = value
    hints.set(field.id, {
      sourceLabel: lookUp(METRIC_SOURCE_LABELS, entry.source_type) ?? entry.source_type,
      recordedDate: entry.recorded_date,
    })
  }

  return {
    clientId,
    answers,
    hints,
    answer(fieldId: string, value: unknown) {
      setOwn((before) => ({ ...before, [fieldId]: value }))
      setTouched((before) => new Set(before).add(fieldId))
    },
    previewAs(next: string) {
      setClientId(next)
      setTouched(new Set())
    },
  }
}
