/*
 * Collects the details of a new account in a form dialog, sends them, and then shows the login
 * details in the same dialog. The form values, the password and the server's reply are three
 * separate pieces of state. Submitting trims and checks the input, sends it and stores the reply,
 * and the stored reply is what gives the dialog a result to show. Closing by any route passes
 * through one handler, which hands the new workspace's id to the caller only if an account was
 * opened.
 */
import { type ReactNode, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { DialogDescription, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Textarea } from '@/components/ui/Textarea'
import { useCreateAccount } from '@/hooks/admin/useAccountChanges'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import type { OpenedAccount } from '@/lib/admin/records'
import { CopyButton } from '../kit/OneTimePassword'

/**
 * The text fields start as empty strings, not undefined, so the inputs are controlled from the
 * first render. The welcome email is on unless it is unticked.
 */
const BLANK = {
  name: '',
  owner_name: '',
  email: '',
  country: '',
  note: '',
  send_welcome: true,
  is_internal: false,
}

interface CreateAccountDialogProps extends DialogProps {
  /** Called when the result is closed, in whatever way. */
  onCreated: (orgId: string) => void
}

/** Opens a coach's account: the workspace and its owner's login. */
export const CreateAccountDialog = resetOnClose(function CreateAccountDialog({
  open,
  onOpenChange,
  onCreated,
}: CreateAccountDialogProps) {
  const { values, change, isDirty } = useFormValues(BLANK)
  // Apart from the values, which the browser stores until they are saved.
  const [password, setPassword] = useState('')
  // Null until the server has answered. Once set, it supplies the dialog's result and makes
  // closing report the new workspace.
  const [opened, setOpened] = useState<OpenedAccount | null>(null)
  const create = useCreateAccount()

  // Runs on submit. It returns false both when input is missing and when the account was opened,
  // because in the second case the result still has to be read. If the request fails, mutateAsync
  // throws out of here: opened stays null and nothing clears the typed values, so the same form
  // can be submitted again.
  async function openAccount() {
    // Country and note are taken out so that they can be left out of the request when empty. The
    // rest, account, holds the name, owner name, email and the two flags.
    const { country, note, ...account } = values
    // Trimming comes before the check, so a name made up only of spaces counts as missing.
    const [name, email] = [account.name.trim(), account.email.trim()]
    if (!name || !email) {
      toast.error('Name and owner email are required')
      return false
    }
    // Spreading an empty string adds no keys, so an optional field left empty is absent from the
    // request instead of being sent as ''. With country 'GR', no password and a note of two
    // spaces, this gives { country: 'GR' }. The note is trimmed only for the test and is sent as
    // typed; the password is not trimmed at all.
    const given = { ...(country && { country }), ...(password && { password }), ...(note.trim() && { note }) }
    // The trimmed name and email must come after ...account to override the raw ones: ' Studio '
    // goes out as 'Studio'. The owner name is sent as typed, even when empty.
    const reply = await create.mutateAsync({ ...account, name, email, ...given })
    toast.success(`${reply.org.name} opened`)
    // Storing the reply, not closing, ends a successful submit: the dialog moves on to its result.
    setOpened(reply)
    return false
  }

  // Shared by the form dialog and the button in the result, so both ways of closing behave alike.
  // The parent hears of the closing first and then gets the id. A form closed before any account
  // was opened reports nothing.
  function handleOpenChange(next: boolean) {
    onOpenChange(next)
    if (!next && opened) onCreated(opened.org.id)
  }

  // Gives a plain text input its value and change handler. The computed key changes just that one
  // field: text('email') shows values.email and writes { email: ... }. Country and note have
  // handlers of their own, and country is put in upper case while it is typed.
  const text = (name: 'name' | 'owner_name' | 'email') => ({
    value: values[name],
    onChange: (event: { target: { value: string } }) => change({ [name]: event.target.value }),
  })

  // The password lives outside the form values, so it has to be added to isDirty by hand;
  // otherwise a form with only a password typed would count as untouched. The result is null until
  // the reply is stored.
  return (
    <FormDialog
      open={open}
      onOpenChange={handleOpenChange}
      title="Open an account"
      description="This creates the workspace and its owner's login."
      isDirty={isDirty || password !== ''}
      right={null}
      onSubmit={openAccount}
      submitLabel="Open account"
      busyLabel="Opening"
      result={opened && <Opened account={opened} onClose={() => handleOpenChange(false)} />}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Field label="Workspace name" className="sm:col-span-2">
          {(field) => <Input {...field} {...text('name')} maxLength={200} placeholder="Coach Studio" />}
        </Field>
        <Field label="Owner name">
          {(field) => (
            <Input {...field} {...text('owner_name')} maxLength={200} placeholder="Defaults to workspace name" />
          )}
        </Field>
        <Field label="Owner email">
          {(field) => <Input {...field} {...text('email')} type="email" placeholder="anna@example.com" />}
        </Field>
        <Field label="Country (ISO 2)">
          {(field) => (
            <Input
              {...field}
              maxLength={2}
              placeholder="GR"
              value={values.country}
              onChange={(event) => change({ country: event.target.value.toUpperCase() })}
            />
          )}
        </Field>
        <Field label="Password (optional)">
          {(field) => (
            <Input
              {...field}
              autoComplete="off"
              placeholder="Generated when empty"
              value={password}
              onChange={(event) => setPassword(event.target.value)}
            />
          )}
        </Field>
        <Field label="Internal note" className="sm:col-span-2">
          {(field) => (
            <Textarea
              {...field}
              rows={2}
              value={values.note}
              onChange={(event) => change({ note: event.target.value })}
            />
          )}
        </Field>
        <Label className="flex items-center gap-2">
          <Checkbox
            checked={values.send_welcome}
            onCheckedChange={(checked) => change({ send_welcome: checked === true })}
          />
          Send welcome email
        </Label>
        <Label className="flex items-center gap-2">
          <Checkbox
            checked={values.is_internal}
            onCheckedChange={(checked) => change({ is_internal: checked === true })}
          />
          Internal / test account
        </Label>
      </div>
    </FormDialog>
  )
})

/**
 * Shows what the server answered, not what was typed. A temporary password is present only if a
 * login was made for the owner; without one, the text says that the existing password still
 * applies. The button only closes the dialog, and what follows is up to the caller's onCreated.
 */
function Opened({ account, onClose }: { account: OpenedAccount; onClose: () => void }) {
  const { org, owner, temp_password, welcome_sent } = account
  return (
    <div className="flex flex-col gap-4">
      <DialogHeader>
        <DialogTitle>Account opened</DialogTitle>
        <DialogDescription>Pass the login details to the owner. The password is shown once.</DialogDescription>
      </DialogHeader>
      <dl className="divide-y divide-border rounded-control border border-border px-3 text-sm">
        <ResultRow label="Workspace" value={org.name} />
        <ResultRow label="Owner" value={`${owner.name} (${owner.email})`} />
        {temp_password ? (
          <ResultRow
            label="Temporary password"
            value={<code className="select-all font-mono">{temp_password}</code>}
            copy={temp_password}
          />
        ) : (
          <p className="py-2 text-muted-foreground">
            This email already had a login; the existing password still applies.
          </p>
        )}
        <ResultRow label="Welcome email" value={welcome_sent ? 'Sent' : 'Not sent'} />
      </dl>
      <Button className="self-end" onClick={onClose}>
        Open the account page
      </Button>
    </div>
  )
}

/**
 * A value can be any node, such as the styled password, so the text for the clipboard is passed
 * separately as a string. Without it no copy button appears.
 */
const ResultRow = ({ label, value, copy }: { label: string; value: ReactNode; copy?: string }) => (
  <div className="flex items-center justify-between gap-3 py-2">
    <dt className="shrink-0 text-muted-foreground">{label}</dt>
    <dd className="wrap-anywhere flex min-w-0 items-center gap-1 text-right font-medium">
      {value}
      {copy && <CopyButton text={copy} />}
    </dd>
  </div>
)
