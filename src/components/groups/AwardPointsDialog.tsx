/*
 * A dialog for giving points to group members by hand, with or without a points rule. Choosing a
 * rule fills in the points and the reason, which can still be changed afterwards. Ticks are kept
 * as member ids and filtered against the members who may receive points before they are shown,
 * counted or sent. The values outlast a cancelled dialog and are reset once onAward has resolved.
 */
import { Award as AwardIcon } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { NumberField } from '@/components/ui/NumberField'
import { useClientLabel } from '@/hooks/client/useClientLabel'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import type { Award } from '@/hooks/groups/useGroupMembers'
import type { DialogProps } from '@/hooks/useDialog'
import { isSameValue } from '@/lib/base/sameValue'
import type { NamedMember } from '@/lib/groups/members'
import type { GroupPointsRule } from '@/lib/groups/records'
import { ruleName } from '@/lib/groups/rules'
import { MemberTickRow } from './MemberTickRow'

/**
 * Stands for "no rule" in the select, which needs a value for it. It is turned into undefined
 * before the award is sent.
 */
const CUSTOM = 'custom'
/**
 * Gives the starting values and is also what the dialog compares with to tell whether something
 * was entered, so a new field needs its default here.
 */
const blank = () => ({ ruleKey: CUSTOM, points: 0, reason: '', ticked: [] as string[] })

interface AwardPointsDialogProps extends DialogProps {
  groupId: string
  members: NamedMember[]
  rules: GroupPointsRule[]
  /** Gives the points. The dialog keeps its values until that has succeeded. */
  onAward: (award: Award) => Promise<unknown>
}

/** Gives points by hand. "Cancel" keeps what was entered for the next opening. */
export function AwardPointsDialog({ groupId, members, rules, onAward, ...dialog }: AwardPointsDialogProps) {
  const input = useKeptInput(`award-points-${groupId}`, blank)
  const { values, change, reset } = input
  const { ruleKey, points, reason } = values
  // Coaches can't be ticked, and "Select All" leaves them out as well.
  const eligible = members.filter(({ role }) => role !== 'coach')
  // Kept ticks may belong to members who have since left or become coaches. They are dropped here,
  // so the count on the button matches what is sent.
  const ticked = values.ticked.filter((id) => eligible.some((member) => member.id === id))
  const labelOf = useClientLabel()
  // Comparing the lengths is enough, because the ticks were just filtered down to eligible
  // members. With three of four ticked, the button still selects all.
  const hasAll = ticked.length === eligible.length

  // A rule worth 10 points sets the points to 10 and the reason to its label, replacing anything
  // typed there. "Custom", or a key that no rule has, clears both. The ticks aren't touched.
  function chooseRule(key: string) {
    const rule = rules.find((one) => one.key === key)
    change(
      rule ? { ruleKey: key, points: rule.points, reason: rule.label } : { ruleKey: CUSTOM, points: 0, reason: '' },
    )
  }

  // The dialog allows this with at least one tick and points other than 0, so negative points can
  // take some away. Typed fractions have been cut toward zero by then: 2.7 counts as 2, and 0.5 as
  // 0, which can't be sent.
  async function submit() {
    // The rule's key goes along even if the points or the reason were changed after choosing it.
    // The ids are those of the memberships, not of the clients.
    await onAward({ memberIds: ticked, points, reason, ruleKey: ruleKey === CUSTOM ? undefined : ruleKey })
    // Not reached when onAward rejects, so the entered values stay for another try.
    reset()
  }

  return (
    <FormDialog
      {...dialog}
      keepsInput={input}
      icon={<AwardIcon />}
      title="Award Points"
      isDirty={!isSameValue(values, blank())}
      canSubmit={ticked.length > 0 && points !== 0}
      right={null}
      onSubmit={submit}
      submitLabel={points > 0 ? `Award +${points} to ${ticked.length}` : `Award to ${ticked.length}`}
    >
      {rules.length > 0 && (
        <Field label="Point Rule">
          {(field) => (
            <NativeSelect
              {...field}
              value={ruleKey}
              onChange={chooseRule}
              options={[
                { value: CUSTOM, label: 'Custom' },
                ...rules.map((rule) => ({
                  value: rule.key,
                  label: `${ruleName(rule)} (${rule.points < 0 ? '' : '+'}${rule.points})`,
                })),
              ]}
            />
          )}
        </Field>
      )}
      <Field label="Points">
        {(field) => (
          <NumberField {...field} value={points} onChange={(typed) => change({ points: Math.trunc(typed ?? 0) })} />
        )}
      </Field>
      <Field label="Reason">
        {(field) => (
          <Input
            {...field}
            placeholder="Reason..."
            value={reason}
            onChange={(event) => change({ reason: event.target.value })}
          />
        )}
      </Field>
      <div>
        <div className="mb-1 flex items-center justify-between">
          <h3 className="font-medium text-sm">Select Members</h3>
          <Button
            variant="ghost"
            size="sm"
            onClick={() => change({ ticked: hasAll ? [] : eligible.map((member) => member.id) })}
          >
            {hasAll ? 'Deselect All' : 'Select All'}
          </Button>
        </div>
        <div className="max-h-64 overflow-y-auto">
          {eligible.map((member) => (
            <MemberTickRow
              key={member.id}
              name={labelOf(member.client_id, member.display_name)}
              initials={member.avatar_initials}
              checked={ticked.includes(member.id)}
              onChange={() =>
                change({
                  ticked: ticked.includes(member.id) ? ticked.filter((id) => id !== member.id) : [...ticked, member.id],
                })
              }
            />
          ))}
        </div>
      </div>
    </FormDialog>
  )
}
