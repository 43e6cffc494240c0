import { CheckCheck, Ellipsis } from 'lucide-react'
import { useState } from 'react'
import { Chip } from '@/components/ui/Chip'
import { ItemActionsSheet } from '@/components/ui/ItemActions'
import { useIsMarkingReviewed } from '@/hooks/forms/useMarkSubmissionReviewed'

/** What a phone can do with the whole list. */
export function CheckInsMoreMenu({ count, onMarkAll }: { count: number; onMarkAll: () => void }) {
  const [isOpen, setIsOpen] = useState(false)
  const isMarking = useIsMarkingReviewed()
  return (
    <>
      <Chip
        variant="icon"
        icon={<Ellipsis />}
        aria-label="More actions"
        aria-haspopup="dialog"
        onClick={() => setIsOpen(true)}
      />
      <ItemActionsSheet
        open={isOpen}
        onOpenChange={setIsOpen}
        title="Check-ins"
        actions={[
          {
            label: 'Mark all reviewed',
            sublabel: `Close ${count === 1 ? 'the check-in shown' : `all ${count} check-ins shown`} as Reviewed · no reply`,
            icon: <CheckCheck />,
            tone: 'success',
            disabled: isMarking,
            onClick: onMarkAll,
          },
        ]}
      />
    </>
  )
}
