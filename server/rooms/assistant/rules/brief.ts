import type { ClientBrief } from '@/lib/assistant/records'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { firstNameOf } from '@/lib/base/names'
import { pluralize } from '@/lib/base/text'
import type { UnitSystem } from '@/lib/base/units'
import { formatWeight, formatWeightDifference, weightUnitLabel } from '@/lib/training-log/loads'
import type { Material } from '../material'
import type { Answer } from '../told'
import { isAboutAllergy, isAboutInjury } from './complaints'
import { noteText } from './notes'
import { judgeTraining } from './training'
import { changeText, isOfLastWeeks, said, scoreChanges, trainingText, type WeightTrend, weightTrend } from './trends'
import { ALLERGY, mentions } from './words'

const LONGEST_LIST = 4

/** Who a client is and where the coach stands with them, said from the records alone. */
export function writeBrief(material: Material): ClientBrief['content'] {
  const { client, activity, checkIns, hidesCheckIns, units } = material
  const name = firstNameOf(client.full_name)
  const isRecent = isOfLastWeeks(material)
  const recent = material.workouts.filter(isRecent)
  const before = material.workouts.filter((workout) => !isRecent(workout))
  const recentWeight = weightTrend(material, 4)
  const weight = weightTrend(material, 7)
  const unit = weightUnitLabel(units)
  const changes = scoreChanges(checkIns[0], checkIns[1])
  const unjudged = changes.filter((change) => change.isBetter === null).slice(0, LONGEST_LIST)
  const training = judgeTraining(material)
  const nonEmpty = (lines: (string | false | null | undefined)[]) => lines.filter((line) => Boolean(line)) as string[]
  const workouts = `${trainingText(recent)} in the last four weeks`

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
        `Has not trained, checked in or written for ${pluralize(activity.days_since_activity!, 'day')}`,
      training.notWorking,
      ...changes.filter((change) => change.isBetter === false).map(changeText),
    ]).slice(0, LONGEST_LIST),
    sensitivities: sensitivitiesOf(material),
    logistics: nonEmpty([
      Boolean(client.check_in_day) && `Checks in on ${client.check_in_day}s`,
      client.timezone && `Lives by the clock of ${client.timezone.replace(/^.*\//, '').replaceAll('_', ' ')}`,
      client.messaging_mode === 'one_way' && 'Gets messages without answering them',
    ]),
    open_questions: nonEmpty([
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
  if (Math.abs(to - from) < 0.3) return 'weight steady'
  return `${formatWeightDifference(to, from, units)} ${weightUnitLabel(units)} ${to < from ? 'lighter' : 'heavier'}`
}

/** Every allergy, wherever it was told, and all else that the file tells of their health. */
function sensitivitiesOf(material: Material): string[] {
  const { limitations, notes, otherForms } = material
  const active = limitations.filter((limitation) => limitation.pinned).map(noteText)
  const medical = notes.filter((note) => note.category === 'medical').map(noteText)
  const allergies = [...active, ...notes.map(noteText)].filter((text) => mentions(text, ALLERGY))
  const answersAbout = (isMeant: (answer: Answer) => boolean) =>
    otherForms.flatMap(({ answers }) => answers.filter(isMeant).map(({ question, text }) => said(question, text)))
  const filed = [...allergies, ...answersAbout(isAboutAllergy), ...active, ...answersAbout(isAboutInjury), ...medical]
  const written = allergiesWritten(material.everTold()).filter(({ text }) => !filed.some((one) => one.includes(text)))
  return [...new Set([...filed, ...written.map(({ day, text }) => `${formatDayMonthYear(day)}: ${text}`)])]
}

/**
 * What messages and check-ins tell of allergies, newest first. Each is told whole, as the allergies may stand in the
 * next sentence, and with its day, as it may have been taken back since.
 */
function allergiesWritten({ messages, checkIns }: ReturnType<Material['everTold']>) {
  const answers = checkIns.flatMap(({ day, answers }) => answers.map((answer) => ({ ...answer, day })))
  const told = [...messages.map(({ day, text }) => ({ day, text, question: '' })), ...answers]
    .filter(isAboutAllergy)
    .sort((a, b) => b.day.localeCompare(a.day))
    .map(({ day, question, text }) => ({ day, text: question ? said(question, text) : text }))
  // What is said every week stands there once, with its last day.
  return told.filter(({ text }, index) => told.findIndex((one) => one.text === text) === index)
}
