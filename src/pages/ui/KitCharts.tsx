/*
 * Shows the chart components on fixed sample data, in titled panels that cover both common looks
 * and edge cases. The module-level arrays are shared between panels: WEEKS feeds the weekly
 * charts, while CARDIO and INTAKE each go to a chart and to its legend, so the two can't name
 * different series. The only state is the week picked by a click in the cardio chart, which is
 * printed below it.
 */
import { useState } from 'react'
import { Chart, ChartLegend, DonutChart, RadarChart } from '@/components/ui/chart/Chart'
import type { Mark } from '@/components/ui/chart/props'
import { KitPart } from './KitPart'

/**
 * Rows run from oldest to newest, and target is a [low, high] pair in minutes. The weight on Mar
 * 16 is null to show a gap, which the weight chart bridges with connectNulls. WEEKS.slice(1, 3)
 * takes Mar 9 and Mar 16, so 82.1 is the single value in the last panel; reordering the rows would
 * break that case.
 */
const WEEKS = [
  { week: 'Mar 2', minutes: 95, target: [90, 120], weight: 82.4, kcal: 2310, protein: 148 },
  { week: 'Mar 9', minutes: 130, target: [90, 120], weight: 82.1, kcal: 2240, protein: 162 },
  { week: 'Mar 16', minutes: 70, target: [90, 120], weight: null, kcal: 2480, protein: 131 },
  { week: 'Mar 23', minutes: 145, target: [120, 150], weight: 81.2, kcal: 2150, protein: 170 },
  { week: 'Mar 30', minutes: 140, target: [120, 150], weight: 80.9, kcal: 2190, protein: 166 },
  { week: 'Now', minutes: 60, target: [120, 150], weight: 80.3, kcal: 2120, protein: 158 },
]
/**
 * Derived from the rows, so a new column reaches Mark<Week> and the selected state without a
 * second edit.
 */
type Week = (typeof WEEKS)[number]

/**
 * Both marks are in minutes and share a scale. The target moves in jumps, 90 to 120 up to Mar 16
 * and 120 to 150 from Mar 23, which the step shape keeps visible. The opacity test compares the
 * week's text, so renaming the 'Now' row would draw its bar solid.
 */
const CARDIO: Mark<Week>[] = [
  {
    kind: 'area',
    key: 'target',
    label: 'Target',
    color: 'status-success',
    props: { type: 'step', stroke: 'none', activeDot: false },
  },
  { kind: 'bar', key: 'minutes', label: 'Minutes', opacityOf: ({ week }) => (week === 'Now' ? 0.45 : 1) },
]

/**
 * Calories run from 2120 to 2480 and protein from 131 to 170, so on one scale protein would be
 * squeezed flat; hence its own right axis.
 */
const INTAKE: Mark<Week>[] = [
  { kind: 'area', key: 'kcal', label: 'Calories', format: (kcal) => `${kcal} kcal` },
  { kind: 'line', key: 'protein', label: 'Protein', axis: 'right', dashed: true, format: (grams) => `${grams} g` },
]

/**
 * Object.entries keeps the written order of these keys, so the rows run from Chest to Core. Back
 * is highest with 16, the number the radar gets as max; a higher count here needs a higher max
 * there.
 */
const MUSCLES = Object.entries({ Chest: 12, Back: 16, Delts: 9, Quads: 14, Hamstrings: 8, Core: 4 }).map(
  ([muscle, sets]) => ({ muscle, sets }),
)

/**
 * Values are grams. At 4, 4 and 9 kcal per gram they give 632 + 860 + 630 = 2,122, the total typed
 * by hand inside the donut, so change both together.
 */
const MACROS = [
  { label: 'Protein', value: 158 },
  { label: 'Carbs', value: 215 },
  { label: 'Fat', value: 70 },
]

export function KitCharts() {
  // Holds the whole row, and is undefined until the first click, which prints as 'none'.
  const [selected, setSelected] = useState<Week>()
  return (
    <div className="grid gap-3 md:grid-cols-2 [&>*]:min-w-0">
      <KitPart title="Line with a reference line">
        <Chart
          label="Weight by week"
          height={180}
          data={WEEKS}
          nameKey="week"
          series={[{ kind: 'line', key: 'weight', label: 'Weight', props: { connectNulls: true } }]}
          format={(kg) => `${kg} kg`}
          references={[{ value: 79, label: 'Goal' }]}
          yAxis={{ domain: ['auto', 'auto'] }}
        />
      </KitPart>
      <KitPart title="Weeks marked behind and across the bars">
        <Chart
          label="Minutes by week"
          height={180}
          data={WEEKS}
          nameKey="week"
          series={[{ kind: 'bar', key: 'minutes', label: 'Minutes' }]}
          bands={[{ from: 'Mar 9', to: 'Mar 16', color: 'hsl(var(--primary))', outlined: true }]}
          references={[{ name: 'Now', label: 'Now' }]}
        />
      </KitPart>
      <KitPart title="Bars before a band; a click selects a week">
        <Chart
          label="Cardio minutes"
          height={180}
          data={WEEKS}
          nameKey="week"
          series={CARDIO}
          syncId="weeks"
          onSelect={setSelected}
        />
        <ChartLegend entries={CARDIO} />
        <p className="text-muted-foreground text-xs">Selected: {selected?.week ?? 'none'}</p>
      </KitPart>
      <KitPart title="Area and a second axis, sharing its hover with the bars">
        <Chart label="Calories and protein" height={180} data={WEEKS} nameKey="week" series={INTAKE} syncId="weeks" />
        <ChartLegend entries={INTAKE} />
      </KitPart>
      <KitPart title="Horizontal bars, and a bare line">
        <Chart
          horizontal
          label="Sets by muscle"
          height={180}
          data={MUSCLES}
          nameKey="muscle"
          series={[{ kind: 'bar', key: 'sets', label: 'Sets' }]}
        />
        <Chart
          bare
          label="Minutes"
          height={48}
          data={WEEKS}
          nameKey="week"
          series={[{ kind: 'line', key: 'minutes', label: 'Minutes', color: 'status-success' }]}
        />
      </KitPart>
      <KitPart title="Donut">
        <DonutChart label="Macros" height={220} data={MACROS} format={(grams) => `${grams} g`}>
          <span className="font-semibold text-lg tabular-nums">2,122</span>
          kcal
        </DonutChart>
        <ChartLegend entries={MACROS} />
      </KitPart>
      <KitPart title="Radar">
        <RadarChart
          label="Sets by muscle"
          height={240}
          data={MUSCLES}
          nameKey="muscle"
          max={16}
          series={[{ key: 'sets', label: 'Sets' }]}
        />
      </KitPart>
      <KitPart title="A single value, and none">
        <Chart
          label="First weight"
          height={120}
          data={WEEKS.slice(1, 3)}
          nameKey="week"
          series={[{ kind: 'line', key: 'weight', label: 'Weight' }]}
        />
        <Chart label="Calories" height={120} data={[]} nameKey="week" series={INTAKE} />
        <DonutChart label="Macros" height={120} data={MACROS.map((slice) => ({ ...slice, value: 0 }))}>
          0 kcal
        </DonutChart>
      </KitPart>
    </div>
  )
}
