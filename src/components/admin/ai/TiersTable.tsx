/*
 * Lets an admin choose the model, reasoning effort and pinning of a tier, next to its prices and
 * last change. Nothing is stored here: the controls show what is in the state prop, and a choice
 * goes to onChange as the tier's name plus the one field that changed. The new value appears once
 * the parent passes in new state. The choices themselves are worked out from the tier and the
 * catalog by shared helpers.
 */
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { ChoiceSelect, Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/components/ui/Select'
import {
  type AiModelsState,
  type AiModelTier,
  DEFAULT_EFFORT,
  effortChoices,
  modelChoices,
  tierLabel,
} from '@/lib/admin/ai/models'
import type { TierChange } from '@/lib/admin/api'
import { formatDateTime } from '@/lib/admin/format'
import { AdminTable, type AdminTableColumn } from '../kit/AdminTable'
import { priceText } from './price'

interface TiersTableProps {
  state: AiModelsState
  /**
   * Locks the controls of the whole table, so a second change can't start from here while it is
   * set.
   */
  isBusy: boolean
  /**
   * Puts the spinner on the matching tier's Pin button. It holds a tier and not a field, so the
   * button can't tell which field is being saved.
   */
  savingTier: string | null
  /**
   * The change is partial: it names model, reasoning_effort or pinned, one per call.
   */
  onChange: (tier: string, change: TierChange) => void
}

export function TiersTable({ state: { tiers, catalog, default_tier }, isBusy, savingTier, onChange }: TiersTableProps) {
  // Built inside the component because the cells need the catalog, the default tier and the
  // callbacks.
  const columns: AdminTableColumn<AiModelTier>[] = [
    {
      key: 'tier',
      header: 'Tier',
      cell: ({ tier }) => (
        <span className="font-medium">
          {tierLabel(tier)}
          {tier === default_tier && <span className="ml-1.5 text-muted-foreground text-xs">default</span>}
        </span>
      ),
    },
    {
      key: 'model',
      header: 'Model',
      mobileFull: true,
      // Picking the model already in use is dropped here, so it causes no save.
      cell: (row) => (
        <ModelChoice
          tier={row}
          catalog={catalog}
          disabled={isBusy}
          onChange={(model) => model !== row.model && onChange(row.tier, { model })}
        />
      ),
    },
    {
      key: 'effort',
      header: 'Reasoning effort',
      cell: (row) => {
        // A tier without an effort of its own is shown as DEFAULT_EFFORT, so the select has a
        // value to display.
        const current = row.reasoning_effort ?? DEFAULT_EFFORT
        // Turns the shown default back into null before sending it. With a stored null, choosing
        // DEFAULT_EFFORT equals current and sends nothing; choosing it over another effort sends
        // null, which clears the stored one.
        const choose = (effort: string) =>
          effort !== current && onChange(row.tier, { reasoning_effort: effort === DEFAULT_EFFORT ? null : effort })
        // A tier without a model can't have its effort changed, just as it can't be pinned.
        return (
          <ChoiceSelect
            size="sm"
            className="w-32"
            aria-label={`Reasoning effort of ${tierLabel(row.tier)}`}
            data-testid={`admin-tier-effort-${row.tier}`}
            disabled={isBusy || !row.model}
            value={current}
            options={effortChoices(row, catalog).map((value) => ({ value, label: value }))}
            onChange={choose}
          />
        )
      },
    },
    {
      key: 'prices',
      header: '$ in / cached / out per 1M',
      align: 'right',
      // In order: input, cached input, output. Prices of 0.5, null and 2 come out with three
      // decimals, as a dash, and with two decimals. Passing priceText straight to map works
      // because it ignores the index that map adds.
      cell: (row) => [row.input_per_1m, row.cached_input_per_1m, row.output_per_1m].map(priceText).join(' / '),
    },
    {
      key: 'pinned',
      header: 'Pinned',
      cell: ({ pinned }) => (pinned ? <Badge>Pinned</Badge> : <span className="text-muted-foreground">auto</span>),
    },
    { key: 'changed', header: 'Changed', cell: ({ changed_at }) => formatDateTime(changed_at) },
    {
      key: 'actions',
      header: '',
      align: 'right',
      // Sends the opposite of the pinned value on show, so the button depends on the row being up
      // to date.
      cell: ({ tier, model, pinned }) => (
        <Button
          variant="outline"
          size="sm"
          data-testid={`admin-tier-pin-${tier}`}
          disabled={isBusy || !model}
          busy={savingTier === tier}
          onClick={() => onChange(tier, { pinned: !pinned })}
        >
          {pinned ? 'Unpin' : 'Pin'}
        </Button>
      ),
    },
  ]
  return <AdminTable dense columns={columns} rows={tiers} rowKey={({ tier }) => tier} />
}

interface ModelChoiceProps {
  tier: AiModelTier
  catalog: AiModelsState['catalog']
  disabled: boolean
  onChange: (model: string) => void
}

function ModelChoice({ tier, catalog, disabled, onChange }: ModelChoiceProps) {
  // The helper gets the tier as well as the catalog, so the list can differ from tier to tier.
  // Some choices may come back disabled, and those are listed but can't be picked.
  const choices = modelChoices(tier, catalog)
  // False both for an empty list and for one whose choices are all disabled, so the hint to run a
  // check covers either case.
  const hasUsable = choices.some((choice) => !choice.disabled)
  // A missing model becomes an empty string, which keeps the select's value a string throughout.
  return (
    <Select value={tier.model ?? ''} onValueChange={onChange} disabled={disabled}>
      <SelectTrigger
        size="sm"
        className="w-64 phone:w-full"
        aria-label={`Model of ${tierLabel(tier.tier)}`}
        data-testid={`admin-tier-model-${tier.tier}`}
      >
        <SelectValue placeholder="No model" />
      </SelectTrigger>
      <SelectContent>
        {choices.map(({ value, label, disabled }) => (
          <SelectItem key={value} value={value} disabled={disabled}>
            {label}
          </SelectItem>
        ))}
        {!hasUsable && (
          <p className="px-2 py-1.5 text-muted-foreground text-xs">No usable models in the catalog yet. Run a check.</p>
        )}
      </SelectContent>
    </Select>
  )
}
