import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { Chip, ChipRow } from '../Chip'
import { SectionPicker } from '../SectionPicker'
import type { ChoiceItem } from './ChoiceSheet'

export interface PhoneTabsProps {
  items: readonly ChoiceItem[]
  value: string
  onChange: (value: string) => void
  /** Stays at the right. */
  trailing?: ReactNode
  /** Title of the sheet that many sections are chosen in. */
  title?: string
  className?: string
}

/** Up to three sections fit beside each other; more go into a sheet. */
const MOST_CHIPS = 3

/** Switches between the sections of a page on a phone. */
export function PhoneTabs({ title, ...props }: PhoneTabsProps) {
  if (props.items.length <= MOST_CHIPS) return <PhoneChipTabs {...props} />
  const { items, value, onChange, trailing, className } = props
  return (
    <div className={cn('flex items-center justify-between gap-2', className)}>
      <SectionPicker title={title} items={items} value={value} onChange={onChange} />
      {trailing && <div className="flex shrink-0 items-center gap-2">{trailing}</div>}
    </div>
  )
}

export function PhoneChipTabs({ items, value, onChange, trailing, className }: Omit<PhoneTabsProps, 'title'>) {
  const tabs = (
    <ChipRow role="tablist" aria-orientation="horizontal" className={trailing ? 'min-w-0 flex-1' : className}>
      {items.map((item) => {
        const isActive = item.value === value
        return (
          <Chip
            key={item.value}
            role="tab"
            aria-selected={isActive}
            data-state={isActive ? 'active' : 'inactive'}
            variant={isActive ? 'primary' : 'picker'}
            noChevron
            icon={item.icon}
            onClick={() => !isActive && onChange(item.value)}
          >
            {item.label}
          </Chip>
        )
      })}
    </ChipRow>
  )
  if (!trailing) return tabs
  return (
    // Beside the list of tabs, not in it: a button among them would be announced as a tab.
    <div className={cn('flex items-center gap-2', className)}>
      {tabs}
      <div className="flex shrink-0 items-center gap-2">{trailing}</div>
    </div>
  )
}
