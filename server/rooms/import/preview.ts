import { pluralize } from '@/lib/base/text'
import type { ImportPreview } from '@/lib/import/jobs/records'
import { nutritionPlanDayAverages } from '@/lib/nutrition/planDays'
import type { ImportPlan } from './plan'

/** What importing would do, as the review shows it. */
export function previewOf(plan: ImportPlan): ImportPreview {
  return {
    questions: plan.questions,
    clients_found: plan.found,
    stats: [...plan.tables.map(({ stats }) => stats), ...plan.listStats],
    sheet_samples: plan.tables.map(({ sample }) => sample),
    assign_target_label: plan.subjectName,
    column_issues: plan.tables.flatMap((table) => table.column_issues),
    issues: plan.issues.slice(0, 100),
    intent: intentOf(plan),
    programs: plan.programs.map(({ sheet, reading, exercises }) => ({
      sheet_index: sheet.sheet_index,
      workouts: reading.workouts.length,
      cycle: reading.workouts.map(({ name }) => name),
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
    nutrition_plans: plan.nutritionPlans.map(({ sheet, reading, content }) => {
      const meals = reading.days.flatMap((day) => day.meals)
      const [day] = reading.days
      return {
        sheet_indexes: [sheet.sheet_index],
        name: reading.name,
        days: reading.days.length,
        meals: meals.length,
        options: meals.reduce((sum, { options }) => sum + options.length, 0),
        items: meals.reduce((sum, { options }) => sum + options.flat().length, 0),
        totals: { calories: nutritionPlanDayAverages({ days: content.days }).calories },
        foods: content.foods,
        sample: day && {
          day: day.name,
          meals: day.meals.slice(0, 4).map(({ name, options }) => ({
            name,
            options: options.length,
            items: (options[0] ?? []).map((item) =>
              `${item.quantity ?? ''} ${item.unit === 'piece' ? '×' : 'g'} ${item.name}`.trim(),
            ),
          })),
        },
      }
    }),
  }
}

function intentOf(plan: ImportPlan): string[] {
  const people = plan.found.map(({ label }) => plan.personOf(label))
  const isWritten = (label: string) => plan.personOf(label).kind !== 'skipped'
  const values = plan.entries.filter(({ label }) => isWritten(label)).length
  const added = new Set(people.flatMap((person) => (person.kind === 'new' ? [person.name] : []))).size
  const filled = plan.profiles.filter(({ full_name }) => plan.personOf(full_name).kind === 'client').length
  const metrics = newMetricsOf(plan).length
  const created = new Set(
    plan.programs.flatMap(({ exercises }) => exercises.flatMap(({ id, name }) => (id ? [] : [name]))),
  ).size
  const where = (disposition: string | null | undefined, library: string) =>
    disposition === 'assign' && plan.subjectName
      ? `becomes the current one of ${plan.subjectName}`
      : disposition === 'archive' && plan.subjectName
        ? `is kept as an old one of ${plan.subjectName}`
        : `goes to your ${library} library`
  return [
    values > 0 && `${pluralize(values, 'measured value')} will be added; what is already recorded stays.`,
    added > 0 && `${pluralize(added, 'client')} will be created, without an invitation.`,
    filled > 0 && `Empty fields of ${pluralize(filled, 'existing client')} are filled.`,
    metrics > 0 && `${pluralize(metrics, 'new metric')} will be created.`,
    ...plan.programs.map(
      ({ sheet, reading }) => `The program "${reading.name}" ${where(sheet.disposition, 'program')}.`,
    ),
    created > 0 && `${pluralize(created, 'exercise')} will be added to your library.`,
    ...plan.nutritionPlans.map(
      ({ sheet, reading }) => `The plan "${reading.name}" ${where(sheet.disposition, 'nutrition')}.`,
    ),
    ...plan.supplements.map(
      ({ name, items }) =>
        `The supplement plan "${name}" with ${pluralize(items.length, 'supplement')} goes to your library.`,
    ),
    ...plan.forms.map(
      ({ name, fields }) => `The check-in form "${name}" with ${pluralize(fields.length, 'question')} is made.`,
    ),
    plan.foods.length > 0 && `Up to ${pluralize(plan.foods.length, 'food')} are added to your food library.`,
    ...plan.dailyLogs.map(({ sheet }) => `A daily log template "${sheet.sheet_name}" is made.`),
  ].filter((sentence) => typeof sentence === 'string')
}

/** The metrics that columns are to become, each once. */
export function newMetricsOf({ mapping }: ImportPlan) {
  const made = mapping.sheets
    .filter(({ action, target }) => action === 'import' && target === 'metric_entries')
    .flatMap(({ columns = [] }) =>
      columns.flatMap(({ target, new_metric }) => (new_metric && new_metric.key === target ? [new_metric] : [])),
    )
  return [...new Map(made.map((metric) => [metric.key, metric])).values()]
}
