/**
 * Fixed choices of text colours, highlight colours and emoji, each written as one string and split
 * at single spaces, so a doubled space would give an empty choice.
 */
export const TEXT_COLOR_PALETTE =
  '#000000 #434343 #666666 #999999 #DC2626 #EA580C #D97706 #65A30D #059669 #0891B2 #2563EB #7C3AED #C026D3 #E11D48'.split(
    ' ',
  )

export const HIGHLIGHT_PALETTE = '#FEF08A #BBF7D0 #BFDBFE #DDD6FE #FBCFE8 #FED7AA #E5E7EB'.split(' ')

export const EMOJI_CHOICES =
  '😀 😄 😅 😂 🙂 😉 😊 😍 🤩 😎 🤔 😮 😴 😢 😤 🥳 🤗 😌 🙏 👍 👎 👏 🙌 🤝 💪 ✊ 👌 🔥 ⭐ ✨ 🎉 💯 ✅ ❌ ⚠️ ❗ ❓ 💡 🎯 🏆 🥇 📈 📉 📅 ⏰ ⚖️ ❤️ 🧠 💧 🍎 🥦 🥗 🥩 🍗 🥚 🥑 🍚 ☕ 🍽️ 🏋️ 🏃 🚴 🧘 ⚽'.split(
    ' ',
  )
