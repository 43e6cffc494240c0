/*
 * Shared parts for choosing a tag's category and colour, used both for a new tag and for editing
 * one. Colours are handled as tokens from TAG_COLOURS; the readable name is looked up for display
 * and is not what onChange reports.
 */
import { Select, SelectContent, SelectItem, SelectTrigger } from '@/components/ui/Select'
import { TagDot } from '@/components/ui/tags/TagDot'
import { TAG_COLOURS } from '@/data/tags/colours'
import type { TagCategory } from '@/lib/tags/records'

/** The categories that the settings offer, in the order of their groups. */
export const TAG_CATEGORY_OPTIONS: { value: TagCategory; label: string }[] = [
  { value: 'client', label: 'Client' },
  { value: 'workout', label: 'Workout' },
  { value: 'nutrition', label: 'Nutrition' },
  { value: 'program', label: 'Program' },
  { value: 'exercise', label: 'Exercise' },
  { value: 'recipe', label: 'Recipe' },
  { value: 'general', label: 'General' },
]

/**
 * The value may be null for a tag without a colour, but onChange reports a token from the list: a
 * colour can be replaced here, not taken away.
 */
interface TagColorSelectProps {
  id?: string
  value: string | null
  onChange: (token: string) => void
  /** The closed select shows the dot alone. */
  isCompact?: boolean
}

export function TagColorSelect({ id, value, onChange, isCompact = false }: TagColorSelectProps) {
  // Null and tokens that are no longer in the list both read 'Other'. The dot still gets the
  // original value, so the tag's colour is not altered by merely being shown.
  const name = TAG_COLOURS.find(({ token }) => token === value)?.name ?? 'Other'
  // The compact trigger has no text, so the colour's name moves into its aria-label. With text
  // there is no aria-label, which would otherwise override the label that belongs to the id.
  return (
    <Select value={value ?? ''} onValueChange={onChange}>
      <SelectTrigger id={id} aria-label={isCompact ? `Color: ${name}` : undefined} className={isCompact ? 'w-16' : ''}>
        <span className="flex items-center gap-2">
          <TagDot color={value} size={12} />
          {!isCompact && name}
        </span>
      </SelectTrigger>
      <SelectContent>
        {TAG_COLOURS.map((color) => (
          <SelectItem key={color.token} value={color.token}>
            <span className="flex items-center gap-2">
              <TagDot color={color.token} size={12} />
              {color.name}
            </span>
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}
