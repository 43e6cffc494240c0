import type { ReactNode } from 'react'
import { Card } from '@/components/ui/Card'
import { useAuth } from '@/hooks/core/useAuth'

/** Pages of the platform's operator. Anybody else is told so, and the page inside never asks the server. */
export function OperatorOnly({ children }: { children: ReactNode }) {
  if (useAuth().user?.is_super_admin) return children
  return (
    <Card className="px-4 py-10 text-center text-muted-foreground text-sm">
      This area is only available to the platform owner.
    </Card>
  )
}
