/*
 * Holds the names, hints and input limits of the timed protocols, with small helpers that word
 * reps and supersets. The tables are keyed by protocol, so the type checker asks for an entry in
 * each Record when a protocol is added; the list of options is an array and has no such check.
 */
import type { TimedProtocol } from '../records'

export const TIMED_PROTOCOL_OPTIONS: readonly { value: TimedProtocol; label: string; hint: string }[] = [
  { value: 'general', label: 'General', hint: 'Free canvas: work, rest, reps and sets per exercise' },
  { value: 'amrap', label: 'AMRAP', hint: 'As many rounds as possible inside a time cap, once or in cycles' },
  { value: 'emom', label: 'EMOM', hint: 'One exercise or group per interval, on the clock' },
  { value: 'fortime', label: 'For Time', hint: 'Finish the work as fast as possible' },
  { value: 'tabata', label: 'Tabata', hint: '20s work / 10s rest intervals' },
]

export const TIMED_PROTOCOL_DESCRIPTIONS: Readonly<Record<TimedProtocol, string>> = {
  general:
    'Free canvas. Work, rest, reps and sets per exercise. Section rounds repeat the whole list. Group exercises to build circuit stations.',
  amrap:
    'The exercise list is one round, repeated in order until the time cap. Reps per exercise. Rest after is optional programmed rest once the cap ends. Cycles repeats the whole window that many times, resting in between: The Chief is AMRAP 3 with 1 min rest, 5 cycles.',
  emom: 'Each exercise, or group, owns one interval and they rotate back to the top. Reps per interval, leftover time is the rest. Set 120 or 180 for E2MOM and E3MOM.',
  fortime:
    'Complete the prescribed rounds of the list as fast as possible. The score is the finishing time. The cap is optional.',
  tabata:
    'Rounds, work and rest sit on each exercise, like sets. Group exercises to alternate them on one shared clock.',
}

/** "8" gives "8 reps"; words stay as they are. */
export function repsText(text: string | null | undefined): string {
  // Missing text and text of spaces alone both end as a dash.
  const typed = (text ?? '').trim()
  if (!typed) return '—'
  // The unit is added to a plain number, a range with a hyphen or an en dash, and either of them
  // with a plus: "8-10" gives "8-10 reps" and "12+" gives "12+ reps", but "max" stays "max".
  return /^\d+(\s*[-–]\s*\d+)?\+?$/.test(typed) ? `${typed} reps` : typed
}

/**
 * A section without a protocol takes the general word, "Station".
 */
const GROUP_KINDS: Record<TimedProtocol, string> = {
  emom: 'Same interval',
  tabata: 'Alternating',
  general: 'Station',
  amrap: 'Superset',
  fortime: 'Superset',
}

/** What a superset is called in a timed section. */
export const timedGroupKindLabel = (protocol: TimedProtocol | null | undefined) => GROUP_KINDS[protocol ?? 'general']

export interface TimedSetting {
  /**
   * Must match the name of the field in the protocol's settings, since timedSectionSummary reads
   * cap, cycles, interval and the others by these names.
   */
  key: string
  label: string
  unit?: string
  /**
   * Both limits are in the setting's unit, so a cap is in minutes and a rest in seconds.
   */
  min: number
  max: number
  /**
   * Text only: changing it doesn't change the value that a run falls back to.
   */
  placeholder: string
}

const setting = (key: string, label: string, min: number, max: number, placeholder: string, unit?: string) => ({
  key,
  label,
  min,
  max,
  placeholder,
  unit,
})

/**
 * AMRAP and EMOM share this object, so a change reaches both.
 */
const restAfter = setting('restAfter', 'Rest after', 0, 600, '–', 'sec')

/** The fields of a timed section, each a whole number in the settings of its protocol. Tabata keeps its on the rows. */
export const TIMED_SETTINGS: Readonly<Record<TimedProtocol, readonly TimedSetting[]>> = {
  general: [setting('rounds', 'Rounds', 1, 50, '1')],
  amrap: [setting('cap', 'Time', 1, 90, '10', 'min'), restAfter, setting('cycles', 'Cycles', 1, 20, '1')],
  emom: [
    setting('interval', 'Interval', 10, 600, '60', 'sec'),
    setting('total', 'Total', 1, 120, '12', 'min'),
    restAfter,
  ],
  fortime: [setting('rounds', 'Rounds', 1, 50, '1'), setting('cap', 'Cap', 1, 120, '–', 'min')],
  tabata: [],
}

/**
 * In seconds, and within the 10 to 600 that the interval setting allows.
 */
export const EMOM_INTERVALS = [60, 90, 120, 180]
