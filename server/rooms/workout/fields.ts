import { z } from 'zod'
import { freeForm } from '../../fields'

/*
 * What the server reads in a workout when it counts exercises and sets, and the texts that lists show. The rest is the
 * editor's own. Anything may be missing: older workouts lack much of it.
 */

const text = z.string().nullish()
const count = z.union([z.number(), z.string()]).nullish()

const row = z.looseObject({ id: text, exerciseId: text, setsCount: count, copiedFrom: text })
const group = z.looseObject({ id: text, type: text, timedRounds: count, exercises: z.array(row).nullish() })
const section = z.looseObject({
  id: text,
  name: text,
  instructionsText: text,
  groups: z.array(group).nullish(),
  timedSchemaVersion: count,
  timedPreset: text,
  timedRounds: count,
})

/** Some 700 exercises, as in a list that was imported without workouts. */
export const workoutContent = freeForm(1000, z.looseObject({ notes: text, sections: z.array(section).nullish() }))
export const sectionGroups = freeForm(300, z.array(group))
