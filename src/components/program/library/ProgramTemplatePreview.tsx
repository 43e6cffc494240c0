/*
 * Adapts the library's generic preview props to the program modal: `item` goes in as `program`,
 * the rest unchanged.
 */
import type { PreviewProps } from '@/components/ui/library/settings'
import type { Program } from '@/lib/program/records'
import { ProgramPreviewModal } from '../preview/ProgramPreviewModal'

export default function ProgramTemplatePreview({ item, ...dialog }: PreviewProps<Program>) {
  return <ProgramPreviewModal {...dialog} program={item} />
}
