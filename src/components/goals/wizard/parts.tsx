import type { ReactNode } from 'react'
import { Button } from '@/components/ui/Button'

export interface WizardPartProps {
  clientId: string
  orgId: string
  /** What the client has already; empty for nothing. */
  summary: string
  onContinue: () => void
  onSkip: () => void
}

/** The buttons at the end of a part. */
export const PartMoves = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-wrap items-center gap-2 phone:*:flex-1">{children}</div>
)

export const SkipButton = ({ label = 'Skip', onSkip }: { label?: string; onSkip: () => void }) => (
  <Button variant="ghost" onClick={onSkip}>
    {label}
  </Button>
)
