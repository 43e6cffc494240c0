import { Maximize2 } from 'lucide-react'
import { Button } from './Button'

interface OpenCenterButtonProps {
  label: string
  /** Shown in its place on small cards. */
  shortLabel: string
  small?: boolean
  onClick: () => void
  testId?: string
}

/** In the header of a card: opens its `CenterDialog`. On phones only the icon shows. */
export const OpenCenterButton = ({ label, shortLabel, small = false, onClick, testId }: OpenCenterButtonProps) => (
  <Button
    size="sm"
    title={label}
    aria-label={label}
    data-testid={testId}
    onClick={onClick}
    className="bg-foreground text-background hover:bg-foreground/85 max-sm:size-10 max-sm:p-0"
  >
    <Maximize2 aria-hidden />
    <span className="max-sm:hidden">{small ? shortLabel : label}</span>
  </Button>
)
