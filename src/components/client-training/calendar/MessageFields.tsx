/*
 * Draws the message part of an activity form: the text, one optional file and the hour of sending.
 * Edits of all three go through `change`, which merges them into the draft's message and hands the
 * result to the parent. The notes at the bottom are worked out anew on each render from the day,
 * hour, time zone and client status.
 */
import { FileText, Image, Mic, Paperclip, Video, X } from 'lucide-react'
import { useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { ChoiceSelect } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'
import { formatDayLabel } from '@/lib/base/dayLabel'
import type { AttachmentType } from '@/lib/chat/records'
import { ACTIVITY_HOURS, messageTimePassed } from '@/lib/client-training/activities/messageTime'
import { type ActivityKindProps, ActivitySection } from './ActivitySection'

/**
 * Typed as a full record, so a new attachment type doesn't compile until it has an icon here.
 */
const FILE_ICONS: Record<AttachmentType, typeof FileText> = { image: Image, video: Video, voice: Mic, file: FileText }

/**
 * Goes by the MIME type that the browser reports, not by the file name. "audio/mpeg" gives
 * "voice", so a music file counts as voice too. "application/pdf" gives "file", and so does the
 * empty type of a file the browser can't place.
 */
function attachmentTypeOf({ type }: File): AttachmentType {
  if (type.startsWith('image/')) return 'image'
  if (type.startsWith('video/')) return 'video'
  return type.startsWith('audio/') ? 'voice' : 'file'
}

export function MessageFields({ draft, onChange, day, repeats, timeZone, clientStatus }: ActivityKindProps) {
  const { message } = draft
  const { body, attachment, sendTime } = message
  const chooser = useRef<HTMLInputElement>(null)
  // Spreads the present message first, so the parent gets a whole message and a change of the hour
  // doesn't drop the text or the file.
  const change = (changes: Partial<typeof message>) => onChange({ message: { ...message, ...changes } })
  // The textarea shows the hook's `text`, not `body`; the draft gets the typed words through this
  // callback.
  const [text, writeText] = useBufferedInput(body, (typed) => change({ body: typed }))
  const FileIcon = attachment && FILE_ICONS[attachment.type]
  // Chooses the note below and also holds back the warning about a paused or archived client,
  // which concerns only a message that still has to wait for its hour.
  const isSentNow = messageTimePassed(timeZone, day, sendTime)
  const isAway = clientStatus === 'paused' || clientStatus === 'archived'
  return (
    <ActivitySection title="Message">
      <Textarea
        aria-label="Message"
        rows={5}
        maxLength={10_000}
        placeholder="Write the message that will be sent to the client's inbox..."
        value={text}
        onChange={(event) => writeText(event.target.value)}
      />
      <div className="flex flex-wrap items-end gap-x-6 gap-y-3">
        <div className="flex min-w-0 flex-col gap-1.5">
          <span className="font-medium text-dense">Attachment</span>
          {attachment && FileIcon ? (
            <span className="flex min-h-9 items-center gap-2 rounded-control bg-muted pr-1 pl-3 text-dense">
              <FileIcon className="size-4 shrink-0 text-muted-foreground" aria-hidden />
              <span className="wrap-anywhere min-w-0">{attachment.file.name}</span>
              <Button
                variant="ghost"
                size="icon-sm"
                aria-label="Remove the file"
                onClick={() => change({ attachment: null })}
              >
                <X />
              </Button>
            </span>
          ) : (
            <Button variant="outline" onClick={() => chooser.current?.click()}>
              <Paperclip />
              Attach file
            </Button>
          )}
          <input
            ref={chooser}
            type="file"
            hidden
            aria-label="Attachment"
            accept="image/*,video/*,audio/*,.pdf,.doc,.docx,.xls,.xlsx"
            onChange={(event) => {
              // The list can be empty when no file was picked; the attachment then stays as it
              // was.
              const file = event.target.files?.[0]
              if (file) change({ attachment: { file, type: attachmentTypeOf(file) } })
              // Without this reset, picking the same file again after removing it would fire no
              // change event, since the input would still hold it.
              event.target.value = ''
            }}
          />
        </div>
        <Field label="Send at">
          {(field) => (
            <div className="flex items-center gap-2 text-dense">
              <ChoiceSelect
                {...field}
                className="w-24"
                value={sendTime}
                options={ACTIVITY_HOURS.map((hour) => ({ value: hour, label: hour }))}
                onChange={(hour) => change({ sendTime: hour })}
              />
              client's time
            </div>
          )}
        </Field>
      </div>
      <p className="text-muted-foreground text-xs">
        {isSentNow
          ? "The time has passed today, so it is sent to the client's inbox right away."
          : `Sent to the client's inbox on ${formatDayLabel(day)} at ${sendTime}. Until then the client sees nothing and you can move or remove it${repeats ? ', and on each repeat at the same time' : ''}.`}
      </p>
      {isAway && !isSentNow && (
        <p role="status" className="text-dense text-warning">
          The client is {clientStatus}: this is only sent if you {clientStatus === 'paused' ? 'resume' : 'restore'} them
          by then.
        </p>
      )}
    </ActivitySection>
  )
}
