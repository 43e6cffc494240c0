// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { microphoneErrorText, useVoiceRecorder } from './useVoiceRecorder'

/** What the microphone hears: the amplitude of every sample. */
let amplitude = 0
let supportedTypes = ['audio/webm;codecs=opus']
const stopTrack = vi.fn()
const getUserMedia = vi.fn()

class FakeRecorder {
  static isTypeSupported = (type: string) => supportedTypes.includes(type)
  state = 'inactive'
  stream: MediaStream
  mimeType: string
  ondataavailable = (_event: { data: Blob }) => {}
  onstop = () => {}
  constructor(stream: MediaStream, { mimeType = '' }: { mimeType?: string }) {
    this.stream = stream
    this.mimeType = mimeType
  }
  start() {
    this.state = 'recording'
  }
  stop() {
    this.state = 'inactive'
    this.ondataavailable({ data: new Blob(['sound']) })
    this.onstop()
  }
}

class FakeAudioContext {
  state = 'running'
  resume = async () => {}
  close = async () => {}
  createMediaStreamSource = () => ({ connect() {} })
  createAnalyser = () => ({ getFloatTimeDomainData: (samples: Float32Array) => samples.fill(-amplitude) })
}

beforeEach(() => {
  vi.useFakeTimers()
  supportedTypes = ['audio/webm;codecs=opus']
  getUserMedia.mockResolvedValue({ getTracks: () => [{ stop: stopTrack }] })
  vi.stubGlobal('MediaRecorder', FakeRecorder)
  vi.stubGlobal('AudioContext', FakeAudioContext)
  Object.defineProperty(navigator, 'mediaDevices', { configurable: true, value: { getUserMedia } })
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.clearAllMocks()
})

it('tells a silent recording from a spoken one, but judges no short one', async () => {
  const { result } = renderHook(() => useVoiceRecorder())
  const recordFor = async (ms: number, loudness: number) => {
    amplitude = loudness
    await act(() => result.current.start())
    await act(() => vi.advanceTimersByTimeAsync(ms))
    const live = result.current.isSilentSoFar()
    const voice = await act(() => result.current.stop())
    return [live, voice?.silent, voice?.ext]
  }
  expect(await recordFor(400, 0)).toEqual([null, null, 'webm'])
  expect(await recordFor(1000, 0)).toEqual([null, true, 'webm'])
  supportedTypes = ['audio/mp4']
  expect(await recordFor(2000, 0)).toEqual([true, true, 'm4a'])
  expect(await recordFor(2000, 0.3)).toEqual([false, false, 'm4a'])
  expect(stopTrack).toHaveBeenCalledTimes(4)
  expect(await act(() => result.current.stop())).toBeNull()
})

it('lets go of the microphone when its owner goes away, also while permission is still asked for', async () => {
  const recording = renderHook(() => useVoiceRecorder())
  await act(() => Promise.all([recording.result.current.start(), recording.result.current.start()]))
  expect(getUserMedia).toHaveBeenCalledOnce()
  recording.unmount()
  await vi.advanceTimersByTimeAsync(0)
  expect(stopTrack).toHaveBeenCalledOnce()

  const asking = renderHook(() => useVoiceRecorder())
  const started = asking.result.current.start()
  asking.unmount()
  await started
  expect(stopTrack).toHaveBeenCalledTimes(2)
})

it('says why the microphone did not start', () => {
  const text = (name: string) => microphoneErrorText(Object.assign(new Error(), { name }))
  expect(text('NotAllowedError')).toContain('address bar')
  expect(text('NotFoundError')).toBe('No microphone was found on this device.')
  expect(microphoneErrorText(null)).toBe('The microphone could not be started.')
})
