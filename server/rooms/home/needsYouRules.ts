import { pluralize } from '@/lib/base/text'
import type { UnitSystem } from '@/lib/base/units'
import type { ClientActivity } from '@/lib/client/records'
import type { NeedsYouCategory, NeedsYouEntry, NeedsYouReason } from '@/lib/home/needsYou'
import { type BestSet, formatSet } from '@/lib/training-log/bestSets'
import type { FlaggedAnswer } from '@/lib/training-log/feedbackChips'
import { formatWeight, formatWeightDifference, weightUnitLabel } from '@/lib/training-log/loads'
import { type Adherence, adherencePercent } from '../../engines/consistency'

/*
 * Who needs the coach, judged from what the practice knows of a client. Nothing here reads or writes.
 */

export interface RecentAdherence {
  /** In the seven days up to yesterday. */
  lately: Adherence
  /** The percentage of an average week. */
  usual: number | null
}

/** Where a phase wants the body weight to go. */
export type WeightAim = 'down' | 'up' | 'steady'

/** What explains a weight that doesn't go down. */
export type HeldBy = 'at the goal weight' | 'after a refeed or off-plan day'

export interface ClientFacts {
  firstName: string
  units: UnitSystem
  activity: ClientActivity
  training: RecentAdherence
  nutrition: RecentAdherence
  /** Kilograms: averages that each end a week after the one before, the latest last. */
  weights: (number | null)[]
  phase?: { label: string; aim: WeightAim; held?: HeldBy }
  /** What a phase was to bring that had been deleted or put aside by its first day. */
  lacking?: { label: string; what: string; daysAgo: number }
  /** A phase that was to begin and waits for the coach. */
  waiting?: { label: string; daysAgo: number }
  /** A phase whose planned time is over, with none after it. */
  over?: { label: string; goesOn: boolean; daysAgo: number }
  /** Programs and nutrition plans that have lately ended, with nothing after them. */
  endedPlans?: { name: string; what: keyof typeof PLAN_WORDS; daysAgo: number }[]
  /** What they answered after the workouts of the last days, worst first. */
  flagged?: Flagged[]
  /** A set that none of the last weeks had; only looked for where it would be said. */
  record?: { exercise: string; set: BestSet; daysAgo: number }
}

export interface Flagged extends FlaggedAnswer {
  log_id: string
  daysAgo: number
}

/** What the headline tells apart. */
type Topic = NeedsYouCategory | 'pain' | 'answer' | 'phase' | 'over' | 'plan' | 'still'

interface Finding {
  /** Unless it is that of the category. */
  topic?: Topic
  reason: NeedsYouReason
  score: number
  sentence: string
  /** What the reason doesn't say. */
  signals: string[]
  action: string
}

type Entry = Pick<
  NeedsYouEntry,
  'categories' | 'reasons' | 'since_days' | 'score' | 'reason' | 'signals' | 'suggested_action'
> & { topics: Topic[] }

/** What speaks for turning to this client today; nothing when all is as usual. */
export function judge(facts: ClientFacts): Entry | null {
  const rules = [
    ...[hurtOrFlagged, phaseLacks, phaseWaits, goneQuiet, notBegun],
    ...[plansEnded, phaseOver, adherenceDropped, weightAstray, weightStill, win],
  ]
  const found = rules.map((rule) => rule(facts)).filter((one) => one !== null)
  const [first] = found
  if (!first) return null
  return {
    topics: found.map(({ topic, reason }) => topic ?? reason.category),
    categories: [...new Set(found.map(({ reason }) => reason.category))],
    reasons: found.map(({ reason }) => reason),
    since_days: first.reason.since_days ?? null,
    score: found.reduce((sum, { score }) => sum + score, 0),
    reason: found.map(({ sentence }) => sentence).join(' '),
    signals: found.flatMap(({ signals }) => signals),
    suggested_action: first.action,
  }
}

const days = (count: number) => pluralize(count, 'day')

const reasonFor = (category: NeedsYouCategory, text: string, since_days: number): NeedsYouReason => ({
  category,
  text,
  since_days,
})

/** The worst of what they reported, before everything else. */
function hurtOrFlagged({ firstName, flagged = [] }: ClientFacts): Finding | null {
  const [worst] = flagged
  if (!worst) return null
  const { isPain, question, answer, severity, daysAgo } = worst
  const told = (one: Flagged) => (one.isPain ? `Pain: ${one.answer}` : `${one.question} ${one.answer}`)
  const text = isPain ? `reported pain: **${answer}**` : `answered **${answer}** to "${question}"`
  return {
    topic: isPain ? 'pain' : 'answer',
    reason: { ...reasonFor('body', text, daysAgo), log_ids: [...new Set(flagged.map(({ log_id }) => log_id))] },
    // The last option stands before whatever else adds up.
    score: isPain && severity === 1 ? 300 : 70,
    sentence: `${firstName} ${text.replaceAll('**', '')}.`,
    signals: [...new Set(flagged.map((one) => `${told(one)} (${one.daysAgo ? `${days(one.daysAgo)} ago` : 'today'})`))],
    action: isPain
      ? `Ask ${firstName} how it is now, before the next workout.`
      : `Ask ${firstName} about it before the next workout.`,
  }
}

/** The client goes on with what they had, if anything, and nobody else would notice. */
function phaseLacks({ firstName, lacking }: ClientFacts): Finding | null {
  if (!lacking) return null
  const { label, what, daysAgo } = lacking
  return {
    topic: 'phase',
    reason: reasonFor('drop', `${label} began **without its ${what}**`, daysAgo),
    score: 65,
    sentence: `${label} has begun for ${firstName} without the ${what} planned with it: no longer there.`,
    signals: [],
    action: `Choose another ${what} for ${firstName}.`,
  }
}

/** The client goes on with the goal and targets of before. */
function phaseWaits({ firstName, waiting }: ClientFacts): Finding | null {
  if (!waiting) return null
  const { label, daysAgo } = waiting
  return {
    topic: 'phase',
    reason: reasonFor('drop', `${label} waits to be **set as active**`, daysAgo),
    score: 65,
    sentence: `${label} was to begin for ${firstName} ${daysAgo ? `${days(daysAgo)} ago` : 'today'} and waits to be set as active.`,
    signals: ['Until then the goal and targets of before hold'],
    action: `Set ${label} as active on ${firstName}'s Roadmap, or plan another day.`,
  }
}

/** Nobody but the coach can say what comes now. */
function phaseOver({ firstName, over }: ClientFacts): Finding | null {
  if (!over) return null
  const { label, goesOn, daysAgo } = over
  const next = `Plan what comes next on ${firstName}'s Roadmap`
  return {
    topic: 'over',
    reason: reasonFor('drop', `${label} ${goesOn ? 'is past its **planned weeks**' : '**has ended**'}`, daysAgo),
    score: 50,
    sentence: `${label} was to last until ${days(daysAgo)} ago, and nothing is planned after it.`,
    signals: ['Until something follows, the goal and targets stay as they are'],
    action: goesOn ? `${next}, or give ${label} more weeks.` : `${next}.`,
  }
}

const PLAN_WORDS = { training: 'program', calendar: 'workout calendar', nutrition: 'nutrition plan' }

function plansEnded({ firstName, endedPlans = [] }: ClientFacts): Finding | null {
  const [first] = endedPlans
  if (!first) return null
  const what = endedPlans.map((plan) => PLAN_WORDS[plan.what]).join(' and ')
  return {
    topic: 'plan',
    reason: reasonFor('drop', `${what} **ended**, with nothing after`, first.daysAgo),
    score: 55,
    sentence: `${firstName}'s ${what} came to an end, and nothing follows.`,
    signals: endedPlans.map(({ name, daysAgo }) => `${name}: ended ${days(daysAgo)} ago`),
    action: `Give ${firstName} a new ${what}.`,
  }
}

function goneQuiet({ firstName, activity }: ClientFacts): Finding | null {
  const { is_quiet, days_since_activity: silent = 0, quiet_days_typical: usual } = activity
  if (!is_quiet) return null
  const rhythm = usual === undefined ? '' : `, usually heard from every ${usual === 1 ? 'day' : days(usual)}`
  return {
    reason: reasonFor('quiet', `quiet for **${days(silent)}**${rhythm}`, silent),
    score: 60 + Math.min(30, silent - (usual ?? 0)),
    sentence: `${firstName} has not trained, checked in, written or logged anything for ${days(silent)}.`,
    signals: [],
    action: `Ask ${firstName} how things are, without mentioning the plan.`,
  }
}

/** Who has never done anything can't go quiet, but has workouts that wait. */
function notBegun({ firstName, activity, training: { lately } }: ClientFacts): Finding | null {
  if (activity.days_since_activity !== undefined || lately.due < ENOUGH_MISSED) return null
  return {
    reason: reasonFor('quiet', `has not begun: **0 of ${lately.due}** workouts this past week`, 7),
    score: 60,
    sentence: `${firstName} has a program, and has not trained, checked in or written yet.`,
    signals: [],
    action: `Ask ${firstName} what is missing for the first workout.`,
  }
}

/** This far below the usual level is worth a word. */
const DROP_POINTS = 20
/** One missed workout is no trend. */
const ENOUGH_MISSED = 2

function adherenceDropped(facts: ClientFacts): Finding | null {
  // Somebody who has gone quiet does nothing at all, and that has been said.
  if (facts.activity.is_quiet) return null
  const drops = (['training', 'nutrition'] as const).flatMap((kind) => {
    const { lately, usual } = facts[kind]
    const now = adherencePercent(lately)
    if (usual === null || now === null || lately.due - lately.done < ENOUGH_MISSED || usual - now < DROP_POINTS)
      return []
    return [{ kind, lately, usual, now }]
  })
  const worst = drops.sort((a, b) => b.usual - b.now - (a.usual - a.now))[0]
  if (!worst) return null
  const { kind, lately, usual, now } = worst
  const share = `**${lately.done} of ${lately.due}**`
  const what = kind === 'training' ? `trained ${share} times` : `hit the calorie goal on ${share} days`
  return {
    reason: reasonFor('drop', `${what} this past week, usually ${usual}%`, 7),
    score: 40 + (usual - now) / 4,
    sentence:
      kind === 'training'
        ? `${facts.firstName} did ${now}% of the training that was due in the last seven days, against ${usual}% usually.`
        : `${facts.firstName} hit the calorie goal on ${now}% of the last seven days, against ${usual}% usually.`,
    signals: drops
      .filter((drop) => drop !== worst)
      .map(
        (drop) => `${drop.kind === 'training' ? 'Training' : 'Nutrition'}: ${drop.now}% now, ${drop.usual}% usually`,
      ),
    action:
      kind === 'training'
        ? `Ask what got in the way, and offer ${facts.firstName} a shorter week.`
        : `Ask ${facts.firstName} which meals are hard to keep, and change those.`,
  }
}

/** Smaller changes from week to week are water. */
export const REAL_CHANGE_KG = 0.1
const WORTH_A_WORD_KG = 0.3

function weightAstray({ firstName, units, weights, phase }: ClientFacts): Finding | null {
  const [first, second, third] = weights
  if (!phase || phase.held || !first || !second || !third) return null
  const steps = [second - first, third - second]
  const change = third - first
  // It may have come to a halt, but not turned round since.
  const isUp = change > 0 && steps.every((step) => step > -REAL_CHANGE_KG)
  const isDown = change < 0 && steps.every((step) => step < REAL_CHANGE_KG)
  const isAgainst = phase.aim === 'down' ? isUp : phase.aim === 'up' ? isDown : isUp || isDown
  const least = phase.aim === 'steady' ? 0.01 * first : WORTH_A_WORD_KG
  if (!isAgainst || Math.abs(change) < least) return null

  const unit = weightUnitLabel(units)
  const size = `${formatWeightDifference(third, first, units)} ${unit}`
  const direction = change > 0 ? 'up' : 'down'
  return {
    reason: reasonFor('body', `weight ${direction} **${size}** in two weeks of ${phase.label}`, 14),
    score: 35 + Math.min(20, (Math.abs(change) / first) * 1000),
    sentence: `${firstName}'s weight has gone ${direction} in two weeks, which is not what ${phase.label} is for.`,
    signals: [averagesText(weights, units)],
    action: `Look at ${firstName}'s food log and steps before changing the calories.`,
  }
}

const averagesText = (weights: (number | null)[], units: UnitSystem) =>
  `Averages from week to week: ${weights.map((kg) => `${formatWeight(kg!, units)} ${weightUnitLabel(units)}`).join(', ')}`

/** Who is to gain does so too slowly to tell in two weeks. */
function weightStill({ firstName, units, weights, phase }: ClientFacts): Finding | null {
  const [first, second, third] = weights
  if (phase?.aim !== 'down' || phase.held || !first || !second || !third) return null
  const change = third - first
  if (change <= -REAL_CHANGE_KG || change >= WORTH_A_WORD_KG) return null
  return {
    topic: 'still',
    reason: reasonFor('body', `weight **stands still** for two weeks of ${phase.label}`, 14),
    score: 35,
    sentence: `${firstName}'s weight has hardly moved in two weeks, which is not what ${phase.label} is for.`,
    signals: [averagesText(weights, units)],
    action: `Look at ${firstName}'s food log and steps before changing the calories.`,
  }
}

/** Whoever trains well sets a record now and then. Only both together are worth a word. */
export const mayCelebrate = (training: Adherence) => training.due >= 3 && (adherencePercent(training) ?? 0) >= 90

function win({ firstName, units, training, record }: ClientFacts): Finding | null {
  const { lately } = training
  if (!mayCelebrate(lately) || !record) return null
  const set = formatSet(record.set, units)
  return {
    reason: reasonFor('wins', `best set in weeks: ${record.exercise} **${set}**`, record.daysAgo),
    score: 10,
    sentence: `${firstName} did ${lately.done} of ${lately.due} workouts in the last seven days and lifted more than in the weeks before.`,
    signals: [`Training: ${lately.done} of ${lately.due} done`],
    action: `Tell ${firstName} that you saw it.`,
  }
}

const SAID_OF_MANY: Record<Topic, (count: number) => string> = {
  pain: (count) => (count === 1 ? '1 client reports pain' : `${count} clients report pain`),
  answer: (count) => (count === 1 ? '1 gave an answer to look at' : `${count} gave answers to look at`),
  phase: (count) => (count === 1 ? "1 phase isn't as planned" : `${count} phases aren't as planned`),
  over: (count) => (count === 1 ? '1 phase is over' : `${count} phases are over`),
  plan: (count) => (count === 1 ? "1 client's plan has ended" : `${count} clients' plans have ended`),
  quiet: (count) => (count === 1 ? '1 client has gone quiet' : `${count} clients have gone quiet`),
  drop: (count) => (count === 1 ? '1 does less than usual' : `${count} do less than usual`),
  body: (count) => (count === 1 ? '1 weight goes the wrong way' : `${count} weights go the wrong way`),
  still: (count) => (count === 1 ? '1 weight stands still' : `${count} weights stand still`),
  wins: (count) => (count === 1 ? '1 has something to celebrate' : `${count} have something to celebrate`),
}

/** The day in a sentence, from what was found of each client; nothing when nobody needs the coach. */
export function headlineOf(found: Topic[][]): string | null {
  const parts = (Object.keys(SAID_OF_MANY) as Topic[]).flatMap((topic) => {
    const count = found.filter((topics) => topics.includes(topic)).length
    return count > 0 ? [SAID_OF_MANY[topic](count)] : []
  })
  if (parts.length === 0) return null
  const last = parts.pop()
  return `${parts.length > 0 ? `${parts.join(', ')} and ` : ''}${last}.`
}
