import { ChevronDown } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import type { Choice } from './ChoiceField'

interface GroupsFieldProps {
  id?: string
  label?: string
  groups: readonly Choice[]
  selected: ReadonlySet<string>
  none: string
  size?: 'default' | 'sm'
  disabled?: boolean
  onToggle: (groupId: string, add: boolean) => void
}

export function GroupsField({ id, label, groups, selected, none, size, disabled, onToggle }: GroupsFieldProps) {
  return (
    <Popover>
      <PopoverTrigger asChild>
        <Button
          id={id}
          variant="outline"
          aria-label={label}
          disabled={disabled}
          className={cn(
            'w-full justify-between border-input px-3 font-normal text-sm shadow-none touch:px-3 phone:text-base',
            size === 'sm' && 'h-8 gap-1 px-2.5 text-dense touch:px-2.5',
          )}
        >
          {selected.size > 0 ? pluralize(selected.size, 'group') : none}
          <ChevronDown className="text-muted-foreground" />
        </Button>
      </PopoverTrigger>
      <PopoverContent align="start" className="w-56 p-1">
        {groups.length === 0 && <p className="px-2 py-3 text-center text-muted-foreground text-dense">No groups</p>}
        {groups.map(({ value, label: name }) => (
          // biome-ignore lint/a11y/noLabelWithoutControl: the tick box inside
          <label
            key={value}
            className="flex min-h-8 cursor-pointer items-center gap-2.5 rounded-[6px] px-2 text-dense hover:bg-accent touch:min-h-11"
          >
            <Checkbox checked={selected.has(value)} onCheckedChange={(checked) => onToggle(value, checked === true)} />
            <span className="wrap-anywhere min-w-0">{name}</span>
          </label>
        ))}
      </PopoverContent>
    </Popover>
  )
}
