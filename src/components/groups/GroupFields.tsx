/*
 * Two controlled form fields for a group's settings: a select for the linked program template and
 * a switch for the challenge. Neither keeps the value itself; they show what the parent passes and
 * report changes back. The program field also loads its own options for the current organisation,
 * and offers a retry beneath the select when that fails.
 */
import { useQuery } from '@tanstack/react-query'
import { useId } from 'react'
import { Field } from '@/components/ui/Field'
import { Label } from '@/components/ui/Label'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { Switch } from '@/components/ui/Switch'
import { useOrgId } from '@/hooks/core/useOrgId'
import { programsQuery } from '@/lib/program/cache'

/**
 * No link is null outside and an empty string inside the select. Null is shown as the placeholder
 * option, and choosing that option reports null again, so the empty string never reaches the
 * parent.
 */
interface LinkedProgramFieldProps {
  value: string | null
  onChange: (programId: string | null) => void
}

/** The program template that a program group follows. */
export function LinkedProgramField({ value, onChange }: LinkedProgramFieldProps) {
  const programs = useQuery(programsQuery(useOrgId()))
  // While loading, or after a failed first load, the select still renders with just its
  // placeholder.
  const known = programs.data ?? []
  return (
    <Field label="Linked Program" note="Members don't get it by joining.">
      {(field) => (
        <>
          <NativeSelect
            {...field}
            value={value ?? ''}
            onChange={(id) => onChange(id || null)}
            options={[
              { value: '', label: 'Select a program template...' },
              ...known.map(({ id, name }) => ({ value: id, label: name })),
            ]}
          />
          {programs.isError && (
            <LoadFailed inline what="The programs" onRetry={programs.refetch} busy={programs.isFetching} />
          )}
        </>
      )}
    </Field>
  )
}

interface ChallengeSwitchProps {
  label: string
  checked: boolean
  onChange: (on: boolean) => void
}

/**
 * Fully controlled: the switch moves once the parent passes the new checked value back.
 */
export function ChallengeSwitch({ label, checked, onChange }: ChallengeSwitchProps) {
  // Ties the label to the switch, so a click on the text toggles it. A generated id keeps two of
  // these on one page from clashing.
  const id = useId()
  return (
    <div className="flex min-h-11 items-center gap-3">
      <div className="min-w-0 flex-1">
        <Label htmlFor={id}>{label}</Label>
        <p className="text-muted-foreground text-xs">Activate leaderboard &amp; point system</p>
      </div>
      <Switch id={id} checked={checked} onCheckedChange={onChange} />
    </div>
  )
}
