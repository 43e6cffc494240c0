/*
 * Loads an organisation's AI settings and edits them as a draft that reaches the server only
 * through Save. The form keeps just the edited fields: laid over the loaded record they give what
 * the controls show, and compared with it they give the changes to send. The controls write into
 * the draft through one merging helper, and a successful save empties it. Without can_manage the
 * controls are disabled and a note tells why.
 */
import { Check } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { ChoiceSelect } from '@/components/ui/Select'
import { Spinner } from '@/components/ui/Spinner'
import { Switch } from '@/components/ui/Switch'
import { useAiTierSettings, useSaveAiTierSettings } from '@/hooks/settings/useAiTierSettings'
import type { AiSettings, AiTierSettings } from '@/lib/assistant/records'
import { cn } from '@/lib/base/classes'
import {
  AI_LIMIT_BOUNDS,
  aiKeyText,
  aiSettingsChanges,
  CLIENT_AI_LANES,
  clientTierOptions,
  FOOD_PHOTO_PERIODS,
  isLaneOn,
  photoUsageText,
} from '@/lib/settings/aiSettings'
import { ReadOnlyNote } from '../ReadOnlyNote'
import { SwitchRow } from '../SettingRow'
import { SettingsCard } from '../SettingsCard'
import { BoundedNumberInput } from './BoundedNumberInput'

/** Which AI the practice works with, and how much of it clients may use. */
export function AiSettingsTab({ orgId }: { orgId: string }) {
  // The order of the checks matters: data comes first, so a form on screen, with its unsaved
  // edits, stays mounted while data is there, even if a later refetch fails. The spinner and the
  // error with its retry are for the case without data.
  const { data, isLoading, error, refetch, isFetching } = useAiTierSettings(orgId)
  if (data) return <AiSettingsForm orgId={orgId} loaded={data} />
  if (isLoading) {
    return (
      <p className="flex items-center gap-2 p-4 text-muted-foreground text-sm">
        <Spinner />
        Loading AI settings
      </p>
    )
  }
  return (
    <LoadFailed error={error} onRetry={refetch} busy={isFetching}>
      Could not load AI settings
    </LoadFailed>
  )
}

function AiSettingsForm({ orgId, loaded }: { orgId: string; loaded: AiTierSettings }) {
  const { settings: saved, can_manage, tiers, usage } = loaded
  // A successful save clears the draft only if it is still the very object that was there at the
  // click. Each edit builds a new object, so comparing by identity is enough to notice an edit
  // made while the request ran.
  const save = useSaveAiTierSettings(orgId)
  // Holds only the fields that were touched. For the two limits null is a real value, "no limit",
  // so an untouched field is one that is absent, not one that is null.
  const [edits, setEdits] = useState<Partial<AiSettings>>({})
  // The merge is shallow. Whoever edits client_lanes must pass the lanes edited before as well, as
  // the switches below do, or those edits are lost.
  const edit = (changes: Partial<AiSettings>) => setEdits((last) => ({ ...last, ...changes }))
  // The lanes are merged one level deeper, because the draft holds only the lanes that were
  // switched. With a and b saved as on and b edited to off, a plain spread would leave only b;
  // this gives a on and b off.
  const shown = { ...saved, ...edits, client_lanes: { ...saved.client_lanes, ...edits.client_lanes } }
  // Worked out on each render from the stored values and the draft. No keys means nothing to save,
  // which turns off the leave guard, the "Unsaved changes" note and the Save button together.
  const changes = aiSettingsChanges(saved, edits)
  const isChanged = Object.keys(changes).length > 0

  // Draws one limit as a number field, its unit and a "No limit" switch. The unit is a node
  // because the photo limit puts a period select there, while the text log limit has fixed words.
  const limit = (field: keyof typeof AI_LIMIT_BOUNDS, label: string, unit: ReactNode) => {
    // The fallback is for switching "No limit" off when the stored limit is null too. Otherwise
    // the stored number returns: saved 20, switched to no limit and back, gives 20 again, not the
    // number typed in between.
    const { min, max, fallback } = AI_LIMIT_BOUNDS[field]
    // One value drives both controls: null checks the switch and locks the number field.
    const value = shown[field]
    return (
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2 text-dense">
        <BoundedNumberInput
          aria-label={label}
          value={value}
          min={min}
          max={max}
          disabled={!can_manage}
          onChange={(number) => edit({ [field]: number })}
        />
        {unit}
        {/* biome-ignore lint/a11y/noLabelWithoutControl: the switch inside */}
        <label className="flex min-h-9 items-center gap-2 touch:min-h-11">
          <Switch
            aria-label={`${label}: no limit`}
            checked={value === null}
            disabled={!can_manage}
            onCheckedChange={(isFree) => edit({ [field]: isFree ? null : (saved[field] ?? fallback) })}
          />
          No limit
        </label>
      </div>
    )
  }

  // The photo usage line takes its period from the saved settings, not from the draft, because the
  // count was loaded with them. Choosing another period therefore leaves that line as it is until
  // the new one is stored.
  return (
    <div className="flex flex-col gap-3">
      <UnsavedChangesGuard when={isChanged} isSaving={save.isPending} />
      {!can_manage && <ReadOnlyNote>Only the owner or an admin can change this</ReadOnlyNote>}
      <SettingsCard title="How smart is your AI" text="Pick the model behind your AI tools.">
        <TierCards tiers={tiers} value={shown.tier} disabled={!can_manage} onChange={(tier) => edit({ tier })} />
      </SettingsCard>
      <SettingsCard
        title="For your clients"
        text="Applies to what clients log themselves: food, photos and quick logs."
      >
        <ChoiceSelect
          aria-label="For your clients"
          value={shown.client_tier}
          options={clientTierOptions(tiers)}
          disabled={!can_manage}
          onChange={(client_tier) => edit({ client_tier })}
          className="max-w-64"
        />
      </SettingsCard>
      <SettingsCard
        title="Client AI features"
        text="What your clients may send to the AI. With a feature off they can still log by hand."
      >
        {CLIENT_AI_LANES.map(({ key: lane, label }) => (
          <SwitchRow
            key={lane}
            label={label}
            checked={isLaneOn(shown.client_lanes, lane)}
            disabled={!can_manage}
            onChange={(isOn) => edit({ client_lanes: { ...edits.client_lanes, [lane]: isOn } })}
          />
        ))}
      </SettingsCard>
      <SettingsCard title="Food photo limit" text="How many meal photos each client can send to the AI.">
        {limit(
          'food_photo_limit',
          'Food photo limit',
          <ChoiceSelect
            aria-label="Period of the food photo limit"
            value={shown.food_photo_period}
            options={FOOD_PHOTO_PERIODS}
            disabled={!can_manage || shown.food_photo_limit === null}
            onChange={(food_photo_period) => edit({ food_photo_period })}
            className="w-32"
          />,
        )}
        <p className="text-muted-foreground text-xs">
          {photoUsageText(usage.food_photos_this_period, saved.food_photo_period)}
        </p>
      </SettingsCard>
      <SettingsCard
        title="AI text logs per client per day"
        text="Food and workout logs a client types or speaks for the AI to read."
      >
        {limit(
          'text_log_limit_per_day',
          'AI text logs per day',
          <span className="text-muted-foreground">per day</span>,
        )}
      </SettingsCard>
      <div className="flex flex-wrap items-center gap-3">
        <p className="min-w-0 flex-1 text-muted-foreground text-xs">{aiKeyText(loaded.key)}</p>
        {can_manage && isChanged && <span className="text-muted-foreground text-xs">Unsaved changes</span>}
        <Button
          disabled={!can_manage || !isChanged}
          busy={save.isPending}
          onClick={() =>
            // What was changed while saving waits for the next save.
            save.mutate(changes, { onSuccess: () => setEdits((last) => (last === edits ? {} : last)) })
          }
        >
          Save
        </Button>
      </div>
    </div>
  )
}

interface TierCardsProps {
  tiers: AiTierSettings['tiers']
  /**
   * Compared with the key of each tier. A value that matches none leaves all cards unchosen.
   */
  value: string
  disabled: boolean
  onChange: (tier: string) => void
}

/**
 * Each card is a label around a visually hidden native radio, so a click anywhere on the card
 * chooses it. The shared name makes the radios one group for the keyboard, and the focus outline
 * is drawn on the card because the input itself can't be seen.
 */
const TierCards = ({ tiers, value, disabled, onChange }: TierCardsProps) => (
  <div role="radiogroup" aria-label="AI tier" className="grid gap-2 md:grid-cols-3">
    {tiers.map(({ key, label, description, model_name, model }) => {
      const isChosen = key === value
      return (
        <label
          key={key}
          className={cn(
            'flex cursor-pointer flex-col gap-1 rounded-card border p-3 transition-colors has-focus-visible:outline-2 has-focus-visible:outline-ring',
            isChosen ? 'border-primary bg-primary/5' : 'border-border hover:bg-accent/40',
            disabled && 'cursor-not-allowed opacity-60',
          )}
        >
          <input
            type="radio"
            name="ai-tier"
            className="sr-only"
            checked={isChosen}
            disabled={disabled}
            onChange={() => onChange(key)}
          />
          <span className="flex items-center justify-between gap-2 font-medium text-sm">
            {label}
            {isChosen && <Check className="size-4 text-primary" />}
          </span>
          <span className="text-muted-foreground text-xs">{description}</span>
          <span className="wrap-anywhere text-caption text-muted-foreground">{model_name || model}</span>
        </label>
      )
    })}
  </div>
)
