import type { ReactNode } from 'react'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'

interface NutrientProfileDialogProps extends DialogProps {
  icon?: ReactNode
  title: string
  testId?: string
  /** Rendered only while the dialog is open. */
  children: ReactNode
}

/** The wide, scrolling frame around everything that a meal or a day brings. It only shows. */
export const NutrientProfileDialog = ({
  open,
  onOpenChange,
  icon,
  title,
  testId,
  children,
}: NutrientProfileDialogProps) => (
  <Dialog open={open} onOpenChange={onOpenChange}>
    <DialogContent
      hideClose
      aria-describedby={undefined}
      data-testid={testId}
      className={cn(BARRED_DIALOG_CLASS, 'max-h-[85dvh] max-w-275 phone:max-h-dvh')}
    >
      <DialogBar icon={icon} title={title} />
      <div className="flex min-h-0 flex-1 flex-col items-start gap-4 overflow-y-auto overscroll-contain px-5 py-4 *:max-w-full phone:px-4">
        {children}
      </div>
    </DialogContent>
  </Dialog>
)
