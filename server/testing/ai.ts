import { onTestFinished, vi } from 'vitest'
import { AiProvider, KEY } from './aiProvider'

/** An AI provider for one test, with a model for texts, one for pictures and one for recordings. */
export async function withAi(settings: Record<string, string> = {}): Promise<AiProvider> {
  const provider = new AiProvider()
  const url = await provider.start()
  const all = { AI_URL: url, AI_KEY: KEY, AI_MODEL: 'writer', AI_PICTURE_MODEL: 'painter', ...settings }
  for (const [name, value] of Object.entries(all)) vi.stubEnv(name, value)
  // What the server notes about failures is for its operator.
  const warned = vi.spyOn(console, 'warn').mockImplementation(() => {})
  onTestFinished(() => {
    vi.unstubAllEnvs()
    warned.mockRestore()
    provider.stop()
  })
  return provider
}

/** The same answer as models often give it: figures as texts, one for a list of one, `null` for nothing, and talk around it. */
export const untidy = (answer: object) =>
  `Sure! Here is the result {as JSON}:\n\`\`\`json\n${JSON.stringify(loosely(answer), null, 2)}\n\`\`\`\nLet me know if you need more.`

function loosely(value: unknown): unknown {
  if (typeof value === 'number') return String(value)
  if (Array.isArray(value)) {
    if (value.length === 0) return null
    return value.length === 1 && typeof value[0] === 'string' ? value[0] : value.map(loosely)
  }
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([key, inner]) => [key, loosely(inner)]))
}
