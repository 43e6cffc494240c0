import { useEffect, useEffectEvent, useState } from 'react'
import { cn } from '@/lib/base/classes'

const VOICE_LEVEL_BARS = 6
const QUIETEST_DB = -60
/** What is left of the shown level after each frame, so that bars fall slower than the voice. */
const DECAY = 0.88
const SILENCE_CHECK_MS = 400

interface VoiceLevelMeterProps {
  getLevel: () => number
  isSilentSoFar: () => boolean | null
  label?: string
}

/** Bars that follow the voice while it is recorded, and a warning when nothing is heard. */
export function VoiceLevelMeter({ getLevel, isSilentSoFar, label }: VoiceLevelMeterProps) {
  const [litBars, setLitBars] = useState(0)
  const [isSilent, setIsSilent] = useState(false)
  const readLevel = useEffectEvent(getLevel)
  const readSilence = useEffectEvent(isSilentSoFar)

  useEffect(() => {
    let shown = 0
    let checkedAt = performance.now()
    let frame = requestAnimationFrame(function draw(now) {
      shown = Math.max(loudness(readLevel()), shown * DECAY)
      // Bar i lights at (i + 0.5) / 6.
      setLitBars(Math.floor(shown * VOICE_LEVEL_BARS + 0.5))
      if (now - checkedAt > SILENCE_CHECK_MS) {
        checkedAt = now
        setIsSilent(readSilence() === true)
      }
      frame = requestAnimationFrame(draw)
    })
    return () => cancelAnimationFrame(frame)
  }, [])

  const text = isSilent ? 'No sound. Check the microphone.' : label
  return (
    <span className={cn('inline-flex items-center gap-2 text-dense', isSilent && 'text-destructive')}>
      <span className="flex items-end gap-[2px]" aria-hidden>
        {Array.from({ length: VOICE_LEVEL_BARS }, (_, bar) => (
          <span
            key={bar}
            className={cn(
              'w-[3px] rounded-full',
              isSilent ? 'bg-destructive' : 'bg-primary',
              bar >= litBars && 'opacity-20',
            )}
            style={{ height: 5 + 2 * bar }}
          />
        ))}
      </span>
      {text && <span role="status">{text}</span>}
    </span>
  )
}

/** An amplitude as the ear takes it: 0 at -60 dB, 1 at the loudest. */
function loudness(level: number) {
  const decibels = level > 0 ? 20 * Math.log10(level) : -100
  return Math.min(1, Math.max(0, 1 - decibels / QUIETEST_DB))
}
