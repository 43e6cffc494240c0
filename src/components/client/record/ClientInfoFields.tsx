/*
 * Shows a client's personal details and lets a coach change them, with each editor saving one key
 * through `save` from useClientProfile. The `fields` array feeds both layouts: on a phone `edit`
 * gets an InfoRowButton as its trigger, on the desk it gets undefined and the value itself becomes
 * the button. Gender stays outside the array because it is a choice, shown as a sheet on the phone
 * and a select on the desk. The `client` passed in fills the panel until the hook returns a
 * record, and the editors stay disabled until then.
 */
import { Cake, Mail, Phone, Ruler, User, VenusAndMars } from 'lucide-react'
import { type ReactElement, type ReactNode, useState } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { ChoiceSheet } from '@/components/ui/phone/ChoiceSheet'
import { MobileList } from '@/components/ui/phone/MobileList'
import { ChoiceSelect } from '@/components/ui/Select'
import { useClientProfile } from '@/hooks/client/useClientProfile'
import { usePhoneLayout } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import { cn } from '@/lib/base/classes'
import { clientLocalDate } from '@/lib/base/clientDates'
import { ageOn, genderLabel } from '@/lib/client/profile'
import type { Client } from '@/lib/client/records'
import { BirthDateEdit, HeightEdit } from './BodyEdits'
import { InfoCell, InfoRowButton, valueButton } from './InfoParts'
import { InlineTextEdit } from './InlineTextEdit'
import { PanelHeading } from './PanelHeading'

/**
 * Shared by the select and the sheet, so both offer the same choices. `as const` keeps the values
 * as literals instead of plain strings.
 */
const GENDERS = [
  { value: 'male', label: 'Male' },
  { value: 'female', label: 'Female' },
] as const

/**
 * The two layouts use this differently: the phone row prints `value`, while the desk ignores it
 * and leaves the showing of the value to `edit`.
 */
interface InfoField {
  label: string
  icon: ReactNode
  /**
   * Null, undefined and an empty text all come out as "Not set" on the phone.
   */
  value: string | null | undefined
  /** The field's editor; `trigger` opens it. */
  edit: (trigger: ReactElement | undefined) => ReactNode
}

/** Who the client is. Every field is changed in place and saved by itself. */
export function ClientInfoFields({ client: known }: { client: Client }) {
  const isPhone = usePhoneLayout()
  const { client: stored, isFailed, reload, save } = useClientProfile(known.id)
  // The stored record replaces the passed one as a whole, so a field is not mixed from both.
  const client = stored ?? known
  // What a list knew of the client is shown, and changed only once the record itself is there.
  const disabled = stored === undefined

  const birthDate = client.date_of_birth
  // The age is counted on the day in the client's timezone, not the viewer's, as the two can
  // differ around midnight on a birthday.
  const age = birthDate ? `${ageOn(birthDate, clientLocalDate(client.timezone))} yrs` : null
  // The check has to come before Number(), because Number(null) is 0 and a missing height would
  // read "0 cm". Number() also turns a numeric text into a number, so "170.0" is shown as "170
  // cm".
  const height = client.height_cm == null ? null : Number(client.height_cm)

  const fields: InfoField[] = [
    {
      label: 'Name',
      icon: <User />,
      value: client.full_name,
      // Passing `onRefused` makes the name required: InlineTextEdit calls it for an emptied field
      // and does not save. Email and phone leave it out, so emptying them saves null.
      edit: (trigger) => (
        <InlineTextEdit
          label="Name"
          placeholder="Full name"
          value={client.full_name}
          disabled={disabled}
          trigger={trigger}
          onRefused={() => toast.error('Name required', { description: "The client's name cannot be empty." })}
          onSave={(name, seen) => save('full_name', name, seen)}
        />
      ),
    },
    {
      label: 'Email',
      icon: <Mail />,
      value: client.email,
      // The link is built from the saved address, not from the draft, so it does not follow what
      // is being typed, and it is left out while there is no address.
      edit: (trigger) => (
        <InlineTextEdit
          label="Email"
          type="email"
          placeholder="name@example.com"
          value={client.email}
          disabled={disabled}
          trigger={trigger}
          onSave={(email, seen) => save('email', email, seen)}
        >
          {client.email && (
            <a href={mailtoLink(client.email)} className="finger-margin relative px-1 text-dense underline">
              Write an email
            </a>
          )}
        </InlineTextEdit>
      ),
    },
    {
      label: 'Phone',
      icon: <Phone />,
      value: client.phone,
      edit: (trigger) => (
        <InlineTextEdit
          label="Phone"
          type="tel"
          placeholder="+30 690 000 0000"
          value={client.phone}
          disabled={disabled}
          trigger={trigger}
          onSave={(phone, seen) => save('phone', phone, seen)}
        />
      ),
    },
    {
      label: 'Height',
      icon: <Ruler />,
      value: height === null ? null : `${height} cm`,
      // The editor works on the bare number, so the desk trigger is built here, where the unit can
      // be added to the text.
      edit: (trigger) => (
        <HeightEdit
          value={height}
          trigger={trigger ?? valueButton('Height', height === null ? null : `${height} cm`)}
          disabled={disabled}
          onSave={(value, seen) => save('height_cm', value, seen)}
        />
      ),
    },
    {
      label: 'Age',
      icon: <Cake />,
      value: age,
      // What is shown and what is edited differ here: the button reads the age, the editor changes
      // the date of birth. `today` is taken in the same timezone as the age, so both go by the
      // same day.
      edit: (trigger) => (
        <BirthDateEdit
          value={birthDate ?? null}
          today={clientLocalDate(client.timezone)}
          trigger={trigger ?? valueButton('Age', age)}
          disabled={disabled}
          onSave={(day, seen) => save('date_of_birth', day, seen)}
        />
      ),
    },
  ]
  // One object for both gender controls, so the lock and the save are the same in either layout.
  // Unlike the other fields, `save` gets no earlier value to compare with.
  const gender = { value: client.gender, disabled, onChange: (value: Client['gender']) => save('gender', value) }

  return (
    <section>
      <PanelHeading title="Contact" />
      {isFailed && <LoadFailed inline what="The client's record" onRetry={reload} />}
      {isPhone ? (
        <MobileList>
          {fields.map(({ label, icon, value, edit }) => (
            <div key={label}>
              {edit(<InfoRowButton icon={icon} label={label} value={value || 'Not set'} empty={!value} />)}
            </div>
          ))}
          <GenderRow {...gender} />
        </MobileList>
      ) : (
        <div className="grid grid-cols-2 gap-x-4 gap-y-3 pt-1">
          {fields.map(({ label, icon, edit }) => (
            <InfoCell key={label} icon={icon} label={label}>
              {edit(undefined)}
            </InfoCell>
          ))}
          <InfoCell icon={<VenusAndMars />} label="Gender">
            <GenderSelect {...gender} />
          </InfoCell>
        </div>
      )}
    </section>
  )
}

/** Addresses may hold characters that mean something else in a link. */
const mailtoLink = (email: string) => `mailto:${encodeURIComponent(email).replace('%40', '@')}`

interface GenderProps {
  /**
   * May be something other than the two options. Both controls then still name it through
   * genderLabel, the select as its placeholder and the phone row as its value.
   */
  value: Client['gender']
  disabled: boolean
  onChange: (value: Client['gender']) => unknown
}

/** A client may have said "other" on their own; a coach chooses one of the two that the energy formulas know. */
const GenderSelect = ({ value, disabled, onChange }: GenderProps) => (
  <ChoiceSelect
    aria-label="Gender"
    size="sm"
    value={value === 'male' || value === 'female' ? value : ('' as 'male')}
    options={GENDERS}
    disabled={disabled}
    placeholder={genderLabel(value) ?? 'Not set'}
    onChange={onChange}
    className={cn(
      '-mx-1 h-auto w-auto justify-start border-0 bg-transparent px-1 hover:bg-accent touch:h-9',
      value ? 'data-placeholder:text-foreground' : 'data-placeholder:italic',
    )}
  />
)

/**
 * The row and its sheet are siblings joined by `isOpen`. Choosing the gender that is already set
 * calls nothing, so it causes no save.
 */
function GenderRow({ value, disabled, onChange }: GenderProps) {
  const [isOpen, setIsOpen] = useState(false)
  const label = genderLabel(value)
  return (
    <>
      <InfoRowButton
        icon={<VenusAndMars />}
        label="Gender"
        value={label ?? 'Not set'}
        empty={!label}
        disabled={disabled}
        onClick={() => setIsOpen(true)}
      />
      <ChoiceSheet
        open={isOpen}
        onOpenChange={setIsOpen}
        title="Gender"
        options={GENDERS}
        value={value}
        onChange={(next) => next !== value && onChange(next as Client['gender'])}
      />
    </>
  )
}
