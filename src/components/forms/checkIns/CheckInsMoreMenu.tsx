/*
 * Opens a sheet of actions for the whole list from a chip. The open state is kept here, while
 * marking is left to the caller through onMarkAll and the forms action navigates away by itself.
 */
import { CheckCheck, ClipboardList, Ellipsis } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { Chip } from '@/components/ui/Chip'
import { ItemActionsSheet } from '@/components/ui/ItemActions'
import { useIsMarkingReviewed } from '@/hooks/forms/useMarkSubmissionReviewed'

export const CHECK_IN_FORMS_PATH = '/forms?category=check_in'

/** What a phone can do with the whole list. */
export function CheckInsMoreMenu({ count, onMarkAll }: { count: number; onMarkAll?: () => void }) {
  const navigate = useNavigate()
  const [isOpen, setIsOpen] = useState(false)
  const isMarking = useIsMarkingReviewed()
  // Without onMarkAll the spread adds an empty array and the sheet has one action. The count only
  // shapes the wording: 1 gives "Close the check-in shown", 7 gives "Close all 7 check-ins shown".
  // The const on the tone stops it from widening to string inside the spread.
  return (
    <>
      <Chip
        variant="icon"
        icon={<Ellipsis />}
        aria-label="More actions"
        aria-haspopup="dialog"
        data-testid="mobile-checkins-more"
        onClick={() => setIsOpen(true)}
      />
      <ItemActionsSheet
        open={isOpen}
        onOpenChange={setIsOpen}
        title="Check-ins"
        actions={[
          {
            label: 'Manage check-in forms',
            sublabel: 'The forms of the Check-in category',
            icon: <ClipboardList />,
            'data-testid': 'mobile-checkins-manage-forms',
            onClick: () => navigate(CHECK_IN_FORMS_PATH),
          },
          ...(onMarkAll
            ? [
                {
                  label: 'Mark all reviewed',
                  sublabel: `Close ${count === 1 ? 'the check-in shown' : `all ${count} check-ins shown`} as Reviewed · no reply`,
                  icon: <CheckCheck />,
                  tone: 'success' as const,
                  disabled: isMarking,
                  'data-testid': 'mobile-checkins-mark-all',
                  onClick: onMarkAll,
                },
              ]
            : []),
        ]}
      />
    </>
  )
}
