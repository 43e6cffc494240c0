/*
 * Draws the body twice, with each muscle filled by its number of sets and the number written on
 * it. The volumes are summed once, and both figures share the same totals and maximum, so a colour
 * means the same amount in front and behind. The larger numbers and their shifts apply under an
 * ancestor with data-low, which VolumeDetails sets. That file loads this one on demand through its
 * default export.
 */
import type { CSSProperties } from 'react'
import { BODY_FIGURES, BODY_MAP_LABELS } from '@/data/workout/bodyFigures'
import type { BodyMapGroup } from '@/data/workout/muscleGroups'
import type { MuscleVolume } from '@/lib/workout/volume'
import { type BodyMapTotals, bodyMapHeatColor, bodyMapTotals, EMPTY_BODY_FILL } from '@/lib/workout/volumePictures'

/** Where the sets go: the body from the front and from behind, each muscle the stronger coloured the more it gets. */
export default function BodyMapVolume({ volumes }: { volumes: MuscleVolume[] }) {
  const heat = bodyMapTotals(volumes)
  return (
    <div className="flex h-full justify-center gap-2">
      <BodyFigure side="front" heat={heat} />
      <BodyFigure side="back" heat={heat} />
    </div>
  )
}

/**
 * Fills for the paths that belong to no muscle group; a path with neither group nor layer gets
 * EMPTY_BODY_FILL.
 */
const LAYER_FILL = { base: 'hsl(var(--muted))', detail: 'hsl(var(--muted-foreground) / 0.45)' }

/** On the small figures of a low card the numbers are larger. These move aside, or to the muscle's twin, to stay apart. */
const LOW_SHIFTS: Partial<Record<BodyMapGroup, string>> = {
  Chest: '-15px 0',
  'Front Delts': '10px -25px',
  Shoulders: '35px 0',
  Biceps: '-35px 0',
  Obliques: '225px -5px',
  Abs: '-20px 35px',
  Traps: '20px 0',
  'Rear Delts': '-10px 0',
  'Upper Back': '100px 0',
  Triceps: '-10px 0',
  Lats: '135px 0',
  Abductors: '55px 10px',
  Glutes: '-20px 0',
}

/**
 * SVG paints in document order, so the numbers come after the paths to lie on top. Groups with a
 * total of 0 are coloured but get no number. The numbers ignore the pointer, which lets a hover
 * reach the title of the muscle beneath. A group without an entry in LOW_SHIFTS leaves --shift
 * unset, and its number stays at x and y.
 */
function BodyFigure({ side, heat: { totals, max } }: { side: keyof typeof BODY_FIGURES; heat: BodyMapTotals }) {
  const { viewBox, paths } = BODY_FIGURES[side]
  return (
    <figure className="flex min-w-0 flex-1 flex-col text-center">
      <svg
        viewBox={viewBox}
        role="img"
        aria-label={`Sets by muscle, ${side}`}
        className="min-h-0 w-full flex-1 overflow-visible"
      >
        {paths.map(({ d, layer, group }) => (
          <path
            key={d}
            d={d}
            fill={group ? bodyMapHeatColor(totals[group], max) : layer ? LAYER_FILL[layer] : EMPTY_BODY_FILL}
          >
            {group && <title>{group}</title>}
          </path>
        ))}
        {BODY_MAP_LABELS.filter((label) => label.figure === side && totals[label.group] > 0).map(({ group, x, y }) => (
          <text
            key={group}
            x={x}
            y={y}
            textAnchor="middle"
            dominantBaseline="central"
            style={{ '--shift': LOW_SHIFTS[group] } as CSSProperties}
            className="[font-size:42px] in-data-low:[font-size:72px] in-data-low:[translate:var(--shift)]"
            fontWeight={700}
            fill="hsl(var(--foreground))"
            stroke="hsl(var(--card))"
            strokeWidth={9}
            strokeLinejoin="round"
            paintOrder="stroke"
            pointerEvents="none"
          >
            {totals[group]}
          </text>
        ))}
      </svg>
      <figcaption className="in-data-low:text-micro in-data-low:leading-3 font-medium text-caption text-muted-foreground tracking-wide">
        {side.toUpperCase()}
      </figcaption>
    </figure>
  )
}
