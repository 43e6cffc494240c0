/*
 * Puts together the Daily Data card of one client: a header with layout badge and week navigation,
 * the week view, the drawer and the full sheet. All of them work on the one controller created
 * here, so what is opened or changed in one part shows in the others.
 */
import { Sheet } from 'lucide-react'
import { Card } from '@/components/ui/Card'
import { ToneIcon } from '@/components/ui/ToneIcon'
import { useDailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { DailyDataLayoutBadge } from './columns/DailyDataLayoutBadge'
import { DailyDataSheet } from './DailyDataSheet'
import { DailyDataWeekNav } from './DailyDataWeekNav'
import { DailyDataWeekView } from './DailyDataWeekView'
import { DailyDataDrawer } from './panels/DailyDataDrawer'

/** Daily Data on a page of its own subject, without the frame of a board. */
export function DailyDataCard({ clientId, orgId }: { clientId: string; orgId: string }) {
  // Pass this on instead of calling the hook again in a part: the badge here sets the open column
  // editor to 'card', the sheet's badge to 'sheet', and one shared value keeps them apart.
  const ctrl = useDailyDataController(clientId, orgId)
  return (
    <Card data-testid="dd-card" className="dd-card min-w-0 overflow-hidden pr-(--dd-covered)">
      <div className="flex flex-wrap items-center gap-2 px-3 py-2">
        <ToneIcon tone="steps" size="sm">
          <Sheet />
        </ToneIcon>
        <h3 className="font-semibold text-heading">Daily Data</h3>
        <DailyDataLayoutBadge ctrl={ctrl} onClick={() => ctrl.setColumnsOpen('card')} />
        <div className="ml-auto">
          <DailyDataWeekNav ctrl={ctrl} withMaximize />
        </div>
      </div>
      <div className="px-3 pb-3">
        <DailyDataWeekView ctrl={ctrl} />
      </div>
      <DailyDataDrawer ctrl={ctrl} />
      <DailyDataSheet ctrl={ctrl} />
    </Card>
  )
}
