/*
 * Shows what the assistant has saved and learned, and lets the coach mute features and consent to
 * content ideas. One health query feeds the time figures, the feature list and the line on data
 * isolation, and the page waits for its first load. The digest, the consent and the learned
 * profile fetch their own data, so a failed health query leaves them working. There is no shared
 * form state: a switch calls its mutation at once.
 */
import { ShieldCheck, TriangleAlert } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { Spinner } from '@/components/ui/Spinner'
import { Switch } from '@/components/ui/Switch'
import {
  useAiCoachProfile,
  useAiDigestPreferences,
  useAiHealth,
  useMuteAiFeature,
  useSetAiContentConsent,
} from '@/hooks/assistant/useAiPreferences'
import type { AiHealthReport } from '@/lib/assistant/records'
import { cn } from '@/lib/base/classes'
import { featureStateBadge, formatMinutesSaved, judgedText } from '@/lib/settings/assistantTexts'
import { SettingRow, SwitchRow } from '../SettingRow'
import { SettingsCard } from '../SettingsCard'
import { DigestCard } from './DigestCard'

/** What the assistant's suggestions are worth, and how it speaks up. Each control saves by itself. */
export function AssistantSettingsTab() {
  // Both cards that need health test for it before they look at the error, so figures that are
  // already there stay visible when a later refetch fails.
  const { data: health, isLoading, isError, error, refetch, isFetching } = useAiHealth()
  if (isLoading) {
    return (
      <p className="flex items-center gap-2 p-4 text-muted-foreground text-sm">
        <Spinner />
        Loading
      </p>
    )
  }
  // Built once and placed in two cards, so both offer the same retry. It is false when there is no
  // error, which React draws as nothing.
  const failed = isError && <LoadFailed inline what="This" error={error} onRetry={refetch} busy={isFetching} />
  return (
    <div className="flex flex-col gap-3">
      <SettingsCard
        title="Time back"
        text="Net of the time you spent reading and fixing suggestions. It can be negative, and if it is, that is worth knowing."
      >
        {health ? <TimeBack saved={health.time_saved} /> : failed}
      </SettingsCard>
      <DigestCard />
      <SettingsCard
        title="What the assistant offers"
        text="Anything you keep rejecting goes quiet on its own. You can also switch it off here."
      >
        {health ? <Features features={health.features} /> : failed}
      </SettingsCard>
      <ContentIdeas />
      <LearnedProfile />
      {health?.tenant_isolation?.rls_enforced ? (
        <p className="flex items-center gap-2 text-muted-foreground text-xs">
          <ShieldCheck className="size-4 shrink-0 text-success" />
          Your client data is isolated by the database itself.
        </p>
      ) : (
        <p className="flex items-center gap-2 text-muted-foreground text-xs">
          <TriangleAlert className="size-4 shrink-0 text-warning" />
          Your client data is kept apart by the server, not by the database itself.
        </p>
      )}
    </div>
  )
}

const Nothing = ({ children }: { children: string }) => <p className="text-muted-foreground text-sm">{children}</p>

/**
 * Either period may be missing, as may the month's feature list, hence the optional access
 * throughout. A missing period counts as 0 minutes.
 */
function TimeBack({ saved: { week, month } }: { saved: AiHealthReport['time_saved'] }) {
  const figure = (minutes: number, period: string) => (
    <div>
      <p className="font-semibold text-title tabular-nums">{formatMinutesSaved(minutes)}</p>
      <p className="text-muted-foreground text-xs">{period}</p>
    </div>
  )
  // Only the month decides whether the "nothing measured" text appears: a missing month, a missing
  // list and an empty list all count as nothing. The rows below are the month's too. A feature
  // whose net minutes are below zero, say -12, is drawn in the destructive colour; exactly 0 is
  // not.
  return (
    <>
      <div className="flex gap-8">
        {figure(week?.net_minutes ?? 0, 'this week')}
        {figure(month?.net_minutes ?? 0, 'this month')}
      </div>
      {!month?.features?.length && (
        <Nothing>
          Nothing measured yet. The meter starts counting the first time you accept or reject a suggestion.
        </Nothing>
      )}
      <ul className="flex flex-col">
        {month?.features?.map(({ feature, name, items, rejected, net_minutes }) => (
          <li key={feature} className="flex min-h-8 items-center gap-3 text-dense">
            <span className="min-w-0 flex-1">{name}</span>
            <span className="text-muted-foreground text-xs">
              {items} shown, {rejected} binned
            </span>
            <span className={cn('w-16 text-right tabular-nums', net_minutes < 0 && 'text-destructive')}>
              {formatMinutesSaved(net_minutes)}
            </span>
          </li>
        ))}
      </ul>
    </>
  )
}

function Features({ features }: { features: AiHealthReport['features'] }) {
  // One mutation serves all rows. Its variables tell which feature the running call is for, so
  // only that row's switch is locked and the others stay usable.
  const { mutate, isPending, variables } = useMuteAiFeature()
  // This return has to stay below the hook call, since React needs the same hooks on each render,
  // also when the list is empty.
  if (features.length === 0) return <Nothing>Nothing to show yet. This fills in as you use the suggestions.</Nothing>
  return features.map((one) => {
    // The stored flag is the reverse of the switch: coach_muted false shows as on, and switching
    // off sends muted true. Both negations have to change together.
    const { feature, name, reason, coach_muted } = one
    // Takes the whole record, not just coach_muted, so the badge can say something other than the
    // switch beside it. Its text also picks the colour: exactly "On" is green and anything else
    // neutral, so rewording that text in the helper would change the colour here.
    const badge = featureStateBadge(one)
    // May be empty. With no reason either, the hint as a whole is falsy and the row gets none.
    const judged = judgedText(one)
    return (
      <SettingRow
        key={feature}
        label={
          <>
            {name || feature}
            <Badge variant={badge === 'On' ? 'success' : 'neutral'}>{badge}</Badge>
          </>
        }
        hint={
          (reason || judged) && (
            <>
              {reason && <span className="block">{reason}</span>}
              {judged}
            </>
          )
        }
      >
        {(control) => (
          <Switch
            {...control}
            aria-label={name || feature}
            checked={!coach_muted}
            disabled={isPending && variables.feature === feature}
            onCheckedChange={(isOn) => mutate({ feature, muted: !isOn })}
          />
        )}
      </SettingRow>
    )
  })
}

function ContentIdeas() {
  // Until the preferences are there the switch shows off and is locked. Nobody can then answer for
  // a consent whose stored state isn't known yet.
  const { data: preferences } = useAiDigestPreferences()
  const consent = useSetAiContentConsent()
  return (
    <SettingsCard
      title="Content ideas"
      text="Ideas for posts from patterns across your roster, in the weekly digest, while you have that sent. Aggregate only, never one person, and only topics at least 5 clients share. Off until you turn it on."
    >
      <SwitchRow
        label="Use my clients' patterns for content ideas"
        hint="A separate consent from everything else the assistant does."
        checked={preferences?.content_consent ?? false}
        disabled={!preferences || consent.isPending}
        onChange={(consented) => consent.mutate(consented)}
      />
    </SettingsCard>
  )
}

function LearnedProfile() {
  const { data: profile, isError, error, refetch, isFetching } = useAiCoachProfile()
  // Filled only for a profile that is loaded but not active. With needed at 10 and feedback_rows
  // at 4 it reads "Starts after 10 judged suggestions; you are at 4." In all other cases it is
  // empty and the card's text simply ends before it.
  const waiting =
    profile && !profile.active
      ? `Starts after ${profile.needed} judged suggestions; you are at ${profile.feedback_rows}.`
      : ''
  // Style has to come first, because the list below tells the two kinds apart by position alone.
  // With 2 style entries, positions 0 and 1 are in the normal colour and those from 2 on are
  // muted. A profile that isn't active gives an empty list, so it shows "Nothing yet." The ids
  // serve as keys for the joined list and must differ across both kinds.
  const learned = profile?.active ? [...profile.style, ...profile.preferences] : []
  return (
    <SettingsCard
      title="What it has learned about you"
      text={`Style and preferences only, from what you accept, edit and reject. Safety rules are never personalised. Only for you to read: the assistant writes as before. ${waiting}`}
    >
      {!profile && isError && (
        <LoadFailed inline what="The profile" error={error} onRetry={refetch} busy={isFetching} />
      )}
      {!profile && !isError && <Skeleton className="h-5 w-48" />}
      {profile && learned.length === 0 && <Nothing>Nothing yet.</Nothing>}
      <ul className="flex flex-col gap-1 text-sm">
        {learned.map(({ id, value }, at) => (
          <li key={id} className={cn(at >= (profile?.style.length ?? 0) && 'text-muted-foreground')}>
            {value}
          </li>
        ))}
      </ul>
    </SettingsCard>
  )
}
