import type { FieldControl } from '@/components/ui/Field'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { allTimeZones, timeZoneOffsetLabel } from '@/lib/base/timeZones'

const optionFor = (zone: string) => ({
  value: zone,
  label: `(${timeZoneOffsetLabel(zone)}) ${zone.replaceAll('_', ' ')}`,
})

/** Worked out once: several hundred zones, each asked for its offset. */
let known: ReturnType<typeof optionFor>[] | undefined

interface TimeZoneSelectProps extends FieldControl {
  value: string
  onChange: (zone: string) => void
}

/** The system's own list: with several hundred zones it is the quickest to search. */
export function TimeZoneSelect({ value, ...props }: TimeZoneSelectProps) {
  known ??= allTimeZones().map(optionFor)
  const isListed = known.some((option) => option.value === value)
  const first = value ? optionFor(value) : { value: '', label: 'Select time zone' }
  return <NativeSelect {...props} value={value} options={isListed ? known : [first, ...known]} />
}
