/*
 * Lets an organisation enter, verify and remove its own domain. Saving sends the trimmed text and
 * merges the server's answer into the record shared with the other branding cards, which in turn
 * brings up the status badge, the DNS instructions and the Verify and Remove buttons. Verifying
 * comes after saving: it sends only the organisation's id, not the text in the field, and updates
 * the status in the record. The text being typed stays local to the card.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/components/ui/Card'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Input } from '@/components/ui/Input'
import { toast } from '@/hooks/toast'
import { ApiError } from '@/lib/core/apiError'
import { Refusal } from '@/lib/core/failures'
import { saveCustomDomain, verifyCustomDomain } from '@/lib/settings/branding/api'
import type { DnsRecord } from '@/lib/settings/branding/records'
import type { BrandingCardProps } from './BrandingSettingsTab'

/**
 * Shared by the 422 message, the card's description and the placeholder, so the three show the
 * same example.
 */
const EXAMPLE_DOMAIN = 'app.yourbrand.com'

/**
 * Keyed by HTTP status. A status that isn't listed gives undefined, and the save below then passes
 * the original error on.
 */
const REASONS: Record<number, string> = {
  409: 'That domain is already in use.',
  422: `Enter a full domain like ${EXAMPLE_DOMAIN}`,
}

/**
 * Any status other than live or activating reads as DNS not set, including one this card doesn't
 * know.
 */
function StatusBadge({ status }: { status: string }) {
  if (status === 'live') return <Badge variant="success">Live</Badge>
  if (status === 'activating') return <Badge variant="warning">DNS OK, activating</Badge>
  return <Badge variant="outline">DNS not set</Badge>
}

/** A domain that the organisation owns, once a DNS record shows that it does. */
export function CustomDomainCard({ orgId, record, onAnswer }: BrandingCardProps) {
  // A null domain becomes an empty string, since the input is controlled and needs a string.
  const [text, setText] = useState(record.custom_domain ?? '')
  // The trimmed text is what gets compared and saved, while the field keeps what was typed. With
  // app.yourbrand.com saved, typing a space after it neither enables Save nor counts as an unsaved
  // change.
  const wanted = text.trim()
  const verify = useMutation({
    mutationFn: () => verifyCustomDomain(orgId),
    meta: { failed: 'Verification failed. Try again.' },
    // Only the status goes into the record. The hint and reason stay in verify.data, where outcome
    // reads them until the mutation is reset or run again.
    onSuccess: ({ status }) => onAnswer({ custom_domain_status: status }),
  })
  // One mutation both saves and removes: a domain of null means removal. The typed text travels
  // along just for onSuccess, which needs the raw field content from the moment of the click.
  const save = useMutation({
    mutationFn: ({ domain }: { domain: string | null; typed: string }) =>
      saveCustomDomain(orgId, domain).catch((error) => {
        // For an error that isn't an ApiError this is false, and for an unlisted status undefined;
        // both lead to the original error being thrown again.
        const reason = error instanceof ApiError && REASONS[error.status]
        throw reason ? new Refusal(reason) : error
      }),
    meta: { failed: 'Failed to save the domain.' },
    onSuccess: (answer, { typed }) => {
      onAnswer(answer)
      // Shows the domain as the server returned it, but only if the field hasn't changed since the
      // click. If 'a.com ' was sent and the field still holds that, it becomes the saved 'a.com';
      // if the user has gone on to 'b.com', that text stays.
      setText((last) => (last === typed ? (answer.custom_domain ?? '') : last))
      // The last verification was about the previous domain, so its message must not remain under
      // the new one.
      verify.reset()
      toast.success(
        answer.custom_domain ? 'Domain saved. Add the DNS record, then press Verify.' : 'Custom domain removed.',
      )
    },
  })
  const { custom_domain, custom_domain_status, dns } = record
  // The hint is preferred, and an empty one falls through to the reason. With neither, no message
  // is drawn.
  const outcome = verify.data?.hint || verify.data?.reason

  return (
    <Card>
      <UnsavedChangesGuard when={wanted !== (record.custom_domain ?? '')} />
      <CardHeader>
        <CardTitle className="flex items-center gap-2">
          Custom domain
          {custom_domain && custom_domain_status && <StatusBadge status={custom_domain_status} />}
        </CardTitle>
        <CardDescription>
          Use a domain that you own, such as {EXAMPLE_DOMAIN}. After you add the DNS record and it is verified, we
          activate the domain for you.
        </CardDescription>
      </CardHeader>
      <CardContent className="flex flex-col gap-3">
        <div className="flex flex-wrap gap-2">
          <Input
            aria-label="Custom domain"
            autoComplete="off"
            autoCapitalize="none"
            spellCheck={false}
            placeholder={EXAMPLE_DOMAIN}
            value={text}
            onChange={({ target }) => setText(target.value.toLowerCase())}
            className="max-w-80 flex-1 basis-60"
          />
          <Button
            disabled={!wanted || wanted === custom_domain}
            busy={save.isPending}
            onClick={() => save.mutate({ domain: wanted, typed: text })}
          >
            Save domain
          </Button>
          {custom_domain && (
            <>
              <Button variant="outline" busy={verify.isPending} onClick={() => verify.mutate()}>
                Verify
              </Button>
              <Button
                variant="ghost"
                disabled={save.isPending}
                onClick={() => save.mutate({ domain: null, typed: text })}
              >
                Remove
              </Button>
            </>
          )}
        </div>
        {custom_domain && dns && <DnsBox record={dns} />}
        {outcome && (
          <p role="status" className="text-dense">
            {outcome}
          </p>
        )}
        {custom_domain && custom_domain_status === 'activating' && (
          <p className="text-dense text-muted-foreground">
            Your DNS is correct. We are finishing the activation on our side; you will see the status turn to Live. This
            needs no action from you.
          </p>
        )}
      </CardContent>
    </Card>
  )
}

/**
 * Lists the DNS record as label and value pairs. Each pair sits in a div with display: contents,
 * so its dt and dd become cells of the grid and the columns line up across rows. The values use
 * select-all, so one click marks the whole value for copying.
 */
const DnsBox = ({ record }: { record: DnsRecord }) => (
  <div className="flex flex-col gap-2 rounded-control border border-border bg-muted/50 p-3 text-dense">
    <p className="font-medium">Add this record at your domain provider:</p>
    <dl className="grid grid-cols-[auto_minmax(0,1fr)] gap-x-4 gap-y-1">
      {[
        ['Type', record.type],
        ['Host', record.host],
        ['Value', record.value],
      ].map(([name, value]) => (
        <div key={name} className="contents">
          <dt className="text-muted-foreground">{name}</dt>
          <dd className="wrap-anywhere select-all font-medium">{value}</dd>
        </div>
      ))}
    </dl>
    <p className="text-muted-foreground text-xs">
      DNS changes can take up to a few hours to spread. Press Verify once the record is in place.
    </p>
  </div>
)
