/*
 * Lets a coach attach a PDF to a plan, look at it, and turn its text into items that can be
 * edited. A chosen or dropped file is checked, read into a data URL and stored in the plan; the
 * preview and the download then work from that address or from an ordinary URL. Conversion appears
 * only once there is a document: text goes through `readText` into the plan's items, and when
 * there is none a form for pasting it opens. The plan belongs to the parent, while switches,
 * pasted text and open panels are local.
 */
import { FileText, Plus, Trash2, TriangleAlert, Upload } from 'lucide-react'
import { type ChangeEvent, type DragEvent, type RefObject, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'
import { PdfPages } from '@/components/ui/files/PdfPreview'
import { Switch } from '@/components/ui/Switch'
import { Textarea } from '@/components/ui/Textarea'
import { saveFile } from '@/hooks/saveFile'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import { cn } from '@/lib/base/classes'
import { webLink } from '@/lib/base/links'
import type { EditorPlan, PdfSource } from '@/lib/nutrition/editorPlan'
import { newPdfItem, refusedPdf, withDocument, withItems, withoutDocument, withTextRead } from '@/lib/nutrition/pdfPlan'
import { PdfItemsCard } from './PdfItemsCard'

interface PdfPlanEditorProps {
  plan: EditorPlan
  onPlanChange: (plan: EditorPlan) => void
}

/** A plan that is a document, and the meals that the coach reads out of its text. */
export function PdfPlanEditor({ plan, onPlanChange }: PdfPlanEditorProps) {
  // Only shows or hides the conversion controls; switching it off leaves the items in the plan.
  const [converts, setConverts] = useState(false)
  // Set when there was no text to read. It stays set after a successful parse, so the form remains
  // at hand until the document is removed.
  const [needsText, setNeedsText] = useState(false)
  const [isPreviewOpen, setIsPreviewOpen] = useState(false)
  const [pastedText, setPastedText] = useState('')
  // One hidden file input serves both the upload area and the Replace button, which open it by a
  // click through this ref.
  const chooser = useRef<HTMLInputElement>(null)
  // Reading a file takes time, and the plan may change meanwhile; `takeFile` uses this ref so the
  // document is added to the newest plan.
  const latest = useLatest({ plan, onPlanChange })
  const { pdfSource } = plan
  // An empty address counts as no document, so the upload area is shown.
  const hasDocument = Boolean(pdfSource?.documentUrl)
  // Falls back to an empty list, so adding the first item by hand needs no special case.
  const items = plan.structuredArtifact?.items ?? []

  // Does nothing without a file, as when the drop held none. A refused file shows its reason and
  // leaves the plan, with any earlier document, as it was.
  async function takeFile(file: File | undefined) {
    const refusal = file && refusedPdf(file)
    if (refusal) toast.error(refusal)
    if (!file || refusal) return
    try {
      const address = await readAsDataUrl(file)
      // Runs after the await, hence `latest.current` for the plan and the callback instead of the
      // values from the render that began the reading.
      latest.current.onPlanChange(withDocument(latest.current.plan, address, file))
    } catch {
      toast.error(`${file.name} could not be read.`)
    }
  }

  /** What was just pasted counts before what an earlier reading left. */
  function readText(text: string | undefined) {
    // Missing or blank text leaves the plan alone and opens the form for pasting instead.
    if (!text?.trim()) return setNeedsText(true)
    onPlanChange(withTextRead(plan, text))
    setIsPreviewOpen(true)
  }

  function removeDocument() {
    onPlanChange(withoutDocument(plan))
    setNeedsText(false)
  }

  return (
    <div className="flex flex-col gap-4">
      <Card>
        <CardHeader>
          <CardTitle>PDF Document</CardTitle>
        </CardHeader>
        <CardContent className="flex flex-col gap-4">
          {pdfSource && hasDocument ? (
            <DocumentRow source={pdfSource} onReplace={() => chooser.current?.click()} onRemove={removeDocument} />
          ) : (
            <UploadArea onChoose={() => chooser.current?.click()} onFile={takeFile} />
          )}
          <PdfChooser chooser={chooser} onFile={takeFile} />
        </CardContent>
      </Card>
      {hasDocument && (
        <Card className="flex min-h-16 flex-wrap items-center justify-between gap-3 p-4">
          {/* biome-ignore lint/a11y/noLabelWithoutControl: the switch inside */}
          <label className="flex items-center gap-3 text-sm">
            <Switch checked={converts} onCheckedChange={setConverts} />
            Convert PDF to structured plan
          </label>
          {converts && (
            <Button variant="outline" size="sm" onClick={() => readText(pdfSource?.extractedText || pastedText)}>
              Generate Preview
            </Button>
          )}
        </Card>
      )}
      {hasDocument && converts && needsText && (
        <ManualConversion
          text={pastedText}
          onTextChange={setPastedText}
          onParse={() => readText(pastedText)}
          onAddItem={() => {
            // Opens the preview too, as the new item would otherwise be added to a folded card.
            onPlanChange(withItems(plan, [...items, newPdfItem(items)]))
            setIsPreviewOpen(true)
          }}
        />
      )}
      {hasDocument && converts && items.length > 0 && (
        <PdfItemsCard
          items={items}
          open={isPreviewOpen}
          onOpenChange={setIsPreviewOpen}
          onChange={(changed) => onPlanChange(withItems(plan, changed))}
        />
      )}
    </div>
  )
}

/**
 * Wraps the event-based `FileReader` in a promise, so that `takeFile` can await it and a failed
 * read lands in its `catch`.
 */
const readAsDataUrl = (file: File) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    // `result` is typed as possibly a buffer or null, but after `readAsDataURL` has loaded it is a
    // string.
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })

/**
 * Serves both as the test for an embedded document and as the length to cut off before decoding,
 * so it must match the start of the data URL exactly, comma included.
 */
const PDF_ADDRESS = 'data:application/pdf;base64,'

/** The document where it is part of the plan; otherwise it lies at a URL. */
function embeddedPdf(documentUrl: string) {
  if (!documentUrl.startsWith(PDF_ADDRESS)) return null
  // `atob` gives a string with one character per byte, so the character codes are the bytes:
  // "JVBERi0=" decodes to "%PDF-", which becomes 37, 80, 68, 70, 45. Putting the string itself in
  // the blob would encode it as UTF-8 and alter bytes above 127.
  const bytes = Uint8Array.from(atob(documentUrl.slice(PDF_ADDRESS.length)), (letter) => letter.charCodeAt(0))
  return new Blob([bytes], { type: 'application/pdf' })
}

/**
 * Handed to `PdfPages` as its reader. An embedded document needs no request; for the others the
 * signal lets the caller abort the fetch.
 */
async function readDocument(documentUrl: string, signal: AbortSignal): Promise<Blob> {
  const embedded = embeddedPdf(documentUrl)
  if (embedded) return embedded
  // The origin is the base for a relative address such as "/files/plan.pdf"; an absolute URL keeps
  // its own host.
  const response = await fetch(new URL(documentUrl, location.origin), { signal })
  // `fetch` resolves on a 404 or 500 too, so without this check an error page would be passed on
  // as the document.
  if (!response.ok) throw new Error(`The document answered ${response.status}`)
  return response.blob()
}

/**
 * An embedded document is saved as a file, named "plan.pdf" if it has no name. One at a URL is
 * opened in a new tab instead, provided `webLink` returns a link for it; otherwise a message is
 * shown.
 */
function downloadDocument({ documentUrl, documentName }: PdfSource) {
  const embedded = embeddedPdf(documentUrl)
  if (embedded) return saveFile(embedded, documentName || 'plan.pdf')
  const link = webLink(documentUrl)
  if (link) window.open(link, '_blank', 'noopener,noreferrer')
  else toast.error('This document has no address that can be opened.')
}

interface DocumentRowProps {
  source: PdfSource
  onReplace: () => void
  onRemove: () => void
}

const DocumentRow = ({ source, onReplace, onRemove }: DocumentRowProps) => (
  <>
    <div className="flex flex-wrap items-center gap-3">
      <FileText className="size-8 shrink-0 text-destructive" strokeWidth={1.5} aria-hidden />
      <div className="min-w-0 flex-1 basis-40">
        <p title={source.documentName} className="truncate font-medium text-sm">
          {source.documentName}
        </p>
        <p className="text-muted-foreground text-xs">PDF Document</p>
      </div>
      <div className="flex gap-2">
        <Button variant="outline" size="sm" onClick={() => downloadDocument(source)}>
          Download
        </Button>
        <Button variant="outline" size="sm" onClick={onReplace}>
          Replace
        </Button>
        <Button variant="ghost" size="icon" aria-label="Remove document" onClick={onRemove}>
          <Trash2 className="text-destructive" />
        </Button>
      </div>
    </div>
    <section aria-label="PDF Preview" className="flex h-150 max-h-[70dvh] flex-col overflow-hidden rounded-card">
      <PdfPages
        address={source.documentUrl}
        read={readDocument}
        failed={<p className="m-auto text-muted-foreground text-sm">The preview could not be loaded.</p>}
      />
    </section>
  </>
)

/**
 * A button that is also a drop target: a click opens the file chooser, and a drop goes to the same
 * `onFile` as a chosen file. Its only state is the highlight while something is dragged over it.
 */
function UploadArea({ onChoose, onFile }: { onChoose: () => void; onFile: (file: File | undefined) => void }) {
  const [isDraggedOver, setIsDraggedOver] = useState(false)
  return (
    <button
      type="button"
      onClick={onChoose}
      onDragOver={(event) => {
        // Browsers fire `drop` only on an element whose `dragover` was cancelled.
        event.preventDefault()
        setIsDraggedOver(true)
      }}
      onDragLeave={() => setIsDraggedOver(false)}
      onDrop={(event: DragEvent) => {
        // Keeps the browser from opening the dropped file in place of the app.
        event.preventDefault()
        setIsDraggedOver(false)
        // Takes the first file of several; a drop of plain text has none and passes undefined.
        onFile(event.dataTransfer.files[0])
      }}
      className={cn(
        'flex flex-col items-center gap-1 rounded-card border border-input border-dashed px-4 py-12 text-center transition-colors hover:bg-accent/40',
        isDraggedOver && 'border-primary bg-primary/5',
      )}
    >
      <Upload className="mb-1 size-6 text-muted-foreground" aria-hidden />
      <span className="font-medium text-sm">Upload PDF</span>
      <span className="text-muted-foreground text-xs">Drag & drop or click to browse</span>
    </button>
  )
}

interface PdfChooserProps {
  chooser: RefObject<HTMLInputElement | null>
  onFile: (file: File | undefined) => void
}

function PdfChooser({ chooser, onFile }: PdfChooserProps) {
  function handleChoice({ target }: ChangeEvent<HTMLInputElement>) {
    const file = target.files?.[0]
    // Cleared so that choosing the same file again still fires a change event. The file is taken
    // out first, because clearing the value empties the input's list.
    target.value = ''
    onFile(file)
  }
  return <input ref={chooser} type="file" accept=".pdf" aria-label="PDF file" hidden onChange={handleChoice} />
}

/**
 * Shown only as a placeholder, so it does not count as text and Parse Text stays disabled until
 * something is entered.
 */
const PASTE_SAMPLE = `Paste extracted text here...

## Day 1

### Breakfast
- Item 1
- Item 2

### Lunch
- Item 1`

interface ManualConversionProps {
  text: string
  onTextChange: (text: string) => void
  onParse: () => void
  onAddItem: () => void
}

/**
 * The text lives in the editor, so it survives when this form is hidden. Parse Text is disabled
 * while the text is blank, whereas adding an item by hand needs no text.
 */
const ManualConversion = ({ text, onTextChange, onParse, onAddItem }: ManualConversionProps) => (
  <Card className="flex flex-col gap-3 border-warning/50 bg-warning/5 p-4">
    <h2 className="flex items-center gap-2 font-semibold text-sm">
      <TriangleAlert className="size-4 text-warning" aria-hidden />
      Manual Conversion Helper
    </h2>
    <p className="text-muted-foreground text-sm">
      The PDF text could not be extracted automatically. Paste the text content below or add items manually.
    </p>
    <Textarea
      value={text}
      onChange={(event) => onTextChange(event.target.value)}
      placeholder={PASTE_SAMPLE}
      aria-label="Text of the document"
      rows={10}
      className="font-mono"
    />
    <div className="flex flex-wrap gap-2">
      <Button size="sm" disabled={!text.trim()} onClick={onParse}>
        Parse Text
      </Button>
      <Button variant="outline" size="sm" onClick={onAddItem}>
        <Plus />
        Add Item Manually
      </Button>
    </div>
  </Card>
)
