/*
 * Loads a client's notes, filters them by category in the browser and draws them as rows for a
 * desk or a phone. CoachNotesList holds the filter and the one editor dialog. Both layouts get the
 * same filtered notes and call openEditor, with a note to change it or with null to write a new
 * one. Both reveal the notes in parts through useRevealed, and both are mounted afresh when the
 * filter changes.
 */
import { NotebookPen, Pin, StickyNote } from 'lucide-react'
import { Suspense, startTransition, useState } from 'react'
import { Badge, type BadgeVariant } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { MobileList, MobileListAddRow, MobileListEmpty } from '@/components/ui/phone/MobileList'
import { preloadable } from '@/components/ui/preloadable'
import { Spinner } from '@/components/ui/Spinner'
import { ToneIcon } from '@/components/ui/ToneIcon'
import { useAddTrigger } from '@/hooks/client/useAddTrigger'
import { useClientNotes, usePinClientNote } from '@/hooks/client/useClientNotes'
import { useExpanded } from '@/hooks/client/useExpanded'
import { useRevealed } from '@/hooks/client/useRevealed'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { type ClientNote, NOTE_CATEGORIES, type NoteCategory } from '@/lib/client/notes'
import { firstTextLine } from '@/lib/client/pinnedFirst'
import { FilterPill } from '../FilterPill'
import { LoadMoreDivider } from './LoadMoreDivider'
import { NoteRow } from './NoteRow'
import { PhoneNoteRow } from './PhoneNoteRow'

/**
 * The dynamic import keeps the form out of the code the list itself needs; the Suspense around its
 * use covers the wait.
 */
const ClientNoteDialog = preloadable(async () => (await import('../ClientNoteDialog')).ClientNoteDialog)

type Filter = 'all' | NoteCategory

/**
 * No note has the category 'all', so it is put in front of the shared categories here and let
 * through by its own test in the filter.
 */
const FILTERS: { value: Filter; label: string }[] = [{ value: 'all', label: 'All' }, ...NOTE_CATEGORIES]

/**
 * Being a Record, this fails to compile when a category is added without a tone. Only the desk
 * rows use it: on a phone each note has the same tone.
 */
const CATEGORY_TONES: Record<NoteCategory, BadgeVariant> = {
  general: 'neutral',
  session: 'info',
  progress: 'success',
  medical: 'danger',
  nutrition: 'warning',
  training: 'primary',
}

interface CoachNotesListProps {
  clientId: string
  orgId: string
  /** Raised by a button outside the list that adds a note. */
  addTrigger?: number
}

/** What coaches wrote down about a client, by category. */
export function CoachNotesList({ clientId, orgId, addTrigger = 0 }: CoachNotesListProps) {
  const isPhone = usePhoneLayout()
  const notes = useClientNotes(clientId)
  const [filter, setFilter] = useState<Filter>('all')
  // The subject is the note being changed, or null for a new one.
  const editor = useDialog<ClientNote | null>()
  // As a transition, the opening lets React keep the present screen while the dialog's code is
  // still loading.
  const openEditor = (note: ClientNote | null) => startTransition(() => editor.show(note))
  // A button outside the list can't reach openEditor, so it raises a number instead, and the
  // answer is an editor without a note.
  useAddTrigger(addTrigger, () => openEditor(null))

  // Missing data counts as no notes here. The layouts below are drawn only once notes.data is
  // there, so the empty text can't show up during the first load.
  const found = (notes.data ?? []).filter((note) => filter === 'all' || note.category === filter)
  // The empty text goes by the unfiltered notes: with four notes and none on nutrition, that
  // filter says 'No matching notes', while a client without a single note gets 'No notes yet'.
  const list = {
    clientId,
    notes: found,
    emptyText: notes.data?.length ? 'No matching notes' : 'No notes yet',
    openEditor,
  }

  return (
    <div className="flex flex-col gap-3">
      {isPhone ? (
        <ChipRow>
          {FILTERS.map(({ value, label }) => (
            <Chip
              key={value}
              noChevron
              variant={value === filter ? 'primary' : 'picker'}
              aria-pressed={value === filter}
              onClick={() => setFilter(value)}
            >
              {label}
            </Chip>
          ))}
        </ChipRow>
      ) : (
        <div className="flex flex-wrap gap-1">
          {FILTERS.map(({ value, label }) => (
            <FilterPill key={value} pressed={value === filter} onClick={() => setFilter(value)}>
              {label}
            </FilterPill>
          ))}
        </div>
      )}
      {notes.isLoading && <Spinner label="Loading" className="mx-auto my-4 text-muted-foreground" />}
      {notes.isLoadingError && <LoadFailed inline what="Notes" onRetry={notes.refetch} />}
      {/* Another filter starts again from its first notes. */}
      {notes.data && (isPhone ? <PhoneNotes key={filter} {...list} /> : <DeskNotes key={filter} {...list} />)}
      <Suspense>
        {editor.wasOpened && (
          <ClientNoteDialog {...editor.props} clientId={clientId} orgId={orgId} editingNote={editor.subject} />
        )}
      </Suspense>
    </div>
  )
}

/**
 * Shared by both layouts, so that one object can be spread into either. PhoneNotes leaves clientId
 * aside, as only the desk rows pin in place.
 */
interface NotesProps {
  clientId: string
  notes: ClientNote[]
  emptyText: string
  openEditor: (note: ClientNote | null) => void
}

function DeskNotes({ clientId, notes, emptyText, openEditor }: NotesProps) {
  const { shown, divider } = useRevealed(notes)
  // Open rows are known by note id and not by position, so an open note stays open when pinning
  // moves it.
  const { isExpanded, toggle } = useExpanded()
  const pin = usePinClientNote(clientId)

  // The wording is also the sign that there are no notes at all, and only then is the link to
  // write the first one offered. Changing 'No notes yet' in CoachNotesList means changing the
  // comparison here too.
  if (notes.length === 0) {
    return (
      <div className="flex flex-col items-center gap-1 py-4 text-center text-muted-foreground text-sm">
        <NotebookPen className="size-5" aria-hidden="true" />
        {emptyText}
        {emptyText === 'No notes yet' && (
          <Button variant="link" size="sm" onClick={() => openEditor(null)}>
            Create your first note
          </Button>
        )}
      </div>
    )
  }
  return (
    <>
      <ul className="flex flex-col gap-1.5">
        {shown.map((note) => (
          <NoteRow
            key={note.id}
            note={note}
            badge={<Badge variant={CATEGORY_TONES[note.category] ?? 'neutral'}>{note.category}</Badge>}
            pinClassName="text-primary"
            expanded={isExpanded(note.id)}
            onToggleExpand={() => toggle(note.id)}
            onEdit={() => openEditor(note)}
            onQuickPin={() => pin.mutate(note)}
          />
        ))}
      </ul>
      <LoadMoreDivider {...divider} />
    </>
  )
}

/**
 * Has no early return for an empty list, unlike DeskNotes, because the row that adds a note must
 * stay at the end. The divider draws nothing by itself when no notes are left and the list isn't
 * extended.
 */
function PhoneNotes({ notes, emptyText, openEditor }: NotesProps) {
  const { shown, divider } = useRevealed(notes)
  return (
    <MobileList>
      {shown.length === 0 && <MobileListEmpty>{emptyText}</MobileListEmpty>}
      {shown.map((note) => (
        <PhoneNoteRow
          key={note.id}
          note={note}
          icon={
            <ToneIcon tone="checkin" shape="circle">
              {note.pinned ? <Pin /> : <StickyNote />}
            </ToneIcon>
          }
          sublabel={firstTextLine(note.content) || note.category}
          onOpen={() => openEditor(note)}
        />
      ))}
      <LoadMoreDivider {...divider} tall />
      <MobileListAddRow label="Add note" onClick={() => openEditor(null)} />
    </MobileList>
  )
}
