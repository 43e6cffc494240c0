import { useId, useState } from 'react'
import { cn } from '@/lib/base/classes'
import type { MuscleVolume } from '@/lib/workout/volume'
import { type RadarAxis, radarAxes } from '@/lib/workout/volumePictures'
import { VOLUME_PICTURE_CLASS } from './pictureStyle'

const SIZE = 440
const CENTRE = SIZE / 2
const RADIUS = CENTRE * 0.78
const TICKS = [0.25, 0.5, 0.75, 1]

/** The sets of ten parts of the body on a wheel, which shows at a glance what gets much and what is left out. */
export default function VolumeRadarChart({ volumes }: { volumes: MuscleVolume[] }) {
  const gradientId = useId()
  const [marked, setMarked] = useState<number | null>(null)
  const axes = radarAxes(volumes)
  const ceiling = Math.max(1, Math.ceil(Math.max(...axes.map(({ total }) => total))))
  const showsTotal = axes.some(({ total, direct }) => total !== direct)

  const place = (index: number, share: number): [number, number] => {
    const angle = (index / axes.length) * 2 * Math.PI
    return [CENTRE + Math.sin(angle) * RADIUS * share, CENTRE - Math.cos(angle) * RADIUS * share]
  }
  const outline = (amount: (axis: RadarAxis) => number) =>
    axes.map((axis, index) => place(index, amount(axis) / ceiling).join()).join(' ')

  return (
    <figure className="relative text-center">
      <svg
        viewBox={`0 0 ${SIZE} ${SIZE}`}
        role="img"
        aria-label="Sets by body part"
        className={cn(VOLUME_PICTURE_CLASS, 'text-[length:var(--picture-text,12px)]')}
        onPointerLeave={() => setMarked(null)}
      >
        <defs>
          <radialGradient id={gradientId} gradientUnits="userSpaceOnUse" cx={CENTRE} cy={CENTRE} r={RADIUS}>
            <stop offset="35%" stopColor="hsl(var(--primary))" stopOpacity={0.08} />
            <stop offset="100%" stopColor="hsl(var(--primary))" stopOpacity={0.38} />
          </radialGradient>
        </defs>
        <g fill="none" stroke="hsl(var(--border))">
          {TICKS.map((share) => (
            <circle key={share} cx={CENTRE} cy={CENTRE} r={RADIUS * share} />
          ))}
          {axes.map(({ axis }, index) => {
            const [x, y] = place(index, 1)
            return <line key={axis} x1={CENTRE} y1={CENTRE} x2={x} y2={y} />
          })}
        </g>
        {showsTotal && (
          <polygon
            points={outline(({ total }) => total)}
            fill="none"
            stroke="hsl(var(--muted-foreground))"
            strokeWidth={2}
            strokeDasharray="5 4"
          />
        )}
        <polygon
          points={outline(({ direct }) => direct)}
          fill={`url(#${gradientId})`}
          stroke="hsl(var(--primary))"
          strokeWidth={3}
          strokeLinejoin="round"
        />
        {axes.map(({ axis, direct }, index) => {
          const [x, y] = place(index, direct / ceiling)
          return <circle key={axis} cx={x} cy={y} r={marked === index ? 6 : 4} fill="hsl(var(--primary))" />
        })}
        {TICKS.map((share) => (
          <text
            key={share}
            x={CENTRE + 5}
            y={CENTRE - RADIUS * share + 15}
            className="fill-muted-foreground text-[0.85em]"
          >
            {ceiling * share}
          </text>
        ))}
        {axes.map(({ axis }, index) => {
          const [x, y] = place(index, 1.12)
          const anchor = Math.abs(x - CENTRE) < 10 ? 'middle' : x > CENTRE ? 'start' : 'end'
          return (
            <g key={axis} onPointerEnter={() => setMarked(index)}>
              <line
                x1={CENTRE}
                y1={CENTRE}
                x2={place(index, 1.1)[0]}
                y2={place(index, 1.1)[1]}
                stroke="transparent"
                strokeWidth={44}
              />
              <text
                x={x}
                y={y}
                textAnchor={anchor}
                dominantBaseline="central"
                className={marked === index ? 'fill-foreground font-medium' : 'fill-muted-foreground'}
              >
                {axis}
              </text>
            </g>
          )
        })}
      </svg>
      {marked !== null && <Values {...axes[marked]!} showsTotal={showsTotal} />}
      {showsTotal && (
        <figcaption className="mt-2 flex flex-wrap justify-center gap-x-5 gap-y-1 text-muted-foreground text-xs">
          <span className="inline-flex items-center gap-2">
            <span className="w-5 border-primary border-t-[3px]" aria-hidden />
            Direct sets
          </span>
          <span className="inline-flex items-center gap-2">
            <span className="w-5 border-muted-foreground border-t-2 border-dashed" aria-hidden />
            Total (incl. fractional)
          </span>
        </figcaption>
      )}
    </figure>
  )
}

const Values = ({ axis, direct, total, showsTotal }: RadarAxis & { showsTotal: boolean }) => (
  <div className="pointer-events-none absolute top-0 left-0 rounded-control border border-border bg-popover px-3 py-2 text-left text-xs tabular-nums shadow-float">
    <p className="font-medium">{axis}</p>
    <p className="text-muted-foreground">Direct sets: {direct}</p>
    {showsTotal && <p className="text-muted-foreground">Total sets: {total}</p>}
  </div>
)
