import { useEffect, useRef } from 'react'
import { useOrg } from '@/hooks/core/useOrg'
import type { Client } from '@/lib/client/records'
import { saveClientDailyLogConfig } from '@/lib/daily-data/api'
import { clientDailyLogChanged } from '@/lib/daily-data/cache'
import { type DailyLogConfig, metricFieldFromCatalog } from '@/lib/daily-data/dailyLog'
import { saveClientCycleSettings } from '@/lib/progress/api'
import { clientCycleSettingsChanged } from '@/lib/progress/cache'
import { PERIOD_METRIC_KEY } from '@/lib/progress/cycle'
import type { ClientCycleSettings } from '@/lib/progress/cycleSettings'

interface CycleSetup {
  client: Client | undefined
  /** Undefined until they have been read. */
  config: DailyLogConfig | null | undefined
  settings: ClientCycleSettings | null | undefined
}

/** Clients whose set-up is under way in any of the open views. */
const underWay = new Set<string>()

/** Begins to follow the cycle of a female client who has a daily log, and has her asked about it. */
export function useCycleSetup({ client, config, settings }: CycleSetup) {
  const { permissions } = useOrg()
  const isDone = useRef(false)
  const isWanted = client?.gender === 'female' && Boolean(config) && settings === null && permissions.can_manage_clients

  useEffect(() => {
    if (!isWanted || !config || isDone.current || underWay.has(config.client_id)) return
    underWay.add(config.client_id)
    setUp(config)
      .then(() => {
        isDone.current = true
      })
      // Nobody asked for it, so nobody needs to hear: it is tried again at the next opening.
      .catch(() => {})
      .finally(() => underWay.delete(config.client_id))
  }, [isWanted, config])
}

/** The question comes first: once there are settings, nothing would add it any more. */
async function setUp(before: DailyLogConfig) {
  const { org_id, client_id, ...log } = before
  if (!log.fields_json.some((field) => field.key === PERIOD_METRIC_KEY)) {
    const question = metricFieldFromCatalog(PERIOD_METRIC_KEY, log.fields_json.length)
    const columns = log.columns_json
    const column = {
      key: PERIOD_METRIC_KEY,
      label: 'Period',
      source: 'metric' as const,
      order_index: columns.length,
      visible: true,
    }
    const config = {
      org_id,
      client_id,
      fields_json: question ? [...log.fields_json, question] : log.fields_json,
      ...(columns.length > 0 && { columns_json: [...columns, column] }),
      is_customized: true,
    }
    await saveClientDailyLogConfig(client_id, config, before)
    await clientDailyLogChanged(client_id)
  }
  await saveClientCycleSettings(client_id, { org_id })
  await clientCycleSettingsChanged(client_id)
}
