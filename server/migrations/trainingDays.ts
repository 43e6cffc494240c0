import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { weekdayOf } from '../engines/calendar'
import { clientPlans, clientSessions } from '../rooms/client-training/records'
import { programs } from '../rooms/program/records'
import type { Store } from '../store'

/** Programs that begin about now didn't note on which weekdays they were laid in turns, and may still get another start. */
export function noteTrainingDays(store: Store, now = new Date()) {
  const lately = shiftIsoDate(toIsoDate(now), -7)
  for (const plan of store.list(clientPlans, {})) {
    const { id, start_date, run_mode, source_program_template_id: templateId, updated_at } = plan
    if (!start_date || start_date < lately || run_mode === 'in_order') continue
    const template = templateId ? store.get(programs, templateId) : undefined
    // Its workouts were laid at places of their own, or nobody knows.
    if (templateId && (!template || template.schedule_json?.length)) continue
    const days = store.list(clientSessions, { client_plan_id: id }).map((session) => weekdayOf(session.scheduled_date))
    if (days.length > 0) store.update(clientPlans, id, { training_days: [...new Set(days)].sort(), updated_at })
  }
}
