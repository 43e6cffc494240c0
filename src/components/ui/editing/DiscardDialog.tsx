import { useState } from 'react'
import {
  AlertDialog,
  AlertDialogCancel,
  AlertDialogContent,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
} from '../AlertDialog'
import { Button } from '../Button'

export interface DiscardWords {
  title: string
  description: string
  keep?: string
  discard?: string
}

const USUAL_WORDS: DiscardWords = { title: 'Discard your changes?', description: 'What you entered is not saved.' }

/** While it is being saved, "Discard" would promise too much: a message, for one, goes out all the same. */
export const SAVING_WORDS: DiscardWords = {
  title: 'Leave this page?',
  description: 'What you entered is still on its way. Leaving does not stop it.',
  keep: 'Stay',
  discard: 'Leave',
}

/** The end of the session does. */
export const STOPPING_WORDS: DiscardWords = {
  title: 'Log out before it is saved?',
  description: 'Something is still on its way. Logging out may stop it.',
  keep: 'Stay',
  discard: 'Log out',
}

interface DiscardDialogProps {
  open: boolean
  words?: DiscardWords
  onKeep: () => void
  onDiscard: () => void
}

/** The question of an `UnsavedChangesGuard` that can't save. Escape keeps the input. */
export function DiscardDialog({ open, words = USUAL_WORDS, onKeep, onDiscard }: DiscardDialogProps) {
  // The words stay while the question fades out.
  const [shown, setShown] = useState(words)
  if (open && (shown.title !== words.title || shown.description !== words.description)) setShown(words)
  return (
    <AlertDialog open={open} onOpenChange={() => open && onKeep()}>
      <AlertDialogContent className="max-w-sm">
        <AlertDialogHeader>
          <AlertDialogTitle>{shown.title}</AlertDialogTitle>
          <AlertDialogDescription>{shown.description}</AlertDialogDescription>
        </AlertDialogHeader>
        <AlertDialogFooter>
          <AlertDialogCancel>{shown.keep ?? 'Keep editing'}</AlertDialogCancel>
          <Button variant="destructive" onClick={onDiscard}>
            {shown.discard ?? 'Discard'}
          </Button>
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  )
}
