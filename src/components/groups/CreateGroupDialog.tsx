/*
 * A dialog that collects what a new group needs: name, description, cover, type, and optionally a
 * linked program and a challenge with points rules. The fields write into one kept draft, and
 * submit turns that draft into the group handed to the caller. Some fields depend on others, so
 * the draft can hold values that don't apply at the moment; submit leaves those out. The draft is
 * reset once the caller has made the group.
 */
import { UsersRound } from 'lucide-react'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { Textarea } from '@/components/ui/Textarea'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import type { NewGroup } from '@/hooks/groups/useGroups'
import type { DialogProps } from '@/hooks/useDialog'
import { isSameValue } from '@/lib/base/sameValue'
import type { GroupPointsRule } from '@/lib/groups/records'
import { GroupCoverPicker } from './GroupCoverPicker'
import { ChallengeSwitch, LinkedProgramField } from './GroupFields'
import { PointsRulesEditor } from './PointsRulesEditor'

/**
 * Each value doubles as its label. "Program" is also compared as a literal in this dialog, so
 * changing the wording here would break the linked program field.
 */
const TYPES = ['Community', 'Program'].map((value) => ({ value, label: value }))

/**
 * Serves both as the starting draft and as the yardstick for unsaved changes. It is a function, so
 * that each use gets a rules array of its own. The casts widen null, the empty array and the type
 * to what the fields can hold later.
 */
const blank = () => ({
  name: '',
  description: '',
  cover: null as string | null,
  type: 'Community' as NewGroup['type'],
  programId: null as string | null,
  hasChallenge: false,
  rules: [] as GroupPointsRule[],
})

interface CreateGroupDialogProps extends DialogProps {
  /** Makes the group. The dialog keeps its values until that has succeeded. */
  onSubmit: (group: NewGroup) => Promise<unknown>
}

/** "Cancel" keeps what was entered for the next opening. */
export function CreateGroupDialog({ onSubmit, ...dialog }: CreateGroupDialogProps) {
  // The key is fixed, because the group has no id yet. All openings of this dialog therefore share
  // one draft.
  const input = useKeptInput('new-group', blank)
  const { values, change, reset } = input

  // If the caller's promise rejects, the reset is skipped and the draft stays for another try.
  async function submit() {
    // An empty description is left out altogether, since spreading an empty string adds no key.
    // Rules are sent with an active challenge alone: switching the challenge off hides them but
    // keeps them in the draft, so switching it on again brings them back. The linked program is
    // sent as null unless the type is "Program", in line with the type field, which clears the
    // program on a change to another type.
    await onSubmit({
      name: values.name,
      ...(values.description && { description: values.description }),
      type: values.type,
      cover_image_url: values.cover,
      challenge_active: values.hasChallenge,
      ...(values.hasChallenge && { challenge_rules_json: values.rules }),
      linked_program_id: values.type === 'Program' ? values.programId : null,
    })
    reset()
  }

  return (
    <FormDialog
      {...dialog}
      keepsInput={input}
      icon={<UsersRound />}
      title="Create New Group"
      isDirty={!isSameValue(values, blank())}
      canSubmit={values.name.trim() !== ''}
      right="can_manage_clients"
      onSubmit={submit}
      submitLabel="Create Group"
    >
      <Field label="Group Name">
        {(field) => (
          <Input
            {...field}
            data-phone-autofocus
            placeholder="Enter group name..."
            value={values.name}
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
      <Field label="Description">
        {(field) => (
          <Textarea
            {...field}
            placeholder="What is this group about?"
            value={values.description}
            onChange={(event) => change({ description: event.target.value })}
          />
        )}
      </Field>
      <GroupCoverPicker value={values.cover} groupName={values.name} onChange={(cover) => change({ cover })} />
      <Field label="Group Type">
        {(field) => (
          <NativeSelect
            {...field}
            value={values.type}
            options={TYPES}
            onChange={(type) =>
              change({ type: type as NewGroup['type'], ...(type !== 'Program' && { programId: null }) })
            }
          />
        )}
      </Field>
      {values.type === 'Program' && (
        <LinkedProgramField value={values.programId} onChange={(programId) => change({ programId })} />
      )}
      <ChallengeSwitch
        label="Enable Challenge"
        checked={values.hasChallenge}
        onChange={(hasChallenge) => change({ hasChallenge })}
      />
      {values.hasChallenge && <PointsRulesEditor rules={values.rules} onChange={(rules) => change({ rules })} />}
    </FormDialog>
  )
}
