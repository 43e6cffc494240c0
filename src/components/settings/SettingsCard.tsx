/*
 * A plain card with a title, an optional explanation and a column of settings. It keeps no state,
 * and without `text` the description isn't rendered at all.
 */
import type { ReactNode } from 'react'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/components/ui/Card'

interface SettingsCardProps {
  title: ReactNode
  text?: ReactNode
  children: ReactNode
}

/** A group of settings that is always open. */
export const SettingsCard = ({ title, text, children }: SettingsCardProps) => (
  <Card>
    <CardHeader>
      <CardTitle>{title}</CardTitle>
      {text && <CardDescription>{text}</CardDescription>}
    </CardHeader>
    <CardContent className="flex flex-col gap-3">{children}</CardContent>
  </Card>
)
