/*
 * Dresses the parts of the Radix select in the styles that fields and menus share, and puts them
 * together as `ChoiceSelect` for plain lists of words. `Select` carries the value and the open
 * state to the parts inside it by context, so they work only within it. Use the parts directly
 * where a list needs groups, labels or richer items.
 */
import { Check, ChevronDown } from 'lucide-react'
import * as Primitive from 'radix-ui/select'
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'
import { FIELD_CLASS } from './Input'
import { FLOATING_CLASS, MENU_ITEM_CLASS, MENU_LABEL_CLASS } from './menuStyle'

export const Select = Primitive.Root
export const SelectGroup = Primitive.Group
export const SelectValue = Primitive.Value

/**
 * The caller's classes come after those for `size`, and the arrow is added behind the children.
 * Text in a direct `span` is cut when too long, while icons keep their size.
 */
export function SelectTrigger({
  className,
  children,
  size = 'default',
  ...props
}: ComponentProps<typeof Primitive.Trigger> & { size?: 'default' | 'sm' }) {
  return (
    <Primitive.Trigger
      className={cn(
        FIELD_CLASS,
        'flex w-full min-w-0 items-center justify-between gap-2 px-3 text-left text-sm touch:h-11 phone:text-base',
        'data-placeholder:text-muted-foreground [&>span]:truncate [&_svg]:shrink-0',
        size === 'sm' ? 'h-8 px-2.5 text-dense' : 'h-9',
        className,
      )}
      {...props}
    >
      {children}
      <Primitive.Icon asChild>
        <ChevronDown className="size-4 text-muted-foreground" />
      </Primitive.Icon>
    </Primitive.Trigger>
  )
}

/**
 * Rendered in a portal, so a parent that clips its content can't cut the list. It is at most 24rem
 * high, or less where the window leaves less room. With `popper` it is as wide as the trigger but
 * at least 8rem: a 6rem trigger gets an 8rem list, a 15rem one a 15rem list.
 */
export function SelectContent({
  className,
  children,
  position = 'popper',
  sideOffset = 4,
  ...props
}: ComponentProps<typeof Primitive.Content>) {
  return (
    <Primitive.Portal>
      <Primitive.Content
        position={position}
        sideOffset={sideOffset}
        collisionPadding={8}
        className={cn(
          FLOATING_CLASS,
          'max-h-[min(24rem,var(--radix-select-content-available-height))] overflow-hidden',
          position === 'popper' && 'min-w-[max(8rem,var(--radix-select-trigger-width))]',
          className,
        )}
        {...props}
      >
        <Primitive.Viewport className="p-1">{children}</Primitive.Viewport>
      </Primitive.Content>
    </Primitive.Portal>
  )
}

/**
 * Belongs in a `SelectGroup`, which it names for screen readers; Radix throws without one.
 */
export function SelectLabel({ className, ...props }: ComponentProps<typeof Primitive.Label>) {
  return <Primitive.Label className={cn(MENU_LABEL_CLASS, className)} {...props} />
}

/**
 * Radix repeats what is in `ItemText` in the trigger once the item is chosen. The check mark stays
 * outside it, so it shows in the list alone; `pr-8` keeps its place free.
 */
export function SelectItem({ className, children, ...props }: ComponentProps<typeof Primitive.Item>) {
  return (
    <Primitive.Item className={cn(MENU_ITEM_CLASS, 'pr-8', className)} {...props}>
      <Primitive.ItemText>{children}</Primitive.ItemText>
      <Primitive.ItemIndicator className="absolute right-2 flex">
        <Check className="size-4 text-primary" />
      </Primitive.ItemIndicator>
    </Primitive.Item>
  )
}

/**
 * What is left of the props, such as `id`, `disabled` or `className`, goes to the trigger and not
 * to the list.
 */
interface ChoiceSelectProps<Value extends string>
  extends Omit<ComponentProps<typeof SelectTrigger>, 'value' | 'onChange' | 'children'> {
  value: Value
  options: readonly { value: Value; label: string; disabled?: boolean }[]
  /**
   * Radix reports a plain string. The cast back to `Value` relies on the items taking their values
   * from `options`.
   */
  onChange: (value: Value) => void
  /** Shown while nothing is chosen. */
  placeholder?: string
}

/** The usual select: one of a list of words. */
export const ChoiceSelect = <Value extends string>({
  value,
  options,
  onChange,
  placeholder,
  ...trigger
}: ChoiceSelectProps<Value>) => (
  <Select value={value} onValueChange={(next) => onChange(next as Value)}>
    <SelectTrigger {...trigger}>
      <SelectValue placeholder={placeholder} />
    </SelectTrigger>
    <SelectContent>
      {options.map((option) => (
        <SelectItem key={option.value} value={option.value} disabled={option.disabled}>
          {option.label}
        </SelectItem>
      ))}
    </SelectContent>
  </Select>
)
