/** Hue, saturation and lightness, as `hsl()` takes them. */
type Hsl = string

const MUTED = 'hsl(var(--muted-foreground))'

const DOTS: Record<string, string> = {
  fat_loss: 'hsl(4 76% 55%)',
  gaining: 'hsl(130 48% 42%)',
  maintenance: 'hsl(212 72% 52%)',
  health: 'hsl(162 72% 38%)',
  contest_prep: 'hsl(272 58% 58%)',
  reverse_diet: 'hsl(28 90% 52%)',
}

/** The dot that marks a phase in chips and lists. */
export const phaseTypeColor = (type: string): string => DOTS[type] ?? MUTED

export interface PhasePalette {
  background: Hsl
  border: Hsl
  dot: Hsl
  ink: Hsl
}

const CUSTOM = palette('20 8% 93%', '20 8% 70%', '20 6% 52%', '20 10% 28%')

/** The softer colours in which the roadmap draws phases. */
export const PHASE_PALETTE: Record<string, PhasePalette> = {
  fat_loss: palette('208 42% 93%', '208 30% 70%', '208 34% 52%', '208 35% 28%'),
  maintenance: palette('36 26% 91%', '34 18% 68%', '34 20% 52%', '30 22% 26%'),
  reverse_diet: palette('318 26% 94%', '318 18% 72%', '318 20% 55%', '318 22% 28%'),
  gaining: palette('24 70% 93%', '22 48% 70%', '22 55% 55%', '20 45% 28%'),
  contest_prep: palette('246 30% 94%', '246 20% 72%', '246 24% 56%', '246 28% 30%'),
  health: palette('192 32% 93%', '192 22% 68%', '192 28% 48%', '192 30% 26%'),
  custom: CUSTOM,
}

function palette(background: Hsl, border: Hsl, dot: Hsl, ink: Hsl): PhasePalette {
  return { background, border, dot, ink }
}

export const phasePalette = (type: string): PhasePalette => PHASE_PALETTE[type] ?? CUSTOM

/**
 * The palette as style variables. In the dark theme ink and background change places:
 * `bg-(--phase-background) text-(--phase-ink) dark:bg-(--phase-ink) dark:text-(--phase-background)`.
 */
export function phaseStyle(type: string): Record<`--phase-${keyof PhasePalette}`, string> {
  const { background, border, dot, ink } = phasePalette(type)
  return {
    '--phase-background': `hsl(${background})`,
    '--phase-border': `hsl(${border})`,
    '--phase-dot': `hsl(${dot})`,
    '--phase-ink': `hsl(${ink})`,
  }
}
