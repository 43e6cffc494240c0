/*
 * Checks how reactions are grouped by emoji and how a typed one is cut.
 */
import { expect, it } from 'vitest'
import { groupReactions, reactionText } from './reactions'

it('groups reactions in the order in which their emoji first came', () => {
  const reactions = [
    { emoji: '👍', reactor_name: 'Anna' },
    { emoji: '🔥', mine: true },
    { emoji: '👍', mine: true },
    { emoji: '🔥' },
  ]
  expect(groupReactions(reactions)).toEqual([
    { emoji: '👍', count: 2, mine: true, names: ['Anna', 'You'] },
    { emoji: '🔥', count: 2, mine: true, names: ['You', 'Someone'] },
  ])
})

it('sends a short reaction and never half a character', () => {
  expect(reactionText('  🎉 ')).toBe('🎉')
  // The cut at 16 code units falls inside the eighth emoji (1 + 7 * 2 = 15), so its first half
  // goes too.
  expect(reactionText(`a${'🎉'.repeat(10)}`)).toBe(`a${'🎉'.repeat(7)}`)
})
