/*
 * Gives forms their look in lists and dialogs: an icon and tile colours by category, a label and
 * badge variant by status. The records are typed over the full unions, so a new category or status
 * fails type checking until it has an entry here.
 */
import { ClipboardCheck, FileText, type LucideIcon, MessageSquareHeart, Target, UserPlus } from 'lucide-react'
import type { BadgeVariant } from '@/components/ui/Badge'
import { lookUp } from '@/lib/base/objects'
import type { Form, FormCategory } from '@/lib/forms/records'

export const formCategoryIcons: Record<FormCategory, LucideIcon> = {
  check_in: ClipboardCheck,
  intake: UserPlus,
  lead: Target,
  feedback: MessageSquareHeart,
  other: FileText,
}

/** Of the tile that carries the icon. */
export const formCategoryColors: Record<FormCategory, string> = {
  check_in: 'bg-info/11 text-info',
  intake: 'bg-success/11 text-success',
  lead: 'bg-primary/10 text-primary dark:text-foreground',
  feedback: 'bg-destructive/11 text-destructive',
  other: 'bg-warning/11 text-warning',
}

/**
 * The draft entry also serves as the fallback of formStatusBadge, so it has to stay.
 */
export const formStatusBadges: Record<Form['status'], { label: string; variant: BadgeVariant }> = {
  draft: { label: 'Draft', variant: 'secondary' },
  active: { label: 'Active', variant: 'success' },
  paused: { label: 'Paused', variant: 'outline' },
  archived: { label: 'Archived', variant: 'destructive' },
}

/** A status that is none of ours reads as a draft. */
export const formStatusBadge = (status: string) => lookUp(formStatusBadges, status) ?? formStatusBadges.draft
