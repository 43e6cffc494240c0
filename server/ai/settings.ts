/**
 * The AI provider: any service that speaks the usual chat and transcription requests.
 * AI_URL (its URL up to the version, such as https://ai.example/v1), AI_KEY, AI_MODEL, AI_VOICE_MODEL,
 * AI_PICTURE_MODEL and AI_PRICE (US dollars for a million tokens). AI_MODEL_FAST, AI_MODEL_BALANCED and AI_MODEL_SMART
 * name the models of the tiers until the operator chooses others.
 */
export const aiSettings = () => ({
  url: process.env.AI_URL?.replace(/\/$/, ''),
  key: process.env.AI_KEY || process.env.OPENAI_API_KEY || undefined,
  /** Makes projects and keys at the provider, and reads what they used. */
  adminKey: process.env.OPENAI_ADMIN_KEY || undefined,
  model: process.env.AI_MODEL || null,
  voiceModel: process.env.AI_VOICE_MODEL || null,
  pictureModel: process.env.AI_PICTURE_MODEL || null,
  /** A JSON file with the prices and abilities of models, which no provider's list has. */
  modelsFile: process.env.AI_MODELS_FILE || undefined,
  maxOutputPrice: numberOf(process.env.AI_PRICE_CEILING) ?? 30,
  /** What an account may spend in a month unless the operator says otherwise. */
  spendLimit: numberOf(process.env.AI_SPEND_LIMIT),
  price: numberOf(process.env.AI_PRICE),
})

const numberOf = (text: string | undefined) => (text && Number.isFinite(Number(text)) ? Number(text) : null)

export const hasProvider = () => Boolean(aiSettings().url)

/** "openai" for https://api.openai.com/v1 */
export function providerName() {
  const { url } = aiSettings()
  if (!url || !URL.canParse(url)) return 'none'
  const { hostname } = new URL(url)
  return /(?<![^.])([^.]+)\.[a-z]+$/i.exec(hostname)?.[1] ?? hostname
}

/** Answers written by plain rules on this server. */
export const LOCAL = 'local'
