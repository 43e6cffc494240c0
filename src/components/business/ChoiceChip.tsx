import type { ReactNode } from 'react'
import { Chip } from '@/components/ui/Chip'
import { type ChoiceItem, ChoiceSheet } from '@/components/ui/phone/ChoiceSheet'
import { useDialog } from '@/hooks/useDialog'

interface ChoiceChipProps {
  /** What is chosen: heads the sheet, and opens the chip's name for screen readers. */
  title: string
  options: readonly ChoiceItem[]
  value: string
  onChange: (value: string) => void
  /** In place of the chosen option's label. */
  text?: string
  /** Where the name says more than the chip: "Month: January" for "Jan". */
  spokenText?: string
  /** Marks a filter in force. */
  isActive?: boolean
  icon?: ReactNode
  /** "mobile-copy-type" names the chip "mobile-copy-type-chip" and the sheet "mobile-copy-type-sheet". */
  testId?: string
}

/** A phone's select: a chip that shows the choice and changes it in a sheet. */
export function ChoiceChip(props: ChoiceChipProps) {
  const { title, options, value, onChange, isActive = false, icon, testId } = props
  const sheet = useDialog()
  const text = props.text ?? options.find((option) => option.value === value)?.label ?? title
  return (
    <>
      <Chip
        variant={isActive ? 'primary' : 'picker'}
        icon={icon}
        aria-label={`${title}: ${props.spokenText ?? text}`}
        aria-haspopup="dialog"
        data-testid={testId && `${testId}-chip`}
        onClick={() => sheet.show()}
      >
        {text}
      </Chip>
      <ChoiceSheet
        {...sheet.props}
        title={title}
        options={options}
        value={value}
        onChange={onChange}
        data-testid={testId && `${testId}-sheet`}
      />
    </>
  )
}
