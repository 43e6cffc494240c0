/*
 * Loads how often coaches reject or edit the AI's suggestions and lists it per feature and coach.
 */
import { useQuery } from '@tanstack/react-query'
import type { AiFeatureHealth } from '@/lib/admin/ai/records'
import { aiFeatureHealthQuery } from '@/lib/admin/cache'
import { formatNumber, formatPercent } from '@/lib/base/formats'
import { AdminQuery } from '../kit/AdminQuery'
import { AdminTable, type AdminTableColumn } from '../kit/AdminTable'
import { StatusDot } from '../kit/StatusDot'
import { Panel } from './cells'

/**
 * Maps a state to the colour of its dot. States not listed here fall back to 'warning' in the
 * State column, so a new state still shows up, under its own name.
 */
const TONES: Record<string, string> = { healthy: 'success', muted: 'failed' }
/**
 * Takes a fraction, as a number or as numeric text, and scales it to a percentage: '0.25' is
 * passed on as 25.
 */
const share = (rate: number | string) => formatPercent(Number(rate) * 100)

const COLUMNS: AdminTableColumn<AiFeatureHealth>[] = [
  { key: 'feature', header: 'Feature', cell: ({ feature }) => feature },
  {
    key: 'coach',
    header: 'Account / coach',
    mobileFull: true,
    cell: ({ org_name, user_name }) => `${org_name || '-'} · ${user_name || '-'}`,
  },
  {
    key: 'state',
    header: 'State',
    cell: ({ state }) => <StatusDot status={TONES[state] ?? 'warning'} label={state} />,
  },
  {
    key: 'rates',
    header: 'Reject / edit',
    align: 'right',
    cell: ({ reject_rate, edit_rate }) => `${share(reject_rate)} / ${share(edit_rate)}`,
  },
  { key: 'sample', header: 'Sample', align: 'right', cell: ({ sample_size }) => formatNumber(sample_size) },
  { key: 'minutes', header: 'Net minutes', align: 'right', cell: ({ net_minutes }) => formatNumber(net_minutes) },
]

/** What coaches make of the AI's suggestions. */
export function AiFeatureHealthPanel() {
  const query = useQuery(aiFeatureHealthQuery())
  // An empty list makes the render function return false, which React draws as nothing, so no
  // panel with a bare heading appears.
  return (
    <AdminQuery query={query} what="The feature health">
      {({ feature_health }) =>
        feature_health.length > 0 && (
          <Panel title="Feature health (reject and edit rates per coach)">
            <AdminTable dense columns={COLUMNS} rows={feature_health} rowKey={({ id }) => id} />
          </Panel>
        )
      }
    </AdminQuery>
  )
}
