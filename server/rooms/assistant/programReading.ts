import { z } from 'zod'
import { groupBy } from '@/lib/base/objects'
import { exerciseAliasList, exerciseAliasMap, type LibraryExercise, toLibraryExercise } from '@/lib/exercises/records'
import { wordsOfName } from '@/lib/exercises/search'
import { normalizeTaxonomyText } from '@/lib/exercises/taxonomy'
import { readCells } from '@/lib/import/cells'
import { newExerciseGroup, newExerciseRow, newSection } from '@/lib/workout/factories'
import type { ExerciseRow } from '@/lib/workout/records'
import { appendUnitToNumber, normalizeRestInput } from '@/lib/workout/restText'
import { PLATFORM_ORG_ID } from '../../accounts'
import { askAiFor, hasAi, notConfigured } from '../../ai'
import { asyncRoute, type Call } from '../../app'
import { allowBody } from '../../body'
import { invalid } from '../../errors'
import { inThread } from '../../inThread'
import { inTurn } from '../../inTurn'
import { organisationAsked } from '../../resource'
import type { Store } from '../../store'
import { exerciseAliases, exercises } from '../exercises/records'
import { noteExercisesUsed } from '../exercises/usage'
import { readProgram } from '../import/analysis/program'
import { readTable } from '../import/analysis/tables'
import { onNamedDays } from '../import/programWeeks'
import { type ProgramRow, programPhases, programs } from '../program/records'
import { workouts } from '../workout/records'
import { readProgramText, UNNAMED } from './programText'

const MOST_LETTERS = 200_000

const sent = z.object({
  text: z.string().max(MOST_LETTERS).default(''),
  images: z
    .array(
      z
        .string()
        .regex(
          /^data:(image\/(jpeg|png|webp|gif)|application\/pdf)[;,]/,
          'Only JPEG, PNG, WebP and GIF pictures and PDF files can be read.',
        ),
    )
    .max(6)
    .default([]),
  /** Saves what was read as a program. */
  write: z.boolean().default(false),
})

const TASK = `You read a training program out of a text or pictures. Answer with a JSON object: name; workouts, a list of
{name, exercises: [{name, sets, reps, load, rir, rest, tempo, notes, group}]} in their order, where group is the same letter for
the exercises of a superset; unclear, the passages you could not read.`

/** Empty for what the program doesn't say. */
const text = z.string().trim().default('')
const line = z.object({
  name: text,
  sets: text,
  reps: text,
  load: text,
  rir: text,
  rest: text,
  tempo: text,
  notes: text,
  /** What `reps` stands for where its column said so, and not its own unit. */
  metric: z.enum(['time', 'distance']).optional(),
  /** Lines with the same letter follow each other in a superset. */
  group: z.string().optional(),
})
const reading = z.object({
  name: text.transform((name) => name || UNNAMED),
  workouts: z.array(z.object({ name: text, exercises: z.array(line).default([]) })),
  unclear: z.array(z.string()).default([]),
})
export type ProgramDocument = Omit<z.infer<typeof reading>, 'unclear'>
export type FindExercise = (name: string) => LibraryExercise | undefined

const pdfInTurn = inTurn(2)

const pdfText = (orgId: string, dataUrl: string) =>
  pdfInTurn(orgId, () => {
    const data = new Uint8Array(Buffer.from(dataUrl.slice(dataUrl.indexOf(',') + 1), 'base64'))
    const limits = { seconds: 30, megabytes: 512, letters: MOST_LETTERS }
    return inThread<unknown, string | null>(
      new URL('./pdfTask.mjs', import.meta.url),
      { data, letters: limits.letters },
      limits,
    )
  })

type Read = ReturnType<typeof readProgramText>

/** Without a provider: texts are read line by line, PDF files by their text, and pictures not at all. */
async function readByRules(orgId: string, text: string, images: string[]) {
  const pages = await Promise.all(
    images.map((image) => (image.startsWith('data:application/pdf') ? pdfText(orgId, image) : null)),
  )
  const pictures = pages.flatMap((page, at) => (page === null ? [`image ${at + 1}`] : []))
  const written = [text, ...pages.filter((page) => page !== null)].join('\n')
  if (written.trim() === '') throw notConfigured()
  if (written.length > MOST_LETTERS) throw invalid('text', 'This is too much text. Please read it in parts.')
  // Beside a table the text may have lists. What leaves fewer lines unread has understood it.
  const readings = [await tableIn(written), readProgramText(written)].filter((one) => one !== null)
  const [{ unclear, ...document }] = readings.toSorted((a, b) => a.unclear.length - b.unclear.length) as [Read]
  return { ...document, unclear: [...unclear, ...pictures] }
}

/** A program that was copied out of a spreadsheet or written as a table, with headings that name its columns. */
async function tableIn(text: string): Promise<Read | null> {
  const lines = text.split('\n').map((line) => line.replace(/\*\*|__|^\s*(?:#+ |\|)|\|\s*$/g, ''))
  const isRule = (line: string) => /^[\s|:+-]+$/.test(line)
  const bytes = new TextEncoder().encode(lines.filter((line) => !isRule(line)).join('\n'))
  const [sheet] = await readCells(bytes, 'program.csv')
  const table = sheet && readTable(sheet)
  const { exercise, sets, reps } = table?.roles ?? {}
  if (!table || exercise === undefined || (sets ?? reps) === undefined || exercise === (sets ?? reps)) return null
  const { workouts, unread } = readProgram(sheet, table)
  return workouts.length > 0 ? { name: table.title || UNNAMED, workouts, unclear: unread } : null
}

/** Six screenshots. */
allowBody('/ai/migrate', { megabytes: 30 })

asyncRoute('POST', '/ai/migrate', 'member', async (call) => {
  const { text, images, write } = sent.parse(call.body)
  const orgId = organisationAsked(call, write ? 'can_edit_training' : undefined)
  if (!text.trim() && images.length === 0) throw invalid('text', 'Please paste a program or add a picture.')
  const read = hasAi(call.store)
    ? (await askAiFor(call, { feature: 'migration_parse', task: TASK, material: text, images, orgId }, reading)).answer
    : await readByRules(orgId, text, images)
  if (!read?.workouts.length) throw invalid('text', 'Could not read a program from that.')

  const { unclear, ...document } = read
  const find = exerciseFinder(call.store, orgId)
  const named = document.workouts.flatMap((workout) => workout.exercises.map(({ name }) => name))
  const template_id = write
    ? call.store.transaction(() => onNamedDays(call.store, saveDraft(call, orgId, document, find)).id)
    : undefined
  return { document, unclear, unmatched: [...new Set(named)].filter((name) => !find(name)), template_id }
})

export function exerciseFinder(store: Store, orgId: string): FindExercise {
  const usable = [PLATFORM_ORG_ID, orgId].flatMap((org_id) => store.list(exercises, { org_id }))
  // Of two with one name the organisation's own stays.
  const byName = new Map(usable.filter((one) => !one.is_archived).map((one) => [normalizeTaxonomyText(one.name), one]))
  const byWords = new Map([...byName.values()].map((one) => [wordsKey(one.name), one]))
  const ownAliases = exerciseAliasMap(store.list(exerciseAliases, { org_id: orgId }))
  const byAlias = groupBy(
    [...byName.values()].flatMap((one) =>
      [...new Set(exerciseAliasList(one, ownAliases).map((alias) => wordsKey(alias)))].map((key) => ({ key, one })),
    ),
    ({ key }) => key,
  )
  return (name) => {
    const key = wordsKey(name)
    // "Squats" are the back squat, but "Core" may be several.
    const [aliased, another] = byAlias.get(key) ?? []
    const exercise = byName.get(normalizeTaxonomyText(name)) ?? byWords.get(key) ?? (another ? undefined : aliased?.one)
    return exercise && toLibraryExercise(exercise, new Map())
  }
}

/**
 * What the coach calls an exercise where the library has another name, or none: "Row" may not be the barbell row here.
 * "Barbell Back Squat" says no more than "Back Squat".
 */
export function ownNameOf(name: string, known: LibraryExercise | undefined): string | undefined {
  const own = new Set(known?.equipment.flatMap(wordsOfName))
  return known && wordsKey(known.name, own) === wordsKey(name, own) ? undefined : name
}

/** The same for "Lateral raises" and "Lateral Raise". */
const wordsKey = (name: string, without?: ReadonlySet<string>) =>
  wordsOfName(name)
    .filter((word) => !without?.has(word))
    .toSorted()
    .join(' ')

/** A program of one phase, on no calendar and given to nobody. */
export function saveDraft(
  { store }: Pick<Call, 'store'>,
  org_id: string,
  document: ProgramDocument,
  find: FindExercise,
): ProgramRow {
  const blank = { description: null, goal: null, difficulty: null, equipment_json: [], image_url: null }
  const program = store.insert(programs, { ...blank, org_id, name: document.name || UNNAMED })
  const phase = store.insert(programPhases, {
    org_id,
    program_id: program.id,
    name: 'Phase 1',
    duration_type: 'weeks',
    duration_value: 4,
    order_index: 0,
    notes: null,
  })
  document.workouts.forEach(({ name, exercises: lines }, order_index) => {
    const groups = inGroups(lines).map((together, index) => ({
      ...newExerciseGroup(index, together.length > 1 ? 'superset' : 'single'),
      exercises: together.map((one, place) => ({ ...rowOf(one, find(one.name)), orderIndex: place })),
    }))
    const workout = store.insert(workouts, {
      org_id,
      name: name || `Workout ${order_index + 1}`,
      workout_type: 'structured',
      content_json: { notes: '', sections: [{ ...newSection(), groups }] },
      estimated_minutes: null,
      program_phase_id: phase.id,
      kept_in: phase.id,
      order_index,
    })
    noteExercisesUsed(store, workout)
  })
  return program
}

type Line = z.infer<typeof line>

/** "A1" and "A2" are done in turns. */
function inGroups(lines: Line[]): Line[][] {
  const groups: Line[][] = []
  for (const one of lines) {
    const last = groups.at(-1)
    if (one.group && last?.[0]?.group === one.group) last.push(one)
    else groups.push([one])
  }
  return groups
}

/** A plank is held: its "45 sec" are no repetitions, nor are the "40 m" of a carry. */
const COUNTED_IN = Object.entries({
  time: /\d\s*(s|secs?|seconds?|mins?|minutes?)$/i,
  distance: /\d\s*(m|km?|mi|miles?|met(er|re)s?|yds?|yards?)$/i,
  calories: /\d\s*k?cal(ories|s)?$/i,
})

/** What has no field of its own stays in the row's note: the coach's name of the exercise, a range of sets, the load. */
function rowOf(line: Line, exercise?: LibraryExercise): ExerciseRow {
  const { name, sets, reps, load, rir, rest, tempo, notes } = line
  const setsCount = /^\d+$/.test(sets) ? Number(sets) : undefined
  const ownName = ownNameOf(name, exercise)
  const [metric = line.metric] = COUNTED_IN.find(([, written]) => written.test(reps)) ?? []
  const noteParts = [ownName, sets && !setsCount && `Sets: ${sets}`, load && `Load: ${load}`, notes]
  return {
    ...newExerciseRow(0, {
      defaultSets: setsCount,
      ...(metric && { metric1Type: metric }),
      // A bare "20" may be minutes.
      defaultMetric1Value: metric === 'time' && !/\d$/.test(reps) ? normalizeRestInput(reps, 'sec') : reps,
      defaultMetric2Value: rir,
      defaultRestTime: appendUnitToNumber(rest, 'sec'),
    }),
    tempo,
    exerciseId: exercise?.id ?? '',
    exercise,
    coachNotesClientVisible: noteParts.filter(Boolean).join(' · '),
    ...(ownName && { ownName }),
  }
}
