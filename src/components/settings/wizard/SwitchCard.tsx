import type { ReactNode } from 'react'
import { Card } from '@/components/ui/Card'
import { SwitchRow } from '../SettingRow'

interface SwitchCardProps {
  label: string
  hint?: string
  checked: boolean
  onChange: (checked: boolean) => void
  /** What else there is to set while it is on. */
  children?: ReactNode
}

export const SwitchCard = ({ children, ...row }: SwitchCardProps) => (
  <Card className="flex flex-col gap-3 p-4">
    <SwitchRow {...row} />
    {row.checked && children}
  </Card>
)
