/*
 * Puts the spreadsheet of a metric into a bottom sheet of full height. The sheet's own props are
 * taken out and the rest goes to the table untouched, while the title and the count of days or
 * weeks are read from those same table props.
 */
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import type { DialogProps } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import { MetricSpreadsheet, type MetricSpreadsheetProps } from '../table/MetricSpreadsheet'

interface MetricValuesSheetProps extends DialogProps, MetricSpreadsheetProps {
  /** The rows are weeks. */
  weekly: boolean
}

/** Every value of the period, over the whole screen. */
export const MetricValuesSheet = ({ open, onOpenChange, weekly, ...table }: MetricValuesSheetProps) => (
  <BottomSheet
    open={open}
    onOpenChange={onOpenChange}
    height="full"
    showClose
    title={table.metric ? `${table.metric.label} values` : 'Values'}
    subtitle={`${pluralize(table.data.length, weekly ? 'week' : 'day')} in the period`}
    bodyClassName="px-0 pb-0"
  >
    <MetricSpreadsheet {...table} />
  </BottomSheet>
)
