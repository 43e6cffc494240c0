/*
 * Asks for an email address and a role, creates the invitation and, unless an email went out,
 * shows the link to pass on. `send` runs the whole path: it checks the address, makes the request,
 * and then either reports success or stores the link, which makes InvitationLink the result of the
 * form. From then on closing calls `onInvited` and not `onClose`, because the invitation already
 * exists.
 */
import { useMutation } from '@tanstack/react-query'
import { Check, Copy } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { DialogDescription, DialogFooter, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { selectText } from '@/components/ui/selectText'
import { copyText } from '@/hooks/copyText'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useTypedState } from '@/hooks/editing/keptForm'
import { toast } from '@/hooks/toast'
import { isEmailAddress } from '@/lib/client/profile'
import { type InvitedRole, inviteTeamMember } from '@/lib/settings/team/api'

interface InviteTeamMemberDialogProps {
  open: boolean
  onClose: () => void
  /** The invitation is made and, where it must be passed on by hand, its link has been shown. */
  onInvited: () => void
}

const ROLES: { value: InvitedRole; label: string }[] = [
  { value: 'coach', label: 'Coach' },
  { value: 'assistant', label: 'Assistant' },
]

export const InviteTeamMemberDialog = resetOnClose(InviteDialog)

function InviteDialog({ open, onClose, onInvited }: InviteTeamMemberDialogProps) {
  const orgId = useOrgId()
  const [email, setEmail] = useTypedState('email', '')
  const [role, setRole] = useTypedState<InvitedRole>('role', 'coach')
  // Set by a submit, so no error shows while the address is typed for the first time. The message
  // also needs `!isValid`: it goes as soon as the address is right, and comes back if it is spoilt
  // again before the next submit.
  const [wasRefused, setWasRefused] = useState(false)
  // Null until there is an invitation to pass on by hand. It decides both what the dialog shows
  // and what closing it means.
  const [link, setLink] = useState<string | null>(null)
  const invite = useMutation({
    // Trimmed just as for `isValid`, so the address that was checked is the one that is sent.
    mutationFn: () => inviteTeamMember(orgId, email.trim(), role),
    meta: { failed: 'Failed to create the invitation' },
  })
  const isValid = isEmailAddress(email.trim())

  // Gives false where there is more to do in the dialog: after an invalid address, and when the
  // link is to be shown. If the request fails, `mutateAsync` throws, and neither the toast nor
  // `onInvited` follows.
  async function send() {
    // Stands before the early return, so that a valid submit also clears an earlier refusal.
    setWasRefused(!isValid)
    if (!isValid) return false
    const { url, email_status } = await invite.mutateAsync()
    // Every status other than 'sent' leads to the link, so an unexpected one also ends with
    // something to pass on.
    if (email_status === 'sent') {
      toast.success(`Invitation sent to ${email.trim()}`)
      onInvited()
    } else {
      setLink(url)
      return false
    }
  }

  return (
    <FormDialog
      open={open}
      onOpenChange={link ? onInvited : onClose}
      title="Invite Team Member"
      description="They see every client that you see until the owner restricts them, even if they were restricted before."
      isDirty={email.trim() !== ''}
      right={null}
      onSubmit={send}
      submitLabel="Invite"
      result={link && <InvitationLink link={link} onDone={onInvited} />}
    >
      <Field label="Email" error={wasRefused && !isValid && 'Please enter a valid email address.'}>
        {(field) => (
          <Input
            {...field}
            type="email"
            required
            autoComplete="off"
            placeholder="name@example.com"
            value={email}
            onChange={(event) => setEmail(event.target.value)}
          />
        )}
      </Field>
      <Field label="Role">
        {(field) => <ChoiceSelect {...field} value={role} options={ROLES} onChange={setRole} />}
      </Field>
    </FormDialog>
  )
}

function InvitationLink({ link, onDone }: { link: string; onDone: () => void }) {
  // Takes the answer of `copyText`, so the button says "Copied" only after a success, and a later
  // try that fails turns it back to "Copy".
  const [isCopied, setIsCopied] = useState(false)
  // Without a clipboard the link stands there to be selected by hand.
  const copy = async () => setIsCopied(await copyText(link))
  return (
    <>
      <DialogHeader>
        <DialogTitle>Invitation ready</DialogTitle>
        <DialogDescription>
          No email was sent. Share this link with the new member. It works once, within 14 days.
        </DialogDescription>
      </DialogHeader>
      <div className="flex gap-2">
        <Input readOnly value={link} aria-label="Invitation link" onFocus={selectText} />
        <Button variant="outline" onClick={copy}>
          {isCopied ? <Check /> : <Copy />} {isCopied ? 'Copied' : 'Copy'}
        </Button>
      </div>
      <DialogFooter>
        <Button onClick={onDone}>Done</Button>
      </DialogFooter>
    </>
  )
}
