import { Maximize2 } from 'lucide-react'
import { Button, type ButtonProps } from '../Button'

interface OpenCenterButtonProps extends Omit<ButtonProps, 'title' | 'children'> {
  label: string
  /** Shown in its place on small cards. */
  shortLabel: string
  small?: boolean
  testId?: string
}

/** In the header of a card: opens its `CenterDialog`. On phones only the icon shows. */
export const OpenCenterButton = ({ label, shortLabel, small = false, testId, ...props }: OpenCenterButtonProps) => (
  <Button
    size="sm"
    title={label}
    aria-label={label}
    data-testid={testId}
    className="bg-foreground text-background hover:bg-foreground/85 max-sm:size-10 max-sm:p-0"
    {...props}
  >
    <Maximize2 aria-hidden />
    <span className="max-sm:hidden">{small ? shortLabel : label}</span>
  </Button>
)
