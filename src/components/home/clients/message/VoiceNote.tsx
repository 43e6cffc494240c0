import { Mic, Square } from 'lucide-react'
import { useEffect, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { VoiceLevelMeter } from '@/components/ui/VoiceLevelMeter'
import { toast } from '@/hooks/toast'
import { microphoneErrorText, useVoiceRecorder, type VoiceRecording } from '@/hooks/useVoiceRecorder'
import { formatClock } from '@/lib/base/formats'
import { type BulkAttachment, voiceNoteName } from '@/lib/home/clients/bulkMessage'

const SHORTEST_MS = 800
const SILENCE_TOAST_MS = 10_000

/** Records a voice note to attach. Too short ones are dropped; silent ones are attached only when the coach insists. */
export function useVoiceNote(onAttach: (attachment: BulkAttachment) => void) {
  const recorder = useVoiceRecorder()
  const [startedAt, setStartedAt] = useState(0)

  async function startRecording() {
    try {
      await recorder.start()
      setStartedAt(Date.now())
    } catch (error) {
      toast.error(microphoneErrorText(error))
    }
  }

  function attach({ blob, ext }: VoiceRecording) {
    onAttach({ file: new File([blob], voiceNoteName(ext, new Date()), { type: blob.type }), type: 'voice' })
  }

  async function finishVoiceRecording(isWanted: boolean) {
    const lasted = Date.now() - startedAt
    const recording = await recorder.stop()
    if (!isWanted || !recording) return
    if (lasted < SHORTEST_MS) {
      toast.info('Too short. Hold on a little longer.')
    } else if (recording.silent) {
      toast.warning('No sound was recorded. Check the microphone.', {
        description: 'The voice message was not attached.',
        duration: SILENCE_TOAST_MS,
        action: { label: 'Attach anyway', onClick: () => attach(recording) },
      })
    } else {
      attach(recording)
    }
  }

  return { ...recorder, startedAt, startRecording, finishVoiceRecording }
}

type VoiceNote = ReturnType<typeof useVoiceNote>

export function RecordButton({ startRecording }: Pick<VoiceNote, 'startRecording'>) {
  return (
    <Button
      variant="ghost"
      size="icon-sm"
      aria-label="Record a voice message"
      title="Record a voice message"
      onClick={startRecording}
    >
      <Mic />
    </Button>
  )
}

/** Stands in for the text box while the microphone is on. */
export function VoiceRecordingBar({ startedAt, getLevel, isSilentSoFar, finishVoiceRecording }: VoiceNote) {
  const [now, setNow] = useState(startedAt)
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), 500)
    return () => clearInterval(timer)
  }, [])
  const seconds = Math.max(0, Math.floor((now - startedAt) / 1000))
  return (
    <div className="flex min-h-24 flex-wrap items-center gap-3 rounded-control border border-input px-3 py-2">
      <span aria-hidden className="size-2.5 animate-pulse rounded-full bg-destructive" />
      <span className="text-sm tabular-nums">{formatClock(seconds)}</span>
      <VoiceLevelMeter getLevel={getLevel} isSilentSoFar={isSilentSoFar} label="Recording…" />
      <span className="ml-auto flex gap-2">
        <Button variant="ghost" size="sm" onClick={() => finishVoiceRecording(false)}>
          Cancel
        </Button>
        <Button size="sm" onClick={() => finishVoiceRecording(true)}>
          <Square /> Stop and attach
        </Button>
      </span>
    </div>
  )
}
