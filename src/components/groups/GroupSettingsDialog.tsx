/*
 * Edits a group's name, description, cover, linked program and challenge in one form, and can
 * delete the group. The group is turned into form values that are held twice, as last saved and as
 * now typed. The difference between the two decides whether there is anything to save, and, put
 * back into the server's field names, it is what an update sends. A save moves the saved copy up
 * to the typed one and leaves the dialog open, while a deletion closes it and then tells the
 * parent.
 */
import { Settings, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Separator } from '@/components/ui/Separator'
import { Textarea } from '@/components/ui/Textarea'
import { useTypedState } from '@/hooks/editing/keptForm'
import { useDeleteGroup, useUpdateGroup } from '@/hooks/groups/useGroups'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { toIsoDate } from '@/lib/base/dates'
import { formatMonthDay } from '@/lib/base/dayTexts'
import { changesSince } from '@/lib/base/objects'
import { isSameValue } from '@/lib/base/sameValue'
import type { Group } from '@/lib/groups/records'
import { GroupCoverPicker } from './GroupCoverPicker'
import { ChallengeSwitch, LinkedProgramField } from './GroupFields'
import { PointsRulesEditor } from './PointsRulesEditor'

interface GroupSettingsDialogProps extends DialogProps {
  group: Group
  /**
   * Called only after the deletion has succeeded and the dialog has been asked to close.
   */
  onDeleted: () => void
}

/**
 * Missing texts and dates become '' because the inputs need a string; changesOf turns '' back into
 * null, so the two must be changed together. Rules that are not an array become an empty list, and
 * a challenge counts as on only when the flag is exactly true. programId is read for every type of
 * group, but changesOf sends it only for a 'Program' group.
 */
const valuesOf = (group: Group) => ({
  name: group.name,
  description: group.description ?? '',
  cover: group.cover_image_url,
  hasChallenge: group.challenge_active === true,
  rules: Array.isArray(group.challenge_rules_json) ? group.challenge_rules_json : [],
  programId: group.linked_program_id ?? null,
  startDate: group.challenge_start_date ?? '',
  endDate: group.challenge_end_date ?? '',
})

/** As the server takes them. */
const changesOf = (values: ReturnType<typeof valuesOf>, type: Group['type']) => ({
  name: values.name,
  description: values.description || null,
  cover_image_url: values.cover,
  challenge_active: values.hasChallenge,
  challenge_rules_json: values.rules,
  linked_program_id: type === 'Program' ? values.programId : null,
  challenge_start_date: values.startDate || null,
  challenge_end_date: values.endDate || null,
})

/** The day from which a challenge that has been on before counts as long as it has no other first day. */
function dayOfSetup({ challenge_active, challenge_set_at, created_at }: Group) {
  // The recorded moment wins. The creation date stands in for it only while the challenge is on,
  // so a group whose challenge is off and was never set gets null, and the form shows no note
  // about a first day.
  const moment = challenge_set_at ?? (challenge_active ? created_at : null)
  return moment && toIsoDate(new Date(moment))
}

/** The first day of the challenge whose ranking another first day replaces: one that has begun, when it is a later one. */
function rankingReplaced(group: Group, startDate: string) {
  // Reads the stored group and not the form: a challenge that has only been switched on in the
  // form has no ranking yet that could be replaced. A start date set by hand goes before the day
  // of setup.
  const first = group.challenge_active && (group.challenge_start_date || dayOfSetup(group))
  // The dates are year-first texts, so comparing them as strings puts them in order. With a first
  // day of 2030-05-01 and today 2030-05-10, typing 2030-05-08 returns 2030-05-01. Typing
  // 2030-04-20 returns null, as does an emptied field, because '' is never greater than a date.
  return first && first <= toIsoDate(new Date()) && startDate > first ? first : null
}

/**
 * Shared by the toast on saving and the error under the end date, which adds its own full stop.
 */
const INVERTED = 'The end date is before the start date'

/** Name, cover and challenge of a group. It stays open after saving. */
export const GroupSettingsDialog = resetOnClose(SettingsForm)

function SettingsForm({ group, onDeleted, ...dialog }: GroupSettingsDialogProps) {
  // The base for both the dirty check and the update. It is state of its own, apart from the group
  // prop, so that a save can clear the dirty mark at once without waiting for a fresh group to be
  // passed in.
  const [saved, setSaved] = useTypedState('saved', () => valuesOf(group))
  const [values, setValues] = useTypedState('values', saved)
  const [isAsking, setIsAsking] = useState(false)
  const update = useUpdateGroup()
  const remove = useDeleteGroup()

  // Merges into the latest values rather than those of this render, so two changes made before the
  // next render do not undo each other.
  const change = (changes: Partial<typeof values>) => setValues((last) => ({ ...last, ...changes }))
  const began = dayOfSetup(group)
  const replaced = rankingReplaced(group, values.startDate)
  const isDirty = !isSameValue(values, saved)
  // Counts only while the challenge is on, since the date fields, and with them the error, are
  // hidden otherwise. One empty date is allowed, and so are equal dates: 2030-05-10 to 2030-05-10
  // passes, 2030-05-10 to 2030-05-09 does not.
  const isInverted =
    values.hasChallenge && values.startDate !== '' && values.endDate !== '' && values.endDate < values.startDate

  // Returns false after a successful save as well as after a refused one, since the dialog is to
  // stay open in both cases. If the update fails, the await throws before the saved copy is
  // touched, so the form stays dirty and can be submitted again.
  async function save() {
    if (isInverted) {
      toast.error(INVERTED)
      return false
    }
    // Both copies go through changesOf first, so that server fields are compared with server
    // fields. A cleared description is thus compared as null and not as ''.
    await update.mutateAsync({
      id: group.id,
      changes: changesSince(changesOf(saved, group.type), changesOf(values, group.type)),
    })
    // These are the values of the render that submitted, the same ones that were sent. Anything
    // typed while the request was running still differs from them and goes on counting as unsaved.
    setSaved(values)
    toast.success('Group settings saved')
    return false
  }

  async function handleDelete() {
    // A failed deletion throws here, which leaves the dialog open and the parent uninformed.
    await remove.mutateAsync(group.id)
    toast.success('Group deleted')
    // The dialog is asked to close before onDeleted runs, as the parent may react to that call by
    // leaving the group.
    dialog.onOpenChange(false)
    onDeleted()
  }

  return (
    <FormDialog
      {...dialog}
      icon={<Settings />}
      title="Group Settings"
      isDirty={isDirty}
      canSubmit={isDirty}
      right="can_manage_clients"
      onSubmit={save}
      submitLabel="Save Changes"
      busyLabel="Saving..."
      footerAction={
        <div className="flex items-center gap-2">
          <Button variant="ghost" className="-ml-2 text-destructive" onClick={() => setIsAsking(true)}>
            <Trash2 />
            Delete Group
          </Button>
          {isDirty && <span className="text-muted-foreground text-xs">Unsaved changes</span>}
        </div>
      }
    >
      <h3 className="font-semibold text-heading">General</h3>
      <GroupCoverPicker
        value={values.cover}
        groupName={group.name}
        groupId={group.id}
        onChange={(cover) => change({ cover })}
      />
      <Field label="Name">
        {(field) => <Input {...field} value={values.name} onChange={(event) => change({ name: event.target.value })} />}
      </Field>
      <Field label="Description">
        {(field) => (
          <Textarea
            {...field}
            value={values.description}
            onChange={(event) => change({ description: event.target.value })}
          />
        )}
      </Field>
      <p className="text-sm">
        <span className="text-muted-foreground">Type:</span> {group.type}
      </p>
      {group.type === 'Program' && (
        <LinkedProgramField value={values.programId} onChange={(programId) => change({ programId })} />
      )}
      <Separator />
      <h3 className="font-semibold text-heading">Challenge</h3>
      <ChallengeSwitch
        label="Challenge Mode"
        checked={values.hasChallenge}
        onChange={(hasChallenge) => change({ hasChallenge })}
      />
      {values.hasChallenge && (
        <>
          <div className="grid gap-4 sm:grid-cols-2">
            <Field
              label="Start Date"
              warning={replaced && `Begins a new ranking, without the points since ${formatMonthDay(replaced)}.`}
              note={!values.startDate && began && `Without one, points count from ${formatMonthDay(began)}.`}
            >
              {(field) => (
                <Input
                  {...field}
                  type="date"
                  value={values.startDate}
                  onChange={(event) => change({ startDate: event.target.value })}
                />
              )}
            </Field>
            <Field label="End Date" error={isInverted && `${INVERTED}.`}>
              {(field) => (
                <Input
                  {...field}
                  type="date"
                  value={values.endDate}
                  onChange={(event) => change({ endDate: event.target.value })}
                />
              )}
            </Field>
          </div>
          <PointsRulesEditor rules={values.rules} onChange={(rules) => change({ rules })} />
        </>
      )}
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title={`Delete "${group.name}"?`}
        description="This will permanently delete the group, all posts, comments, files, and points. This action cannot be undone."
        confirmLabel="Delete"
        destructive
        onConfirm={handleDelete}
      />
    </FormDialog>
  )
}
