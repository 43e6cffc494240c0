const HEIGHTS: Record<string, number | Record<'S' | 'M' | 'L', number>> = {
  daily: 410,
  metric: 410,
  glance: { S: 801, M: 691, L: 605 },
  checkin: 575,
  training: 575,
  photos: 575,
  nutrition: 575,
  videos: 575,
}

/** The height in pixels of a widget on the progress board; none for those that take the room they need. */
export function widgetCardHeight(type: string, size: 'S' | 'M' | 'L' = 'L'): number | undefined {
  const height = HEIGHTS[type]
  return typeof height === 'object' ? height[size] : height
}

/** What the board's chart and the Metrics tab show before anybody has chosen a metric. */
export const DEFAULT_WIDGET_METRIC = 'sys-weight'
