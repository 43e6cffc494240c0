/*
 * Offers the button that starts a voice recording and the bar shown while it runs. The recording
 * itself belongs to the hook whose members arrive as props; the bar adds a clock of its own and
 * ends the recording by either keeping or dropping it.
 */
import { Mic, Square } from 'lucide-react'
import { useEffect, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { VoiceLevelMeter } from '@/components/ui/VoiceLevelMeter'
import type { VoiceNote } from '@/hooks/chat/useVoiceNote'
import { formatClock } from '@/lib/base/formats'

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
export function VoiceRecordingBar({ startedAt, getLevel, isSilentSoFar, finishRecording }: VoiceNote) {
  // Starting from startedAt makes the first drawing show zero seconds.
  const [now, setNow] = useState(startedAt)
  useEffect(() => {
    // Two ticks a second keep the shown time from lagging a full second. The cleanup stops the
    // timer when the bar goes away.
    const timer = setInterval(() => setNow(Date.now()), 500)
    return () => clearInterval(timer)
  }, [])
  // Measured from the clock rather than by counting ticks, so late timers lose no time: 2500 ms
  // gives 2 seconds. The lower bound holds it at zero if the system clock is set back.
  const seconds = Math.max(0, Math.floor((now - startedAt) / 1000))
  return (
    <div className="flex min-h-24 flex-wrap items-center gap-3 rounded-control border border-input px-3 py-2">
      <span aria-hidden className="size-2.5 animate-pulse rounded-full bg-destructive" />
      <span className="text-sm tabular-nums">{formatClock(seconds)}</span>
      <VoiceLevelMeter getLevel={getLevel} isSilentSoFar={isSilentSoFar} label="Recording…" />
      <span className="ml-auto flex gap-2">
        <Button variant="ghost" size="sm" onClick={() => finishRecording(false)}>
          Cancel
        </Button>
        <Button size="sm" onClick={() => finishRecording(true)}>
          <Square /> Stop and attach
        </Button>
      </span>
    </div>
  )
}
