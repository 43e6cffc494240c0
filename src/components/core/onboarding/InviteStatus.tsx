/*
 * Tells the coach what became of an onboarding invite. A mailed one gets a confirmation with the
 * address; any other status gets a sentence with the reason, and the link with a button that
 * copies it.
 */
import { Check, Copy } from 'lucide-react'
import { useEffect, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { copyText } from '@/hooks/copyText'
import type { OnboardingInvite } from '@/lib/core/onboarding/api'

/** Whether an onboarding invite was mailed, else the link to pass on. */
export function InviteStatus({ invite, email }: { invite: OnboardingInvite; email: string | null }) {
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

/**
 * The order matters: a missing address wins over every status, so 'send_failed' without an email
 * still reads "No email on file". A status not named here falls through to the last sentence.
 */
function shareText(status: string, email: string | null): string {
  if (status === 'no_email' || !email) return 'No email on file. Share this onboarding link with the client:'
  if (status === 'not_requested')
    return 'No invite was emailed. Share this onboarding link with the client when you are ready:'
  if (status === 'send_failed') return 'The invite email failed to send. Share this onboarding link instead:'
  return 'Email sending isn’t configured yet. Share this onboarding link with the client:'
}

function CopyButton({ text }: { text: string }) {
  const [isCopied, setIsCopied] = useState(false)
  // Takes the "Copied" mark back after two seconds, and clears the timer if the button goes first.
  // A second click while the mark is up changes no state and so doesn't extend it: clicks at 0 and
  // 1.5 seconds still end it at about 2.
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
