/*
 * Shows the running time and the voice level of a recording, with a button that cancels it. The
 * composer mounts it while recording and places its own send button beside it, so only the
 * cancelling end of finishRecording is used here.
 */
import { Trash2 } from 'lucide-react'
import { useEffect, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { VoiceLevelMeter } from '@/components/ui/VoiceLevelMeter'
import type { VoiceNote } from '@/hooks/chat/useVoiceNote'
import { usePhoneLayout } from '@/hooks/layout'
import { formatClock } from '@/lib/base/formats'

/** Stands in for the text field while the microphone is on. */
export function RecordingStrip({ startedAt, getLevel, isSilentSoFar, finishRecording }: VoiceNote) {
  const isPhone = usePhoneLayout()
  const [now, setNow] = useState(startedAt)
  useEffect(() => {
    // Ticking twice a second keeps the shown second from lagging by nearly a whole one.
    const timer = setInterval(() => setNow(Date.now()), 500)
    return () => clearInterval(timer)
  }, [])
  // Measured from the start and not by counting ticks, so late or skipped ticks add no error: 2600
  // ms gives 2. A start later than now would give a negative number, which becomes 0.
  const seconds = Math.max(0, Math.floor((now - startedAt) / 1000))
  const cancel = () => finishRecording(false)

  return (
    <div className="flex min-h-9 min-w-0 flex-1 flex-wrap items-center gap-x-2.5 px-3 touch:min-h-11 phone:flex-nowrap phone:px-1">
      {isPhone && (
        <Button
          variant="ghost"
          size="icon-sm"
          aria-label="Cancel and delete this recording"
          title="Cancel and delete this recording"
          onClick={cancel}
        >
          <Trash2 />
        </Button>
      )}
      <span aria-hidden className="size-2.5 shrink-0 animate-pulse rounded-full bg-destructive" />
      <span className="text-sm tabular-nums">{formatClock(seconds)}</span>
      <VoiceLevelMeter getLevel={getLevel} isSilentSoFar={isSilentSoFar} label="Recording…" />
      {!isPhone && (
        <Button variant="ghost" size="sm" className="ml-auto" onClick={cancel}>
          Cancel
        </Button>
      )}
    </div>
  )
}
