/**
 * Labels the sources of food data and tells by its shape which USDA export a parsed document is.
 * The keys of the labels also form the type of a source.
 */
export const FOOD_SOURCE_LABELS = {
  usda_foundation: 'USDA Foundation Foods',
  usda_sr_legacy: 'USDA SR Legacy',
  uk_cof: 'UK Composition of Foods 2021',
  unknown: 'Unknown Source',
}
export type FoodImportSource = keyof typeof FOOD_SOURCE_LABELS

export const isExcelFileName = (name: string) => /\.xlsx?$/i.test(name)

/** Which of the USDA's exports a document is, and the foods in it. */
export function readUsdaExport(document: unknown): { source: FoodImportSource; foods: unknown } {
  const lists = (document ?? {}) as Record<string, unknown>
  // The foods may stand under "foods" or be the document itself.
  const plain = lists.foods ?? document
  if (Array.isArray(lists.FoundationFoods)) return { source: 'usda_foundation', foods: lists.FoundationFoods }
  if (Array.isArray(lists.SRLegacyFoods)) return { source: 'usda_sr_legacy', foods: lists.SRLegacyFoods }
  // Only the first food is examined; an empty list gives "unknown".
  const first = Array.isArray(plain) ? plain[0] : undefined
  const isExport = Boolean(first?.fdcId && first.foodNutrients)
  return { source: isExport ? 'usda_foundation' : 'unknown', foods: plain }
}
