/** Amplitudes below this are the noise of a microphone that hears nothing. */
const SILENCE_PEAK_THRESHOLD = 0.005
const READING_MS = 50
const FFT_SIZE = 1024
/** Readings before a verdict: 1.5 s while recording, half a second at the end. */
const READINGS_LIVE = 30
const READINGS_FINAL = 10

export interface LevelMeter {
  /** The latest peak, from 0 to 1. */
  level: () => number
  /** Whether nothing has been heard; null when it is too early to say. */
  isSilentSoFar: () => boolean | null
  wasSilent: () => boolean | null
  close: () => void
}

/** Measures how loud a microphone is. Null where the browser can't. */
export function openLevelMeter(stream: MediaStream): LevelMeter | null {
  try {
    const context = new AudioContext()
    void context.resume().catch(() => {})
    const analyser = context.createAnalyser()
    analyser.fftSize = FFT_SIZE
    context.createMediaStreamSource(stream).connect(analyser)

    const samples = new Float32Array(FFT_SIZE)
    let level = 0
    let peak = 0
    let readings = 0
    const timer = setInterval(() => {
      if (context.state !== 'running') return
      analyser.getFloatTimeDomainData(samples)
      const loudest = samples.reduce((max, sample) => Math.max(max, Math.abs(sample)), 0)
      level = Math.min(1, loudest)
      peak = Math.max(peak, loudest)
      readings += 1
    }, READING_MS)

    const verdictAfter = (needed: number) => () => (readings < needed ? null : peak < SILENCE_PEAK_THRESHOLD)
    return {
      level: () => level,
      isSilentSoFar: verdictAfter(READINGS_LIVE),
      wasSilent: verdictAfter(READINGS_FINAL),
      close: () => {
        clearInterval(timer)
        void context.close().catch(() => {})
      },
    }
  } catch {
    return null
  }
}
