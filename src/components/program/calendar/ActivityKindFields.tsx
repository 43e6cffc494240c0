/*
 * Describes the form of an activity by its kind and draws it. KIND_FIELDS holds the wording as
 * data, and ActivityFields turns one entry into a panel with a title input and, where the entry
 * asks for it, a text area. The typed values live in the caller and come back through the two
 * change callbacks, so nothing is stored here. KindPanel is the bare frame, which the add dialog
 * also uses for its workout choice.
 */
import type { ReactNode } from 'react'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { Textarea } from '@/components/ui/Textarea'
import type { ProgramActivityType } from '@/lib/program/records'

/**
 * The optional members decide what ActivityFields draws: a missing one leaves out its paragraph or
 * input.
 */
interface KindFields {
  heading: string
  text?: string
  title: [label: string, placeholder: string]
  /**
   * Without a label the heading names the text area and hideLabel is set. For auto_message that
   * gives a field named "Message" under the heading "Message", without showing the word twice.
   */
  notes?: { label?: string; placeholder: string; rows: number }
  /**
   * A fixed hint below the inputs, unlike notes, which describes an input.
   */
  note?: string
}

/**
 * The Record type demands an entry for each activity type but rest_day, so adding a type to the
 * union fails to compile until it is described here. A rest day has nothing to fill in.
 */
export const KIND_FIELDS: Record<Exclude<ProgramActivityType, 'rest_day'>, KindFields> = {
  cardio: {
    heading: 'Cardio Configuration',
    title: ['Title (optional)', 'e.g. 30min LISS'],
    notes: { label: 'Instructions', placeholder: 'Cardio instructions...', rows: 3 },
  },
  body_stats: {
    heading: 'Body Measurements',
    text: 'Client will be prompted to log body stats on this day.',
    title: ['Label for you (optional)', 'e.g. Weekly weigh-in'],
  },
  photos: {
    heading: 'Progress Photos',
    text: 'Client will be prompted to take progress photos on this day.',
    title: ['Label for you (optional)', 'e.g. Front & back photos'],
  },
  auto_message: {
    heading: 'Message',
    title: ['Title (optional)', 'e.g. Weekly check-in'],
    notes: { placeholder: 'Message content...', rows: 4 },
    note: '💡 Once the program is assigned to a client, this message is sent on its day. A day that is over is left out.',
  },
  checkin: {
    heading: 'Check-in Form',
    text: 'A check-in form will be assigned to the client on this day when the program is applied: their own, or else the default form of your settings. Without either, none is.',
    title: ['Label for you (optional)', 'e.g. Weekly check-in'],
  },
}

export const KindPanel = ({ heading, children }: { heading: string; children: ReactNode }) => (
  <section aria-label={heading} className="flex flex-col gap-3">
    <h3 className="font-semibold text-heading">{heading}</h3>
    {children}
  </section>
)

interface ActivityFieldsProps {
  fields: KindFields
  title: string
  onTitleChange: (title: string) => void
  notes: string
  onNotesChange: (notes: string) => void
}

/** One title and one text for all kinds: another kind keeps what was typed. */
export function ActivityFields({ fields, title, onTitleChange, notes, onNotesChange }: ActivityFieldsProps) {
  // A kind without notes just doesn't draw the text area; the notes value stays with the caller.
  const { heading, text, title: titleField, notes: notesField, note } = fields
  return (
    <KindPanel heading={heading}>
      {text && <p className="text-muted-foreground text-sm">{text}</p>}
      <Field label={titleField[0]}>
        {(field) => (
          <Input
            {...field}
            autoComplete="off"
            maxLength={300}
            placeholder={titleField[1]}
            value={title}
            onChange={(event) => onTitleChange(event.target.value)}
          />
        )}
      </Field>
      {notesField && (
        <Field label={notesField.label ?? heading} hideLabel={!notesField.label}>
          {(field) => (
            <Textarea
              {...field}
              rows={notesField.rows}
              maxLength={20_000}
              placeholder={notesField.placeholder}
              value={notes}
              onChange={(event) => onNotesChange(event.target.value)}
            />
          )}
        </Field>
      )}
      {note && <p className="text-muted-foreground text-xs">{note}</p>}
    </KindPanel>
  )
}
