/*
 * Draws the icon of a library item: a folder has a fixed one, and a file gets the symbol and
 * colour that contentKindOf finds in a table by its file type.
 */
import { File, FileSpreadsheet, FileText, Folder, Image, Video } from 'lucide-react'
import { cn } from '@/lib/base/classes'
import { contentKindOf, type LibraryItem } from '@/lib/content/items'

/**
 * PDFs and documents share a symbol and differ in colour alone.
 */
const KINDS = {
  pdf: { Icon: FileText, className: 'text-red-600 dark:text-red-400' },
  doc: { Icon: FileText, className: 'text-orange-600 dark:text-orange-400' },
  video: { Icon: Video, className: 'text-purple-600 dark:text-purple-400' },
  image: { Icon: Image, className: 'text-blue-600 dark:text-blue-400' },
  spreadsheet: { Icon: FileSpreadsheet, className: 'text-green-700 dark:text-green-400' },
  other: { Icon: File, className: 'text-muted-foreground' },
}

/** A folder, or a file by its kind. */
export function ContentIcon({ item, className }: { item: LibraryItem; className?: string }) {
  const kind =
    item.type === 'folder' ? { Icon: Folder, className: 'text-primary' } : contentKindOf(KINDS, item.file_type)
  // Written with a dot, `kind.Icon` counts as a component in JSX despite the lower-case start. The
  // caller's classes come last, after the size and the kind's colour.
  return <kind.Icon aria-hidden className={cn('size-5 shrink-0', kind.className, className)} />
}
