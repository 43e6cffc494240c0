/*
 * Shows a value as a coloured badge that is also the button for changing it. The keys of tones are
 * the choices and their values the colours, so one record feeds the badge, the phone's sheet and
 * the desk's menu. Both ways report the pick through onChange and keep no copy of it, so the badge
 * changes only when the parent passes a new value.
 */
import { ChevronDown } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { ChoiceSheet } from '@/components/ui/phone/ChoiceSheet'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import type { StatusTone } from '@/lib/business/tones'

interface BadgeChoiceProps<Value extends string> {
  /** What is chosen: "Status". */
  name: string
  /** Heads the phone's sheet, where it is longer. */
  title?: string
  /** Whose it is. */
  subtitle: string
  /**
   * Undefined means nothing is chosen yet; the badge then shows a placeholder.
   */
  value: Value | undefined
  /** Every choice, in its order. */
  tones: Record<Value, StatusTone>
  onChange: (value: Value) => void
}

/** A status that is changed where it stands: in a menu on the desk, in a sheet on a phone. */
export function BadgeChoice<Value extends string>(props: BadgeChoiceProps<Value>) {
  const { name, title = name, subtitle, value, tones, onChange } = props
  const isPhone = usePhoneLayout()
  // Called on the desk as well, though only the phone uses it: hooks must run in the same order on
  // each render, so this cannot move into the branch below.
  const sheet = useDialog()
  // Object.keys is typed as string[], hence the cast. The order is the one in which tones was
  // written, as long as no key looks like an integer.
  const choices = Object.keys(tones) as Value[]
  const badge = value ? (
    <Badge variant={tones[value]}>{value}</Badge>
  ) : (
    <Badge variant={isPhone ? 'neutral' : 'outline'}>{isPhone ? 'Not set' : '—'}</Badge>
  )
  // Shared by both layouts, so that they are announced alike, for example "Status: not set. Change
  // status".
  const trigger = {
    type: 'button' as const,
    'aria-label': `${name}: ${value ?? 'not set'}. Change ${name.toLowerCase()}`,
    className: 'group/badge inline-flex items-center gap-0.5 rounded-full touch:min-h-11',
  }

  if (isPhone) {
    return (
      <>
        <button {...trigger} aria-haspopup="dialog" onClick={() => sheet.show()}>
          {badge}
          <ChevronDown className="size-4 text-muted-foreground" />
        </button>
        <ChoiceSheet
          {...sheet.props}
          title={title}
          subtitle={subtitle}
          options={choices.map((choice) => ({
            value: choice,
            label: choice,
            content: <Badge variant={tones[choice]}>{choice}</Badge>,
          }))}
          value={value}
          onChange={(choice) => onChange(choice as Value)}
        />
      </>
    )
  }
  return (
    <DropdownMenu>
      <DropdownMenuTrigger {...trigger}>
        {badge}
        <ChevronDown className="size-3.5 text-muted-foreground opacity-0 transition-opacity group-hover:opacity-100 group-focus-visible/badge:opacity-100 touch:opacity-100 max-lg:opacity-100" />
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuRadioGroup value={value} onValueChange={(choice) => onChange(choice as Value)}>
          {choices.map((choice) => (
            <DropdownMenuRadioItem key={choice} value={choice}>
              <Badge variant={tones[choice]}>{choice}</Badge>
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
