import { useId } from 'react'
import { Checkbox } from '@/components/ui/Checkbox'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { Textarea } from '@/components/ui/Textarea'
import type { ClientDraft } from '@/lib/client/draft'
import type { Client } from '@/lib/client/records'
import { ChoiceField, CLIENT_TYPES, MESSAGING_MODES } from './ChoiceField'

interface SingleClientFormProps {
  draft: ClientDraft
  onChange: (changes: Partial<ClientDraft>) => void
  sendInvite: boolean
  onSendInviteChange: (send: boolean) => void
  /** Clients there are already, with the same name or the same email. */
  sameName?: Client
  sameEmail?: Client
}

const RESTORING = 'You can restore them from the Archived filter'

function nameWarning({ sameName, sameEmail }: SingleClientFormProps) {
  // The line at their email says more.
  if (!sameName || sameName.id === sameEmail?.id) return
  const { full_name, status } = sameName
  return status === 'archived'
    ? `A client named ${full_name} is archived. ${RESTORING}, or still add this one.`
    : `A client named ${full_name} already exists. You can still add this one.`
}

const emailError = ({ full_name, status }: Client) =>
  `This email belongs to ${full_name}${status === 'archived' ? `, who is archived. ${RESTORING}` : ''}.`

export function SingleClientForm(props: SingleClientFormProps) {
  const { draft, onChange, sendInvite, onSendInviteChange, sameEmail } = props
  const id = useId()
  return (
    <section aria-labelledby={id} className="flex flex-col gap-4">
      <h3 id={id} className="font-semibold text-heading">
        Client Details
      </h3>
      <Field label="Full Name *" warning={nameWarning(props)}>
        {(field) => (
          <Input
            {...field}
            autoFocus
            data-phone-autofocus
            autoComplete="off"
            placeholder="Jamie Rivers"
            value={draft.fullName}
            onChange={(event) => onChange({ fullName: event.target.value })}
          />
        )}
      </Field>
      <div className="grid gap-4 sm:grid-cols-2">
        <Field label="Email" error={sameEmail && emailError(sameEmail)}>
          {(field) => (
            <Input
              {...field}
              type="email"
              autoComplete="off"
              placeholder="jamie@mail.example"
              value={draft.email}
              onChange={(event) => onChange({ email: event.target.value })}
            />
          )}
        </Field>
        <Field label="Phone">
          {(field) => (
            <Input
              {...field}
              type="tel"
              autoComplete="off"
              placeholder="+49 30 123456"
              value={draft.phone}
              onChange={(event) => onChange({ phone: event.target.value })}
            />
          )}
        </Field>
      </div>
      {draft.email.trim() !== '' && (
        <Label className="items-start font-normal">
          <Checkbox checked={sendInvite} onCheckedChange={(checked) => onSendInviteChange(checked === true)} />
          Email the onboarding invite to this address when I add the client
        </Label>
      )}
      <div className="grid gap-4 sm:grid-cols-2">
        <Field label="Client Type">
          {(field) => (
            <ChoiceField
              {...field}
              choices={CLIENT_TYPES}
              value={draft.clientType}
              onChange={(clientType) => clientType && onChange({ clientType })}
            />
          )}
        </Field>
        <Field label="Messaging Permissions">
          {(field) => (
            <ChoiceField
              {...field}
              choices={MESSAGING_MODES}
              value={draft.messagingMode}
              onChange={(messagingMode) => messagingMode && onChange({ messagingMode })}
            />
          )}
        </Field>
      </div>
      <Field label="Notes">
        {(field) => (
          <Textarea
            {...field}
            placeholder="Any initial notes..."
            value={draft.notes}
            onChange={(event) => onChange({ notes: event.target.value })}
          />
        )}
      </Field>
    </section>
  )
}
