/*
 * Shows business figures for one month or a whole year, in three tabs. One choice object holds
 * view, year and month; the page derives from it the period that all three panels receive. Desktop
 * shows selects in the header and a phone shows chips inside the sections, but both send partial
 * changes back through the same handler. The years on offer are worked out from the books.
 */
import { useMemo, useState } from 'react'
import { ChoiceChip } from '@/components/business/ChoiceChip'
import { PageSections } from '@/components/business/PageSections'
import { BusinessNote } from '@/components/business/StoredHereNote'
import { ExpensesTab } from '@/components/business/stats/ExpensesTab'
import { OverviewTab } from '@/components/business/stats/OverviewTab'
import { RevenueTab } from '@/components/business/stats/RevenueTab'
import { ChipRow } from '@/components/ui/Chip'
import { PageHeader } from '@/components/ui/PageHeader'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { ChoiceSelect } from '@/components/ui/Select'
import { useBooks } from '@/hooks/business/useBooks'
import { usePhoneLayout } from '@/hooks/layout'
import { yearsToChoose } from '@/lib/business/figures'

/**
 * The const assertion keeps the values as the literals monthly and annual, which lets the
 * segmented control report a typed view without a cast.
 */
const STATS_VIEW_OPTIONS = [
  { value: 'monthly', label: 'Monthly', sublabel: 'One month at a time' },
  { value: 'annual', label: 'Annual', sublabel: 'The whole year' },
] as const

/**
 * Values count from 0, as Date does: '0' is January and '11' is December. The year 2024 is a mere
 * carrier for the month and does not reach the label.
 */
const MONTH_OPTIONS = Array.from({ length: 12 }, (_, month) => ({
  value: String(month),
  label: new Date(2024, month).toLocaleDateString('en-US', { month: 'long' }),
}))

/** How the coach's business is doing, in a month or a year. */
export default function Stats() {
  const isPhone = usePhoneLayout()
  // Year and month are taken in local time when the page mounts.
  const [choice, setChoice] = useState(() => ({
    view: 'monthly' as 'monthly' | 'annual',
    year: new Date().getFullYear(),
    month: new Date().getMonth(),
  }))
  const [tab, setTab] = useState('overview')
  // An undefined month stands for the whole year. The choice annual, 2025, month 4 gives 2025
  // without a month; switching back to monthly gives May 2025 again, because the 4 stayed in the
  // choice.
  const period = { year: choice.year, month: choice.view === 'monthly' ? choice.month : undefined }

  // Built on each render because the panels carry the current period. Changing tabs leaves the
  // period as it is.
  const STATS_TABS = [
    { value: 'overview', label: 'Overview', panel: <OverviewTab period={period} /> },
    { value: 'revenue', label: 'Revenue', panel: <RevenueTab period={period} /> },
    { value: 'expenses', label: 'Expenses', panel: <ExpensesTab period={period} /> },
  ]
  // Merges the change into the choice of this render, so a control names just the field it alters.
  // Fields that must change together belong in one call, as two calls from the same render would
  // start from the same old choice.
  const controls = { choice, onChange: (changes: Partial<Choice>) => setChoice({ ...choice, ...changes }) }

  return (
    <div className="flex flex-col gap-4 phone:gap-3">
      <PageHeader
        title="Stats"
        subtitle="Business performance and financial tracking"
        actions={!isPhone && <PeriodControls {...controls} />}
      />
      <BusinessNote />
      <PageSections title="Stats" sections={STATS_TABS} value={tab} onChange={setTab}>
        {isPhone && <PeriodChips {...controls} />}
      </PageSections>
    </div>
  )
}

interface Choice {
  view: 'monthly' | 'annual'
  year: number
  /** Kept while the whole year is shown. */
  month: number
}

interface PeriodProps {
  choice: Choice
  onChange: (changes: Partial<Choice>) => void
}

/**
 * Supplies both controls with year options. The chosen year is passed in along with the current
 * year and the records, and the numbers become strings because the selects work with string
 * values.
 */
function useYearOptions(chosen: number) {
  const { transactions, expenses } = useBooks()
  // Recomputes when either list or the chosen year changes; the current year is read at that time.
  return useMemo(() => {
    const years = yearsToChoose([...transactions, ...expenses], new Date().getFullYear(), chosen)
    return years.map((year) => ({ value: String(year), label: String(year) }))
  }, [transactions, expenses, chosen])
}

/**
 * The header version. Select values come back as strings and are turned into numbers before they
 * enter the choice. The month select disappears in the annual view, but its value is not cleared.
 */
function PeriodControls({ choice: { view, year, month }, onChange }: PeriodProps) {
  const years = useYearOptions(year)
  // The hidden word gives the radios the names Monthly view and Annual view for screen readers,
  // while the eye sees a single word.
  return (
    <>
      <SegmentedChoice
        aria-label="View"
        value={view}
        options={STATS_VIEW_OPTIONS.map(({ value, label }) => ({
          value,
          label: (
            <>
              {label}
              <span className="sr-only"> view</span>
            </>
          ),
        }))}
        onChange={(next) => onChange({ view: next })}
      />
      <ChoiceSelect
        aria-label="Year"
        className="w-25"
        value={String(year)}
        options={years}
        onChange={(next) => onChange({ year: Number(next) })}
      />
      {view === 'monthly' && (
        <ChoiceSelect
          aria-label="Month"
          className="w-35"
          value={String(month)}
          options={MONTH_OPTIONS}
          onChange={(next) => onChange({ month: Number(next) })}
        />
      )}
    </>
  )
}

/**
 * The phone version, with the same three choices. ChoiceChip's value needs a cast for the view,
 * which holds as long as the options are the two listed above.
 */
function PeriodChips({ choice: { view, year, month }, onChange }: PeriodProps) {
  const years = useYearOptions(year)
  // The index is in range because the month comes either from getMonth, 0 to 11, or from these
  // same options.
  const monthName = MONTH_OPTIONS[month]!.label
  // The month chip shows three letters to save room and keeps the full name for speech: September
  // is shown as Sep.
  return (
    <ChipRow>
      <ChoiceChip
        title="View"
        options={STATS_VIEW_OPTIONS}
        value={view}
        onChange={(next) => onChange({ view: next as Choice['view'] })}
        testId="mobile-stats-view"
      />
      <ChoiceChip
        title="Year"
        options={years}
        value={String(year)}
        onChange={(next) => onChange({ year: Number(next) })}
        testId="mobile-stats-year"
      />
      {view === 'monthly' && (
        <ChoiceChip
          title="Month"
          options={MONTH_OPTIONS}
          value={String(month)}
          text={monthName.slice(0, 3)}
          spokenText={monthName}
          onChange={(next) => onChange({ month: Number(next) })}
          testId="mobile-stats-month"
        />
      )}
    </ChipRow>
  )
}
