import { usePlanAttachments } from '@/hooks/nutrition/usePlanAttachments'
import type { PlanAttachment } from '@/lib/nutrition/planContent'
import { AttachmentsCard } from './AttachmentsCard'

interface PlanFilesProps {
  attachments: PlanAttachment[]
  onChange: (attachments: PlanAttachment[]) => void
}

/** The files that a plan of numbers brought along from the client's goal it was made of. */
export function PlanFiles({ attachments, onChange }: PlanFilesProps) {
  const files = usePlanAttachments({ attachments }, (content) => onChange(content.attachments))
  return (
    <AttachmentsCard
      attachments={attachments}
      isUploading={files.isUploading}
      onAdd={files.addFiles}
      onRemove={files.removeFile}
    />
  )
}
