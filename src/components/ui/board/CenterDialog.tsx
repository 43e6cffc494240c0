import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { Dialog, DialogBar, DialogContent } from '../Dialog'
import { BARRED_DIALOG_CLASS } from '../dialogStyle'
import { ToneIcon } from '../ToneIcon'
import type { Tone } from '../tones'

interface CenterDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  title: string
  icon: ReactNode
  tone?: Tone
  /** Fills the height and scrolls by itself. */
  children: ReactNode
  className?: string
  testId?: string
}

/** Nearly the whole window, for a centre that a card opens into: all that a client ate or trained. */
export const CenterDialog = ({
  open,
  onOpenChange,
  title,
  icon,
  tone,
  children,
  className,
  testId,
}: CenterDialogProps) => (
  <Dialog open={open} onOpenChange={onOpenChange}>
    <DialogContent
      hideClose
      aria-describedby={undefined}
      data-testid={testId}
      // Little of the page is left around it, and blurring that would cost time with every change in here.
      data-fills-screen=""
      className={cn(BARRED_DIALOG_CLASS, 'h-[94dvh] w-[94vw] max-w-[81rem]', className)}
    >
      <DialogBar
        icon={
          tone ? (
            <ToneIcon tone={tone} size="sm">
              {icon}
            </ToneIcon>
          ) : (
            icon
          )
        }
        title={title}
      />
      <div className="flex min-h-0 flex-1 flex-col">{children}</div>
    </DialogContent>
  </Dialog>
)
