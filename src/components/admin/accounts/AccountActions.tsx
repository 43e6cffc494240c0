/*
 * Offers the operator's actions on one account: logging in as a member, and suspending or
 * reactivating it. The account's status decides which of the last two is shown. Reactivating is
 * sent straight from its button, while the other two go through a form dialog whose submit handler
 * awaits the request. Logging in ends by handing the returned token to the viewing-as state.
 */
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { useImpersonateAccount, useReactivateAccount, useSuspendAccount } from '@/hooks/admin/useAccountChanges'
import { useAuth } from '@/hooks/core/useAuth'
import { startViewingAs } from '@/hooks/core/viewingAs'
import { toast } from '@/hooks/toast'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import type { AdminAccountView } from '@/lib/admin/records'

interface OfAccount {
  account: AdminAccountView
}

export function AccountActions({ account }: OfAccount) {
  // Any status other than 'suspended' gets the Suspend button, including values this code does not
  // know.
  const { id, status } = account.org
  const loggingIn = useDialog()
  const suspending = useDialog()
  // Owned by this component and not by the suspend dialog, so the text does not depend on how long
  // the dialog's own state lives.
  const [reason, setReason] = useState('')
  const reactivate = useReactivateAccount(id)
  return (
    <>
      <Button variant="outline" onClick={() => loggingIn.show()}>
        Log in as
      </Button>
      {status === 'suspended' ? (
        <Button
          busy={reactivate.isPending}
          onClick={() => reactivate.mutate(undefined, { onSuccess: () => toast.success('Account reactivated') })}
        >
          Reactivate
        </Button>
      ) : (
        <Button variant="destructive" onClick={() => suspending.show()}>
          Suspend
        </Button>
      )}
      <LogInAsDialog {...loggingIn.props} account={account} />
      <SuspendAccountDialog {...suspending.props} account={account} reason={reason} onReasonChange={setReason} />
    </>
  )
}

interface SuspendAccountDialogProps extends DialogProps, OfAccount {
  /** It stays for the next opening. */
  reason: string
  onReasonChange: (reason: string) => void
}

/**
 * The remaining dialog props are spread first on the form, so the explicit ones after them win.
 */
function SuspendAccountDialog({ account, reason, onReasonChange, ...dialog }: SuspendAccountDialogProps) {
  const suspend = useSuspendAccount(account.org.id)
  // If the request fails, the await throws, the success toast is skipped and the rejection goes on
  // to the form dialog, which called this handler.
  async function save() {
    await suspend.mutateAsync(reason)
    toast.success('Account suspended')
  }
  return (
    <FormDialog
      {...dialog}
      size="sm"
      title={`Suspend ${account.org.name}`}
      description="Logins keep working, but nothing can be changed, and clients' invitation links stop. Reversible, except that messages planned for the time in between are never sent."
      isDirty={false}
      right={null}
      onSubmit={save}
      submitLabel="Suspend"
    >
      <Field label="Reason (internal)">
        {(field) => (
          <Input
            {...field}
            maxLength={1000}
            placeholder="Non payment, abuse, request"
            value={reason}
            onChange={(event) => onReasonChange(event.target.value)}
          />
        )}
      </Field>
    </FormDialog>
  )
}

/** Lets the operator use the application as one of the account's members. */
const LogInAsDialog = resetOnClose(function LogInAsDialog({ account, ...dialog }: DialogProps & OfAccount) {
  const { org, members } = account
  const { user } = useAuth()
  // Null means that no choice was made. The select then shows the owner, but the request carries
  // no user_id.
  const [chosen, setChosen] = useState<string | null>(null)
  const [reason, setReason] = useState('')
  const impersonate = useImpersonateAccount(org.id)
  // Other platform administrators are left out of the list. The signed-in operator stays in it
  // when they are a member themselves, even with that flag.
  const offered = members.filter((member) => !member.is_super_admin || member.id === user?.id)

  async function logIn() {
    // Empty values are omitted and not sent as '' or null. With the reason 'bug check' and no
    // member chosen, the body is just { reason: 'bug check' }; with neither it is {}.
    const reply = await impersonate.mutateAsync({ ...(reason && { reason }), ...(chosen && { user_id: chosen }) })
    // The organisation's and member's names come from the reply, so they describe the member the
    // server actually picked, also when no user_id was sent. The `||` makes an empty operator name
    // fall back to 'admin' as well.
    const names = { admin_name: user?.name || 'admin', org_name: reply.org.name, user_name: reply.user.name }
    // Must come after the reply, since the token exists only then. A failed request throws above
    // and leaves the current session as it was.
    startViewingAs(reply.token, { ...names, org_id: org.id })
  }

  return (
    <FormDialog
      {...dialog}
      size="sm"
      title="Log in as a member"
      description="You will see the app exactly as they do, except the Business pages, which each browser keeps for itself. Every action is real and recorded under your name in the audit log."
      isDirty={false}
      right={null}
      onSubmit={logIn}
      submitLabel="Log in"
    >
      <Field label="Member">
        {(field) => (
          <ChoiceSelect
            {...field}
            value={chosen ?? org.owner_id}
            placeholder="Choose a member"
            options={offered.map(({ id, name, role }) => ({ value: id, label: `${name} (${role})` }))}
            onChange={setChosen}
          />
        )}
      </Field>
      <Field label="Reason">
        {(field) => (
          <Input
            {...field}
            maxLength={1000}
            placeholder="Support ticket, bug check"
            value={reason}
            onChange={(event) => setReason(event.target.value)}
          />
        )}
      </Field>
    </FormDialog>
  )
})
