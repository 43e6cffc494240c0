/*
 * Turns an import plan into what the coach sees before confirming: questions, counts, samples and
 * a list of plain sentences. previewOf takes most of its parts from the plan as they are, while
 * intentOf compares the plan with what is recorded, through the helpers for changes. Its own calls
 * to the store only count and look up rows. Both are generators, since comparing the entries runs
 * in steps that are handed on to whoever runs the preview. A sentence that doesn't apply is false
 * or null until the end of intentOf, where what isn't a string is dropped.
 */
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { sumOf } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import { pluralize } from '@/lib/base/text'
import { planDay } from '@/lib/client-training/planLabels'
import { letterOf } from '@/lib/import/cells'
import type { ImportPreview } from '@/lib/import/jobs/records'
import { behindLine, namesAndMore } from '@/lib/import/jobs/result'
import { nutritionPlanDayAverages } from '@/lib/nutrition/planDays'
import { planName } from '../client-training/records'
import { contentFiles, contentFolders } from '../content/records'
import { usualForm } from '../forms/copies'
import { nutritionPlans } from '../nutrition'
import { programs } from '../program/records'
import { settingsOf } from '../settings/orgSettings'
import type { PlanItem } from './analysis/plans'
import {
  detailsByLabel,
  type EntryCounts,
  entryChanges,
  foodChanges,
  formChanges,
  metricChanges,
  profileChanges,
} from './changes'
import { runningPrograms, startToGoOn } from './formerProgram'
import type { ImportPlan } from './plan'
import { isCycle } from './programWeeks'
import { unitQuestions, wordQuestion } from './questions'
import { programsMade } from './readings'
import type { Situation } from './situation'
import type { Steps } from './steps'

/** What importing would do, as the review shows it. */
export function* previewOf(plan: ImportPlan, situation: Situation): Steps<ImportPreview> {
  // The steps are all in here; what follows is put together in one go.
  const intent = yield* intentOf(plan, situation)
  // Lists are cut to what a review can show: 100 issues, and of each program the first six
  // exercises of its first workout. An empty cycle means that the workouts name their weeks or
  // weekdays.
  return {
    questions: [
      ...plan.questions,
      ...unitQuestions(plan.mapping, situation.metricByKey),
      ...wordQuestion(plan.tables.flatMap(({ words }) => words)),
    ],
    clients_found: plan.found,
    stats: [...plan.tables.map(({ stats }) => stats), ...plan.listStats],
    sheet_samples: plan.tables.map(({ sample }) => sample),
    assign_target_label: plan.subjectName,
    column_issues: [...plan.tables.flatMap((table) => table.column_issues), ...leftOut(plan)],
    issues: plan.issues.slice(0, 100),
    intent,
    programs: plan.programs.map(({ sheet, reading, exercises }) => ({
      sheet_index: sheet.sheet_index,
      workouts: reading.workouts.length,
      cycle: isCycle(reading.workouts) ? reading.workouts.map(({ name }) => name) : [],
      has_notes: reading.hasNotes,
      repaired: reading.repaired,
      exercises: exercises.map(({ id: _, ...match }) => match),
      sample: reading.workouts[0] && {
        name: reading.workouts[0].name,
        exercises: reading.workouts[0].exercises
          .slice(0, 6)
          .map(({ name, sets, reps, rir }) => ({ name, sets: Number(sets) || 1, reps, rir })),
      },
    })),
    nutrition_plans: plan.nutritionPlans.flatMap(({ sheets, reading, content }) =>
      [...new Set(sheets)].map((sheet_index) => {
        // The sheets run parallel to the days: with [0, 0, 1] the first two days are from sheet 0
        // and the third from sheet 1, which gives two entries. The days of the content are
        // filtered by the same places, so they must keep the order of the reading.
        const isOwn = (_: unknown, at: number) => sheets[at] === sheet_index
        const days = reading.days.filter(isOwn)
        const meals = days.flatMap((day) => day.meals)
        // Looked up by the item itself, so it has to be the very one that was matched, and each
        // item needs a match.
        const matchOf = (item: PlanItem) => content.matched.get(item)!.match
        const matches = meals.flatMap(({ options }) => options.flat().map(matchOf))
        // A food that comes in several meals is shown once, but twice if it was matched in two
        // ways. The items below count it each time.
        const foods = groupBy(matches, ({ name, reason, matched_name }) => [name, reason, matched_name].join('\n'))
        const [day] = days
        // The sample shows at most four meals of the first day, each with the foods of its first
        // option. An amount in pieces reads "2 × egg", and without an amount only the name is
        // left.
        return {
          sheet_indexes: [sheet_index],
          name: reading.name,
          days: days.length,
          meals: meals.length,
          options: sumOf(meals.map(({ options }) => options.length)),
          items: matches.length,
          totals: { calories: nutritionPlanDayAverages({ days: content.days.filter(isOwn) }).calories },
          foods: [...foods.values()].map(([first]) => first!),
          sample: day && {
            day: day.name,
            meals: day.meals.slice(0, 4).map(({ name, options }) => ({
              name,
              options: options.length,
              items: (options[0] ?? [])
                .map(matchOf)
                .map(({ name, quantity, unit }) =>
                  quantity ? `${quantity} ${unit === 'piece' ? '×' : unit} ${name}` : name,
                ),
            })),
          },
        }
      }),
    ),
  }
}

/** The columns that go nowhere, not even into a form, by the reason. */
function leftOut({ mapping, forms }: ImportPlan): NonNullable<ImportPreview['column_issues']> {
  return mapping.sheets.flatMap(({ sheet_index, action, columns = [] }) => {
    // Forms keep their columns as numbers and the mapping as letters, so they are compared as
    // letters.
    const kept = forms.flatMap((form) => (form.sheets.includes(sheet_index) ? form.columns.map(letterOf) : []))
    // A column with nothing left out, by a count of 0 or none, isn't worth a line.
    const others = columns.filter(
      ({ column, target, left_out }) => action === 'import' && !target && left_out && !kept.includes(column),
    )
    // Columns with the same note share one line: B with 3 and D with 4 values become "B, D" with a
    // count of 7.
    return [...groupBy(others, ({ note }) => note)].map(([note, own]) => ({
      column: own.map(({ column }) => column).join(', '),
      problem: (note || 'not imported').replace(/\.$/, ''),
      count: sumOf(own.map((column) => column.left_out ?? 0)),
      samples: own.flatMap(({ header }) => header || []),
    }))
  })
}

/** What is recorded and stays though the file says otherwise, so that the coach finds it and can correct it. */
const withAnother = (what: string, named: string[]) =>
  named.length > 0 ? `, ${named.length} of them with another ${what} than in this file: ${namesAndMore(named, 6)}` : ''

/** What becomes of the values of a file, of which a former import may have brought some. */
function valuesIntent({ added, behind, known, meeting }: EntryCounts, different: string[]): string | false {
  const count = pluralize(added, 'measured value')
  // Without values to add or already recorded there is at most the line on those behind, and
  // otherwise no sentence at all.
  if (added + known === 0) return behind > 0 && behindLine(behind)
  const others = withAnother('value', different)
  // Each part brings its own space in front, so a missing one leaves no gap before or after.
  const twice = [
    meeting > 0 &&
      ` ${pluralize(meeting, 'value')} of a day that the file gives twice ${meeting === 1 ? 'is' : 'are'} left out.`,
    behind > 0 && ` ${behindLine(behind)}`,
  ]
    .filter(Boolean)
    .join('')
  const [all, are] = known === 1 ? ['the one', 'is'] : [`all ${known}`, 'are']
  if (added === 0)
    return `Nothing new: ${all} measured ${known === 1 ? 'value' : 'values'} ${are} already recorded${others}.${twice}`
  // With 3 added and 2 known: "3 measured values will be added; 2 are already recorded and stay."
  return known > 0
    ? `${count} will be added; ${known} ${are} already recorded and ${known === 1 ? 'stays' : 'stay'}${others}.${twice}`
    : `${count} will be added.${twice}`
}

/** What new clients get by themselves: the files whoever they are, the forms only those who are active. */
function givenToNewClients({ store, org_id }: Situation, statuses: unknown[]) {
  const { defaultIntakeFormId, defaultFeedbackFormId } = settingsOf(store, org_id)
  const marked = { org_id, give_to_new_clients: true }
  // One marked folder or one marked file is enough.
  const hasFiles = store.count(contentFolders, marked) + store.count(contentFiles, marked) > 0
  const files = hasFiles ? ['files for new clients'] : []
  const forms = [
    usualForm(store, org_id, defaultIntakeFormId) ? 'intake form' : [],
    usualForm(store, org_id, defaultFeedbackFormId) ? 'feedback form' : [],
  ].flat()
  // Nothing to give makes no sentence. Three things read "intake form, feedback form and files for
  // new clients".
  const get = (who: string, what: string[]) =>
    what.length > 0 && `${who} get the usual ${new Intl.ListFormat('en-GB').format(what)}.`
  // If all are active, one sentence holds both. Otherwise the forms get their own, and it is left
  // out if nobody is active. An empty list would count as all active, so this is asked only when
  // somebody is added.
  if (statuses.every((status) => status === 'active')) return [get('They', [...forms, ...files])]
  return [get('They', files), statuses.includes('active') && get('Those who are active', forms)]
}

/**
 * The order of the returned list is the order in which the coach reads it. Whatever is counted for
 * more than one sentence is worked out before it.
 */
function* intentOf(plan: ImportPlan, situation: Situation): Steps<string[]> {
  const { store } = situation
  /** Somebody new has no records yet, so a name does for an id. */
  const clientIdOf = (label: string) => {
    const person = plan.personOf(label)
    if (person.kind === 'client') return person.client.id
    // The prefix keeps a new person apart from recorded ids. Whoever is neither a client nor new
    // has no id at all.
    return person.kind === 'new' ? `new ${person.label}` : null
  }
  const whoAndWhen = ({ label, day }: { label: string; day: string }) => {
    const person = plan.personOf(label)
    // A recorded client goes by the name in the store, even if the file writes it differently.
    return `${person.kind === 'client' ? person.client.full_name : label} on ${formatDayMonthYear(day)}`
  }
  // The keys found here are needed to compare the entries, so this comes first.
  const { made, keys } = metricChanges(plan, situation)
  const values = yield* entryChanges(store, plan, keys, clientIdOf)
  const people = plan.found.map(({ label }) => plan.personOf(label))
  // Several labels of the file may mean the same new person, who is counted once.
  const newLabels = new Set(people.flatMap((person) => (person.kind === 'new' ? [person.label] : [])))
  const added = newLabels.size
  const listedAs = detailsByLabel(plan)
  // Who isn't in a list of clients, or has no status there, counts as active.
  const statuses = [...newLabels].map((label) => listedAs.get(label)?.status ?? 'active')
  // Active ones aren't mentioned, as that is the usual case: of three new clients with two paused,
  // only "2 as paused" is said.
  const notActive = ['paused', 'lead', 'archived'].flatMap((status) => {
    const count = statuses.filter((one) => one === status).length
    return count > 0 ? `${count} as ${status}` : []
  })
  const { filled, different } = profileChanges(store, plan)
  // Counts recorded clients only. It serves the sentence that says there is nothing new about
  // them.
  const listed = plan.profiles.filter(({ label }) => plan.personOf(label).kind === 'client').length
  const foods = foodChanges(plan, situation)
  // Fields of clients and values of foods share one sentence, and its limit of six names.
  const asRecorded = [...different, ...foods.different.map((name) => `the values of ${name}`)]
  // An exercise without an id isn't in the library yet. It is counted by name, so one that two
  // programs use is created once.
  const created = new Set(
    plan.programs.flatMap(({ exercises }) => exercises.flatMap(({ id, name }) => (id ? [] : [name]))),
  ).size
  // Without a subject there is nobody to assign to or to archive for, so the library is named
  // whatever the disposition says.
  const where = (disposition: string | null | undefined, library: string) =>
    disposition === 'assign' && plan.subjectName
      ? `becomes the current one of ${plan.subjectName}`
      : disposition === 'archive' && plan.subjectName
        ? `is kept as an old one of ${plan.subjectName}`
        : `goes to your ${library} library`
  const starts = (disposition: string | null | undefined) =>
    disposition === 'assign' && plan.subjectName ? ' It starts today with week 1.' : ''
  const isReplaced = plan.programs.some(({ sheet }) => sheet.disposition === 'assign')
  const client = plan.subject?.kind === 'client' ? plan.subject.client : null
  // Only an assigned program replaces something, and only a recorded client can have one running.
  // In other cases nothing is said to end.
  const former = isReplaced && client ? runningPrograms(store, client) : []
  const goesOnFrom = client && startToGoOn(store, client, former)
  // The last assigned plan becomes the current one. It is compared by identity below, so two plans
  // of the same name aren't confused.
  const current = plan.nutritionPlans.findLast(({ sheet }) => sheet.disposition === 'assign')
  // The cast is for the types alone: the lookup is still in the table that is passed. Only the
  // very same name within the organisation counts.
  const alike = (of: typeof programs | typeof nutritionPlans, name: string) =>
    store.first(of as typeof programs, { org_id: situation.org_id, name }) ? ' There is one of this name already.' : ''
  return [
    valuesIntent(
      values,
      values.different.map((one) => `${situation.metricByKey.get(one.metric_key)?.name} of ${whoAndWhen(one)}`),
    ),
    added > 0 &&
      `${pluralize(added, 'client')} will be created${notActive.length > 0 ? ` (${notActive.join(', ')})` : ''}, without an invitation, the usual check-in form or daily log.`,
    ...(added > 0 ? givenToNewClients(situation, statuses) : []),
    filled.size > 0 && `Empty fields of ${pluralize(filled.size, 'existing client')} are filled.`,
    listed > 0 &&
      added + filled.size + different.length === 0 &&
      `Nothing new about ${pluralize(listed, 'client')} of the list.`,
    asRecorded.length > 0 && `Other than recorded, and left as recorded: ${namesAndMore(asRecorded, 6)}.`,
    made.length > 0 && `${pluralize(made.length, 'new metric')} will be created.`,
    ...programsMade(plan.programs, situation.job.original_filename).map(
      ({ sheet, reading }) =>
        `The program "${reading.name}" ${where(sheet.disposition, 'program')}.${starts(sheet.disposition)}${alike(programs, reading.name)}`,
    ),
    ...former.map(
      (one) =>
        `Their program "${planName(one)}" ends yesterday: the new one takes its place. What is done of the old one doesn't count in it.`,
    ),
    goesOnFrom &&
      `If it is the same program, corrected: after the import, "Change Start Date" to ${planDay(goesOnFrom)} lets it go on in the week in which the client is.`,
    created > 0 && `${pluralize(created, 'exercise')} will be added to your library.`,
    ...plan.nutritionPlans.map((one) => {
      const { sheet, reading } = one
      // With "Cut" and "Build" both assigned, "Build" is the current one and "Cut" is kept beside
      // it. A plan that is archived or goes to the library is never beside.
      const isBeside = sheet.disposition === 'assign' && plan.subjectName && one !== current
      const goes = isBeside
        ? `is kept beside the current one of ${plan.subjectName}`
        : where(sheet.disposition, 'nutrition')
      return `The plan "${reading.name}" ${goes}.${alike(nutritionPlans, reading.name)}`
    }),
    ...plan.supplements.map(
      ({ name, items }) =>
        `The supplement plan "${name}" with ${pluralize(items.length, 'supplement')} goes to your library.`,
    ),
    ...plan.forms.map((reading) => {
      // These are the counts of this one form and hide the outer ones of clients and profiles.
      const { form, added, found, different } = formChanges(store, reading, situation.org_id, clientIdOf)
      const answers = `${pluralize(added.length, 'set')} of answers`
      const others = withAnother('answer', different.map(whoAndWhen))
      const stay = `${pluralize(found.length, 'set')} of answers ${found.length === 1 ? 'is' : 'are'} already recorded and ${found.length === 1 ? 'stays' : 'stay'}${others}.`
      // If all answers are recorded already, the form itself isn't mentioned, as nothing happens
      // to it.
      if (added.length === 0 && found.length > 0) return stay
      const questions = pluralize(reading.fields.length, 'question')
      // An existing form is named only if it gets answers; a new one is named even without any.
      const made = form
        ? added.length > 0 && `The check-in form "${form.name}" gets ${answers}.`
        : `The check-in form "${reading.name}" with ${questions}${added.length > 0 ? ` and ${answers}` : ''} is made.`
      // For 2 new sets and 1 recorded, both sentences follow each other: the form gets 2 sets of
      // answers, and 1 set stays. A known form with neither gives false and so no sentence.
      return made && found.length > 0 ? `${made} ${stay}` : made
    }),
    foods.added.length > 0 && `${pluralize(foods.added.length, 'food')} will be added to your food library.`,
    ...plan.foodsLost,
    ...plan.dailyLogs.map(({ name }) => `A daily log template "${name}" is made.`),
  ].filter((sentence) => typeof sentence === 'string')
}
