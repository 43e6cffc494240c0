/** Pixels that the panel of groups takes beside the navigation. */
export const GROUP_RAIL_WIDTH = 64

export type GroupTypeFilter = 'all' | 'Community' | 'Program'

export interface GroupFilter {
  search: string
  type: GroupTypeFilter
}

export const NO_GROUP_FILTER: GroupFilter = { search: '', type: 'all' }

export const isGroupFilterActive = ({ search, type }: GroupFilter) => search.trim() !== '' || type !== 'all'
