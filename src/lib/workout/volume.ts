/** Whether the sets of a workout section count as training volume; those of a timed one only when told so. */
export function countsTowardVolume(section: { countOnVolume?: boolean | null; isTimed?: boolean | null }): boolean {
  return section.isTimed ? section.countOnVolume === true : section.countOnVolume !== false
}
