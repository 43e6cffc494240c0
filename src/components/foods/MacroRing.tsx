/*
 * Draws an SVG ring whose arcs follow the energy that each macronutrient brings, with the calories
 * or an emoji in the middle. Grams become energies, and arcsOf turns those into starts and lengths
 * as fractions of the whole circle. Since pathLength is 1, the dashes can use these fractions as
 * they are. Until the ring has come into view the dashes have length 0, so the CSS transition has
 * something to grow from.
 */
import { MACRO_COLORS } from '@/data/foods/macroGroups'
import { useInView } from '@/hooks/screen/useInView'
import { useCountUp } from '@/hooks/useCountUp'
import { formatShort } from '@/lib/base/formats'

const SIZES = {
  sm: { diameter: 28, stroke: 3 },
  md: { diameter: 40, stroke: 4 },
  lg: { diameter: 100, stroke: 8 },
}
const SMALLEST_TEXT = 10
/** Of the whole ring, between two arcs. */
const GAP = 0.02

interface MacroRingProps {
  calories: number
  protein: number
  /** Without fibre, whatever is shown beside the ring. */
  carbs: number
  fats: number
  size?: keyof typeof SIZES
  /** In place of the calories, in a small ring. */
  emoji?: string
}

/** The energy of the three macronutrients as arcs around the calories. They grow when the ring comes into view. */
export function MacroRing({ calories, protein, carbs, fats, size = 'sm', emoji }: MacroRingProps) {
  const { ref, inView } = useInView<SVGSVGElement>(0.3)
  const { diameter, stroke } = SIZES[size]
  // The hook runs for every size, because React needs the same hooks in each render; the second
  // argument keeps the smaller rings from counting.
  const counted = useCountUp(calories, inView && size === 'lg')
  const shown = size === 'lg' ? counted : calories
  // Protein and carbs count 4 kcal a gram and fat 9. The order must match MACROS, because arcsOf
  // pairs energies and names by position.
  const arcs = arcsOf(protein * 4, carbs * 4, fats * 9)
  // A stroke lies half outside its radius, so the radius gives way by half the stroke: in the
  // large ring (100 - 8) / 2 = 46, and 46 + 4 just reaches the edge at 50.
  const circle = { cx: diameter / 2, cy: diameter / 2, r: (diameter - stroke) / 2, strokeWidth: stroke, fill: 'none' }
  const hasEmoji = size === 'sm' && Boolean(emoji)

  return (
    <svg
      ref={ref}
      role="img"
      aria-label={`${Math.round(calories)} kcal`}
      width={diameter}
      height={diameter}
      viewBox={`0 0 ${diameter} ${diameter}`}
      className="shrink-0"
    >
      {arcs.length === 0 && <circle {...circle} className="stroke-muted" />}
      {arcs.map(({ macro, start, length, delay }) => (
        <circle
          key={macro}
          {...circle}
          pathLength={1}
          stroke={MACRO_COLORS[macro]}
          strokeDasharray={`${inView ? length : 0} 1`}
          transform={`rotate(${360 * start - 90} ${diameter / 2} ${diameter / 2})`}
          style={{ transition: `stroke-dasharray 600ms ease-out ${delay}ms` }}
        />
      ))}
      <text
        x="50%"
        y="50%"
        dy="0.35em"
        textAnchor="middle"
        fontSize={Math.max(SMALLEST_TEXT, diameter * (hasEmoji ? 0.42 : size === 'lg' ? 0.24 : 0.3))}
        className="fill-foreground font-semibold"
      >
        {hasEmoji ? emoji : formatShort(shown)}
      </text>
    </svg>
  )
}

const MACROS = ['protein', 'carbs', 'fats'] as const

/**
 * Energies of 100, 100 and 200 give shares of 0.25, 0.25 and 0.5, which start at 0, 0.25 and 0.5
 * and are drawn 0.23, 0.23 and 0.48 long.
 */
function arcsOf(...energies: number[]) {
  const total = energies.reduce((sum, energy) => sum + energy, 0)
  let start = 0
  return MACROS.flatMap((macro, index) => {
    // Without any energy the shares are 0 instead of NaN, no arc comes back, and the ring draws
    // its muted circle.
    const share = total > 0 ? energies[index]! / total : 0
    if (share === 0) return []
    // A share smaller than the gap would get a negative length, so a sliver of 0.001 remains.
    const arc = { macro, start, length: Math.max(share - GAP, 0.001), delay: index * 100 }
    // The next arc starts after the full share, not after the shortened length; that leaves the
    // gap open.
    start += share
    return arc
  })
}
