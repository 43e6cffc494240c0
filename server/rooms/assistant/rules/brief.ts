/*
 * Writes a client's brief by fixed rules out of the gathered material. `writeBrief` parts the
 * workouts into the last four weeks and those before, takes weight trends, score changes and the
 * judgement of the training, and words them into the fields of the brief. A sentence whose
 * condition fails becomes an empty value that is filtered out. `sensitivitiesOf` collects what
 * concerns health, and its result also decides whether the brief asks about it.
 */
import type { ClientBrief } from '@/lib/assistant/records'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { firstNameOf } from '@/lib/base/names'
import { pluralize } from '@/lib/base/text'
import type { UnitSystem } from '@/lib/base/units'
import { formatWeight, formatWeightDifference, weightUnitLabel } from '@/lib/training-log/loads'
import type { Material } from '../material'
import {
  datedLines,
  healthInForms,
  healthTold,
  isAboutHealth,
  lineOf,
  painsIn,
  restOfForms,
  tellsOfHealth,
} from './health'
import { noteText } from './notes'
import { judgeTraining } from './training'
import { changeText, isOfLastWeeks, scoreChanges, trainingText, type WeightTrend, weightTrend } from './trends'
import { ALLERGY, mentions } from './words'

/**
 * Caps what works, what doesn't and the unjudged changes. Sensitivities and open questions are
 * never cut, so no allergy drops out for length.
 */
const LONGEST_LIST = 4

/** Who a client is and where the coach stands with them, said from the records alone. */
export function writeBrief(material: Material): ClientBrief['content'] {
  const { client, activity, checkInDay, checkIns, hidesCheckIns, units } = material
  const name = firstNameOf(client.full_name)
  const isRecent = isOfLastWeeks(material)
  const recent = material.workouts.filter(isRecent)
  const before = material.workouts.filter((workout) => !isRecent(workout))
  // The headline tells of the four-week trend, the trajectory of the longer one. Either may be
  // missing, hence the guards below.
  const recentWeight = weightTrend(material, 4)
  const weight = weightTrend(material, 7)
  const unit = weightUnitLabel(units)
  const changes = scoreChanges(checkIns[0], checkIns[1])
  // Each change is told in one place: `isBetter` true under what works, false under what doesn't,
  // and null, where neither can be said, in the trajectory.
  const unjudged = changes.filter((change) => change.isBetter === null).slice(0, LONGEST_LIST)
  const training = judgeTraining(material)
  const sensitivities = sensitivitiesOf(material)
  const nonEmpty = (lines: (string | false | null | undefined)[]) => lines.filter((line) => Boolean(line)) as string[]
  const workouts = `${trainingText(recent)} in the last four weeks`

  // In the capped lists the order decides what survives: silence and the judgement of the training
  // stand before the score changes, which are cut first.
  return {
    headline: `${name}: ${nonEmpty([workouts, recentWeight && weightText(recentWeight, units)]).join(', ')}.`,
    trajectory: nonEmpty([
      before.length > 0 && `${trainingText(before)} in the four weeks before, ${trainingText(recent)} since.`,
      weight &&
        `${formatWeight(weight.from, units)} ${unit} became ${formatWeight(weight.to, units)} ${unit} in ${pluralize(weight.weeks, 'week')}.`,
      checkIns.length > 0 && `${pluralize(checkIns.length, 'check-in')} in eight weeks.`,
      unjudged.length > 0 && `Changed since the one before: ${unjudged.map(changeText).join(', ')}.`,
    ]).join(' '),
    working: nonEmpty([training.working, ...changes.filter((change) => change.isBetter).map(changeText)]).slice(
      0,
      LONGEST_LIST,
    ),
    not_working: nonEmpty([
      client.status === 'active' &&
        activity.is_quiet &&
        `Has not trained, checked in, written or logged anything for ${pluralize(activity.days_since_activity!, 'day')}`,
      training.notWorking,
      ...changes.filter((change) => change.isBetter === false).map(changeText),
    ]).slice(0, LONGEST_LIST),
    sensitivities,
    logistics: nonEmpty([
      checkInDay && `Check-in day: ${checkInDay}`,
      client.timezone && `Lives by the clock of ${client.timezone.replace(/^.*\//, '').replaceAll('_', ' ')}`,
      client.messaging_mode === 'one_way' && 'Gets messages without answering them',
    ]),
    open_questions: nonEmpty([
      sensitivities.length === 0 && 'Any allergies, past injuries or medication?',
      ...restOfForms(material.otherForms, tellsOfHealth),
      material.unheard(),
      !material.weights[0] && 'How does the weight develop? None was logged in eight weeks.',
      !hidesCheckIns &&
        checkIns.length === 0 &&
        'How do they feel about it? There is no check-in of the last eight weeks.',
      !client.date_of_birth && 'How old are they?',
      !client.height_cm && 'How tall are they?',
    ]),
  }
}

function weightText({ from, to }: WeightTrend, units: UnitSystem) {
  // Compared before conversion, so the choice of units doesn't alter the verdict: 80 to 80.2 is
  // steady, 80 to 79 is lighter. Equal weights end here too, which leaves only "heavier" for the
  // other case below.
  if (Math.abs(to - from) < 0.3) return 'weight steady'
  return `${formatWeightDifference(to, from, units)} ${weightUnitLabel(units)} ${to < from ? 'lighter' : 'heavier'}`
}

/**
 * What the file tells of their health, what they answered and told of it, and what hurt in the last weeks. Allergies stand
 * first, and what was answered with "no" last.
 */
function sensitivitiesOf(material: Material): string[] {
  const { limitations, notes, otherForms, everTold } = material
  // Pinned limitations come first; the others keep their order, and `toSorted` leaves the
  // material's own list as it was.
  const limited = limitations.toSorted((a, b) => Number(Boolean(b.pinned)) - Number(Boolean(a.pinned))).map(noteText)
  const noted = notes.filter((note) => note.category === 'medical' || isAboutHealth(noteText(note))).map(noteText)
  const filed = [...limited, ...noted]
  const ever = everTold()
  const told = [...healthInForms(otherForms), ...healthTold(ever)]
  // What a limitation or note already contains isn't repeated from forms and messages.
  const { lines, noes } = datedLines(told.filter((one) => !filed.some((text) => text.includes(lineOf(one)))))
  // What was told of health counts from any time, but pains only from the last weeks.
  const pains = painsIn(ever)
    .filter(isOfLastWeeks(material))
    .flatMap(({ day, texts }) => texts.map((text) => `${formatDayMonthYear(day)}: ${text}`))
  // The day is part of the compared text, so the same pain on another day stays.
  const unsaid = pains.filter((pain) => !lines.some((text) => text.includes(pain)))
  const all = [...filed, ...lines, ...unsaid]
  // A set keeps the first place of a text. With a knee injury and then a nut allergy in `all`, the
  // allergy moves to the front and isn't repeated after the knee. The `noes` aren't searched for
  // allergies, so a denied one stays at the end.
  return [...new Set([...all.filter((text) => mentions(text, ALLERGY)), ...all, ...noes])]
}
