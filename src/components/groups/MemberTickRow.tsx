/*
 * Draws one person as a checkbox row inside a label, which is why a press on the avatar or the
 * name ticks the box too; the ticked state belongs to the parent.
 */
import type { ReactNode } from 'react'
import { Avatar } from '@/components/ui/Avatar'
import { Checkbox } from '@/components/ui/Checkbox'
import { Label } from '@/components/ui/Label'
import { cn } from '@/lib/base/classes'

interface MemberTickRowProps {
  name: string
  /**
   * When empty, the avatar shows '??' instead.
   */
  initials: string
  checked: boolean
  /**
   * Declared without an argument: the parent works out the new state from what it holds.
   */
  onChange: () => void
  trailing?: ReactNode
  className?: string
}

/** A person to tick, anywhere on the row. */
export function MemberTickRow({ name, initials, checked, onChange, trailing, className }: MemberTickRowProps) {
  return (
    <Label
      className={cn(
        'flex min-h-10 cursor-pointer font-normal items-center gap-2.5 rounded-control px-2 py-1 hover:bg-accent/60 touch:min-h-12',
        className,
      )}
    >
      <Checkbox checked={checked} onCheckedChange={onChange} />
      <Avatar initials={initials || '??'} name={name} size="sm" />
      <span className="wrap-anywhere min-w-0 flex-1 text-sm">{name}</span>
      {trailing}
    </Label>
  )
}
