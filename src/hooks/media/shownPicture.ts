import { loadImage, newCanvas } from '@/hooks/progress/photos/pixelImages'
import type { AttachmentType } from '@/lib/chat/records'
import { Refusal } from '@/lib/core/failures'
import { withoutPlace } from '@/lib/media/withoutPlace'

/** What every browser shows, and every AI provider reads. */
const SHOWN = /^image\/(jpeg|png|webp|gif)$/
/** Of the largest photos that phones take. */
const LONGEST_SIDE = 4096

/**
 * A picture that others will see, without the place where it was taken. An iPhone's HEIC, and the like, becomes a JPEG
 * where this browser can read it.
 */
export async function asShownPicture(file: File): Promise<File> {
  // A second try sends what the first has sent.
  const { lastModified } = file
  const kept = SHOWN.test(file.type) && withoutPlace(new Uint8Array(await file.arrayBuffer()))
  if (kept) return new File(kept, file.name, { type: file.type, lastModified })
  const url = URL.createObjectURL(file)
  try {
    const image = await loadImage(url)
    const { naturalWidth: width, naturalHeight: height } = image
    const scale = Math.min(1, LONGEST_SIDE / Math.max(width, height))
    const [canvas, context] = newCanvas(Math.round(width * scale), Math.round(height * scale))
    // What was transparent would turn black.
    context.fillStyle = 'white'
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.drawImage(image, 0, 0, canvas.width, canvas.height)
    const jpeg = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.9))
    if (!jpeg) throw new Error('The picture could not be written')
    return new File([jpeg], `${file.name.replace(/\.[^.]*$/, '')}.jpg`, { type: 'image/jpeg', lastModified })
  } catch {
    throw new Refusal(`This browser can't read “${file.name}”. Save it as a JPEG or PNG, and choose that.`)
  } finally {
    URL.revokeObjectURL(url)
  }
}

/** A file of a message: a photo is shown, everything else is downloaded as it is. */
export const asSentFile = async <T extends { file: File; type: AttachmentType }>(attachment: T): Promise<T> =>
  attachment.type === 'image' ? { ...attachment, file: await asShownPicture(attachment.file) } : attachment
