/*
 * Edits what follows a submission and shows how the form reaches people: a lead form offers its
 * public link and embed code, the other categories a text about assigning. The settings card
 * compares the typed values with those last saved to tell whether something is unsaved. Along with
 * a save it sends the settings it last knew, so the update has both the new state and the one it
 * started from. The sharing card changes nothing on the server; it builds its texts from the
 * form's id and copies them.
 */
import { useQuery } from '@tanstack/react-query'
import { Check, Copy, ExternalLink } from 'lucide-react'
import { useEffect, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { Switch } from '@/components/ui/Switch'
import { selectText } from '@/components/ui/selectText'
import { Textarea } from '@/components/ui/Textarea'
import { copyText } from '@/hooks/copyText'
import { useOrg } from '@/hooks/core/useOrg'
import { useUpdateForm } from '@/hooks/forms/useFormChanges'
import { toast } from '@/hooks/toast'
import { useFormValues } from '@/hooks/useFormValues'
import { isSameValue } from '@/lib/base/sameValue'
import { formMailsQuery } from '@/lib/forms/cache'
import { formEmbedCode, publicFormLink } from '@/lib/forms/publicLink'
import type { Form, FormCategory } from '@/lib/forms/records'

/**
 * The stored settings are not typed in detail. Whatever is not a string, a missing key included,
 * becomes an empty text, so the inputs always get a string.
 */
const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

/** What happens after a submission, and how people get to the form. */
export const FormSettingsTab = ({ form }: { form: Form }) => (
  <div className="grid items-start gap-3 lg:grid-cols-2">
    <SubmissionSettings form={form} />
    {form.category === 'lead' ? <EmbedAndShare formId={form.id} /> : <Distribution category={form.category} />}
  </div>
)

function SubmissionSettings({ form: { id, settings_json: stored, started_by_count } }: { form: Form }) {
  // Notifications count as on unless false is stored, so a form that never had the setting shows
  // the switch turned on.
  const { values, change, initial } = useFormValues(() => ({
    successMessage: textOf(stored.successMessage),
    redirectUrl: textOf(stored.redirectUrl),
    notifyOnSubmission: stored.notifyOnSubmission !== false,
  }))
  /** What the server holds since the last save from here. */
  const [saved, setSaved] = useState(initial)
  // The settings as this card last knew them, sent as "was" with the next save. It starts from the
  // prop and moves on after a successful save, but does not follow later changes of the prop, so
  // it keeps standing for the state that the edits are based on.
  const [seen, setSeen] = useState(stored)
  const update = useUpdateForm()
  const canEdit = useOrg().permissions.can_respond_check_ins
  // Only an explicit false counts as having no mail server. While the query loads or after it
  // fails, data is undefined and the usual text is shown.
  const isMailed = useQuery(formMailsQuery).data?.are_sent !== false
  // Compared with the last save, not with the prop, so the guard lets go as soon as a save
  // succeeds and need not wait for the form to be loaded again.
  const isUnsaved = !isSameValue(values, saved)

  // Resolves to whether the save worked and turns a failed request into false, so a caller such as
  // the guard can go by the result without catching anything.
  async function save(): Promise<boolean> {
    const { redirectUrl, ...rest } = values
    // The address is taken out of the stored settings as well. Otherwise emptying the field would
    // have no effect: the new settings leave out an empty address, and the old one would come
    // through with the rest.
    const { redirectUrl: _, ...kept } = stored
    // The order matters: stored keys that this card does not edit are kept, and the typed values
    // overwrite their older versions. An address is added back only when it is not empty.
    const settings_json = { ...kept, ...rest, ...(redirectUrl && { redirectUrl }) }
    return update.mutateAsync({ id, settings_json, was: { settings_json: seen } }).then(
      () => {
        // These are the values of the render that started the save, thus what was really sent.
        // Text typed while the request was running differs from them and still counts as unsaved.
        setSaved(values)
        // The next save from here starts from what was just written. Still sending the older
        // settings as "was" would describe a state that this card itself has replaced.
        setSeen(settings_json)
        return true
      },
      // Told already; what was typed stays.
      () => false,
    )
  }

  return (
    <Card className="flex flex-col gap-4 p-4">
      <UnsavedChangesGuard when={isUnsaved} onSave={save} />
      <Head title="Submission Settings" description="Configure what happens after form submission" />
      <Field label="Success Message">
        {(field) => (
          <Textarea
            {...field}
            rows={3}
            value={values.successMessage}
            placeholder="Thanks! We'll be in touch soon."
            onChange={(event) => change({ successMessage: event.target.value })}
          />
        )}
      </Field>
      <Field
        label="Redirect URL (optional)"
        note="Redirect users to this URL after submission instead of showing the success message"
      >
        {(field) => (
          <Input
            {...field}
            inputMode="url"
            value={values.redirectUrl}
            placeholder="https://your-site.example/thank-you"
            onChange={(event) => change({ redirectUrl: event.target.value })}
          />
        )}
      </Field>
      <Label className="flex items-center justify-between gap-3 touch:min-h-11">
        <span>
          Email notifications
          <span className="block font-normal text-muted-foreground text-xs">
            {isMailed
              ? `Receive an email when someone submits this form${started_by_count ? " or a client's copy of it" : ''}. Colleagues who may read the answers get it, too.`
              : 'No email goes out: this server has no mail server.'}
          </span>
        </span>
        <Switch
          checked={values.notifyOnSubmission}
          onCheckedChange={(notifyOnSubmission) => change({ notifyOnSubmission })}
        />
      </Label>
      <Button disabled={update.isPending || !canEdit} onClick={save} className="self-start">
        {update.isPending ? 'Saving...' : 'Save Settings'}
      </Button>
    </Card>
  )
}

const Head = ({ title, description }: { title: string; description: string }) => (
  <div>
    <h2 className="font-semibold text-heading">{title}</h2>
    <p className="text-muted-foreground text-xs">{description}</p>
  </div>
)

/** Long enough to be read. */
const COPIED_MS = 2000

function EmbedAndShare({ formId }: { formId: string }) {
  // Link and code both use the origin under which the page is open now, so opened under another
  // host they point to that host.
  const link = publicFormLink(formId, window.location.origin)
  const code = formEmbedCode(formId, window.location.origin)
  const [isCopied, setIsCopied] = useState(false)
  // Puts the button's label back after two seconds and clears the timer when the card goes away
  // earlier. Copying again in the meantime sets true over true, which does not rerun the effect,
  // so the first timer still decides.
  useEffect(() => {
    if (!isCopied) return
    const timer = setTimeout(() => setIsCopied(false), COPIED_MS)
    return () => clearTimeout(timer)
  }, [isCopied])

  // Reports the outcome in a toast and also returns it: the embed button shows its tick only after
  // a copy that worked, while the link button ignores the result.
  async function copy(text: string, what: string): Promise<boolean> {
    const done = await copyText(text)
    if (done) toast.success(`${what} copied to clipboard`)
    else toast.error('The browser did not allow copying', { description: 'Select the text and copy it by hand.' })
    return done
  }

  return (
    <Card className="flex flex-col gap-4 p-4">
      <Head title="Embed & Share" description="Add this form to your website or share directly" />
      <Field label="Direct Link">
        {(field) => (
          <div className="flex gap-2">
            <Input {...field} readOnly value={link} onFocus={selectText} />
            <Button
              variant="outline"
              size="icon"
              aria-label="Copy the direct link"
              onClick={() => copy(link, 'Direct link')}
            >
              <Copy />
            </Button>
            <Button asChild variant="outline" size="icon">
              <a href={link} target="_blank" rel="noopener noreferrer" aria-label="Open the direct link in a new tab">
                <ExternalLink />
              </a>
            </Button>
          </div>
        )}
      </Field>
      <Field label="Embed Code" note="Paste this code into your website's HTML to embed the form">
        {(field) => (
          <Textarea
            {...field}
            readOnly
            rows={7}
            value={code}
            wrap="off"
            onFocus={selectText}
            className="font-mono text-xs"
          />
        )}
      </Field>
      <Button
        variant="outline"
        className="self-start"
        onClick={async () => (await copy(code, 'Embed code')) && setIsCopied(true)}
      >
        {isCopied ? <Check /> : <Copy />}
        {isCopied ? 'Copied!' : 'Copy Embed Code'}
      </Button>
    </Card>
  )
}

/**
 * Leaving out "lead" matches the branch above, which gives those forms the sharing card. The
 * Record type asks for a text per remaining category, so a category added to FormCategory does not
 * compile until it has one here.
 */
const DISTRIBUTION_TEXTS: Record<Exclude<FormCategory, 'lead'>, string> = {
  check_in: 'Check-in forms are sent to clients based on their schedule or manual assignment.',
  intake: 'The intake form that is chosen in Settings is assigned to new clients during onboarding.',
  feedback: 'Feedback forms can be assigned to clients.',
  other: 'In the list of forms, choose "Assign to clients" in the menu of this form.',
}

/**
 * The hint at the Assignments tab is left out for "other", whose own text already names a
 * different way to assign the form.
 */
const Distribution = ({ category }: { category: keyof typeof DISTRIBUTION_TEXTS }) => (
  <Card className="flex flex-col gap-3 p-4">
    <Head title="Distribution" description="How clients receive this form" />
    <p>{DISTRIBUTION_TEXTS[category]}</p>
    {category !== 'other' && (
      <p className="text-muted-foreground">
        Use the <b className="font-semibold">Assignments</b> tab to assign this form to specific clients.
      </p>
    )}
  </Card>
)
