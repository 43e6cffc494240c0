import type { Call } from '../../app'
import { withChoices } from './choices'
import { type ImportPlan, planImport } from './plan'
import { type ImportRow, imports, journal, readFiles } from './records'
import { type Situation, situationOf } from './situation'
import { atOnce, type Steps } from './steps'
import { writeValues } from './values'
import { writePlan } from './write'

/** What importing would write, with the coach's choices. The preview tells it, the import does it. */
export function* planAsked(
  call: Call,
  job: ImportRow,
  sent: unknown,
): Steps<{ plan: ImportPlan; situation: Situation }> {
  const situation = situationOf(call, job)
  const mapping = withChoices(job.mapping!, sent, situation)
  const { sheets } = call.store.must(readFiles, job.id)
  return { situation, plan: yield* planImport(sheets, mapping, situation) }
}

/** Writes all of it or nothing, though many values a little later. Runs inside a transaction. */
export function confirmImport(call: Call, job: ImportRow, sent: unknown): ImportRow {
  const { plan, situation } = atOnce(planAsked(call, job, sent))
  const { result, steps, values } = writePlan(call, plan, situation)
  call.store.insert(journal, { id: job.id, org_id: job.org_id, steps })
  return call.store.update(imports, job.id, {
    status: writeValues(call, job, values),
    mapping: plan.mapping,
    result,
    summary_counts: { entries: result.entries_written, clients_created: result.clients_created?.length ?? 0 },
  })
}
