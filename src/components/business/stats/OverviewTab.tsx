/*
 * Shows the business figures for a year or one of its months: a grid of count-up tiles, a chart of
 * revenue against expenses by week, and two all-time donut breakdowns. Books come from useBooks
 * and are reduced to period figures for the tiles. The chart and the breakdowns take no period,
 * and they are memoized, so switching the period leaves them alone as long as the hooks hand back
 * the same references. When the books are samples, that flag goes down to each card so that it
 * carries its own mark.
 */
import {
  Activity,
  CircleAlert,
  DollarSign,
  type LucideIcon,
  Receipt,
  Scale,
  UserMinus,
  UserPlus,
  Users,
} from 'lucide-react'
import { memo, type ReactNode, useMemo } from 'react'
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'
import { Chart, ChartLegend, DonutChart } from '@/components/ui/chart/Chart'
import { cssColor, type Mark, type Slice } from '@/components/ui/chart/props'
import { useBooks } from '@/hooks/business/useBooks'
import { useDemoData } from '@/hooks/business/useDemoData'
import { useInView } from '@/hooks/screen/useInView'
import { useCountUp } from '@/hooks/useCountUp'
import { cn } from '@/lib/base/classes'
import { formatDay, formatShortDay } from '@/lib/business/dates'
import {
  annualStats,
  type DemoMonthlyStats,
  formatAmount,
  formatTotal,
  monthlyStats,
  type Period,
  paid,
  sumsBy,
  weeklyStats,
} from '@/lib/business/figures'
import type { DemoExpense, DemoTransaction, DemoWeeklyStats } from '@/lib/business/records'
import { SampleFigures } from '../Samples'

/**
 * The starting style makes a card fade in when it first enters the page. Each card adds its own
 * delay class (200, 300 and 400), so they appear one after the other.
 */
const CHART_CARD_CLASS = 'transition-opacity duration-400 ease-out starting:opacity-0'

export function OverviewTab({ period: { year, month } }: { period: Period }) {
  const sampleWeeks = useDemoData().weeklyStats
  const books = useBooks()
  const { areSamples, transactions, expenses } = books
  // A period without a month stands for the whole year. The test is against undefined and not for
  // truthiness, so a month of 0 would still be taken as a month.
  const stats = month === undefined ? annualStats(books, year) : monthlyStats(books, { year, month })
  // Keeps the same array between renders, which the memo around WeeksCard depends on: a fresh
  // array each time would draw the chart again. The current date is read when this runs, not on
  // every render.
  const weeks = useMemo(
    () => (areSamples ? sampleWeeks : weeklyStats(books, new Date())),
    [books, areSamples, sampleWeeks],
  )

  return (
    <>
      <SampleFigures when={areSamples} />
      <StatTiles stats={stats} />
      <p className="text-muted-foreground text-xs">Active Clients, Churn and Past Due are as of today.</p>
      <WeeksCard weeks={weeks} areSamples={areSamples} />
      <Breakdowns transactions={transactions} expenses={expenses} areSamples={areSamples} />
    </>
  )
}

/**
 * The memo below compares these three by reference, so the lists have to be passed on as they
 * come. Filtering them in OverviewTab would make new arrays and defeat it.
 */
interface BreakdownsProps {
  transactions: readonly DemoTransaction[]
  expenses: readonly DemoExpense[]
  areSamples: boolean
}

/** Over everything ever recorded: another period doesn't render them again. */
const Breakdowns = memo(({ transactions, expenses, areSamples }: BreakdownsProps) => (
  <div className="grid gap-4 md:grid-cols-2 phone:gap-3">
    <BreakdownCard
      title="Income Breakdown"
      areSamples={areSamples}
      empty="No income data"
      className="delay-300"
      slices={incomeSlices(paid(transactions))}
    />
    <BreakdownCard
      title="Expense Breakdown"
      areSamples={areSamples}
      empty="No expense data"
      className="delay-400"
      slices={sumsBy(expenses, ({ category }) => category).map(({ name, sum }) => ({ label: name, value: sum }))}
    />
  </div>
))

/** Both kinds stand there, also without any payment. */
function incomeSlices(payments: DemoTransaction[]): Slice[] {
  const sums = sumsBy(payments, ({ type }) => type)
  // A type nobody has paid for may be missing from the sums, hence the 0. With a single
  // subscription payment of 50 the slices are 50 and 0, not one slice alone.
  const sumOf = (type: DemoTransaction['type']) => sums.find(({ name }) => name === type)?.sum ?? 0
  return [
    { label: 'Subscriptions', value: sumOf('Subscription'), color: 'primary' },
    { label: 'One-off', value: sumOf('One-off'), color: 'chart-2' },
  ]
}

interface Tile {
  label: string
  value: number
  /**
   * Decides in CountUpFigure between formatTotal and the bare number.
   */
  isMoney: boolean
  Icon: LucideIcon
  /**
   * A text colour class for the icon, unlike the colour names that the chart slices use.
   */
  color: string
}

/**
 * The order here is the order on screen and also the order in which the tiles appear. Labels serve
 * as React keys, so they have to differ. Net turns to the destructive colour only below 0;
 * breaking even still counts as success.
 */
const tilesOf = (stats: DemoMonthlyStats): Tile[] => [
  { label: 'Revenue', value: stats.revenue, isMoney: true, Icon: DollarSign, color: 'text-success' },
  { label: 'Active Clients', value: stats.activeClients, isMoney: false, Icon: Users, color: 'text-info' },
  { label: 'New Clients', value: stats.newClients, isMoney: false, Icon: UserPlus, color: 'text-success' },
  { label: 'Churn', value: stats.churnedClients, isMoney: false, Icon: UserMinus, color: 'text-destructive' },
  { label: 'ARPU', value: stats.arpu, isMoney: true, Icon: Activity, color: 'text-primary' },
  { label: 'Past Due', value: stats.pastDueAmount, isMoney: true, Icon: CircleAlert, color: 'text-warning' },
  { label: 'Expenses', value: stats.expenses, isMoney: true, Icon: Receipt, color: 'text-muted-foreground' },
  {
    label: 'Net',
    value: stats.net,
    isMoney: true,
    Icon: Scale,
    color: stats.net >= 0 ? 'text-success' : 'text-destructive',
  },
]

/**
 * Until the grid comes into view its tiles are transparent, shifted down, and their counters
 * inactive. After that each tile starts 60 ms later than the one before and counts 60 ms longer:
 * the eighth, at index 7, waits 420 ms and counts for 1020 ms.
 */
function StatTiles({ stats }: { stats: DemoMonthlyStats }) {
  const { ref, inView } = useInView(0.2)
  return (
    <div ref={ref} className="grid grid-cols-2 gap-3 md:grid-cols-4 phone:gap-2">
      {tilesOf(stats).map(({ label, value, isMoney, Icon, color }, at) => (
        <Card
          key={label}
          className={cn(
            'flex items-start justify-between gap-2 p-4 transition duration-350 ease-out phone:p-3',
            !inView && 'translate-y-3 opacity-0',
          )}
          style={{ transitionDelay: `${60 * at}ms` }}
        >
          <div className="min-w-0">
            <p className="text-muted-foreground text-xs">{label}</p>
            <p className="wrap-anywhere mt-1 font-semibold text-title tabular-nums phone:text-subtitle">
              <CountUpFigure value={value} isMoney={isMoney} active={inView} duration={600 + 60 * at} />
            </p>
          </div>
          <Icon className={cn('size-4.5 shrink-0', color)} aria-hidden />
        </Card>
      ))}
    </div>
  )
}

interface CountUpFigureProps {
  value: number
  isMoney: boolean
  active: boolean
  duration: number
}

function CountUpFigure({ value, isMoney, active, duration }: CountUpFigureProps) {
  // Rounding applies to the steps in between as well as to the end value, so no decimals flicker
  // by while counting. An ARPU of 41.6 therefore comes to rest at 42.
  const shown = Math.round(useCountUp(value, active, duration))
  return isMoney ? formatTotal(shown) : String(shown)
}

/**
 * Shared by both areas so that they are drawn in step; the low opacity keeps one visible behind
 * the other. Without "as const", 'auto' and 'ease-out' would widen to plain strings.
 */
const DRAWN = {
  fillOpacity: 0.3,
  isAnimationActive: 'auto',
  animationDuration: 800,
  animationEasing: 'ease-out',
} as const

/**
 * Feeds both the chart and its legend, so labels and colours can't drift apart. Each key has to
 * name a field of DemoWeeklyStats.
 */
const WEEK_SERIES: Mark<DemoWeeklyStats>[] = [
  { kind: 'area', key: 'revenue', label: 'Revenue', color: 'primary', props: DRAWN },
  { kind: 'area', key: 'expenses', label: 'Expenses', color: 'muted-foreground', props: DRAWN },
]

/**
 * The week is the name of a data point: formatShortDay writes it for the chart, while the tooltip
 * spells it with formatDay.
 */
const WeeksCard = memo(({ weeks, areSamples }: { weeks: DemoWeeklyStats[]; areSamples: boolean }) => (
  <Card className={`${CHART_CARD_CLASS} delay-200`}>
    <CardHeader className="flex-row items-center gap-2">
      <CardTitle>Revenue vs Expenses</CardTitle>
      <SampleFigures when={areSamples} />
    </CardHeader>
    <CardContent className="flex flex-col gap-3">
      <Chart
        label="Revenue and expenses by week"
        height={300}
        data={weeks}
        nameKey="week"
        series={WEEK_SERIES}
        format={formatAmount}
        formatName={formatShortDay}
        tooltip={({ week, revenue, expenses }) => (
          <>
            <p className="font-medium">{formatDay(week)}</p>
            <p>Revenue: {formatAmount(revenue)}</p>
            <p>Expenses: {formatAmount(expenses)}</p>
          </>
        )}
      />
      <ChartLegend entries={WEEK_SERIES} className="justify-center" />
    </CardContent>
  </Card>
))

interface BreakdownCardProps {
  /**
   * Also the donut's label, not just the heading.
   */
  title: string
  areSamples: boolean
  /** In place of the chart when every slice is 0. */
  empty: string
  /**
   * May lack a colour, as the expense slices do; cssColor therefore gets the position in the list
   * as well.
   */
  slices: Slice[]
  /**
   * Carries the card's transition delay.
   */
  className: string
}

/**
 * An empty list and a list of zeros both lead to the text instead of the donut, which has the same
 * height so that the card doesn't change size. The lines below are drawn in either case: income
 * without payments still lists its two kinds at 0, while expenses without records list nothing.
 */
const BreakdownCard = ({ title, areSamples, empty, slices, className }: BreakdownCardProps) => (
  <Card className={`${CHART_CARD_CLASS} ${className}`}>
    <CardHeader className="flex-row items-center gap-2">
      <CardTitle>{title}</CardTitle>
      <span className="text-muted-foreground text-xs">All time</span>
      <SampleFigures when={areSamples} />
    </CardHeader>
    <CardContent className="flex flex-col gap-3">
      {slices.some(({ value }) => value > 0) ? (
        <DonutChart label={title} height={200} data={slices} format={formatAmount} />
      ) : (
        <p className="grid h-50 place-items-center text-dense text-muted-foreground">{empty}</p>
      )}
      <ul className="flex flex-col gap-1.5 text-dense phone:text-sm">
        {slices.map(({ label, value, color }, at) => (
          <SliceLine key={label} label={label} color={cssColor(color, at)}>
            {formatTotal(value)}
          </SliceLine>
        ))}
      </ul>
    </CardContent>
  </Card>
)

/**
 * The colour is a finished CSS value, already resolved by cssColor. The dot is hidden from screen
 * readers because the label says the same.
 */
const SliceLine = ({ label, color, children }: { label: string; color: string; children: ReactNode }) => (
  <li className="flex items-center gap-2">
    <span aria-hidden className="size-2.5 shrink-0 rounded-full" style={{ background: color }} />
    <span className="wrap-anywhere min-w-0 flex-1 text-muted-foreground">{label}</span>
    <span className="font-medium tabular-nums">{children}</span>
  </li>
)
