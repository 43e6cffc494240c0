import { clientLocalDate } from '@/lib/base/clientDates'
import { type DayRange, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import type { DailyDataColumn } from '@/lib/daily-data/columnRecords'
import { buildDailyDataColumns } from '@/lib/daily-data/columns'
import type { MetricDirection } from '@/lib/daily-data/directions'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { fieldKindOfQuestion, SCALE_DEFAULTS } from '@/lib/forms/questionKinds'
import { formQuestions } from '@/lib/forms/questions'
import type { FormField } from '@/lib/forms/structure'
import type { GlanceQuestionChoice, GlanceSettings } from '@/lib/progress/glance/settings'
import type { GlanceQuestion } from '@/lib/progress/glance/week'
import type { ClientRow } from '../../../accounts'
import type { Call } from '../../../app'
import type { Store } from '../../../store'
import { dailyLogConfigs, metricsOf } from '../../daily-data/records'
import { formSubmissions, forms } from '../../forms/records'
import { questionDirection, type Scale, scaleOf } from '../../forms/scales'
import { currentCheckIn, isPaused } from '../../forms/schedule'

interface FormAnswer {
  value: number
  /** On which it was asked then: the form, or another one before it, may have had another scale than today. */
  scale: Scale
}

/** A question answered on a scale, wherever the client is asked it. */
export interface ScaleQuestion extends GlanceQuestion {
  /** What check-ins and other forms got for an answer. */
  answers?: ReadonlyMap<IsoDay, FormAnswer>
  /** It records no metric: there is nothing but these answers. */
  isUnlinked?: boolean
  /** As far as somebody has said which answers are the better ones. */
  direction: MetricDirection
}

interface Asking {
  store: Store
  client: ClientRow
  /** What the daily log asks. */
  columns: DailyDataColumn[]
  isLogActive: boolean
  days: DayRange
  /** Whether the reader is told what check-ins ask. */
  seesCheckIns: boolean
  metrics: ReadonlyMap<string, OrgMetric>
}

/** The scale questions of a client, those of the daily log first, as the coach has chosen among them. */
export function scaleQuestions(asking: Asking, chosen: GlanceSettings['questions']): ScaleQuestion[] {
  const { metrics } = asking
  const questions = new Map<string, ScaleQuestion & { isWellness: boolean }>()
  for (const { kind, key, label, group, field, scaleMax } of asking.columns) {
    if (kind !== 'scale') continue
    const scale = { min: field?.config?.min ?? SCALE_DEFAULTS.min, max: scaleMax! }
    const question = plainQuestion(key, label, scale, 'Daily log', questionDirection({ metricId: key }, metrics))
    questions.set(key, { ...question, active: asking.isLogActive, isWellness: group === 'wellness' })
  }
  const untold = new Set<string>()
  for (const { field, isAsked } of checkInQuestions(asking)) {
    const key = keyOf(field)
    if (!asking.seesCheckIns) {
      untold.add(key)
      continue
    }
    const known = questions.get(key)
    const direction = questionDirection(field, metrics)
    if (known) {
      questions.set(key, {
        ...known,
        direction,
        active: known.active || isAsked,
        source: 'Daily log and check-in',
      })
      continue
    }
    questions.set(key, {
      ...plainQuestion(key, field.label, scaleOf(field), 'Check-in', direction),
      active: isAsked,
      isWellness: metrics.get(key)?.category === 'wellness',
      isUnlinked: !field.metricId,
    })
  }
  // A chosen question that is asked no longer stays in the list, so that the coach can take it off.
  for (const { key } of chosen ?? []) {
    const metric = metrics.get(key)
    if (questions.has(key) || untold.has(key) || !metric) continue
    const scale = { min: metric.min_value ?? SCALE_DEFAULTS.min, max: metric.max_value ?? SCALE_DEFAULTS.max }
    const direction = questionDirection({ metricId: key }, metrics)
    const question = plainQuestion(key, metric.name, scale, 'Not asked now', direction)
    questions.set(key, { ...question, active: false, isWellness: false })
  }

  const answers = formAnswers(asking)
  const choices = chosen && new Map(chosen.map((choice) => [choice.key, choice]))
  return [...questions.values()].map(({ isWellness, ...question }) => {
    const choice = choices?.get(question.key)
    return {
      ...question,
      answers: answers.get(question.key),
      // Before anybody has said which answers are good, they tell nothing of how a client feels.
      selected: choices ? Boolean(choice) : isWellness && question.direction !== 'neutral',
      higher_is_worse: choice?.higher_is_worse ?? question.direction === 'down',
    }
  })
}

/** The questions that count, of those that only members are told of who may view check-ins. */
export function untoldQuestions(
  { store, now }: Pick<Call, 'store' | 'now'>,
  client: ClientRow,
  chosen: GlanceSettings['questions'],
): GlanceQuestionChoice[] {
  const today = clientLocalDate(client.timezone, now)
  const log = store.get(dailyLogConfigs, client.id)
  const asking = {
    store,
    client,
    columns: buildDailyDataColumns({ fields: log?.fields_json, habits: null }),
    isLogActive: log?.is_active !== false,
    days: { from: today, to: today },
    metrics: metricsOf(store, client.org_id),
  }
  const told = new Set(scaleQuestions({ ...asking, seesCheckIns: false }, chosen).map(({ key }) => key))
  return scaleQuestions({ ...asking, seesCheckIns: true }, chosen)
    .filter(({ key, selected }) => selected && !told.has(key))
    .map(({ key, higher_is_worse }) => ({ key, higher_is_worse }))
}

const plainQuestion = (
  key: string,
  label: string,
  scale: Scale,
  source: string,
  direction: MetricDirection,
): ScaleQuestion => ({
  key,
  label,
  ...scale,
  source,
  selected: false,
  active: true,
  higher_is_worse: direction === 'down',
  direction,
})

/** As the answers are recorded: by metric where there is one. */
const keyOf = ({ metricId, id }: FormField) => metricId || id

function checkInQuestions({ store, client }: Asking) {
  const current = currentCheckIn(store, client.id)
  if (!current) return []
  const isAsked = !isPaused(store, current)
  return formQuestions(store.get(forms, current.form_id)?.fields_json)
    .filter((field) => fieldKindOfQuestion(field) === 'scale')
    .map((field) => ({ field, isAsked }))
}

/** What the client answered on scales in any form, by question and day. */
function formAnswers({ store, client, days }: Asking): Map<string, Map<IsoDay, FormAnswer>> {
  const found = new Map<string, Map<IsoDay, FormAnswer>>()
  // Moments in Greenwich, days where the client lives: the first and the last may lie a day off.
  const submitted_at = { from: shiftIsoDate(days.from, -1), to: shiftIsoDate(days.to, 2) }
  for (const sent of store.list(formSubmissions, { client_id: client.id, submitted_at }, { order: 'submitted_at' })) {
    const day = clientLocalDate(client.timezone, new Date(sent.submitted_at))
    for (const field of formQuestions(sent.form_fields_json ?? store.get(forms, sent.form_id)?.fields_json)) {
      const answer = sent.responses_json[field.id]
      const value = answer === '' || answer == null ? Number.NaN : Number(answer)
      if (fieldKindOfQuestion(field) !== 'scale' || !Number.isFinite(value)) continue
      const key = keyOf(field)
      if (!found.has(key)) found.set(key, new Map())
      found.get(key)!.set(day, { value, scale: scaleOf(field) })
    }
  }
  return found
}
