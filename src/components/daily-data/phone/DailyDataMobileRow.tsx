/*
 * Renders one metric of one day as a full-width button with the group's icon, the label, an
 * optional detail line, the value and its unit. The value is looked up by date and column key, but
 * the target comes from the figures of the controller's shown week, so the date has to lie in that
 * week for the two to belong together. A tap hands the column's key to the controller.
 */
import { ChevronRight } from 'lucide-react'
import { ToneIcon } from '@/components/ui/ToneIcon'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import type { IsoDay } from '@/lib/base/dates'
import type { DailyDataColumn } from '@/lib/daily-data/columnRecords'
import type { ColumnGroupKey } from '@/lib/daily-data/columns'
import { logSourceName } from '@/lib/daily-data/slots'
import { shortTargetText } from '@/lib/daily-data/targets'
import { unitAfterNumber } from '@/lib/daily-data/valueTexts'
import { DailyDataCell } from '../cells/DailyDataCell'
import { columnGroupStyle } from './groupStyle'

interface DailyDataMobileRowProps {
  ctrl: DailyDataController
  col: DailyDataColumn
  date: IsoDay
  group: ColumnGroupKey
}

/** One column on the shown day. A tap explains it. */
export function DailyDataMobileRow({ ctrl, col, date, group }: DailyDataMobileRowProps) {
  const { values } = ctrl.model
  // The cell's kind also decides about the unit: it is printed after a number only, so a cell of
  // another kind shows none even when the column has one.
  const cell = values.cellFor(date, col.key)
  const target = shortTargetText(values.weekFigure(ctrl.shownWeek, col).target, col)
  // Empty parts drop out before the join. A target of "8" without a log source reads "Target 8"
  // with no stray dot, and with neither part the string is empty and the detail line isn't drawn.
  const detail = [target && `Target ${target}`, logSourceName(col)].filter(Boolean).join(' · ')
  const { tone, Icon } = columnGroupStyle(group)
  return (
    <button
      type="button"
      data-testid="mobile-dd-row"
      data-col={col.key}
      data-kind={cell.kind}
      onClick={() => ctrl.selectColumn(col.key)}
      className="flex min-h-13 w-full items-center gap-3 rounded-control px-1 py-1.5 text-left active:bg-accent"
    >
      <ToneIcon tone={tone} size="sm">
        <Icon />
      </ToneIcon>
      <span className="min-w-0 flex-1">
        <span className="wrap-anywhere block text-roomy leading-5">{col.label}</span>
        {detail && <span className="block text-muted-foreground text-xs">{detail}</span>}
      </span>
      <span className="max-w-[45%] text-right text-roomy">
        <DailyDataCell cell={cell} column={col} isOpen={values.isOpen(col, date)} />
        {cell.kind === 'number' && col.unit && (
          <span className="text-muted-foreground text-xs">{unitAfterNumber(col.unit) || col.unit}</span>
        )}
      </span>
      <ChevronRight className="size-4 shrink-0 text-muted-foreground/60" />
    </button>
  )
}
