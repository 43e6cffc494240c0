import { clientLocalDate } from '@/lib/base/clientDates'
import type { IsoDay } from '@/lib/base/dates'
import type { DailyDataColumn } from '@/lib/daily-data/columnRecords'
import { metricDirection } from '@/lib/daily-data/columns'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { fieldKindOfQuestion, SCALE_DEFAULTS, SLIDER_DEFAULTS } from '@/lib/forms/questionKinds'
import { formQuestions } from '@/lib/forms/questions'
import type { FormField } from '@/lib/forms/structure'
import type { GlanceSettings } from '@/lib/progress/glance/settings'
import type { GlanceQuestion } from '@/lib/progress/glance/week'
import type { ClientRow } from '../../../accounts'
import type { Store } from '../../../store'
import { formSubmissions, forms } from '../../forms/records'
import { currentCheckIn, isPaused } from '../../forms/schedule'

interface Scale {
  min: number
  max: number
}

/** A question answered on a scale, wherever the client is asked it. */
export interface ScaleQuestion extends GlanceQuestion {
  /** Of the check-in, which may ask the same on another scale. */
  checkInScale?: Scale
  /** The answers to a check-in's question that records no metric. */
  answers?: ReadonlyMap<IsoDay, number>
}

interface Asking {
  store: Store
  client: ClientRow
  /** What the daily log asks. */
  columns: DailyDataColumn[]
  isLogActive: boolean
  /** Null for a reader who may see no check-ins. */
  checkIns: { from: IsoDay; to: IsoDay } | null
  metrics: ReadonlyMap<string, OrgMetric>
}

/** The scale questions of a client, those of the daily log first, as the coach has chosen among them. */
export function scaleQuestions(asking: Asking, chosen: GlanceSettings['questions']): ScaleQuestion[] {
  const { metrics } = asking
  const questions = new Map<string, ScaleQuestion & { isWellness: boolean }>()
  for (const { kind, key, label, group, field, scaleMax } of asking.columns) {
    if (kind !== 'scale') continue
    const scale = { min: field?.config?.min ?? SCALE_DEFAULTS.min, max: scaleMax! }
    const question = plainQuestion(key, label, scale, 'Daily log', metrics)
    questions.set(key, { ...question, active: asking.isLogActive, isWellness: group === 'wellness' })
  }
  for (const { field, isAsked } of checkInQuestions(asking)) {
    const key = field.metricId || field.id
    const known = questions.get(key)
    const scale = scaleOf(field)
    if (known) {
      questions.set(key, {
        ...known,
        checkInScale: scale,
        active: known.active || isAsked,
        source: 'Daily log and check-in',
      })
      continue
    }
    questions.set(key, {
      ...plainQuestion(key, field.label, scale, 'Check-in', metrics),
      active: isAsked,
      isWellness: metrics.get(key)?.category === 'wellness',
      ...(!field.metricId && { answers: answersTo(asking, field) }),
    })
  }
  // A chosen question that is asked no longer stays in the list, so that the coach can take it off.
  for (const { key } of chosen ?? []) {
    const metric = metrics.get(key)
    if (questions.has(key) || !metric) continue
    const scale = { min: metric.min_value ?? SCALE_DEFAULTS.min, max: metric.max_value ?? SCALE_DEFAULTS.max }
    const question = plainQuestion(key, metric.name, scale, 'No longer asked', metrics)
    questions.set(key, { ...question, active: false, isWellness: false })
  }

  const choices = chosen && new Map(chosen.map((choice) => [choice.key, choice]))
  return [...questions.values()].map(({ isWellness, ...question }) => {
    const choice = choices?.get(question.key)
    return {
      ...question,
      selected: choices ? Boolean(choice) : isWellness,
      higher_is_worse: choice?.higher_is_worse ?? question.higher_is_worse,
    }
  })
}

const plainQuestion = (
  key: string,
  label: string,
  scale: Scale,
  source: string,
  metrics: Asking['metrics'],
): ScaleQuestion => ({
  key,
  label,
  ...scale,
  source,
  selected: false,
  active: true,
  higher_is_worse: metricDirection(key) === 'down' || Boolean(metrics.get(key)?.is_inverted),
})

function checkInQuestions({ store, client, checkIns }: Asking) {
  const current = checkIns && currentCheckIn(store, client.id)
  if (!current) return []
  const isAsked = !isPaused(store, current)
  return formQuestions(store.get(forms, current.form_id)?.fields_json)
    .filter((field) => fieldKindOfQuestion(field) === 'scale')
    .map((field) => ({ field, isAsked }))
}

function scaleOf({ type, validation }: FormField): Scale {
  const standard = type === 'slider' ? SLIDER_DEFAULTS : SCALE_DEFAULTS
  return { min: validation?.min ?? standard.min, max: validation?.max ?? standard.max }
}

function answersTo({ store, client, checkIns }: Asking, { id }: FormField): Map<IsoDay, number> {
  // Moments in Greenwich, days where the client lives: the last evening may be the next day there.
  const sent = store.list(
    formSubmissions,
    { client_id: client.id, submitted_at: { from: checkIns!.from, to: `${checkIns!.to}T99` } },
    { order: 'submitted_at' },
  )
  return new Map(
    sent.flatMap(({ submitted_at, responses_json }) => {
      const answer = responses_json[id]
      const value = answer === '' || answer == null ? Number.NaN : Number(answer)
      return Number.isFinite(value) ? [[clientLocalDate(client.timezone, new Date(submitted_at)), value]] : []
    }),
  )
}
