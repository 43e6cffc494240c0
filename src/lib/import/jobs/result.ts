import { pluralize } from '@/lib/base/text'
import { type ImportStatus, isImportRunning, type StructuresCreated } from './records'

export const IMPORT_STEPS: { label: string; statuses: ImportStatus[] }[] = [
  { label: 'Upload', statuses: [] },
  { label: 'AI analysis', statuses: ['pending', 'extracting', 'analyzing'] },
  { label: 'Your review', statuses: ['ready_for_review'] },
  { label: 'Import', statuses: ['importing'] },
  { label: 'Done', statuses: ['completed', 'undone'] },
]

export function importStepIndex(status: ImportStatus): number {
  if (status === 'failed' || status === 'cancelled') return 1
  return Math.max(
    0,
    IMPORT_STEPS.findIndex(({ statuses }) => statuses.includes(status)),
  )
}

export type StepState = 'done' | 'active' | 'waiting'

export function stepStates(status: ImportStatus): { state: StepState; isRunning: boolean }[] {
  const current = importStepIndex(status)
  const isOver = status === 'completed' || status === 'undone'
  return IMPORT_STEPS.map((_, at) => {
    const state = at < current || (at === current && isOver) ? 'done' : at === current ? 'active' : 'waiting'
    return { state, isRunning: state === 'active' && isImportRunning({ status }) }
  })
}

/** A sentence for each record that was made from a whole sheet. */
export function structureResultLines(created: StructuresCreated): string[] {
  const { supplements, checkin, daily_log, food_database, weekly_targets, calendar } = created
  const answers = Number(checkin?.submissions ?? 0)
  const sessions = [
    Number(calendar?.planned ?? 0) > 0 && `${pluralize(Number(calendar!.planned), 'session')} scheduled`,
    Number(calendar?.completed ?? 0) > 0 && `${pluralize(Number(calendar!.completed), 'past session')} marked done`,
  ].filter(Boolean)
  return [
    supplements && `Supplement plan "${supplements.name}" with ${pluralize(supplements.items, 'item')}.`,
    checkin &&
      `Check-in form "${checkin.name}" with ${pluralize(checkin.fields, 'field')}${answers > 0 ? ` and ${pluralize(answers, 'past submission')}` : ''}.`,
    (checkin?.unlinked?.length ?? 0) > 0 &&
      `New answers to ${checkin!.unlinked!.join(', ')} stay in the check-in: their metrics can’t take them. To go on with these charts, ask for them in the form as the metric does.`,
    daily_log && `Daily log template "${daily_log.name}" with ${pluralize(daily_log.fields, 'field')}.`,
    food_database &&
      `${pluralize(food_database.created, 'food')} added to your library (${food_database.matched} already existed).`,
    weekly_targets && `${pluralize(weekly_targets.written, 'weekly target')} written to the roadmap.`,
    sessions.length > 0 && `Calendar: ${sessions.join(', ')}.`,
  ].filter((line) => typeof line === 'string')
}

/** What becomes of values of days for which the clients have others of their own. */
export const behindLine = (count: number) =>
  `${pluralize(count, 'value')} ${count === 1 ? 'changes' : 'change'} nothing: the client’s own of that day ${count === 1 ? 'stays' : 'stay'} in force.`

/** The first names, and how many more there are. */
export function namesAndMore(names: string[], most = 12): string {
  const more = names.length - most
  return names.slice(0, most).join(', ') + (more > 0 ? ` +${more} more` : '')
}
