/*
 * Shows the settings of one lead form and offers its embed code and direct link for copying. The
 * link is built from the form's id and the public base URL, and the embed code is built from that
 * link, so both lead to the same page. Each is shown in a block whose button copies the very
 * string on display. Nothing is changed here: the form comes from the caller, as does the open
 * state.
 */
import { Copy } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { copyAndTell } from '@/hooks/business/copyAndTell'
import { publicFormBaseUrl } from '@/hooks/business/publicFormUrl'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { askedFieldsText, leadFormEmbedCode, leadFormLink } from '@/lib/business/leadForms'
import type { DemoLeadForm } from '@/lib/business/records'

/** How a lead form is set up, and what leads to it. */
export function LeadFormViewDialog({ form, ...dialog }: DialogProps & { form: DemoLeadForm | undefined }) {
  // Without a form there is no id to build a link from. The content below is rendered only with a
  // form, so what these two constants hold in that case is neither shown nor copied.
  const link = form ? leadFormLink(form.id, publicFormBaseUrl()) : ''
  const embedCode = leadFormEmbedCode(link)
  return (
    <Dialog {...dialog} open={dialog.open && form !== undefined}>
      <DialogContent aria-describedby={undefined} className="max-w-lg">
        {form && (
          <>
            <DialogHeader>
              <DialogTitle className="wrap-anywhere">{form.name}</DialogTitle>
            </DialogHeader>
            <section className="flex flex-col gap-2">
              <h3 className="font-semibold text-heading">Form Configuration</h3>
              <div className="flex flex-col gap-1.5 rounded-card bg-muted p-3 text-dense phone:text-sm">
                <Row label="Status">
                  {form.status === 'active' ? <span className="text-success">Active</span> : 'Paused'}
                </Row>
                <Row label="Submissions">{form.submissions}</Row>
                <Row label="CTA Label">{form.ctaLabel}</Row>
                <p>
                  <span className="text-muted-foreground">Fields: </span>
                  {askedFieldsText(form.fields)}
                </p>
                <p className="wrap-anywhere text-xs">
                  <span className="text-muted-foreground">Success Message: </span>
                  {form.successMessage}
                </p>
              </div>
            </section>
            <CopyBlock
              title="Embed Code"
              onCopy={() => copyAndTell(embedCode, 'Embed code copied to clipboard')}
              className="overflow-x-auto whitespace-nowrap font-mono"
            >
              {embedCode}
            </CopyBlock>
            <CopyBlock
              title="Direct Link"
              onCopy={() => copyAndTell(link, 'Direct link copied to clipboard')}
              className="break-all"
            >
              {link}
            </CopyBlock>
            <p className="text-muted-foreground text-xs">
              The page behind the link belongs to another application: what people send there doesn't arrive here.
            </p>
          </>
        )}
      </DialogContent>
    </Dialog>
  )
}

/**
 * For short values that fit beside their label. The field list and the success message can run
 * long, so they are plain paragraphs in which the text follows the label and wraps.
 */
const Row = ({ label, children }: { label: string; children: ReactNode }) => (
  <p className="flex justify-between gap-4">
    <span className="text-muted-foreground">{label}</span>
    <span className="wrap-anywhere text-right">{children}</span>
  </p>
)

interface CopyBlockProps {
  title: string
  /**
   * Copies on its own account: the block doesn't pass its text along, so the caller must copy the
   * same string it gives as children.
   */
  onCopy: () => void
  /**
   * Decides what a long line does. The embed code stays on one line and scrolls sideways, while
   * the link may break at any character.
   */
  className: string
  children: string
}

/**
 * The button's label for screen readers comes from the title, so "Embed Code" gives "Copy embed
 * code" and two blocks in one dialog don't both say just "Copy".
 */
const CopyBlock = ({ title, onCopy, className, children }: CopyBlockProps) => (
  <section className="flex min-w-0 flex-col gap-2">
    <div className="flex items-center justify-between">
      <h3 className="font-semibold text-heading">{title}</h3>
      <Button variant="outline" size="sm" aria-label={`Copy ${title.toLowerCase()}`} onClick={onCopy}>
        <Copy />
        Copy
      </Button>
    </div>
    {/* biome-ignore lint/a11y/noNoninteractiveTabindex: a long line is scrolled with the keyboard too */}
    <div tabIndex={0} className={cn('rounded-card bg-muted p-3 text-xs', className)}>
      {children}
    </div>
  </section>
)
