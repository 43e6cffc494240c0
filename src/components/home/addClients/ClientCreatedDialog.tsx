import { useQuery } from '@tanstack/react-query'
import { Check, CircleCheck, Copy } from 'lucide-react'
import { useEffect, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { copyText } from '@/hooks/copyText'
import { createOnboardingInvite, type OnboardingInvite } from '@/lib/core/onboarding/api'

interface ClientCreatedDialogProps {
  clientId: string
  clientName: string
  clientEmail: string | null
  sendEmail?: boolean
  onAddAnother: () => void
  onGoToDashboard: () => void
}

/** Confirms a new client and makes their onboarding invite at once. */
export function ClientCreatedDialog(props: ClientCreatedDialogProps) {
  const { clientId, clientName, clientEmail, sendEmail = true, onAddAnother, onGoToDashboard } = props
  const {
    data: invite,
    isError,
    refetch,
  } = useQuery({
    queryKey: ['onboarding-invite', clientId],
    queryFn: () => createOnboardingInvite(clientId, Boolean(clientEmail) && sendEmail),
    // Each request sends another mail: one for each client, however often this is rendered.
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: Number.POSITIVE_INFINITY,
    retry: false,
    retryOnMount: false,
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
  })

  return (
    <div className="flex flex-col items-center gap-4 text-center">
      <CircleCheck className="size-10 text-success" strokeWidth={1.75} aria-hidden />
      <div>
        <h2 className="font-semibold text-base">Client created</h2>
        <p className="mt-1 text-muted-foreground text-sm">{clientName} has been added successfully.</p>
      </div>
      <div className="w-full rounded-card border border-border bg-muted/40 p-4 text-left text-dense">
        {isError ? (
          <LoadFailed inline onRetry={refetch} className="py-0 [&>p]:flex-1 [&>p]:basis-3/4">
            Couldn't create the onboarding invite. You can send one later from the client's profile.
          </LoadFailed>
        ) : invite ? (
          <InviteStatus invite={invite} email={clientEmail} />
        ) : (
          <span className="flex items-center gap-2 text-muted-foreground">
            <Spinner /> Preparing onboarding invite…
          </span>
        )}
      </div>
      <div className="flex w-full gap-2 max-sm:flex-col-reverse sm:justify-center">
        <Button variant="outline" onClick={onAddAnother}>
          Add another client
        </Button>
        <Button onClick={onGoToDashboard}>Go to client dashboard</Button>
      </div>
    </div>
  )
}

function InviteStatus({ invite, email }: { invite: OnboardingInvite; email: string | null }) {
  if (invite.email_status === 'sent') {
    return (
      <>
        Onboarding invite emailed to <b className="font-semibold">{email}</b>. The link expires in 14 days.
      </>
    )
  }
  return (
    <>
      {shareText(invite.email_status, email)}
      <div className="mt-2.5 flex items-center gap-2">
        <code className="min-w-0 flex-1 select-all truncate rounded-control border border-border bg-card px-2.5 py-2 text-xs">
          {invite.url}
        </code>
        <CopyButton text={invite.url} />
      </div>
    </>
  )
}

function shareText(status: string, email: string | null): string {
  if (status === 'no_email' || !email) return 'No email on file. Share this onboarding link with the client:'
  if (status === 'not_requested')
    return 'No invite was emailed. Share this onboarding link with the client when you are ready:'
  if (status === 'send_failed') return 'The invite email failed to send. Share this onboarding link instead:'
  return 'Email sending isn’t configured yet. Share this onboarding link with the client:'
}

function CopyButton({ text }: { text: string }) {
  const [isCopied, setIsCopied] = useState(false)
  useEffect(() => {
    if (!isCopied) return
    const timer = setTimeout(() => setIsCopied(false), 2000)
    return () => clearTimeout(timer)
  }, [isCopied])

  async function handleCopy() {
    // Else the link stands there to be copied by hand.
    if (await copyText(text)) setIsCopied(true)
  }
  return (
    <Button variant="outline" size="sm" onClick={handleCopy}>
      {isCopied ? <Check className="text-success" /> : <Copy />}
      {isCopied ? 'Copied' : 'Copy'}
    </Button>
  )
}
