import { useMutation } from '@tanstack/react-query'
import { Check, Copy } from 'lucide-react'
import { type FormEvent, useId, useState } from 'react'
import { Button } from '@/components/ui/Button'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/components/ui/Dialog'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/components/ui/Select'
import { useOrg } from '@/hooks/core/useOrg'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toast } from '@/hooks/toast'
import { type InvitedRole, inviteTeamMember } from '@/lib/settings/team/api'

interface InviteTeamMemberDialogProps {
  open: boolean
  onClose: () => void
  /** The invitation is made and, where it must be passed on by hand, its link has been shown. */
  onInvited: () => void
}

export function InviteTeamMemberDialog({ open, onClose, onInvited }: InviteTeamMemberDialogProps) {
  const [link, setLink] = useState<string | null>(null)

  const finish = () => {
    setLink(null)
    onInvited()
  }
  return (
    <Dialog open={open} onOpenChange={(next) => !next && (link ? finish() : onClose())}>
      <DialogContent>
        {link ? <InvitationLink link={link} onDone={finish} /> : <InvitationForm onLink={setLink} onSent={finish} />}
      </DialogContent>
    </Dialog>
  )
}

function InvitationForm({ onLink, onSent }: { onLink: (link: string) => void; onSent: () => void }) {
  const orgId = useOrgId()
  const { currentOrg } = useOrg()
  const [email, setEmail] = useState('')
  const [role, setRole] = useState<InvitedRole>('coach')
  const ids = { email: useId(), role: useId() }
  const invite = useMutation({
    mutationFn: () => inviteTeamMember(orgId, email.trim(), role),
    meta: { failed: 'Failed to create the invitation' },
    onSuccess: ({ url, email_status }) => {
      if (email_status !== 'sent') return onLink(url)
      toast.success(`Invitation sent to ${email.trim()}`)
      onSent()
    },
  })
  const handleSubmit = (event: FormEvent) => {
    event.preventDefault()
    invite.mutate()
  }

  return (
    <form onSubmit={handleSubmit} className="grid gap-4">
      <DialogHeader>
        <DialogTitle>Invite Team Member</DialogTitle>
        <DialogDescription>They get their own account with access to {currentOrg?.name}.</DialogDescription>
      </DialogHeader>
      <div className="grid gap-1.5">
        <Label htmlFor={ids.email}>Email</Label>
        <Input
          id={ids.email}
          type="email"
          required
          autoComplete="off"
          placeholder="name@example.com"
          value={email}
          onChange={(event) => setEmail(event.target.value)}
        />
      </div>
      <div className="grid gap-1.5">
        <Label htmlFor={ids.role}>Role</Label>
        <Select value={role} onValueChange={(next) => setRole(next as InvitedRole)}>
          <SelectTrigger id={ids.role}>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value="coach">Coach</SelectItem>
            <SelectItem value="assistant">Assistant</SelectItem>
          </SelectContent>
        </Select>
      </div>
      <DialogFooter>
        <Button type="submit" busy={invite.isPending}>
          Invite
        </Button>
      </DialogFooter>
    </form>
  )
}

function InvitationLink({ link, onDone }: { link: string; onDone: () => void }) {
  const [isCopied, setIsCopied] = useState(false)
  const copy = async () => {
    try {
      await navigator.clipboard.writeText(link)
      setIsCopied(true)
    } catch {
      // The link stands there to be selected by hand.
    }
  }
  return (
    <>
      <DialogHeader>
        <DialogTitle>Invitation ready</DialogTitle>
        <DialogDescription>
          No email was sent. Share this link with the new member. It works once, within 14 days.
        </DialogDescription>
      </DialogHeader>
      <div className="flex gap-2">
        <Input readOnly value={link} aria-label="Invitation link" onFocus={(event) => event.target.select()} />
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
