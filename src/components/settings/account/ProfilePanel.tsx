/*
 * Loads the user's profile and lets the name and the email be changed. ProfilePanel mounts
 * ProfileForm only when the data is there, because the form copies the profile into its state just
 * once. In the form, `values` follows the typing and `saved` is what was stored last; a difference
 * between them turns on the guard for unsaved changes. A successful save moves `saved` on and
 * passes the new name and email to `changeUser`.
 */
import { useMutation } from '@tanstack/react-query'
import { type FormEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useAuth } from '@/hooks/core/useAuth'
import { useOrg } from '@/hooks/core/useOrg'
import { toast } from '@/hooks/toast'
import { useFreshQuery } from '@/hooks/useFreshQuery'
import { isSameValue } from '@/lib/base/sameValue'
import { fetchProfile, saveProfile } from '@/lib/settings/account/api'
import { type Profile, splitName } from '@/lib/settings/profile'
import { PanelSkeleton } from '../PanelSkeleton'

export function ProfilePanel() {
  // Empty without a user, which keeps the query from running.
  const userId = String(useAuth().user?.id ?? '')
  const { fresh, isError, error, refetch, isFetching } = useFreshQuery({
    queryKey: ['profile', userId],
    queryFn: () => fetchProfile(userId),
    enabled: Boolean(userId),
  })
  // Null is a loaded answer too, and opens the form without a profile; only undefined means that
  // there is none yet. Standing before the error check, data at hand wins over a failure.
  if (fresh !== undefined) return <ProfileForm profile={fresh} />
  if (isError) return <LoadFailed what="Your profile" error={error} onRetry={refetch} busy={isFetching} />
  return <PanelSkeleton />
}

function ProfileForm({ profile }: { profile: Profile | null }) {
  const { user, changeUser } = useAuth()
  const { currentOrg } = useOrg()
  // The account's email steps in only when the profile's is null or undefined; an empty one stays
  // empty.
  const [saved, setSaved] = useState({ ...splitName(profile?.name), email: profile?.email ?? user?.email ?? '' })
  const [values, setValues] = useState(saved)
  const { mutate, isPending } = useMutation({
    // The two names are stored as one. Trimming takes off the space that an empty part leaves:
    // "Ada" and "" give "Ada", not "Ada ".
    mutationFn: ({ firstName, lastName, email }: typeof values) =>
      saveProfile(String(user?.id ?? ''), { name: `${firstName} ${lastName}`.trim(), email: email.trim() }),
    meta: { failed: 'Failed to save profile' },
    // `sent` is what was passed to `mutate`, so anything typed during the request still counts as
    // unsaved. It is kept as typed, not as trimmed for the server: with "Ada " in the field, a
    // `saved` of "Ada" would make the form look changed right after saving.
    onSuccess: ({ name, email }, sent) => {
      toast.success('Profile saved')
      setSaved(sent)
      // The menu of the account shows both.
      changeUser({ name: name ?? '', email: email ?? '' })
    },
  })

  function submit(event: FormEvent) {
    // Otherwise the browser would submit the form by itself and load the page anew.
    event.preventDefault()
    mutate(values)
  }
  // Called as a function, not used as a component. A component defined in here would be a new type
  // at each render, and the input would lose its focus with each letter.
  const field = (label: string, key: keyof typeof values, type = 'text', autoComplete = 'off') => (
    <Field label={label}>
      {(control) => (
        <Input
          {...control}
          type={type}
          autoComplete={autoComplete}
          value={values[key]}
          onChange={({ target }) => setValues((last) => ({ ...last, [key]: target.value }))}
        />
      )}
    </Field>
  )

  return (
    <Card>
      <CardHeader>
        <CardTitle>Profile Information</CardTitle>
      </CardHeader>
      <CardContent>
        <UnsavedChangesGuard when={!isSameValue(values, saved)} />
        <form onSubmit={submit} className="flex flex-col gap-4">
          <div className="grid gap-4 sm:grid-cols-2">
            {field('First Name', 'firstName', 'text', 'given-name')}
            {field('Last Name', 'lastName', 'text', 'family-name')}
          </div>
          {field('Email', 'email', 'email', 'email')}
          <Field label="Business Name">
            {(control) => (
              <Input {...control} readOnly value={currentOrg?.name ?? ''} className="text-muted-foreground" />
            )}
          </Field>
          <Button type="submit" busy={isPending} className="self-start phone:h-11 phone:self-stretch">
            Save Changes
          </Button>
        </form>
      </CardContent>
    </Card>
  )
}
