/*
 * Gives a wizard step its centred title, an optional subtitle and, below them, the step's own
 * content.
 */
import type { ReactNode } from 'react'

interface WizardStepFrameProps {
  title: string
  /**
   * Without one, or with an empty one, no paragraph is rendered.
   */
  subtitle?: string
  children: ReactNode
}

/** The heading of a step with its content. */
export const WizardStepFrame = ({ title, subtitle, children }: WizardStepFrameProps) => (
  <section className="flex flex-col gap-6">
    <header className="text-center">
      <h1 className="text-balance font-semibold text-title">{title}</h1>
      {subtitle && <p className="mt-1 text-balance text-muted-foreground text-sm">{subtitle}</p>}
    </header>
    {children}
  </section>
)
