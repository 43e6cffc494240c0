import type { WellnessLevel } from '@/lib/progress/glance/week'

/** From no answer over the worst level to the best. */
const COLORS = [
  'hsl(var(--muted-foreground))',
  'hsl(2 78% 50%)',
  'hsl(22 88% 52%)',
  'hsl(44 92% 48%)',
  'hsl(92 50% 44%)',
  'hsl(150 56% 38%)',
]

/** The colour of a level, in part or in full. */
export const faceColor = (level: WellnessLevel, opacity = 1) =>
  `color-mix(in srgb, ${COLORS[level]} ${opacity * 100}%, transparent)`

const MOUTHS: Record<WellnessLevel, string> = {
  0: 'M8 15.5h8',
  1: 'M7.8 17.2q4.2-4.8 8.4 0',
  2: 'M8.4 16.4q3.6-2.2 7.2 0',
  3: 'M8.4 15.6h7.2',
  4: 'M7.8 14.4q4.2 4 8.4 0',
  5: 'M7.2 13.4h9.6a4.8 4.8 0 0 1-9.6 0z',
}

/** How a client feels, at a glance. What it says always stands beside it in words. */
export function WellnessFace({ level, size = 24 }: { level: WellnessLevel; size?: number }) {
  const ink = level === 0 ? 'hsl(var(--muted-foreground) / 0.8)' : 'hsl(var(--foreground) / 0.85)'
  return (
    <svg width={size} height={size} viewBox="0 0 24 24" fill="none" aria-hidden="true" className="shrink-0">
      {/* Mixed with the ground, so that the features stand out in both themes. */}
      <circle cx="12" cy="12" r="11" fill="hsl(var(--card))" />
      <circle cx="12" cy="12" r="11" fill={faceColor(level, level === 0 ? 0.18 : 0.55)} />
      <g fill={ink}>
        <circle cx="8.6" cy="10.2" r="1.25" />
        <circle cx="15.4" cy="10.2" r="1.25" />
      </g>
      <g stroke={ink} strokeWidth="1.6" strokeLinecap="round" strokeLinejoin="round">
        {level === 1 && <path d="M6.6 6.6l3.4 1.7M17.4 6.6l-3.4 1.7" />}
        <path
          d={MOUTHS[level]}
          fill={level === 5 ? ink : 'none'}
          strokeDasharray={level === 0 ? '1.6 2.6' : undefined}
        />
      </g>
    </svg>
  )
}
