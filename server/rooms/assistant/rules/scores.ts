import type { Score } from '../told'

/** 1 to 3 of 10, and 1 or 2 of 5: the middle of a scale is neither low nor high. */
const END_OF_SCALE = 0.33

/** Where an answer lies on its scale, from 0 to 1. */
const shareOf = ({ value, min, max }: Score) => (max > min ? (value - min) / (max - min) : 0.5)

export const isNearBottom = (score: Score) => shareOf(score) < END_OF_SCALE
export const isNearTop = (score: Score) => 1 - shareOf(score) < END_OF_SCALE

/** Whether an answer is a bad one. Nobody can tell before somebody has said which end of the scale is the good one. */
export function isPoor(score: Score): boolean {
  if (score.direction === 'neutral') return false
  return score.direction === 'up' ? isNearBottom(score) : isNearTop(score)
}

/** One point up or down, or as little of a long scale, is how people fill in forms. */
export const isRealChange = (from: number, { value, min, max }: Score) =>
  Math.abs(value - from) > Math.max(1, (max - min) / 9)
