import type { ReactNode } from 'react'
import { InPreparation } from '@/components/core/InPreparation'

export interface ProgressDashboardProps {
  clientId: string
  orgId: string
  gender: string | null
  /** Stands at the right end of the board's own toolbar. */
  toolbar: ReactNode
}

export function ProgressDashboard(_: ProgressDashboardProps) {
  return <InPreparation title="Progress" />
}
