import { useCallback, useEffect, useRef, useState } from 'react'
import { isNativeShell } from '@/lib/core/native'
import { type LevelMeter, openLevelMeter } from './voiceLevel'

export interface VoiceRecording {
  blob: Blob
  ext: 'm4a' | 'ogg' | 'webm'
  /** Nothing was heard; null when it was too short to say. */
  silent: boolean | null
}

interface Running {
  recorder: MediaRecorder
  chunks: Blob[]
  meter: LevelMeter | null
}

const canRecord = () => Boolean(navigator.mediaDevices?.getUserMedia) && typeof MediaRecorder !== 'undefined'

/** Records from the microphone. `start` fails with the browser's error: show `microphoneErrorText` of it. */
export function useVoiceRecorder() {
  const [supported] = useState(canRecord)
  const [recording, setRecording] = useState(false)
  const running = useRef<Running | null>(null)
  /** Counts starts and the end of the owner: a microphone that comes too late is released again. */
  const attempt = useRef(0)
  /** The attempt that waits for the microphone; 0 for none. */
  const starting = useRef(0)

  const start = useCallback(async () => {
    if (!supported || running.current || starting.current) return
    attempt.current += 1
    const mine = attempt.current
    starting.current = mine
    try {
      const stream = await navigator.mediaDevices.getUserMedia({ audio: true })
      if (mine !== attempt.current) return release(stream)
      running.current = record(stream)
      setRecording(true)
    } finally {
      if (starting.current === mine) starting.current = 0
    }
  }, [supported])

  const stop = useCallback(async (): Promise<VoiceRecording | null> => {
    const ended = running.current
    if (!ended) {
      // The microphone is still being asked for: it must not begin to record when it comes.
      if (starting.current) attempt.current += 1
      starting.current = 0
      return null
    }
    running.current = null
    const silent = ended.meter?.wasSilent() ?? null
    ended.meter?.close()
    await finish(ended.recorder)
    setRecording(false)
    const type = ended.recorder.mimeType || 'audio/webm'
    const blob = new Blob(ended.chunks, { type })
    const ext = type.includes('mp4') ? 'm4a' : type.includes('ogg') ? 'ogg' : 'webm'
    return blob.size > 0 ? { blob, ext, silent } : null
  }, [])

  useEffect(
    () => () => {
      attempt.current += 1
      const dropped = running.current
      running.current = null
      dropped?.meter?.close()
      if (dropped) void finish(dropped.recorder)
    },
    [],
  )

  const getLevel = useCallback(() => running.current?.meter?.level() ?? 0, [])
  const isSilentSoFar = useCallback(() => running.current?.meter?.isSilentSoFar() ?? null, [])
  return { supported, recording, start, stop, getLevel, isSilentSoFar }
}

const CONTAINERS = ['audio/webm;codecs=opus', 'audio/mp4']

function record(stream: MediaStream): Running {
  try {
    const mimeType = CONTAINERS.find((type) => MediaRecorder.isTypeSupported(type))
    const recorder = new MediaRecorder(stream, mimeType ? { mimeType } : {})
    const chunks: Blob[] = []
    recorder.ondataavailable = ({ data }) => void (data.size > 0 && chunks.push(data))
    recorder.start()
    return { recorder, chunks, meter: openLevelMeter(stream) }
  } catch (error) {
    release(stream)
    throw error
  }
}

/** Waits for the last sound and lets go of the microphone. */
async function finish(recorder: MediaRecorder) {
  // A microphone that was unplugged has stopped its recorder already.
  if (recorder.state !== 'inactive') {
    await new Promise((resolve) => {
      recorder.onstop = resolve
      recorder.stop()
    })
  }
  release(recorder.stream)
}

function release(stream: MediaStream) {
  for (const track of stream.getTracks()) track.stop()
}

const BLOCKED = ['NotAllowedError', 'SecurityError', 'PermissionDeniedError']
const MISSING = ['NotFoundError', 'OverconstrainedError', 'DevicesNotFoundError']
const TAKEN = ['NotReadableError', 'TrackStartError', 'AbortError']

/** Says why the microphone did not start, and what helps. */
export function microphoneErrorText(error: unknown): string {
  const name = (error as Error | null | undefined)?.name ?? ''
  if (BLOCKED.includes(name)) {
    return isNativeShell()
      ? "Microphone permission has not been given to the app. Allow it in your phone's Settings, under this app's Permissions."
      : 'Microphone access is blocked for this site. Allow it from the icon next to the address bar.'
  }
  if (MISSING.includes(name)) return 'No microphone was found on this device.'
  if (TAKEN.includes(name)) return 'The microphone could not be started. Another app may be using it.'
  return 'The microphone could not be started.'
}
