import { type ComponentProps, useState } from 'react'
import { Input } from '@/components/ui/Input'
import { listOf } from '@/lib/business/texts'

interface ListInputProps extends Omit<ComponentProps<typeof Input>, 'value' | 'onChange'> {
  value: string[]
  onChange: (value: string[]) => void
}

/** A list typed with commas. The text stays as typed until the field is left. */
export function ListInput({ value, onChange, ...props }: ListInputProps) {
  const [typed, setTyped] = useState<string | null>(null)
  return (
    <Input
      {...props}
      value={typed ?? value.join(', ')}
      onChange={(event) => {
        setTyped(event.target.value)
        onChange(listOf(event.target.value))
      }}
      onBlur={() => setTyped(null)}
    />
  )
}
