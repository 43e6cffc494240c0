import { useState } from 'react'
import { toast } from '@/hooks/toast'
import { microphoneErrorText, useVoiceRecorder, type VoiceRecording } from '@/hooks/useVoiceRecorder'
import { voiceNoteName } from '@/lib/chat/texts'

const SHORTEST_MS = 800
const SILENCE_TOAST_MS = 10_000

interface VoiceNoteOptions {
  onRecorded: (file: File) => void
  /** What is said of a recording without any sound, and of using it all the same. */
  silent: { description: string; useAnyway: string }
}

/** Records a voice note. Too short ones are dropped, silent ones are used only when the person insists. */
export function useVoiceNote({ onRecorded, silent }: VoiceNoteOptions) {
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

  const hand = ({ blob, ext }: VoiceRecording) =>
    onRecorded(new File([blob], voiceNoteName(ext, new Date()), { type: blob.type }))

  async function finishRecording(isWanted: boolean) {
    const recording = await recorder.stop()
    const lasted = Date.now() - startedAt
    if (!isWanted || !recording) return
    if (lasted < SHORTEST_MS) {
      toast.info('Too short. Hold on a little longer.')
    } else if (recording.silent) {
      toast.warning('No sound was recorded. Check the microphone.', {
        description: silent.description,
        duration: SILENCE_TOAST_MS,
        action: { label: silent.useAnyway, onClick: () => hand(recording) },
      })
    } else {
      hand(recording)
    }
  }

  return { ...recorder, startedAt, startRecording, finishRecording }
}

export type VoiceNote = ReturnType<typeof useVoiceNote>
