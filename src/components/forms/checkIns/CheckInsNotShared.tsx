import { ShieldAlert } from 'lucide-react'
import { EmptyState } from '@/components/ui/EmptyState'

/** For a member without the right to view check-ins: nothing to see is not the same as nothing there. */
export const CheckInsNotShared = () => (
  <EmptyState
    icon={<ShieldAlert />}
    title="Check-ins are not shared with you"
    description="Seeing what clients answer needs the right to view check-ins. The owner of your organization can give it to you."
  />
)
