/*
 * Maps a nullable pillar id onto a dropdown and back. A null value selects the first entry,
 * labelled by `noneLabel`, and each pillar follows with its coloured dot. The component keeps no
 * state: the caller owns the id and gets each choice through `onChange`.
 */
import type { FieldControl } from '@/components/ui/Field'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/components/ui/Select'
import type { MarketingPillar } from '@/lib/business/marketing'

/**
 * Stands in for null inside the select, whose values are strings: null goes in as 'none', and
 * picking 'none' calls `onChange(null)`.
 */
const NONE = 'none'

interface PillarSelectProps {
  control: FieldControl
  pillars: MarketingPillar[]
  value: string | null
  onChange: (pillarId: string | null) => void
  /** The words for no pillar. */
  noneLabel?: string
}

export const PillarDot = ({ color }: { color: string }) => (
  <span aria-hidden className="inline-block size-2.5 shrink-0 rounded-full" style={{ background: color }} />
)

/** The pillar of an idea or a post. One that is deleted by now shows as nothing chosen. */
export const PillarSelect = ({ control, pillars, value, onChange, noneLabel = 'None' }: PillarSelectProps) => (
  <Select value={value ?? NONE} onValueChange={(next) => onChange(next === NONE ? null : next)}>
    <SelectTrigger {...control}>
      <SelectValue placeholder="Select pillar..." />
    </SelectTrigger>
    <SelectContent>
      <SelectItem value={NONE}>{noneLabel}</SelectItem>
      {pillars.map((pillar) => (
        <SelectItem key={pillar.id} value={pillar.id}>
          <PillarDot color={pillar.color} /> {pillar.name}
        </SelectItem>
      ))}
    </SelectContent>
  </Select>
)
