/*
 * Asks for confirmation before a client gets a new onboarding link, then shows the created invite
 * in the same dialog. Submitting calls the API and keeps its answer in state. Once that state is
 * set, FormDialog is handed a result with the invite's status and a Done button.
 */
import { MailPlus } from 'lucide-react'
import { useState } from 'react'
import { InviteStatus } from '@/components/core/onboarding/InviteStatus'
import { Button } from '@/components/ui/Button'
import { DialogClose, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { FormDialog } from '@/components/ui/FormDialog'
import { resetOnClose } from '@/components/ui/resetOnClose'
import type { DialogProps } from '@/hooks/useDialog'
import type { Client } from '@/lib/client/records'
import { createOnboardingInvite, type OnboardingInvite } from '@/lib/core/onboarding/api'

interface SendInviteDialogProps extends DialogProps {
  client: Pick<Client, 'id' | 'full_name' | 'email'>
}

/** Makes a new onboarding link for a client, and mails it where there is an address. */
export const SendInviteDialog = resetOnClose(function SendInvite({ client, ...dialog }: SendInviteDialogProps) {
  // Stays null until the server has answered, and while it is null the form dialog gets no result
  // to show.
  const [invite, setInvite] = useState<OnboardingInvite | null>(null)

  // A failed request rejects out of this function before anything is stored, so the result appears
  // only for an invite that was really made.
  async function send() {
    // The flag is true only for a non-empty address: null and '' both give false, the same test
    // that picks the sentence about mailed links below.
    setInvite(await createOnboardingInvite(client.id, Boolean(client.email)))
    // The invite has yet to be read in this dialog, so the answer is an explicit false, where the
    // save in LimitationDialog returns nothing.
    return false
  }

  return (
    <FormDialog
      {...dialog}
      size="sm"
      icon={<MailPlus />}
      title="Send onboarding invite"
      isDirty={false}
      right="can_manage_clients"
      onSubmit={send}
      submitLabel="Send invite"
      failed="Failed to create the onboarding invite"
      result={
        invite && (
          <>
            <DialogHeader>
              <DialogTitle>Onboarding invite</DialogTitle>
            </DialogHeader>
            <div className="rounded-card border border-border bg-muted/40 p-4 text-dense">
              <InviteStatus invite={invite} email={client.email} />
            </div>
            <DialogClose asChild>
              <Button className="ml-auto">Done</Button>
            </DialogClose>
          </>
        )
      }
    >
      <p className="text-sm">
        {client.full_name} gets a new link to fill in their profile. Links sent earlier stop working
        {client.email ? `, unless they were mailed to ${client.email}.` : '.'}
      </p>
    </FormDialog>
  )
})
