/*
 * Lets an organisation pick, check, save and remove its subdomain. The availability check is
 * advice only: Save doesn't wait for it, and a name that is taken is still refused by the server
 * when saving. A successful save goes into the record shared with the other branding cards, and
 * the link to the current address is drawn from there. The check's result belongs to one
 * particular text, so both typing and saving clear it.
 */
import { useMutation } from '@tanstack/react-query'
import { Check, X } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/components/ui/Card'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Input } from '@/components/ui/Input'
import { toast } from '@/hooks/toast'
import { ApiError } from '@/lib/core/apiError'
import { Refusal } from '@/lib/core/failures'
import { checkSubdomain, saveSubdomain } from '@/lib/settings/branding/api'
import type { BrandingCardProps } from './BrandingSettingsTab'

/** The organisation's address under the service's own domain. */
export function WebAddressCard({ orgId, record, onAnswer }: BrandingCardProps) {
  // Starts from the saved subdomain, or empty if there is none, and then lives on its own until a
  // save succeeds.
  const [text, setText] = useState(record.subdomain ?? '')
  // Trimmed for comparing, checking and saving. With 'acme' saved, 'acme ' in the field leaves
  // Save disabled and isn't an unsaved change.
  const wanted = text.trim()
  const base = record.subdomain_base
  // Takes the name as an argument, so the request concerns the text at the moment of the click.
  const check = useMutation({
    mutationFn: (subdomain: string) => checkSubdomain(orgId, subdomain),
    meta: { failed: 'Could not check availability.' },
  })
  // Handles saving and removing alike, with null for removal. typed carries the untrimmed field
  // content, because onSuccess compares it with the untrimmed state: 'acme ' compared with a
  // trimmed 'acme' would look like a new entry.
  const save = useMutation({
    mutationFn: ({ subdomain }: { subdomain: string | null; typed: string }) =>
      saveSubdomain(orgId, subdomain).catch((error) => {
        // Only a 409 gets its own wording. Other errors go on unchanged.
        const isTaken = error instanceof ApiError && error.status === 409
        throw isTaken ? new Refusal('That subdomain is already in use.') : error
      }),
    meta: { failed: 'Failed to save the web address.' },
    onSuccess: ({ subdomain, url }, { typed }) => {
      // The answer calls the address url, while the record calls it subdomain_url. After a removal
      // the new values replace the old ones here, which also hides the Remove button once
      // subdomain is null.
      onAnswer({ subdomain, subdomain_url: url })
      // Another address may have been begun meanwhile.
      setText((last) => (last === typed ? (subdomain ?? '') : last))
      // An "available" verdict from before the save says nothing useful about a name that is now
      // the organisation's own.
      check.reset()
      toast.success(subdomain ? `Your address is ${subdomain}.${base}` : 'Web address removed.')
    },
  })
  // Undefined until a check has succeeded, and again after a reset, so the result line is hidden
  // in both cases.
  const answer = check.data

  return (
    <Card>
      <UnsavedChangesGuard when={wanted !== (record.subdomain ?? '')} />
      <CardHeader>
        <CardTitle>Web address</CardTitle>
        <CardDescription>
          Your own address under {base}. It works as soon as you save it, and opens this workspace's sign-in page with
          your brand. Clients join with the link of their invitation instead.
        </CardDescription>
      </CardHeader>
      <CardContent className="flex flex-col gap-3">
        <div className="flex max-w-md items-center">
          <Input
            aria-label="Subdomain"
            autoComplete="off"
            autoCapitalize="none"
            spellCheck={false}
            placeholder="yourbrand"
            value={text}
            onChange={({ target }) => {
              // Lowercased while typing, so the check, the save and the comparison with the saved
              // subdomain work on the same spelling.
              setText(target.value.toLowerCase())
              // Without this, the verdict on the former text would stay on screen beside a
              // different one.
              check.reset()
            }}
            className="rounded-r-none"
          />
          <span className="flex h-9 shrink-0 items-center rounded-r-control border border-input border-l-0 bg-muted px-3 text-muted-foreground text-sm touch:h-11">
            .{base}
          </span>
        </div>
        <div className="flex flex-wrap gap-2">
          <Button variant="outline" disabled={!wanted} busy={check.isPending} onClick={() => check.mutate(wanted)}>
            Check availability
          </Button>
          <Button
            disabled={!wanted || wanted === record.subdomain}
            busy={save.isPending}
            onClick={() => save.mutate({ subdomain: wanted, typed: text })}
          >
            Save address
          </Button>
          {record.subdomain && (
            <Button
              variant="ghost"
              disabled={save.isPending}
              onClick={() => save.mutate({ subdomain: null, typed: text })}
            >
              Remove
            </Button>
          )}
        </div>
        {answer && (
          <p
            role="status"
            className={`flex items-center gap-1.5 text-dense ${answer.available ? 'text-success' : 'text-destructive'}`}
          >
            {answer.available ? <Check className="size-4" /> : <X className="size-4" />}
            {answer.available ? `${answer.subdomain}.${base} is available` : answer.reason || 'Not available'}
          </p>
        )}
        {record.subdomain_url && (
          <p className="wrap-anywhere text-dense">
            Current address:{' '}
            <a
              href={record.subdomain_url}
              target="_blank"
              rel="noreferrer"
              className="font-medium underline underline-offset-2"
            >
              {record.subdomain_url}
            </a>
          </p>
        )}
      </CardContent>
    </Card>
  )
}
