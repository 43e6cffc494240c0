/*
 * Parses the question library once, while the module loads, into a map from slug to direction that
 * holds scale questions only. `questionDirection` passes this map on with the caller's metrics,
 * and `directionOfQuestion` decides. The range is separate and comes from the field itself.
 */
import { type MetricDirection, metricDirection } from '@/lib/daily-data/directions'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { directionOfQuestion } from '@/lib/forms/directions'
import { SCALE_DEFAULTS, SLIDER_DEFAULTS } from '@/lib/forms/questionKinds'
import type { FormField } from '@/lib/forms/structure'
import { QUESTION_LIBRARY } from './questionLibrary'

/*
 * How an answer on a scale is read: from where to where it could lie, and which end is the better one.
 */

export interface Scale {
  min: number
  max: number
}

export function scaleOf({ type, validation }: Pick<FormField, 'type' | 'validation'>): Scale {
  const standard = type === 'slider' ? SLIDER_DEFAULTS : SCALE_DEFAULTS
  // Each end falls back by itself, and `??` keeps a limit of 0: a slider with only a max of 50
  // takes its min from `SLIDER_DEFAULTS`.
  return { min: validation?.min ?? standard.min, max: validation?.max ?? standard.max }
}

const libraryLines = Object.values(QUESTION_LIBRARY).flatMap(({ questions }) => questions.split('\n').filter(Boolean))

export const LIBRARY_DIRECTIONS = new Map(
  libraryLines.flatMap((line): [string, MetricDirection][] => {
    const [slug = '', , kind = '', metric] = line.split(' | ')
    if (!kind.startsWith('scale ')) return []
    if (metric) return [[slug, metricDirection(metric)]]
    const exception = /, (\w+) is better$/.exec(kind)?.[1]
    // 'low' gives 'down', any other word, such as 'neither', 'neutral', and no exception 'up'.
    return [[slug, exception === 'low' ? 'down' : exception ? 'neutral' : 'up']]
  }),
)

export const questionDirection = (
  question: Pick<FormField, 'metricId' | 'smartFieldSlug'>,
  metrics: ReadonlyMap<string, OrgMetric>,
): MetricDirection => directionOfQuestion(question, { metrics, library: LIBRARY_DIRECTIONS })
