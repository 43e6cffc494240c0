/*
 * Turns one answer, whose shape isn't known beforehand, into the view that fits its question. The
 * checks run from the special to the general: empty, photos, videos, voice notes, other files,
 * scales, lists of choices and at last text. The first match wins, so their order decides on an
 * answer that fits several. Photos, videos and files get the URLs already taken out, while voice
 * notes and scales read the answer themselves.
 */
import { LinkifiedText } from '@/components/chat/messages/LinkifiedText'
import { Badge } from '@/components/ui/Badge'
import { Progress } from '@/components/ui/Progress'
import {
  type AnsweredQuestion,
  answerPlainText,
  answerUrls,
  formatAnswerValue,
  isEmptyAnswer,
  isPhotoQuestion,
  scaleEnds,
  voiceNotes,
} from '@/lib/forms/answers'

/**
 * The ending has to stand at the end or before a query: "a.mp4?x=1" matches, "a.mp4.txt" doesn't.
 */
const VIDEO_FILE = /\.(mp4|mov|webm|m4v)(\?|$)/i
/**
 * "webm" stands in both patterns, since it can hold sound or pictures. Videos are checked first,
 * so a .webm file is shown as a video.
 */
const AUDIO_FILE = /\.(m4a|mp3|webm|ogg|wav)(\?|$)/i

interface AnswerValueProps {
  question: AnsweredQuestion
  answer: unknown
  /** What a press on a photo does with all photos of the answer, and the place of the pressed one. */
  onOpenPhoto?: (urls: string[], index: number) => void
}

/** One answer, rendered by the kind of its question. */
export function AnswerValue({ question, answer, onOpenPhoto }: AnswerValueProps) {
  const { type, options } = question
  if (isEmptyAnswer(answer)) return <p className="text-muted-foreground italic">Not answered</p>

  const urls = answerUrls(answer)
  const isFile = type === 'file'
  if (urls.length > 0 && isPhotoQuestion(question)) return <Photos urls={urls} onOpen={onOpenPhoto} />
  // A `form_video` needs no known ending, whereas a `file` needs at least one URL that has it.
  // Without URLs, both go on to the checks below.
  if (urls.length > 0 && (type === 'form_video' || (isFile && urls.some((url) => VIDEO_FILE.test(url))))) {
    return <Videos urls={urls} />
  }
  // Doesn't ask for URLs, as a voice note may consist of a transcript alone.
  if (type === 'voice_note' || (isFile && urls.some((url) => AUDIO_FILE.test(url)))) {
    return <VoiceNotes question={question} answer={answer} />
  }
  if (urls.length > 0 && isFile) return <Files urls={urls} />

  if (type === 'scale' || type === 'slider') return <ScaleValue question={question} answer={answer} />
  // Several choices become a badge each. A single choice that isn't in an array goes on to the
  // text below.
  if (options?.length && Array.isArray(answer)) {
    return (
      <ul className="flex flex-wrap gap-1">
        {answer.map((value) => (
          <li key={String(value)} className="max-w-full">
            <Badge className="wrap-anywhere h-auto min-h-5.5 shrink whitespace-normal">
              {formatAnswerValue(value, question)}
            </Badge>
          </li>
        ))}
      </ul>
    )
  }
  const text = answerPlainText(question, answer)
  // Links are made in free text only. A chosen option, a number or a value that isn't a string is
  // shown as it is, in a heavier weight.
  const isWritten = typeof answer === 'string' && !options?.length && type !== 'number'
  return isWritten ? <LinkifiedText text={text} /> : <p className="wrap-anywhere font-medium">{text}</p>
}

/**
 * `onOpen` gets all URLs with the index of the pressed one, so whoever opens the photo can also
 * move on to its neighbours.
 */
const Photos = ({ urls, onOpen }: { urls: string[]; onOpen: AnswerValueProps['onOpenPhoto'] }) => (
  <ul data-testid="answer-photos" className="flex flex-wrap gap-1.5">
    {urls.map((url, index) => (
      <li key={index}>
        <button
          type="button"
          title="Open photo"
          aria-label={`Open photo ${index + 1} of ${urls.length}`}
          onClick={() => onOpen?.(urls, index)}
          className="block h-26 w-20 overflow-hidden rounded-control border bg-muted phone:h-30 phone:w-23"
        >
          <img src={url} alt="" loading="lazy" decoding="async" className="size-full object-cover" />
        </button>
      </li>
    ))}
  </ul>
)

/**
 * `preload="metadata"` asks the browser for little more than size and length before playing, and
 * `playsInline` keeps phones from going to full screen.
 */
const Videos = ({ urls }: { urls: string[] }) => (
  <div data-testid="answer-videos" className="flex flex-wrap gap-2">
    {urls.map((url, index) => (
      // biome-ignore lint/a11y/useMediaCaption: people send these from their phones
      <video
        key={index}
        // A moment after the start, so that phones show a picture before playing.
        src={`${url}#t=0.1`}
        controls
        preload="metadata"
        playsInline
        className="max-h-64 w-full max-w-72 rounded-control bg-muted"
      />
    ))}
  </div>
)

const VoiceNotes = ({ question, answer }: Pick<AnswerValueProps, 'question' | 'answer'>) => {
  // Drops notes that have neither a recording nor a transcript. If none is left, the answer is
  // shown as text instead of an empty box.
  const notes = voiceNotes(answer).filter(({ url, transcript }) => url || transcript)
  if (notes.length === 0) return <p className="font-medium">{answerPlainText(question, answer)}</p>
  return (
    <div data-testid="answer-audio" className="flex flex-col gap-2">
      {notes.map(({ url, transcript }, index) => (
        <div key={index} className="flex flex-col gap-1">
          {/* biome-ignore lint/a11y/useMediaCaption: the transcript stands below */}
          {url && <audio src={url} controls preload="metadata" className="h-10 w-72 max-w-full" />}
          {transcript && <p className="whitespace-pre-line text-muted-foreground italic">{transcript}</p>}
        </div>
      ))}
    </div>
  )
}

const Files = ({ urls }: { urls: string[] }) => (
  <ul className="flex flex-col items-start gap-1">
    {urls.map((url, index) => (
      <li key={index}>
        <a
          href={url}
          target="_blank"
          rel="noopener noreferrer"
          className="wrap-anywhere inline-flex items-center underline underline-offset-2 touch:min-h-11"
        >
          {fileNameOf(url)}
        </a>
      </li>
    ))}
  </ul>
)

/**
 * Takes the last part of the path, without query and hash: "/files/my%20plan.pdf?v=2" gives "my
 * plan.pdf". A path that ends in a slash gives "File".
 */
function fileNameOf(url: string): string {
  const name = url.split(/[?#]/)[0]!.split('/').at(-1)!
  // `decodeURIComponent` throws on a broken escape, as in "100%.pdf". The name is then shown
  // undecoded, rather than the whole answer failing to render.
  try {
    return decodeURIComponent(name) || 'File'
  } catch {
    return name
  }
}

function ScaleValue({ question, answer }: Pick<AnswerValueProps, 'question' | 'answer'>) {
  const { bottom, top } = scaleEnds(question)
  // On a scale from 1 to 5, a 4 gives 3 / 4 and fills 75% of the bar. Equal ends give 0 instead of
  // a division by zero. An answer that isn't a number gives NaN, which the bar shows as 0, and one
  // beyond the ends is held at 0 or 100, while the text beside it stays as answered.
  const share = top > bottom ? (Number(answer) - bottom) / (top - bottom) : 0
  return (
    <div data-testid="answer-scale" className="flex items-center gap-3">
      <span className="min-w-12 shrink-0 tabular-nums">
        <b className="font-semibold">{String(answer)}</b>
        <span className="text-muted-foreground"> / {top}</span>
      </span>
      <Progress
        aria-hidden
        value={Number.isFinite(share) ? Math.min(1, Math.max(0, share)) * 100 : 0}
        className="max-w-56"
        indicatorClassName="bg-foreground/35"
      />
    </div>
  )
}
