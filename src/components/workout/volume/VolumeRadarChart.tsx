/*
 * Turns the volumes into axes and draws them as a radar chart of direct sets, with a dashed line
 * for the totals where these differ.
 */
import { ChartLegend, RadarChart } from '@/components/ui/chart/Chart'
import type { Series } from '@/components/ui/chart/props'
import type { MuscleVolume } from '@/lib/workout/volume'
import { type RadarAxis, radarAxes } from '@/lib/workout/volumePictures'

const DIRECT: Series<RadarAxis> = { key: 'direct', label: 'Direct sets', color: 'primary' }
const TOTAL: Series<RadarAxis> = { key: 'total', label: 'Total sets', color: 'muted-foreground', dashed: true }

/** The sets of ten parts of the body on a wheel, which shows at a glance what gets much and what is left out. */
export function VolumeRadarChart({ volumes }: { volumes: MuscleVolume[] }) {
  const axes = radarAxes(volumes)
  // One axis with, say, 4 direct and 5.5 total sets is enough to bring in the second line and the
  // legend. If all are equal, the lines would coincide.
  const showsTotal = axes.some(({ total, direct }) => total !== direct)
  // The scale ends at the highest total rounded up, so 7.5 gives 8. The lower bound of 1 keeps a
  // range when all totals are 0.
  return (
    <div className="flex h-full flex-col">
      <RadarChart
        label="Sets by body part"
        height="100%"
        className="min-h-0 in-data-low:text-micro"
        data={axes}
        nameKey="axis"
        series={showsTotal ? [TOTAL, DIRECT] : [DIRECT]}
        max={Math.max(1, Math.ceil(Math.max(...axes.map(({ total }) => total))))}
      />
      {showsTotal && (
        <ChartLegend
          entries={[DIRECT, { ...TOTAL, label: 'Total (incl. fractional)' }]}
          className="justify-center gap-x-3 gap-y-0 in-data-low:text-micro"
        />
      )}
    </div>
  )
}
