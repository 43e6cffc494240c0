/*
 * Asks for another day for a calendar item and hands it to `onMove`. The picked day is held
 * locally until the form is submitted.
 */
import { format } from 'date-fns'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/components/ui/Dialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import type { DialogProps } from '@/hooks/useDialog'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'

interface MoveItemDialogProps extends DialogProps {
  name: string
  date: IsoDay
  onMove: (date: IsoDay) => void
}

/** Another day for an item of the calendar. */
export const MoveItemDialog = resetOnClose(function MoveItemDialog({
  name,
  date,
  onMove,
  ...dialog
}: MoveItemDialogProps) {
  // Starts at the present day, so "Move" stays disabled until another is picked. A later change of
  // `date` doesn't alter it while mounted.
  const [target, setTarget] = useState(date)
  // A cleared date input gives an empty string, which is no day to move to.
  const canMove = target !== '' && target !== date
  return (
    <Dialog {...dialog}>
      <DialogContent className="max-w-sm">
        <form
          className="contents"
          onSubmit={(event) => {
            // Keeps the browser from submitting the form itself and reloading the page.
            event.preventDefault()
            if (!canMove) return
            // Closes first and doesn't wait for the move, so a failure can't be shown in this
            // dialog.
            dialog.onOpenChange(false)
            onMove(target)
          }}
        >
          <DialogHeader>
            <DialogTitle>Move to…</DialogTitle>
            <DialogDescription>
              {name} · now on {format(fromIsoDate(date), 'MMM d')}
            </DialogDescription>
          </DialogHeader>
          <Input type="date" aria-label="New date" value={target} onChange={(event) => setTarget(event.target.value)} />
          <DialogFooter>
            <DialogClose asChild>
              <Button variant="outline">Cancel</Button>
            </DialogClose>
            <Button type="submit" disabled={!canMove}>
              Move
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
})
