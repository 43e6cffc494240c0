/*
 * Loads the history of one kind of target for a client and shows it in HistorySheet. The query
 * result goes on unchanged as changes, error and retry, while the caller's formatValue turns the
 * values of an entry into text.
 */
import { useQuery } from '@tanstack/react-query'
import type { DialogProps } from '@/hooks/useDialog'
import { targetHistoryQuery } from '@/lib/training-log/cache'
import type { TargetHistoryEntry, TargetHistoryKind } from '@/lib/training-log/statistics'
import { HistorySheet } from './HistorySheet'

/**
 * Keyed by the source of an entry. A key missing here does not break the list, as HistorySheet
 * falls back to the raw source.
 */
const TARGET_HISTORY_SOURCE_LABELS = {
  target_change: 'Changed on the Dashboard',
  org_default: 'Organisation default changed',
  phase_activation: 'Phase start',
  initial: 'Where the history starts',
  nightly_repair: 'Recorded by the nightly check',
  import: 'From an import',
}

interface TargetHistoryDialogProps extends DialogProps {
  clientId: string
  kind: TargetHistoryKind
  title: string
  /**
   * Gets values that exist; an entry without them reads "No target" and does not reach this
   * function.
   */
  formatValue: (values: NonNullable<TargetHistoryEntry['values']>) => string
}

export function TargetHistoryDialog({ clientId, kind, title, formatValue, ...sheet }: TargetHistoryDialogProps) {
  // The query runs only while the sheet is open, so a closed dialog on the page fetches nothing.
  const { data, error, refetch } = useQuery({ ...targetHistoryQuery(clientId, kind), enabled: sheet.open })
  return (
    <HistorySheet
      {...sheet}
      title={`${title} history`}
      description="Each change with the date it applies from. Past weeks keep the target they had."
      changes={data}
      error={error}
      onRetry={refetch}
      empty="No changes recorded yet."
      sources={TARGET_HISTORY_SOURCE_LABELS}
    >
      {({ values }) => (values ? formatValue(values) : <span className="text-muted-foreground">No target</span>)}
    </HistorySheet>
  )
}
