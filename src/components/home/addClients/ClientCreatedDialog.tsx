import { useQuery } from '@tanstack/react-query'
import { CircleCheck } from 'lucide-react'
import { InviteStatus } from '@/components/core/onboarding/InviteStatus'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { useOrg } from '@/hooks/core/useOrg'
import { useCurrentOrgSettings } from '@/hooks/settings/useOrgSettings'
import { createOnboardingInvite } from '@/lib/core/onboarding/api'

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
  const mayGiveForms = useOrg().permissions.can_respond_check_ins
  const { defaultCheckInFormId } = useCurrentOrgSettings()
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
        {defaultCheckInFormId && !mayGiveForms && (
          <p className="mt-1 text-sm text-warning">
            They don't have a check-in yet: giving one needs the right "Respond to Check-ins".
          </p>
        )}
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
