import { useQuery } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { saveQueue } from '@/lib/base/saveQueue'
import { queryClient } from '@/lib/core/cache'
import { reportFailure } from '@/lib/core/failures'
import { saveDashboardLayout } from '@/lib/home/api'
import { DASHBOARD_LAYOUT_KEY, dashboardLayoutQuery } from '@/lib/home/cache'
import {
  type DashboardLayout,
  defaultLayout,
  sanitizeDashboardLayout,
  type WidgetType,
  widgetTitle,
  withoutWidget,
} from '@/lib/home/layout'

const notSaved = (error: unknown) => reportFailure(error, { failed: 'Could not save the dashboard layout' })

/** One for the whole application: the grid and the Widgets menu must not overtake each other. */
const store = saveQueue<DashboardLayout>({
  save: saveDashboardLayout,
  onFailed: notSaved,
  onSettledAfterFailure: () => queryClient.invalidateQueries({ queryKey: DASHBOARD_LAYOUT_KEY }),
})

function save(layout: DashboardLayout) {
  queryClient.setQueryData(DASHBOARD_LAYOUT_KEY, layout)
  // A response still on its way is older than this; what is shown is kept.
  queryClient.cancelQueries({ queryKey: DASHBOARD_LAYOUT_KEY })
  store(layout)
}

/**
 * Changes the layout, on screen at once, and returns the one before. When it could not be loaded, what is shown is only
 * the default: then the stored one is fetched first, so that a small change doesn't replace it.
 */
async function change(edit: (layout: DashboardLayout) => DashboardLayout): Promise<DashboardLayout | null> {
  let known = queryClient.getQueryData(DASHBOARD_LAYOUT_KEY)
  if (known === undefined) {
    try {
      known = await queryClient.fetchQuery(dashboardLayoutQuery)
    } catch (error) {
      notSaved(error)
      return null
    }
  }
  const before = sanitizeDashboardLayout(known)
  save(edit(before))
  return before
}

async function changeWithUndo(
  edit: (layout: DashboardLayout) => DashboardLayout,
  done: { text: string; duration: number },
) {
  const before = await change(edit)
  if (!before) return
  toast.success(done.text, { duration: done.duration, action: { label: 'Undo', onClick: () => save(before) } })
}

const removeWidget = (type: WidgetType) =>
  changeWithUndo((layout) => withoutWidget(layout, type), { text: `${widgetTitle(type)} removed`, duration: 5000 })

const resetToDefault = () =>
  changeWithUndo(defaultLayout, { text: 'Dashboard reset to the default widgets', duration: 8000 })

/** The widgets of the signed-in coach, the same on every device. */
export function useDashboardLayout() {
  const { data, isFetched } = useQuery(dashboardLayoutQuery)
  const layout = sanitizeDashboardLayout(data)
  return { ready: isFetched, layout, change, save, removeWidget, resetToDefault }
}
