/*
 * Collects a link and a note and hands them to the `save` mutation that the parent provides. On a
 * wide layout the fields are always there; on a phone they follow a toggle in the heading. The
 * typed text lives in the form, above the part that folds, so folding loses nothing. It is cleared
 * by a successful save and stays after a failed one, ready for another try.
 */
import type { UseMutationResult } from '@tanstack/react-query'
import { ChevronDown, Link2 } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Input } from '@/components/ui/Input'
import { Textarea } from '@/components/ui/Textarea'
import { usePhoneLayout } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'

interface Typed {
  url: string
  note: string
}

/**
 * One shared object serves as both the first state and the state after saving.
 */
const EMPTY: Typed = { url: '', note: '' }

/** Keeps a video of another site for an exercise that the catalogue doesn't show. */
export function YouTubeForm({
  save,
}: {
  save: Pick<UseMutationResult<unknown, Error, Typed>, 'mutate' | 'isPending'>
}) {
  const isPhone = usePhoneLayout()
  const [isUnfolded, setIsUnfolded] = useState(false)
  // On a wide layout the toggle has no say, but its value is kept and counts again when the layout
  // turns back to a phone's.
  const isOpen = !isPhone || isUnfolded
  // Each edit builds a new object, which lets the save compare by identity: text typed during the
  // request makes `now` differ from the submitted `typed` and so survives the clearing.
  const [typed, setTyped] = useState(EMPTY)
  // A link of spaces alone counts as empty. A note without a link can't be saved, though it does
  // count as unsaved text for the guard below.
  const canSave = typed.url.trim() !== '' && !save.isPending

  function handleSubmit(event: FormEvent) {
    // Keeps the browser from submitting the form itself, which would reload the page and lose what
    // was typed.
    event.preventDefault()
    // What was typed goes only when it is stored, and only if nothing else was typed meanwhile.
    if (canSave) save.mutate(typed, { onSuccess: () => setTyped((now) => (now === typed ? EMPTY : now)) })
  }

  // The guard sits outside the folding part, so text hidden by folding still counts as unsaved.
  // The heading gets a toggle on a phone only.
  return (
    <form onSubmit={handleSubmit} className="flex flex-col gap-2">
      <Heading isOpen={isOpen} onToggle={isPhone ? () => setIsUnfolded(!isUnfolded) : undefined} />
      {(typed.url || typed.note) && <UnsavedChangesGuard when />}
      {isOpen && (
        <>
          <Input
            aria-label="Link YouTube"
            inputMode="url"
            placeholder="https://youtu.be/… (με ?t= για σημείο έναρξης)"
            value={typed.url}
            onChange={(event) => setTyped({ ...typed, url: event.target.value })}
            className="h-8 text-dense"
          />
          <Textarea
            grows
            rows={1}
            aria-label="Σημείωση"
            placeholder="Σημείωση για τον μηχανισμό, π.χ. πλάγια λήψη στο 0:45"
            maxLength={500}
            value={typed.note}
            onChange={(event) => setTyped({ ...typed, note: event.target.value })}
            className="text-dense"
          />
          <Button
            type="submit"
            variant="outline"
            size="sm"
            busy={save.isPending}
            disabled={!canSave}
            className="self-start phone:self-stretch"
          >
            Αποθήκευση ως αναφορά
          </Button>
        </>
      )}
    </form>
  )
}

/** Forty open forms would make a phone's page endless, so there the heading unfolds its form. */
function Heading({ isOpen, onToggle }: { isOpen: boolean; onToggle?: () => void }) {
  const content = (
    <>
      <Link2 className="size-3.5" />
      Δεν το βρίσκεις; Βάλε link YouTube
    </>
  )
  const look = 'flex items-center gap-1.5 font-medium text-muted-foreground text-xs'
  // No toggle means nothing to fold, so a real heading is drawn rather than a button that does
  // nothing.
  if (!onToggle) return <h4 className={look}>{content}</h4>
  return (
    <button type="button" aria-expanded={isOpen} onClick={onToggle} className={cn(look, 'min-h-11 text-roomy')}>
      {content}
      <ChevronDown className={cn('ml-auto size-4 transition-transform duration-150', isOpen && 'rotate-180')} />
    </button>
  )
}
