/*
 * Turns the state in `editor.prompts` into questions on the screen, and the answers into calls
 * back to the editor. An editor that saves by itself gets a toast for a conflict and no question
 * on leaving; one with a save button gets a guard against leaving and a dialog for the conflict.
 * Both can offer unfinished work from earlier pages. Replacing another version takes two steps in
 * a fixed order: `overwrite`, then a save.
 */
import { format } from 'date-fns'
import { type ComponentProps, useEffect, useId } from 'react'
import { hasPendingText } from '@/hooks/editing/pendingText'
import type { EditorPrompts } from '@/hooks/editing/useRecordEditor'
import type { useUnfinishedWork } from '@/hooks/editing/useUnfinishedWork'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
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
import { ChangedElsewhereDialog, changedElsewhere } from './ChangedElsewhereDialog'
import { UnsavedChangesGuard } from './UnsavedChangesGuard'

/** `onSave` is for an editor that validates before it saves. */
type GuardProps = Pick<
  ComponentProps<typeof UnsavedChangesGuard>,
  'onSave' | 'isSaving' | 'needsName' | 'namePlaceholder' | 'guardsQuery' | 'onDiscard' | 'question'
>

type Props = GuardProps & { editor: EditorPrompts }

/** What a `useRecordEditor` asks the coach: about leaving, a version saved elsewhere, and unfinished work. */
export function RecordEditorDialogs({ editor, ...guard }: Props) {
  const { savesByItself, offers, postponeOffers } = editor.prompts
  return (
    <>
      {savesByItself ? <ConflictToast editor={editor} /> : <SaveButtonQuestions editor={editor} {...guard} />}
      <UnfinishedWorkDialog offers={offers} postponeOffers={postponeOffers} />
    </>
  )
}

/**
 * `onSave` serves both the guard and the replacing of another version, so an editor that validates
 * does so on either way. Without it, `flush` saves directly.
 */
function SaveButtonQuestions({ editor, onSave = editor.flush, onDiscard, ...guard }: Props) {
  const { prompts } = editor
  // A tag that is only typed is not yet a change of the record.
  const isDirty = () => editor.isDirty() || hasPendingText()
  // The editor drops its work first, and only then is the caller's `onDiscard` told, if there is
  // one.
  const discard = () => {
    prompts.discard()
    onDiscard?.()
  }
  return (
    <>
      <UnsavedChangesGuard when={isDirty} onSave={onSave} onDiscard={discard} {...guard} />
      {prompts.conflict && (
        <ChangedElsewhereDialog
          kind={prompts.kind}
          onClose={prompts.closeConflict}
          onReplace={() => {
            // Comes before the save, which would otherwise be refused again for the same conflict.
            // The result of `onSave` is returned so that the dialog receives it.
            prompts.overwrite()
            return onSave()
          }}
        />
      )}
    </>
  )
}

/** A toast and no dialog: an autosave comes by itself, and must not take the keys of somebody who is typing. */
function ConflictToast({ editor }: Props) {
  const id = useId()
  // The toast outlives many renders. Its button reads the editor from here, so it saves what is
  // typed by the time of the click, and the effect needn't run again for every edit.
  const latest = useLatest(editor)
  const { conflict, kind } = editor.prompts
  useEffect(() => {
    if (!conflict) return
    const replace = () => {
      latest.current.prompts.overwrite()
      void latest.current.flush()
    }
    toast.error('Changed elsewhere', {
      id,
      description: `${changedElsewhere(kind)}, but not saved.`,
      duration: Number.POSITIVE_INFINITY,
      action: { label: 'Replace with mine', onClick: replace },
    })
  }, [conflict, kind, id, latest])
  // Closing hangs on this boolean and not on the conflict itself: when one conflict follows
  // another, the toast is not dismissed in between. It goes when the conflict is settled or the
  // editor unmounts.
  const isOpen = conflict !== null
  useEffect(() => (isOpen ? () => void toast.dismiss(id) : undefined), [isOpen, id])
  return null
}

/** For an editor without `useRecordEditor`: shows what `useUnfinishedWork` returns, if there is anything. */
export function UnfinishedWorkDialog({ offers, postponeOffers }: ReturnType<typeof useUnfinishedWork>) {
  // Bringing back or discarding the last offer empties the list, and that is what closes the
  // dialog, since `open` is fixed.
  if (offers.length === 0) return null
  // Escape and "Not now" both end in `postponeOffers`, so closing the dialog never discards any
  // work.
  return (
    <AlertDialog open onOpenChange={postponeOffers}>
      <AlertDialogContent className="max-w-lg">
        <AlertDialogHeader>
          <AlertDialogTitle>Unsaved changes found</AlertDialogTitle>
          <AlertDialogDescription>
            They were left on a page that was closed. This browser keeps them for 14 days.
          </AlertDialogDescription>
        </AlertDialogHeader>
        <ul className="max-h-[50dvh] divide-y overflow-y-auto rounded-card border">
          {offers.map(({ key, name, keptAt, restore, discard }) => (
            <li key={key} className="flex flex-wrap items-center justify-end gap-2 p-3">
              <div className="min-w-0 grow basis-48">
                <p className="wrap-break-word font-medium text-sm">{name?.trim() || 'Untitled'}</p>
                <p className="text-muted-foreground text-xs">{format(keptAt, 'EEE d MMM, HH:mm')}</p>
              </div>
              <div className="flex gap-2">
                <Button variant="ghost" size="sm" onClick={discard}>
                  Discard
                </Button>
                <Button variant="outline" size="sm" onClick={restore}>
                  Bring back
                </Button>
              </div>
            </li>
          ))}
        </ul>
        <AlertDialogFooter>
          <AlertDialogCancel>Not now</AlertDialogCancel>
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  )
}
