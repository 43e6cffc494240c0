import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { DailyDataColumnPanel } from './DailyDataColumnPanel'
import { DailyDataDayPanel } from './DailyDataDayPanel'

/** Explains the selected column or day. Another one starts anew, at its top. */
export function DailyDataPanel({ ctrl }: { ctrl: DailyDataController }) {
  const { panel, model } = ctrl
  if (panel?.type === 'day') return <DailyDataDayPanel key={panel.date} ctrl={ctrl} date={panel.date} />
  const column = panel && model.columns.find((one) => one.key === panel.key)
  return column ? <DailyDataColumnPanel key={column.key} ctrl={ctrl} col={column} /> : null
}
