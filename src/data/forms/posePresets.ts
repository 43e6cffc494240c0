/** Quick choices among the poses of a progress photo question. */
export const PROGRESS_PHOTO_PRESETS: readonly {
  label: string
  description: string
  accepts: (pose: { name: string }) => boolean
}[] = [
  { label: 'All 6', description: 'Front, side and back, relaxed and flexed', accepts: () => true },
  { label: 'Relaxed', description: 'Front, side and back, relaxed', accepts: ({ name }) => /relaxed/i.test(name) },
  { label: 'Flexed', description: 'Front, side and back, flexed', accepts: ({ name }) => /flexed/i.test(name) },
]
