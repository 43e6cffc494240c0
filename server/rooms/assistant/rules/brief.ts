import type { ClientBrief } from '@/lib/assistant/records'
import { firstNameOf } from '@/lib/base/names'
import { pluralize } from '@/lib/base/text'
import type { UnitSystem } from '@/lib/base/units'
import { formatWeight, weightUnitLabel } from '@/lib/training-log/loads'
import type { Material } from '../material'
import { changeText, scoreChanges, type WeightTrend, weightTrend, workoutCounts } from './trends'
import { cut } from './words'

const LONGEST_LIST = 4

/** Who a client is and where the coach stands with them, said from the records alone. */
export function writeBrief(material: Material): ClientBrief['content'] {
  const { client, activity, checkIns, units } = material
  const name = firstNameOf(client.full_name)
  const { recent, before } = workoutCounts(material)
  const weight = weightTrend(material)
  const unit = weightUnitLabel(units)
  const changes = scoreChanges(checkIns[0], checkIns[1])
  const nonEmpty = (lines: (string | false | null | undefined)[]) => lines.filter((line) => Boolean(line)) as string[]
  const workouts = `${recent === 0 ? 'no workouts' : pluralize(recent, 'workout')} in the last four weeks`

  return {
    headline: `${name}: ${nonEmpty([workouts, weight && weightText(weight, units)]).join(', ')}.`,
    trajectory: nonEmpty([
      before > 0 && `${pluralize(before, 'workout')} in the four weeks before, ${recent} since.`,
      weight &&
        `${formatWeight(weight.from, units)} ${unit} became ${formatWeight(weight.to, units)} ${unit} in ${pluralize(Math.round(weight.days / 7), 'week')}.`,
      checkIns.length > 0 && `${pluralize(checkIns.length, 'check-in')} in eight weeks.`,
    ]).join(' '),
    working: nonEmpty([
      recent >= 8 && `Trains regularly: ${workouts}`,
      ...changes.filter((change) => change.isBetter).map(changeText),
    ]).slice(0, LONGEST_LIST),
    not_working: nonEmpty([
      activity.is_quiet && `No sign of life for ${pluralize(activity.days_since_activity!, 'day')}`,
      recent < before / 2 && `Trains less: ${recent} workouts, after ${before}`,
      ...changes.filter((change) => !change.isBetter).map(changeText),
    ]).slice(0, LONGEST_LIST),
    sensitivities: sensitivitiesOf(material),
    logistics: nonEmpty([
      Boolean(client.check_in_day) && `Checks in on ${client.check_in_day}s`,
      client.timezone && `Lives by the clock of ${client.timezone.replace(/.*\//, '').replaceAll('_', ' ')}`,
      client.messaging_mode === 'one_way' && 'Gets messages without answering them',
    ]),
    open_questions: nonEmpty([
      !material.weights[0] && 'How does the weight develop? None was logged in eight weeks.',
      checkIns.length === 0 && 'How do they feel about it? There is no check-in of the last eight weeks.',
      !client.date_of_birth && 'How old are they?',
      !client.height_cm && 'How tall are they?',
    ]),
  }
}

function weightText({ from, to }: WeightTrend, units: UnitSystem) {
  const change = to - from
  if (Math.abs(change) < 0.3) return 'weight steady'
  return `${formatWeight(Math.abs(change), units)} ${weightUnitLabel(units)} ${change < 0 ? 'lighter' : 'heavier'}`
}

/** Active limitations first, then what stands in the medical notes. */
function sensitivitiesOf({ limitations, notes }: Material) {
  const active = limitations.filter((limitation) => limitation.pinned)
  const medical = notes.filter((note) => note.category === 'medical')
  return [...active, ...medical]
    .map(({ title, content }) => cut([title, content].filter(Boolean).join(': '), 140))
    .slice(0, LONGEST_LIST)
}
