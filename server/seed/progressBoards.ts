import type { ProgressWidget } from '@/lib/progress/layout'
import { progressLayouts } from '../rooms/progress/layouts'
import type { Practice } from './practice'

const widget = (type: ProgressWidget['type'], size: ProgressWidget['size'], settings = {}, id: string = type) => ({
  id,
  type,
  size,
  settings,
})

/** Before a contest the coach wants to see weight, waist and pictures first. */
const CONTEST_BOARD: ProgressWidget[] = [
  widget('metric', 'M', { metric: 'sys-weight' }, 'metric-weight'),
  widget('photos', 'S'),
  widget('glance', 'M', {
    show: { wellness: true, workouts: true, nutrition: true, steps: true, sleep: true, chart: false },
  }),
  widget('checkin', 'S'),
  widget('daily', 'L'),
  widget('metric', 'S', { metric: 'sys-waist' }, 'metric-waist'),
  widget('metric', 'M', { metric: 'sys-steps' }, 'metric-steps'),
  widget('nutrition', 'L'),
]

/** One client whose coach has arranged their progress board; all others show the built-in one. */
export function seedProgressBoards({ store, people, orgId }: Practice) {
  const client = people.find(({ aim, gender }) => aim === 'contest_prep' && gender === 'female')
  if (!client) return
  const id = client.clientId
  store.put(progressLayouts, { id, client_id: id, org_id: orgId, widgets: CONTEST_BOARD })
}
