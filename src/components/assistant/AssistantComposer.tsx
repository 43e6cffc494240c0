import { Mic, Send } from 'lucide-react'
import { type KeyboardEvent, type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { Textarea } from '@/components/ui/Textarea'
import { VoiceLevelMeter } from '@/components/ui/VoiceLevelMeter'
import { toast } from '@/hooks/toast'
import { microphoneErrorText, useVoiceRecorder, type VoiceRecording } from '@/hooks/useVoiceRecorder'
import { cn } from '@/lib/base/classes'

interface AssistantComposerProps {
  ref: RefObject<HTMLTextAreaElement | null>
  text: string
  onChange: (text: string) => void
  onSend: () => void
  onVoice: (recording: VoiceRecording) => void
  /** An answer is awaited: the next question can be written, but not sent. */
  busy: boolean
}

/** Where a question is typed, or spoken while the microphone button is held. */
export function AssistantComposer({ ref: field, text, onChange, onSend, onVoice, busy }: AssistantComposerProps) {
  const recorder = useVoiceRecorder()
  useEffect(() => {
    // On a phone the keyboard would cover what can be asked.
    if (window.innerWidth >= 768) field.current?.focus()
  }, [field])

  function handleKeyDown(event: KeyboardEvent<HTMLTextAreaElement>) {
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
    event.preventDefault()
    if (!busy) onSend()
  }

  async function finish(isWanted: boolean) {
    const recording = await recorder.stop()
    if (!recording || !isWanted) return
    if (recording.silent) toast.warning('No sound was recorded. Check the microphone.')
    else onVoice(recording)
  }

  return (
    <div data-pinned className="shrink-0 border-border border-t p-3">
      <div className="flex items-end gap-1.5">
        <Textarea
          ref={field}
          rows={2}
          value={text}
          onChange={(event) => onChange(event.target.value)}
          onKeyDown={handleKeyDown}
          placeholder={recorder.recording ? 'Listening...' : 'Ask, or hold the mic'}
          aria-label="Question"
          className="max-h-40 min-h-14 resize-none"
        />
        {recorder.supported && (
          <HoldToTalk
            isRecording={recorder.recording}
            disabled={busy}
            onPress={() => recorder.start().catch((error) => toast.error(microphoneErrorText(error)))}
            onRelease={finish}
          />
        )}
        <Button size="icon" aria-label="Send" title="Send" disabled={busy || !text.trim()} onClick={onSend}>
          <Send />
        </Button>
      </div>
      {recorder.recording && (
        <div className="pt-2">
          <VoiceLevelMeter getLevel={recorder.getLevel} isSilentSoFar={recorder.isSilentSoFar} label="Listening..." />
        </div>
      )}
    </div>
  )
}

interface HoldToTalkProps {
  isRecording: boolean
  disabled: boolean
  onPress: () => void
  /** False when the touch was taken away, as by a scroll or a call: nothing is sent then. */
  onRelease: (isWanted: boolean) => void
}

function HoldToTalk({ isRecording, disabled, onPress, onRelease }: HoldToTalkProps) {
  const button = useRef<HTMLButtonElement>(null)
  const press = useEffectEvent((event: TouchEvent) => {
    event.preventDefault()
    onPress()
  })
  const release = useEffectEvent((event: TouchEvent) => {
    event.preventDefault()
    onRelease(event.type === 'touchend')
  })
  // React listens to touches passively, so the browser would still open its menu on a long press.
  useEffect(() => {
    const target = button.current!
    const handlers = { touchstart: press, touchend: release, touchcancel: release } as const
    const listeners = Object.entries(handlers).map(([type, handle]) => {
      const listener = (event: Event) => handle(event as TouchEvent)
      target.addEventListener(type, listener, { passive: false })
      return () => target.removeEventListener(type, listener)
    })
    return () => {
      for (const remove of listeners) remove()
    }
  }, [])

  return (
    <Button
      ref={button}
      variant="outline"
      size="icon"
      aria-label="Hold to talk"
      title="Hold to talk"
      aria-pressed={isRecording}
      disabled={disabled}
      onMouseDown={onPress}
      onMouseUp={() => onRelease(true)}
      // Also before the microphone has started: nobody would hear the button come up outside.
      onMouseLeave={() => onRelease(true)}
      className={cn(isRecording && 'animate-pulse border-destructive text-destructive')}
    >
      <Mic />
    </Button>
  )
}
