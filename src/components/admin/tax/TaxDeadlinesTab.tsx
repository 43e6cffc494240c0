/*
 * Shows the filing dates of one tax year with the days that remain, marking those that are near.
 * Dates and day counts come ready from the overview and are not calculated here.
 */
import { formatDate } from '@/lib/admin/format'
import type { TaxDeadline, TaxOverview } from '@/lib/admin/tax/records'
import { Panel } from '../ai/cells'
import { AdminTable, type AdminTableColumn } from '../kit/AdminTable'

/**
 * The limit itself is outside the warning: 29 is highlighted, 30 is not.
 */
const SOON_DAYS = 30

const COLUMNS: AdminTableColumn<TaxDeadline>[] = [
  { key: 'form', header: 'Form', cell: ({ form }) => <strong className="font-semibold">{form}</strong> },
  { key: 'what', header: 'What', mobileFull: true, cell: ({ what }) => what },
  { key: 'due', header: 'Due', cell: ({ due }) => <span className="whitespace-nowrap">{formatDate(due)}</span> },
  {
    key: 'left',
    header: 'Days left',
    align: 'right',
    // Negative counts are past, so 0, the due day itself, still shows as a highlighted number. The
    // past check must come first, because negative numbers are below the limit too.
    cell: ({ days_left }) => {
      if (days_left < 0) return <span className="text-muted-foreground">past</span>
      return days_left < SOON_DAYS ? <span className="font-medium text-warning">{days_left}</span> : days_left
    },
  },
]

/**
 * One form can have several deadlines, so the row key also includes what is due.
 */
export const TaxDeadlinesTab = ({ overview: { year, deadlines } }: { overview: TaxOverview }) => (
  <Panel title={`IRS dates for tax year ${year} (weekend dates roll to the next business day)`}>
    <AdminTable dense columns={COLUMNS} rows={deadlines} rowKey={({ form, what }) => `${form}-${what}`} />
  </Panel>
)
