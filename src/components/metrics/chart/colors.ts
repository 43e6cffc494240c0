const themed = (variable: string, opacity = 1) => `hsl(var(--${variable})${opacity < 1 ? ` / ${opacity}` : ''})`

/** The primary colour thinned out. It is as light as a text's, or nothing of it would be left on a dark ground. */
const thinned = (percent: number) =>
  `color-mix(in srgb, color-mix(in srgb, hsl(var(--primary)), white var(--primary-text-white)) ${percent}%, transparent)`

/** What each part of a metric's chart is coloured with. */
export const metricChartColors = {
  primary: themed('primary'),
  /** For words: a little darker on a light ground, and lighter on a dark one. */
  primaryInk: 'color-mix(in srgb, hsl(var(--primary)) 78%, hsl(var(--foreground)))',
  daily: thinned(38),
  dailyLine: thinned(30),
  bar: thinned(32),
  trend: themed('status-info'),
  right: themed('status-info'),
  grid: themed('border', 0.7),
  axis: themed('muted-foreground'),
  ink: themed('foreground'),
  ink2: themed('foreground', 0.75),
  target: themed('status-success', 0.12),
  targetLine: themed('status-success', 0.6),
  targetInk: themed('status-success'),
  empty: themed('muted'),
  surface: themed('card'),
  border: themed('border'),
  onPrimary: themed('primary-foreground'),
}

/** How strongly an answer from 1 to `max` is coloured. */
export const scaleIntensity = (value: number, max: number) =>
  0.14 + 0.86 * Math.min(1, Math.max(0, (value - 1) / Math.max(1, max - 1)))

const shade = (opacity: number) => `hsl(var(--primary) / ${opacity.toFixed(2)})`

export const scaleCellColor = (value: number, max: number) => shade(scaleIntensity(value, max))

/** Answers of a choice get darker from the first to the last. */
export const optionShade = (index: number, count: number) => shade(count <= 1 ? 1 : 0.22 + (0.78 * index) / (count - 1))
