/*
 * Small marks for a food: who vouches for it, its state, its category and its macro group. The
 * food table draws most of them and the profile dialog the verified mark. Values that aren't known
 * still give something to show: dashes for a state, a readable form of the key for a category, and
 * the "other" style for a macro group.
 */
import { CookingPot, Leaf } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Hint } from '@/components/ui/Tooltip'
import { FOOD_CATEGORY_META } from '@/data/foods/categories'
import { MACRO_GROUP_META } from '@/data/foods/macroGroups'
import { cn } from '@/lib/base/classes'
import { humanizeKey } from '@/lib/foods/normalizeFood'

/**
 * Shared with the food table, which uses it for platform foods whose origin has no title of its
 * own.
 */
export const VERIFIED_TITLE = 'Kalvoro Approved Database'

/** Marks the platform's own foods. */
export function VerifiedBadge({ size = 'sm' }: { size?: 'sm' | 'md' }) {
  return (
    <span
      role="img"
      title={VERIFIED_TITLE}
      aria-label={VERIFIED_TITLE}
      className={cn(
        'inline-flex shrink-0 items-center justify-center rounded-full bg-green-700 font-bold text-white leading-none',
        size === 'sm' ? 'size-3.5 text-micro' : 'size-5 text-xs',
      )}
    >
      K
    </span>
  )
}

/**
 * A constant element, so rows without a known state share it.
 */
const NO_STATE = <span className="text-muted-foreground">--</span>

/** Whether a food's values are those of its raw or its cooked form. */
export function PreparationStateBadge({ state }: { state: string | null | undefined }) {
  // The comparison is exact: "Raw" with a capital would end up as dashes.
  if (state === 'raw') return <HintedIcon text="Raw" icon={<Leaf />} className="text-blue-600 dark:text-blue-400" />
  if (state === 'cooked') {
    return <HintedIcon text="Cooked" icon={<CookingPot />} className="text-orange-600 dark:text-orange-400" />
  }
  return NO_STATE
}

/** A small icon that says in words what it means. */
export const HintedIcon = ({ text, icon, className }: { text: string; icon: ReactNode; className?: string }) => (
  <Hint text={text}>
    <span role="img" aria-label={text} className={cn('inline-flex shrink-0 [&>svg]:size-3.5', className)}>
      {icon}
    </span>
  </Hint>
)

export function CategoryBadge({ category }: { category: string }) {
  // An empty category is treated as 'other' before the lookup.
  const key = category || 'other'
  // The check comes before the cast because a food may carry a key that the table of categories
  // lacks. Such a badge has no colour and takes its text from the key.
  const meta = key in FOOD_CATEGORY_META ? FOOD_CATEGORY_META[key as keyof typeof FOOD_CATEGORY_META] : undefined
  return (
    <Badge className={cn('h-auto min-h-5.5 shrink whitespace-normal rounded-xl py-0.5 leading-tight', meta?.color)}>
      {meta?.label ?? humanizeKey(key)}
    </Badge>
  )
}

/**
 * Null, undefined and unknown groups fall back to the "other" entry, so callers can read label and
 * colour without a check.
 */
export const macroGroupStyle = (group: string | null | undefined) =>
  MACRO_GROUP_META[(group ?? '') as keyof typeof MACRO_GROUP_META] ?? MACRO_GROUP_META.other

export function MacroGroupBadge({ group }: { group: string | null | undefined }) {
  const { label, color } = macroGroupStyle(group)
  return (
    <Badge variant="outline" className={color}>
      {label}
    </Badge>
  )
}
