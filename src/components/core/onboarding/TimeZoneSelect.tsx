import { ChevronDown } from 'lucide-react'
import { FIELD_CLASS } from '@/components/ui/Input'
import { cn } from '@/lib/base/classes'
import { allTimeZones, timeZoneOffsetLabel } from '@/lib/base/timeZones'

/** Worked out once: several hundred zones, each asked for its offset. */
let choices: { zone: string; label: string }[] | undefined
const timeZoneChoices = () => {
  choices ??= allTimeZones().map((zone) => ({
    zone,
    label: `(${timeZoneOffsetLabel(zone)}) ${zone.replaceAll('_', ' ')}`,
  }))
  return choices
}

interface TimeZoneSelectProps {
  value: string
  onChange: (zone: string) => void
}

/** The system's own list: with several hundred zones it is the quickest to search, and at home on a phone. */
export function TimeZoneSelect({ value, onChange }: TimeZoneSelectProps) {
  const known = timeZoneChoices()
  const isListed = value === '' || known.some(({ zone }) => zone === value)
  return (
    <span className="relative block">
      <select
        value={value}
        onChange={(event) => onChange(event.target.value)}
        className={cn(FIELD_CLASS, 'h-9 w-full appearance-none truncate pr-9 pl-3 text-sm phone:h-11 phone:text-base')}
      >
        <option value="" disabled>
          Select time zone
        </option>
        {!isListed && (
          <option value={value}>
            ({timeZoneOffsetLabel(value)}) {value.replaceAll('_', ' ')}
          </option>
        )}
        {known.map(({ zone, label }) => (
          <option key={zone} value={zone}>
            {label}
          </option>
        ))}
      </select>
      <ChevronDown
        aria-hidden
        className="pointer-events-none absolute inset-y-0 right-3 my-auto size-4 text-muted-foreground"
      />
    </span>
  )
}
