import { progressPhotoPoses } from '@/lib/forms/questionKinds'
import type { FormField, FormFieldOption } from '@/lib/forms/structure'
import { scaleRange } from './questionChecks'

/** What a number question keeps of a typed text: "1,5 kg" is "1.5", "12." stays on its way to a fraction. */
export function sanitizeNumberText(text: string): string {
  const kept = text.replace(/,/g, '.').replace(/[^\d.-]/g, '')
  const [whole = '', ...fraction] = kept.replace(/-/g, '').split('.')
  const sign = kept.startsWith('-') ? '-' : ''
  return sign + whole + (fraction.length ? `.${fraction.join('')}` : '')
}

const MOST_SCALE_BUTTONS = 11

/** The numbers that a scale offers, rising: at least two, and no more than fit a line. */
export function scaleNumbers(field: FormField): number[] {
  const { min, max } = scaleRange(field)
  const low = Math.min(min, max)
  const count = Math.min(MOST_SCALE_BUTTONS, Math.max(2, Math.floor(Math.abs(max - min)) + 1))
  return Array.from({ length: count }, (_, index) => low + index)
}

/** A multiple choice after one option was ticked or cleared. Exclusive options stand alone, like "None of the above". */
export function toggledChoices(options: FormFieldOption[], chosen: unknown, value: string): string[] {
  const values: string[] = Array.isArray(chosen) ? chosen : []
  if (values.includes(value)) return values.filter((one) => one !== value)
  const isExclusive = (one: string) => options.some((option) => option.value === one && option.exclusive)
  return isExclusive(value) ? [value] : [...values.filter((one) => !isExclusive(one)), value]
}

/** What the client is asked to upload. */
export function uploadRequest(field: FormField): string {
  switch (field.type) {
    case 'photo':
      return 'Upload a photo'
    case 'progress_photos': {
      const asksForPoses = Array.isArray(field.progressPhotosConfig?.poseIds)
      const count = asksForPoses
        ? progressPhotoPoses(field.progressPhotosConfig).poseIds.length
        : (field.photoSlots?.length ?? 0)
      return count ? `Upload ${count} progress photo${count > 1 ? 's' : ''}` : 'Upload progress photos'
    }
    case 'form_video': {
      const { maxVideos = 1, maxDurationSeconds } = field.videoConfig ?? {}
      return `Upload video${maxVideos > 1 ? 's' : ''} (max ${maxDurationSeconds || 60}s each)`
    }
    case 'voice_note':
      return `Record a voice note (max ${field.voiceNoteConfig?.maxDurationMinutes || 2} min)`
    default:
      return 'Attach a file'
  }
}
