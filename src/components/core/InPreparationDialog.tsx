/*
 * Shows a titled dialog whose only content is a notice that it is being prepared and a button that
 * closes it.
 */
import { Button } from '@/components/ui/Button'
import { Dialog, DialogClose, DialogContent, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import type { DialogProps } from '@/hooks/useDialog'

/** Stands where a dialog will be. */
export function InPreparationDialog({ title, ...dialog }: DialogProps & { title: string }) {
  // Whether it is open, and what happens on closing, comes from the caller through the remaining
  // props. Nothing is kept here.
  return (
    <Dialog {...dialog}>
      <DialogContent aria-describedby={undefined} className="max-w-sm">
        <DialogHeader>
          <DialogTitle>{title}</DialogTitle>
        </DialogHeader>
        <p className="text-muted-foreground text-sm">This dialog is being prepared.</p>
        <DialogClose asChild>
          <Button variant="outline">Close</Button>
        </DialogClose>
      </DialogContent>
    </Dialog>
  )
}
