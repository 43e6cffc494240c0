import type { ComponentProps, ReactNode, Ref } from 'react'
import { Input } from '@/components/ui/Input'
import { usePhoneFrame } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'

/** The rows of a plan can be moved; those of the library of saved supplements are saved one by one. */
export type SupplementTableVariant = 'plan' | 'library'

const COLUMNS = {
  plan: 'grid-cols-[28px_minmax(200px,2.2fr)_minmax(90px,0.9fr)_minmax(170px,1.6fr)_minmax(200px,2.3fr)_minmax(130px,2.1fr)_36px] touch:grid-cols-[44px_minmax(230px,2.2fr)_minmax(90px,0.9fr)_minmax(170px,1.6fr)_minmax(200px,2.3fr)_minmax(130px,2.1fr)_44px]',
  library:
    'grid-cols-[12px_minmax(200px,2.2fr)_minmax(90px,0.9fr)_minmax(170px,1.6fr)_minmax(200px,2.3fr)_minmax(124px,2.1fr)_112px] touch:grid-cols-[12px_minmax(200px,2.2fr)_minmax(90px,0.9fr)_minmax(156px,1.6fr)_minmax(180px,2.3fr)_minmax(110px,2.1fr)_160px]',
}

/** Where the table has no room for all columns, as on a tablet, notes and link go below the others. */
const SECOND_LINE =
  '@max-[908px]/supplements:h-auto @max-[908px]/supplements:*:nth-5:col-span-2 @max-[908px]/supplements:*:nth-5:col-start-2 @max-[908px]/supplements:*:nth-5:row-start-2 @max-[908px]/supplements:*:nth-6:col-span-2 @max-[908px]/supplements:*:nth-6:col-start-4 @max-[908px]/supplements:*:nth-6:row-start-2 @max-[908px]/supplements:*:nth-7:col-start-5 @max-[908px]/supplements:*:nth-7:row-start-1'
const TWO_LINES = {
  plan: `${SECOND_LINE} @max-[908px]/supplements:grid-cols-[28px_minmax(200px,2.8fr)_minmax(90px,1fr)_minmax(130px,1.6fr)_36px] touch:@max-[908px]/supplements:grid-cols-[44px_minmax(200px,2.8fr)_minmax(90px,1fr)_minmax(130px,1.6fr)_44px]`,
  library: `${SECOND_LINE} @max-[908px]/supplements:grid-cols-[12px_minmax(200px,2.8fr)_minmax(90px,1fr)_minmax(130px,1.6fr)_160px] touch:@max-[908px]/supplements:grid-cols-[12px_minmax(200px,2.8fr)_minmax(90px,1fr)_minmax(130px,1.6fr)_160px]`,
}

/** The columns' widths on two lines. Narrower, the table scrolls sideways. */
const LEAST_WIDTH = { plan: 'min-w-[484px] touch:min-w-[508px]', library: 'min-w-[592px]' }

/** On a phone each field of a supplement stands below the last, with the buttons beside the name. */
const STACKED =
  'grid-cols-[auto_1fr_1fr_auto] py-1 pl-1 *:nth-2:col-span-2 *:nth-3:col-start-2 *:nth-3:row-start-2 *:nth-4:col-span-2 *:nth-4:row-start-2 *:nth-5:col-span-3 *:nth-5:col-start-2 *:nth-6:col-span-3 *:nth-6:col-start-2 *:nth-7:col-start-4 *:nth-7:row-start-1'

const columnsOf = (variant: SupplementTableVariant, isPhone: boolean) =>
  isPhone ? STACKED : cn(COLUMNS[variant], TWO_LINES[variant])

interface SupplementTableProps {
  variant: SupplementTableVariant
  children: ReactNode
}

/** A frame with titles for supplements as rows of fields. */
export function SupplementTable({ variant, children }: SupplementTableProps) {
  const isPhone = usePhoneFrame()
  const titles = [variant === 'plan' ? 'Supplement' : 'Name', 'Dosage', 'Time of Day', 'Notes', 'Link']
  return (
    <div
      role="table"
      aria-label="Supplements"
      className="@container/supplements overflow-x-auto rounded-card border border-border bg-card"
    >
      <div className={isPhone ? undefined : LEAST_WIDTH[variant]}>
        {/* biome-ignore lint/a11y/useFocusableInteractive: titles take no focus */}
        <div
          role="row"
          className={cn(
            'grid h-[38px] items-center border-border border-b bg-muted/40',
            columnsOf(variant, false),
            isPhone && 'sr-only',
          )}
        >
          <span />
          {titles.map((title) => (
            // biome-ignore lint/a11y/useFocusableInteractive: as above
            <span
              key={title}
              role="columnheader"
              className="px-3 font-medium text-caption text-muted-foreground uppercase tracking-[0.06em]"
            >
              {title}
            </span>
          ))}
          <span />
        </div>
        {children}
      </div>
    </div>
  )
}

interface SupplementTableRowProps extends ComponentProps<'div'> {
  variant: SupplementTableVariant
}

export const SupplementTableRow = ({ variant, className, ...props }: SupplementTableRowProps) => (
  // biome-ignore lint/a11y/useFocusableInteractive: its fields take the focus
  <div
    role="row"
    data-item="row"
    className={cn(
      'grid min-h-[46px] items-center border-border border-b bg-card transition-colors last:border-b-0 hover:bg-accent/40',
      columnsOf(variant, usePhoneFrame()),
      className,
    )}
    {...props}
  />
)

interface SupplementCellProps {
  /** The supplement's name, in the cell where it is typed: screen readers say it before the other fields of the row. */
  rowName?: string
  children?: ReactNode
}

export function SupplementCell({ rowName, children }: SupplementCellProps) {
  const place = { className: 'min-w-0 px-1 py-1', children }
  // biome-ignore lint/a11y/useFocusableInteractive: its field takes the focus
  return rowName ? <div role="rowheader" aria-label={rowName} {...place} /> : <div role="cell" {...place} />
}

/** A field that shows its frame only under the pointer and while it is typed in. */
export const QUIET_FIELD_CLASS =
  'border-transparent bg-transparent px-2 text-dense not-disabled:hover:border-input focus-visible:bg-card disabled:opacity-100'

export interface SupplementFieldProps {
  /** What the field holds, for screen readers. */
  label: string
  value: string
  onChange: (text: string) => void
  disabled?: boolean
}

interface SupplementTextCellProps extends SupplementFieldProps {
  placeholder?: string
  className?: string
  ref?: Ref<HTMLInputElement>
}

export const SupplementTextCell = ({
  ref,
  label,
  value,
  onChange,
  placeholder = '—',
  disabled,
  className,
}: SupplementTextCellProps) => (
  <Input
    ref={ref}
    aria-label={label}
    value={value}
    placeholder={placeholder}
    disabled={disabled}
    onChange={(event) => onChange(event.target.value)}
    className={cn(QUIET_FIELD_CLASS, className)}
  />
)
