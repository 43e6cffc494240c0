/** The emojis offered first, here and in message menus. */
export const REACTION_EMOJIS = '💪 🔥 👏 ✅ 👍 ❤️ 🎉 🙌 😊 😄 😅 😂 🤝 💯 ⭐ 🚀 🏋️ 🥗 💧 😴 📈 🍎 ☕ 🤔 🖕'.split(' ')

export interface Reaction {
  emoji: string
  /** Made by the person who is looking. */
  mine?: boolean
  reactor_name?: string | null
}

export interface ReactionGroup {
  emoji: string
  count: number
  mine: boolean
  names: string[]
}

/** One group for each emoji, in the order in which they first came. */
export function groupReactions(reactions: readonly Reaction[]): ReactionGroup[] {
  const groups = new Map<string, ReactionGroup>()
  for (const { emoji, mine, reactor_name } of reactions) {
    const group = groups.get(emoji) ?? { emoji, count: 0, mine: false, names: [] }
    groups.set(emoji, group)
    group.count += 1
    group.mine ||= Boolean(mine)
    group.names.push(mine ? 'You' : reactor_name || 'Someone')
  }
  return [...groups.values()]
}

const MAX_LENGTH = 16

/** A typed reaction as it is sent: short, and never half a character. */
export const reactionText = (typed: string) =>
  typed
    .trim()
    .slice(0, MAX_LENGTH)
    .replace(/[\uD800-\uDBFF]$/, '')
