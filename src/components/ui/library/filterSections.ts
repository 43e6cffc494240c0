export interface FilterOption {
  value: string
  label: string
  /** A tag's colour. */
  swatchClass?: string
}

/** One group of filters of a list, with what is chosen in it. */
export interface FilterSection {
  id: string
  label: string
  options: readonly FilterOption[]
  selected: readonly string[]
  onToggle: (value: string) => void
  onClear?: () => void
  /** Shown when there is nothing to choose from. */
  emptyText?: string
}

export const countSelected = (sections: readonly FilterSection[]) =>
  sections.reduce((sum, section) => sum + section.selected.length, 0)

export function clearSection(section: FilterSection) {
  if (section.onClear) section.onClear()
  else for (const value of section.selected) section.onToggle(value)
}
