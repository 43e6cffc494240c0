/*
 * Reads a PDF and draws its pages as canvases into a div that React renders but does not fill. An
 * effect starts the work for each address and aborts it when the address changes or the component
 * goes away. `renderPdf` draws page after page and reports the total after each, so the first
 * report already replaces the spinner.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { fetchMediaBlob } from '@/lib/media/api'
import type { PreviewFile } from '@/lib/media/previewKinds'
import { Spinner } from '../Spinner'
import { PreviewFailed } from './PreviewMessage'

export const PREVIEW_MAX_PDF_PAGES = 50
const MAX_WIDTH = 1000

type Rendering = { state: 'loading' | 'failed' } | { state: 'ready'; total: number }

/** A stored PDF to read. */
export const PdfPreview = ({ file }: { file: PreviewFile }) => (
  <PdfPages address={file.storage_path} read={fetchMediaBlob} failed={<PreviewFailed file={file} />} />
)

interface PdfPagesProps {
  address: string
  /** Must stay the same function between renders. */
  read: (address: string, signal: AbortSignal) => Promise<Blob>
  /** In the place of pages that could not be shown. */
  failed: ReactNode
}

/** The pages of a PDF, one below the other, each shown as soon as it is rendered. */
export function PdfPages({ address, read, failed }: PdfPagesProps) {
  // The div is rendered in every state, so that it is there for the effect and can be measured
  // while loading.
  const pages = useRef<HTMLDivElement>(null)
  const [rendering, setRendering] = useState<Rendering>({ state: 'loading' })

  useEffect(() => {
    const closing = new AbortController()
    const { signal } = closing
    setRendering({ state: 'loading' })
    renderPdf(read(address, signal), pages.current!, signal, (total) => setRendering({ state: 'ready', total })).catch(
      (error) => {
        // An abort can make the reading or drawing fail; that is no failure to show, and by then
        // the state may belong to the next file.
        if (signal.aborted) return
        console.error('The PDF could not be drawn:', error)
        setRendering({ state: 'failed' })
      },
    )
    return () => closing.abort()
  }, [address, read])

  return (
    <div className="flex min-h-0 flex-1 flex-col overflow-y-auto bg-muted/50 p-2 md:p-4">
      {rendering.state === 'loading' && (
        <div className="flex flex-1 items-center justify-center">
          <Spinner label="Loading" className="size-6" />
        </div>
      )}
      {rendering.state === 'failed' && failed}
      <div ref={pages} className="flex flex-col gap-3 [&_canvas]:mx-auto [&_canvas]:w-full [&_canvas]:max-w-[1000px]" />
      {rendering.state === 'ready' && rendering.total > PREVIEW_MAX_PDF_PAGES && (
        <p className="p-3 text-center text-muted-foreground text-xs">
          Showing the first {PREVIEW_MAX_PDF_PAGES} of {rendering.total} pages. Download the file to see the rest.
        </p>
      )}
    </div>
  )
}

async function renderPdf(
  file: Promise<Blob>,
  pages: HTMLElement,
  closing: AbortSignal,
  onPage: (total: number) => void,
): Promise<void> {
  // React does not know the canvases, so those of the previous address are removed by hand.
  pages.replaceChildren()
  const [{ getDocument, GlobalWorkerOptions }, worker, blob] = await Promise.all([
    import('pdfjs-dist/legacy/build/pdf.mjs'),
    import('pdfjs-dist/legacy/build/pdf.worker.min.mjs?url'),
    file,
  ])
  GlobalWorkerOptions.workerSrc = worker.default
  const data = new Uint8Array(await blob.arrayBuffer())
  // Must come before the listener below: a signal that is already aborted sends no further event,
  // and the document would stay open.
  if (closing.aborted) return
  const opening = getDocument({ data })
  closing.addEventListener('abort', () => void opening.destroy())
  const pdf = await opening.promise

  // In canvas pixels: the width on the page, at most 1000, times a pixel ratio of at most 2. A div
  // 1400 wide on a screen with ratio 3 gives 1000 × 2 = 2000; an unmeasured div counts as 800.
  const width = Math.min(pages.clientWidth || 800, MAX_WIDTH) * Math.min(window.devicePixelRatio || 1, 2)
  for (let at = 1; at <= Math.min(pdf.numPages, PREVIEW_MAX_PDF_PAGES); at += 1) {
    const page = await pdf.getPage(at)
    if (closing.aborted) return
    // The page's width at scale 1 gives the factor: 2000 pixels for a page 500 wide is scale 4.
    const viewport = page.getViewport({ scale: width / page.getViewport({ scale: 1 }).width })
    const canvas = document.createElement('canvas')
    canvas.className = 'bg-white shadow-hairline'
    canvas.width = viewport.width
    canvas.height = viewport.height
    pages.append(canvas)
    // One page at a time, so they appear in order and an abort is noticed between them.
    await page.render({ canvas, viewport }).promise
    if (closing.aborted) return
    onPage(pdf.numPages)
  }
}
