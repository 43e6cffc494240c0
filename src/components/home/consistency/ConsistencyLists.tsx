/*
 * Shows the clients of one consistency band, with switches for training or nutrition and for low
 * or high. The choice is controlled from outside: a switch reports a new choice, and the list
 * changes when the caller passes it back in. All clients are sorted into bands for the chosen
 * kind, and the table gets the one band selected.
 */
import {
  bandClients,
  CONSISTENCY_KINDS,
  CONSISTENCY_ZONES,
  type ConsistencyData,
  type ConsistencyKind,
  type ConsistencyZone,
} from '@/lib/home/consistency'
import { SegmentedControl } from '../kit/SegmentedControl'
import { ConsistencyTable } from './ConsistencyTable'

/** What the large view shows; kept by the widget from one opening to the next. */
export interface ConsistencyChoice {
  kind: ConsistencyKind
  zone: ConsistencyZone
}

interface ConsistencyListsProps {
  data: ConsistencyData
  choice: ConsistencyChoice
  /**
   * Receives the complete choice with one part replaced, so switching the kind keeps the zone and
   * the reverse.
   */
  onChoice: (choice: ConsistencyChoice) => void
  /**
   * This and onProfile pass through to the table's row buttons untouched.
   */
  onMessage: (clientId: string) => void
  onProfile: (clientId: string) => void
}

const KIND_OPTIONS = CONSISTENCY_KINDS.map(({ key, label }) => ({ value: key, label }))
/**
 * The middle band gets no switch, in line with the summary, where its cell can't be opened.
 */
const ZONE_OPTIONS = CONSISTENCY_ZONES.filter(({ key }) => key !== 'mid').map(({ key, label, range }) => ({
  value: key,
  label: `${label} · ${range}`,
}))

/** The clients of the low or the high band, for training or nutrition. */
export function ConsistencyLists({ data, choice, onChoice, ...actions }: ConsistencyListsProps) {
  // Besides a list for each zone, the result carries rated, the number the footer sets against the
  // total.
  const bands = bandClients(data.clients, choice.kind)
  return (
    <div className="flex flex-col gap-4">
      <div className="flex flex-wrap gap-2">
        <SegmentedControl
          label="Training or nutrition"
          value={choice.kind}
          options={KIND_OPTIONS}
          onChange={(kind) => onChoice({ ...choice, kind })}
        />
        <SegmentedControl
          label="Low or high"
          value={choice.zone}
          options={ZONE_OPTIONS}
          onChange={(zone) => onChoice({ ...choice, zone })}
        />
      </div>
      <ConsistencyTable list={bands[choice.zone]} kind={choice.kind} {...actions} />
      <p className="text-muted-foreground text-xs">
        Red under 60, amber 60 to 79, green from 80. {bands.rated} of {data.total} clients have a {choice.kind} figure
        this week.
      </p>
    </div>
  )
}
