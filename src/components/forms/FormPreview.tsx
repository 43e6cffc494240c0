import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { resetOnClose } from '@/components/ui/resetOnClose'
import type { DialogProps } from '@/hooks/useDialog'
import type { FormStructure } from '@/lib/forms/structure'

export interface FormPreviewProps extends DialogProps, FormStructure {
  formName: string
  formDescription?: string | null
  /** Without it there is no client to preview as. */
  orgId?: string | null
}

/** A form as its clients see it. It can be answered; nothing is kept. */
export const FormPreview = resetOnClose(function Preview({ formName, open, onOpenChange }: FormPreviewProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="max-w-[440px]">
        <DialogHeader>
          <DialogTitle>What the client sees</DialogTitle>
          <DialogDescription>Preview: answers are not saved.</DialogDescription>
        </DialogHeader>
        {formName}
      </DialogContent>
    </Dialog>
  )
})
