/*
 * Turns a program given as text, pictures or PDF pages into a draft by way of an AI request, and
 * shows what came of it. The text is held by a message draft and the files, as data URLs, in local
 * state; both are put together as `given`, which is sent and also compared with what was sent
 * last. From that comparison the guard knows whether leaving would lose anything. A success
 * forgets the draft of the text and shows the result under the fields.
 */
import { FileText } from 'lucide-react'
import { useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Textarea } from '@/components/ui/Textarea'
import { useAiProgramFromText } from '@/hooks/assistant/useAiPreferences'
import { useMessageDraft } from '@/hooks/chat/useMessageDraft'
import { asShownPicture } from '@/hooks/media/shownPicture'
import { isSameValue } from '@/lib/base/sameValue'
import { pluralize } from '@/lib/base/text'
import { reportFailure } from '@/lib/core/failures'

/**
 * Counts pictures and PDF files together.
 */
const MAX_FILES = 6
const EXAMPLE = ['UPPER A (Mon)', 'A1 Bench press 4x6 @RPE8', 'A2 Chest supported row 4x10', '...'].join('\n')

/**
 * The answer to the request. The workouts are only counted here, hence `unknown`, and the two
 * lists may be missing, which `ReadResult` takes as empty.
 */
interface ProgramRead {
  document: { name: string; workouts: unknown[] }
  unmatched?: string[]
  unclear?: string[]
  template_id?: string
}

/**
 * Used both for what the picker offers and for telling a PDF from a picture, so the two can't
 * drift apart.
 */
const PDF = 'application/pdf'

/**
 * Rejects if the picture can't be prepared or the file can't be read; `addFiles` reports that for
 * each file.
 */
async function asDataUrl(file: File): Promise<string> {
  // A PDF goes out as it is; anything else is treated as a picture and converted first.
  const readable = file.type === PDF ? file : await asShownPicture(file)
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    // `result` is typed as a string, a buffer or null, but `readAsDataURL` gives a string, so
    // `String` changes nothing.
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(readable)
  })
}

/** Reads a program that was pasted or photographed into a draft. */
export function ProgramFromTextCard() {
  const [text, setText, forget] = useMessageDraft('program-from-text')
  const [images, setImages] = useState<string[]>([])
  const picker = useRef<HTMLInputElement>(null)
  const read = useAiProgramFromText<ProgramRead>()

  async function addFiles(files: File[]) {
    // With four images held, 6 - 4 = 2 of the chosen files are read and the rest are dropped.
    // `allSettled` keeps the good files when one fails. This `read` hides the request of the same
    // name outside.
    const read = await Promise.allSettled(files.slice(0, MAX_FILES - images.length).map(asDataUrl))
    const added = read.flatMap((one) => (one.status === 'fulfilled' ? one.value : []))
    // Cut once more, as `images` above may be out of date by now: two picks of four files, begun
    // while the card was empty, would make eight.
    setImages((last) => [...last, ...added].slice(0, MAX_FILES))
    for (const one of read) {
      if (one.status === 'rejected') reportFailure(one.reason, { failed: 'The file could not be read' })
    }
  }

  const typed = text.trim()
  const isEmpty = typed === '' && images.length === 0
  // A part that is empty is left out altogether, so text alone gives `{ text }` without an
  // `images` key.
  const given = { ...(typed && { text: typed }), ...(images.length > 0 && { images }) }
  // True only while the fields still hold exactly what was last read successfully. Any later
  // change makes the guard ask again.
  const isRead = read.isSuccess && isSameValue(read.variables, given)
  return (
    <Card className="flex flex-col gap-3 p-4">
      <UnsavedChangesGuard when={!isEmpty && !isRead} isSaving={read.isPending} onDiscard={forget} />
      <div className="flex items-center gap-2">
        <FileText className="size-4.5 text-muted-foreground" aria-hidden />
        <h2 className="font-semibold text-heading">From another platform</h2>
        <Badge variant="outline">beta</Badge>
      </div>
      <p className="text-muted-foreground text-sm">
        Paste the program as text, or add screenshots or PDF pages. You get a draft in the builder, never an assigned
        program. Screenshots can be read only where an AI provider is set up.
      </p>
      <Textarea
        aria-label="Program as text"
        rows={5}
        className="font-mono"
        placeholder={EXAMPLE}
        value={text}
        onChange={(event) => setText(event.target.value)}
      />
      <div className="flex flex-wrap items-center gap-2">
        <Button
          variant="outline"
          size="sm"
          disabled={images.length >= MAX_FILES}
          onClick={() => picker.current?.click()}
        >
          Add screenshots ({images.length}/{MAX_FILES})
        </Button>
        <input
          ref={picker}
          type="file"
          multiple
          hidden
          aria-label="Screenshots or PDF pages"
          accept={`image/*,${PDF}`}
          onChange={(event) => {
            // Copied before the reset on the next line, which empties the input's own list of
            // files.
            const files = [...(event.target.files ?? [])]
            // Without the reset, choosing the same file again, as after removing it, would fire no
            // change event.
            event.target.value = ''
            void addFiles(files)
          }}
        />
        {images.map((image, at) => (
          <button
            key={`${at}${image.length}`}
            type="button"
            aria-label={`Remove image ${at + 1}`}
            onClick={() => setImages((last) => last.filter((_, index) => index !== at))}
            className="h-7 rounded-full border border-border px-2.5 text-xs hover:bg-accent touch:h-11"
          >
            image {at + 1} ×
          </button>
        ))}
        <Button
          className="ml-auto"
          disabled={isEmpty}
          busy={read.isPending}
          onClick={() => read.mutate(given, { onSuccess: forget })}
        >
          Read it into a draft
        </Button>
      </div>
      {read.data && <ReadResult result={read.data} />}
    </Card>
  )
}

/**
 * The two lists default to empty, so their lines appear only if there is something to name.
 * Without a `template_id` there is no draft to open, and the button is left out.
 */
function ReadResult({ result: { document, unmatched = [], unclear = [], template_id } }: { result: ProgramRead }) {
  const navigate = useNavigate()
  return (
    <div role="status" className="wrap-anywhere flex flex-col items-start gap-1 rounded-card bg-muted p-3 text-sm">
      <p className="font-medium">
        {document.name}: {pluralize(document.workouts.length, 'workout')}, saved as a draft.
      </p>
      {unmatched.length > 0 && <p>Exercises the library did not know, kept as text: {unmatched.join(', ')}</p>}
      {unclear.length > 0 && <p className="text-warning">Could not read: {unclear.join('; ')}</p>}
      {template_id && (
        <Button
          variant="outline"
          size="sm"
          className="mt-1"
          onClick={() => void navigate(`/program/edit/${encodeURIComponent(template_id)}`)}
        >
          Open in the builder
        </Button>
      )}
    </div>
  )
}
