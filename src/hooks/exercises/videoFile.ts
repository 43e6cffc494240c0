const MAX_SECONDS = 60

/** A muted video element for reading a chosen file; `release` gives its memory back. */
function openVideo(file: File) {
  const video = document.createElement('video')
  const url = URL.createObjectURL(file)
  video.muted = true
  video.playsInline = true
  video.preload = 'metadata'
  return { video, load: () => (video.src = url), release: () => URL.revokeObjectURL(url) }
}

const once = (video: HTMLVideoElement, event: string) =>
  new Promise<void>((resolve, reject) => {
    video.addEventListener(event, () => resolve(), { once: true })
    video.addEventListener('error', () => reject(new Error('The video cannot be read')), { once: true })
  })

/** Whether a clip lasts a minute at most. One that the browser cannot read does not pass. */
export async function isVideoWithinDurationLimit(file: File): Promise<boolean> {
  const { video, load, release } = openVideo(file)
  try {
    const loaded = once(video, 'loadedmetadata')
    load()
    await loaded
    return video.duration <= MAX_SECONDS
  } catch {
    return false
  } finally {
    release()
  }
}

/** The picture one second into the clip as a data URL; empty when it cannot be drawn. */
export async function captureVideoThumbnail(file: File): Promise<string> {
  const { video, load, release } = openVideo(file)
  try {
    const loaded = once(video, 'loadeddata')
    video.preload = 'auto'
    load()
    await loaded
    const sought = once(video, 'seeked')
    video.currentTime = 1
    await sought
    const canvas = document.createElement('canvas')
    canvas.width = video.videoWidth
    canvas.height = video.videoHeight
    canvas.getContext('2d')?.drawImage(video, 0, 0)
    return canvas.toDataURL('image/jpeg')
  } catch {
    return ''
  } finally {
    release()
  }
}
