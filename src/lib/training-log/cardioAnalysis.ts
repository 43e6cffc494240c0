import { formatMinSec } from '@/lib/base/formats'
import { meanOf } from '@/lib/base/numbers'
import { type CardioSample, numberOrNull } from './records'

/*
 * What a recorded cardio session tells. Samples come in rising time, and their speed may be a text.
 */

interface SmoothedSample {
  t_sec: number
  hr: number | null
  speed_mps: number | null
}

const SMOOTHING_SEC = 20

const roundTo = (value: number, decimals: number) => Math.round(value * 10 ** decimals) / 10 ** decimals
const speedOf = (sample: CardioSample) => numberOrNull(sample.speed_mps)
const roundedMean = (values: number[]) => (values.length > 0 ? Math.round(meanOf(values)) : null)

/** Sum and count of the values inside a moving window. */
function movingMean(decimals: number) {
  let sum = 0
  let count = 0
  return {
    move(value: number | null, sign: 1 | -1) {
      if (value === null) return
      sum += sign * value
      count += sign
    },
    mean: () => (count > 0 ? roundTo(sum / count, decimals) : null),
  }
}

/** The mean of the samples up to `windowSec` before and after each one. For charts only. */
export function smoothCardioSamples(samples: CardioSample[], windowSec = SMOOTHING_SEC): SmoothedSample[] {
  const hr = movingMean(1)
  const speed = movingMean(3)
  const move = (sample: CardioSample, sign: 1 | -1) => {
    hr.move(sample.hr, sign)
    speed.move(speedOf(sample), sign)
  }
  let first = 0
  let next = 0
  return samples.map(({ t_sec }) => {
    while (next < samples.length && samples[next]!.t_sec <= t_sec + windowSec) move(samples[next++]!, 1)
    while (samples[first]!.t_sec < t_sec - windowSec) move(samples[first++]!, -1)
    return { t_sec, hr: hr.mean(), speed_mps: speed.mean() }
  })
}

/** Metres covered at each sample. */
export function cumulativeDistance(samples: CardioSample[]): number[] {
  let metres = 0
  return samples.map((sample, index) => {
    const before = samples[index - 1]
    const seconds = before ? sample.t_sec - before.t_sec : 0
    if (before && seconds > 0) {
      const speedBefore = speedOf(before) ?? 0
      metres += ((speedBefore + (speedOf(sample) ?? speedBefore)) / 2) * seconds
    }
    return metres
  })
}

export interface CardioSplit {
  n: number
  /** Metres from the start to the end of the split. */
  toM: number
  seconds: number
  metres: number
  avgHr: number | null
}

/** A whole split may be short by this much: watches measure no better. */
const NEARLY_WHOLE = 0.995
/** A shorter rest at the end is no split. */
const SHORTEST_REST = 0.2

export const isWholeSplit = (split: CardioSplit, length: number) => split.metres >= NEARLY_WHOLE * length

/** Time and heart rate of every kilometre, mile or other length. */
export function cardioSplits(samples: CardioSample[], length: number): CardioSplit[] {
  const distances = cumulativeDistance(samples)
  const total = distances.at(-1) ?? 0
  if (samples.length < 2 || total < NEARLY_WHOLE * length) return []
  const splits: CardioSplit[] = []
  let start = { sec: samples[0]!.t_sec, metres: 0 }
  let rates: number[] = []

  const close = (toM: number, sec: number) => {
    splits.push({
      n: splits.length + 1,
      toM: Math.round(toM),
      seconds: Math.round(sec - start.sec),
      metres: Math.round(toM - start.metres),
      avgHr: roundedMean(rates),
    })
    start = { sec, metres: toM }
    rates = []
  }

  for (let index = 1; index < samples.length; index++) {
    const [sample, before] = [samples[index]!, samples[index - 1]!]
    const [distance, distanceBefore] = [distances[index]!, distances[index - 1]!]
    if (sample.hr !== null) rates.push(sample.hr)
    while (distance >= (splits.length + 1) * length) {
      const end = (splits.length + 1) * length
      const covered = distance - distanceBefore
      const share = covered > 0 ? (distance - end) / covered : 0
      close(end, sample.t_sec - share * (sample.t_sec - before.t_sec))
    }
  }
  if (total - start.metres >= SHORTEST_REST * length) close(total, samples.at(-1)!.t_sec)
  return splits
}

export interface CardioHalves {
  hrFirst: number
  hrSecond: number
  speedFirst: number | null
  speedSecond: number | null
  /** How much faster the second half was, in percent. */
  speedDiffPct: number | null
  samePace: boolean
}

/** Slower than this, a watch measures standing still. */
const STANDING_MPS = 0.05
const SAME_PACE_PCT = 3

/** The second half of a session against the first; null when there is too little to compare. */
export function compareHalves(samples: CardioSample[]): CardioHalves | null {
  if (samples.length < 4) return null
  const [start, end] = [samples[0]!.t_sec, samples.at(-1)!.t_sec]
  const middle = start + (end - start) / 2
  const [first, second] = [
    samples.filter((sample) => sample.t_sec <= middle),
    samples.filter((sample) => sample.t_sec > middle),
  ].map((half) => {
    const speeds = half.map((sample) => speedOf(sample) ?? 0).filter((speed) => speed > STANDING_MPS)
    return {
      hr: roundedMean(half.flatMap((sample) => sample.hr ?? [])),
      speed: speeds.length > 0 ? meanOf(speeds) : null,
    }
  }) as [{ hr: number | null; speed: number | null }, { hr: number | null; speed: number | null }]
  if (first.hr === null || second.hr === null) return null
  const difference = first.speed && second.speed ? ((second.speed - first.speed) / first.speed) * 100 : null
  return {
    hrFirst: first.hr,
    hrSecond: second.hr,
    speedFirst: first.speed,
    speedSecond: second.speed,
    speedDiffPct: difference === null ? null : roundTo(difference, 1),
    samePace: difference !== null && Math.abs(difference) <= SAME_PACE_PCT,
  }
}

export interface HeartRateZone {
  label: string
  /** "60–70%"; empty for zones that were stored with the log. */
  range: string
  seconds: number
}

/** The lower bounds of the zones, as shares of the highest heart rate. Everything below the second is zone 1. */
export const HR_ZONE_FRACTIONS = [0.5, 0.6, 0.7, 0.8, 0.9]
/** Over a longer gap the watch measured nothing. */
const LONGEST_STEP_SEC = 60

/** Seconds in each of five zones; none without a highest heart rate. */
export function heartRateZones(samples: CardioSample[], maxHr: number | null | undefined): HeartRateZone[] {
  if (!maxHr || maxHr <= 0) return []
  const seconds = HR_ZONE_FRACTIONS.map(() => 0)
  for (const [index, { t_sec, hr }] of samples.entries()) {
    const step = index > 0 ? t_sec - samples[index - 1]!.t_sec : 0
    if (hr === null || step <= 0 || step > LONGEST_STEP_SEC) continue
    const zone = Math.max(
      0,
      HR_ZONE_FRACTIONS.findLastIndex((fraction) => hr / maxHr >= fraction),
    )
    seconds[zone]! += step
  }
  return seconds.map((total, index) => ({
    label: `Z${index + 1}`,
    range: zoneRange(index),
    seconds: Math.round(total),
  }))
}

function zoneRange(index: number): string {
  const [low, high] = [HR_ZONE_FRACTIONS[index]!, HR_ZONE_FRACTIONS[index + 1]].map((share) =>
    Math.round((share ?? 0) * 100),
  )
  if (index === 0) return `up to ${high}%`
  return high ? `${low}–${high}%` : `${low}%+`
}

/** The zones that were stored with a log, under their own names. */
export const hrZonesFromSeconds = (stored: Record<string, unknown>): HeartRateZone[] =>
  Object.entries(stored).flatMap(([key, seconds]) =>
    typeof seconds === 'number' && seconds >= 0
      ? { label: key.replace(/^z(?=\d)/, 'Z'), range: '', seconds: Math.round(seconds) }
      : [],
  )

/** "42:05", "1:02:09" */
export function formatDuration(seconds: number): string {
  const total = Math.max(0, Math.round(seconds))
  if (total < 3600) return formatMinSec(total)
  const [minutes, rest] = [Math.floor((total % 3600) / 60), total % 60]
  return [Math.floor(total / 3600), ...[minutes, rest].map((value) => String(value).padStart(2, '0'))].join(':')
}
