/*
 * Answers the request for a client's week: clientOf settles the client first, then the query is
 * parsed, and weekGlanceOf works out the figures. Every query field may be left out and then takes
 * its default, so a bare request is complete. Whether the caller may see check-ins is passed on,
 * as it decides which questions they get.
 */
import { z } from 'zod'
import {
  GLANCE_CHART_RANGES,
  GLANCE_PARTS,
  type GlancePart,
  normalizeGlanceSettings,
} from '@/lib/progress/glance/settings'
import { clientOf, hasRight } from '../../../access'
import { cachedRoute } from '../../../app'
import { isoDay } from '../../../fields'
import { weekGlanceOf } from './week'

const isPart = (text: string): text is GlancePart => GLANCE_PARTS.includes(text as GlancePart)

const questions = z
  .array(z.object({ key: z.string().min(1).max(200), higher_is_worse: z.boolean().default(false) }))
  .max(200)
  .nullable()

/** "default", or the coach's choice as JSON. */
const questionsAsked = z
  .string()
  .max(60_000)
  .transform((text, context) => {
    // Null means that no choice was made, while an empty list is a choice of no questions. The two
    // must stay apart.
    if (text === 'default') return null
    try {
      return JSON.parse(text)
    } catch {
      // The added issue makes parsing fail; the value returned after it is not used.
      context.addIssue('This is no list of questions.')
      return z.NEVER
    }
  })
  .pipe(questions)

const asked = z.object({
  show: z
    .string()
    .default(GLANCE_PARTS.join(','))
    .transform((text) => text.split(',').filter(Boolean))
    .refine((parts) => parts.every(isPart), 'There is no such part.'),
  questions: questionsAsked.default(null),
  chart: z.string().min(1).max(200).default('sys-weight'),
  range: z.enum(GLANCE_CHART_RANGES.map((weeks) => `${weeks}w`)).default('8w'),
  week: isoDay.optional(),
})

/** One week of a client in six parts, next to what their weeks are usually like. */
cachedRoute('/clients/:id/week-glance', (call) => {
  const client = clientOf(call, call.params.id!)
  const { show, questions, chart, range, week } = asked.parse(call.query)
  // Parsing stops at the letter, so 8w becomes 8.
  const settings = normalizeGlanceSettings({
    show: Object.fromEntries(GLANCE_PARTS.map((part) => [part, show.includes(part)])),
    questions,
    chart_metric: chart,
    chart_range: Number.parseInt(range, 10),
  })
  const seesCheckIns = hasRight(call, client.org_id, 'can_view_check_ins')
  return weekGlanceOf(call, client, { settings, week, seesCheckIns })
})
