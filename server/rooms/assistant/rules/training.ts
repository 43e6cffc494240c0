import { shiftIsoDate } from '@/lib/base/dates'
import { pluralize } from '@/lib/base/text'
import { consistencyZone } from '@/lib/home/consistency'
import { adherencePercent, daysBefore, workoutAdherence } from '../../../engines/consistency'
import type { Material } from '../material'
import { isOfLastWeeks, trainingText } from './trends'

interface Judgement {
  working?: string
  notWorking?: string
}

/** One missed workout is no trend, and neither are a few points. */
const ENOUGH_MISSED = 2
const DROP_POINTS = 20
const ENOUGH_DUE = 4
/** Without a program, twice a week is regular. */
const REGULAR = 8

/** How somebody keeps to their training: against what they were asked for, and without a program against themselves. */
export function judgeTraining(material: Material): Judgement {
  const { client, today, activity, workouts } = material
  if (client.status !== 'active') return {}
  const planned = material.plannedWorkouts()
  const monthBefore = (day: string) => workoutAdherence(planned, daysBefore(day, 28), today)
  const lately = monthBefore(today)
  const now = adherencePercent(lately)
  const earlier = adherencePercent(monthBefore(shiftIsoDate(today, -28)))

  if (now !== null) {
    const done = `${lately.done} of ${pluralize(lately.due, 'planned workout')} in the last four weeks`
    const hasDropped = earlier !== null && earlier - now >= DROP_POINTS
    if (lately.due - lately.done >= ENOUGH_MISSED && (hasDropped || consistencyZone(now) === 'low')) {
      return { notWorking: `Misses workouts: did ${done}${hasDropped ? `, ${earlier}% in the four before` : ''}` }
    }
    const isRegular = consistencyZone(now) === 'high' && lately.due >= ENOUGH_DUE && !activity.is_quiet
    return isRegular ? { working: `Trains regularly: ${done}` } : {}
  }
  // Whose program has ended is asked for nothing.
  if (earlier !== null) return {}
  const isRecent = isOfLastWeeks(material)
  const recent = workouts.filter(isRecent)
  const before = workouts.filter((workout) => !isRecent(workout))
  if (before.length >= REGULAR && recent.length < before.length / 2) {
    return { notWorking: `Trains less: ${trainingText(recent)}, after ${trainingText(before)}` }
  }
  const isRegular = recent.length >= REGULAR && !activity.is_quiet
  return isRegular ? { working: `Trains regularly: ${trainingText(recent)} in the last four weeks` } : {}
}
