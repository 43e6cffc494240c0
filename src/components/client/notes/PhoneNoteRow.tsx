import { type ReactNode, useState } from 'react'
import { MobileListRow } from '@/components/ui/phone/MobileList'
import { noteDay, type WrittenNote } from './NoteRow'

interface PhoneNoteRowProps {
  note: WrittenNote
  icon: ReactNode
  sublabel?: string
  onOpen: () => void
}

/** One note on a phone. It opens its form; a colleague's that can't be changed shows its text in place. */
export function PhoneNoteRow({ note, icon, sublabel, onOpen }: PhoneNoteRowProps) {
  const [isUnfolded, setIsUnfolded] = useState(false)
  const isReadOnly = note.can_change === false
  return (
    <MobileListRow
      icon={icon}
      label={note.title || 'Untitled'}
      sublabel={!isUnfolded && sublabel}
      value={noteDay(note)}
      noChevron={isReadOnly}
      aria-expanded={isReadOnly ? isUnfolded : undefined}
      below={
        isUnfolded && (
          <span className="wrap-anywhere block whitespace-pre-line text-muted-foreground text-sm">{note.content}</span>
        )
      }
      onClick={isReadOnly ? () => setIsUnfolded(!isUnfolded) : onOpen}
    />
  )
}
