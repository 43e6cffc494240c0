/*
 * Renders the small pieces of a reason: text with bold parts, and the badge of a category.
 */
import { Badge } from '@/components/ui/Badge'
import { categoryOf, type NeedsYouCategory, splitBoldMarkup } from '@/lib/home/needsYou'

/** A text with the parts between pairs of "**" in bold. */
export const BoldText = ({ text }: { text: string }) =>
  splitBoldMarkup(text).map((piece, index) =>
    piece.bold ? (
      <strong key={index} className="font-semibold text-foreground">
        {piece.text}
      </strong>
    ) : (
      piece.text
    ),
  )

export function CategoryChip({ category }: { category: NeedsYouCategory }) {
  // A category that is not found draws nothing instead of breaking the row.
  const known = categoryOf(category)
  return known ? <Badge variant={known.tone}>{known.short}</Badge> : null
}
