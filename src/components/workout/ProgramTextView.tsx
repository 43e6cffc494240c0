/*
 * Displays a written program text, as structured blocks where its lines can be parsed and as plain
 * rich text where they cannot. The value is turned into lines and the lines into blocks of three
 * kinds: headings, lists of lines, and groups of weeks laid out as a grid of cards. Cards can also
 * be used on their own through the exported ProgramWeekCard.
 */
import { useMemo } from 'react'
import { RichTextView } from '@/components/ui/richText/RichTextView'
import { cn } from '@/lib/base/classes'
import { isEmptyHtml } from '@/lib/base/html'
import { textToLines } from '@/lib/base/textLines'
import { type ProgramLine, type ProgramWeek, parseProgramTextBlocks, splitWeekText } from '@/lib/workout/programText'

const HEADING_CLASS = 'font-medium text-caption text-muted-foreground uppercase tracking-wide'

/** A coach's text about a program or workout. Lines such as "Week 2: 3x6 at 75%" become cards beside each other. */
export function ProgramTextView({ value, className }: { value: string | null | undefined; className?: string }) {
  // Ends up without blocks when the value is empty or when its lines yield none. The two cases
  // part below: an empty value draws nothing, the other falls back to RichTextView, so no text is
  // lost.
  const blocks = useMemo(() => {
    const lines = isEmptyHtml(value) ? null : textToLines(value!)
    return lines && parseProgramTextBlocks(lines)
  }, [value])
  if (isEmptyHtml(value)) return null
  if (!blocks) return <RichTextView value={value} className={className} />
  return (
    <div className={cn('flex flex-col gap-2 text-sm', className)}>
      {blocks.map((block, index) => {
        if (block.kind === 'heading') {
          return (
            <p key={index} className={HEADING_CLASS}>
              {block.text}
            </p>
          )
        }
        // Once headings and lines are dealt with, what remains is a block of weeks, which is why
        // caption and weeks can be read below.
        if (block.kind === 'lines') return <Lines key={index} lines={block.lines} />
        return (
          <div key={index}>
            {block.caption && <p className={cn(HEADING_CLASS, 'mb-1.5')}>{block.caption}</p>}
            <div className="grid grid-cols-[repeat(auto-fill,minmax(8.5rem,1fr))] gap-2">
              {block.weeks.map((week, at) => (
                <ProgramWeekCard key={at} week={week} />
              ))}
            </div>
          </div>
        )
      })}
    </div>
  )
}

/**
 * A single line gets no bullet, since there is nothing to set it apart from.
 */
const Lines = ({ lines }: { lines: ProgramLine[] }) => (
  <ul className="flex flex-col gap-1">
    {lines.map(({ label, text }, index) => (
      <li key={index} className="flex gap-2">
        {lines.length > 1 && (
          <span className="mt-[0.6em] size-1 shrink-0 rounded-full bg-muted-foreground/60" aria-hidden />
        )}
        <span className="min-w-0 break-words">
          {label && <strong className="font-semibold">{label}: </strong>}
          {text}
        </span>
      </li>
    ))}
  </ul>
)

export function ProgramWeekCard({ week: { label, tag, deload, text } }: { week: ProgramWeek }) {
  // Splits the text into a main part, set larger, and a detail below it, which is left out when
  // empty.
  const [main, detail] = splitWeekText(text)
  return (
    <div
      className={cn(
        'rounded-control border px-2.5 py-2',
        deload ? 'border-info/25 bg-info/6' : 'border-primary/20 bg-primary/4',
      )}
    >
      <p className="flex flex-wrap gap-x-1.5 text-caption">
        <span className={cn('font-semibold', deload ? 'text-info' : 'text-primary dark:text-foreground')}>{label}</span>
        {tag && <span className="text-muted-foreground">{tag}</span>}
      </p>
      <p className="font-medium text-dense">{main}</p>
      {detail && <p className="text-muted-foreground text-xs">{detail}</p>}
    </div>
  )
}
