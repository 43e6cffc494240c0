import { newId } from '@/lib/base/ids'
import type { BuilderFood } from './builderFoods'
import type {
  GenerationDeviation,
  Macros,
  MacrosPlanDay,
  MacrosPlanMeal,
  OptionLabel,
  PlanContentDay,
  PlanContentRecipeMeal,
} from './planContent'

/*
 * The model that every plan editor works on. `planConverters.ts` turns stored content into it and back.
 */

export type EditorPlanType = 'TEXT' | 'PDF' | 'MACROS' | 'STRUCTURED'
export type MacroTotals = Macros
export type { OptionLabel }

export const EMPTY_MACROS: Readonly<MacroTotals> = { calories: 0, protein: 0, carbs: 0, fats: 0, fiber: 0 }
export const OPTION_LABELS = ['A', 'B', 'C'] as const satisfies OptionLabel[]
export const MAX_ALTERNATIVES = 3

/** A plan of days built from foods; written and PDF plans have no days. */
export interface EditorPlan<Day = EditorPlanDay> {
  id: string
  title: string
  type: EditorPlanType
  status: 'DRAFT' | 'READY'
  createdAt: Date
  updatedAt: Date
  days: Day[]
  textSource?: TextSource
  pdfSource?: PdfSource
  structuredArtifact?: StructuredArtifact
  metadata?: PlanMetadata
}

export type MacrosPlan = EditorPlan<MacrosPlanDay>

/**
 * A plan while it is edited. Nothing reads its dates then: they would be lost in the browser's copy of unfinished work, and
 * make it another plan with every render.
 */
export type UndatedPlan = Omit<EditorPlan, keyof typeof UNDATED>

/** For what takes a plan with dates. */
export const UNDATED = { createdAt: new Date(0), updatedAt: new Date(0) }

export const withoutDates = ({ createdAt, updatedAt, ...plan }: EditorPlan): UndatedPlan => plan

/** The marks by which a diet strategy knows its days. */
export type StrategyMarkers = Pick<
  PlanContentDay,
  'strategyId' | 'strategyType' | 'isRefeed' | 'copiedFrom' | 'copiedFromId'
>

export interface EditorPlanDay extends StrategyMarkers {
  id: string
  nutritionPlanId: string
  /** Position in the plan. */
  dayIndex: number
  dayName: string
  mealBlocks: MealBlock[]
}

export interface MealBlock {
  id: string
  nutritionPlanDayId: string
  /** Position in the day. */
  mealIndex: number
  mealName: string
  notesToClient?: string
  /** The coach's own names of the options. */
  optionNames?: Partial<Record<OptionLabel, string>>
  /** Only enabled options are shown, counted and stored. */
  optionsEnabled: Record<OptionLabel, boolean>
  options: MealOption[]
  time?: string
  /** What an older plan holds in place of foods. It is stored again as it was until the meal gets foods. */
  storedRecipe?: PlanContentRecipeMeal
}

export interface MealOption {
  id: string
  mealBlockId: string
  optionKey: OptionLabel
  orderIndex: number
  notesToClient?: string
  ingredients: IngredientLine[]
}

export interface IngredientLine {
  id: string
  mealOptionId: string
  lineIndex: number
  foodId?: string
  /** Present once the food was picked or looked up; a loaded line has only its id. */
  food?: BuilderFood
  /** What the line is called on screen. */
  foodLabelRawText: string
  /** As it is stored, for a food that the library has no more. */
  storedCategory?: string
  unitId: string
  quantity?: number
  /** Of the whole quantity. */
  computedTotals: MacroTotals
  /** The last amount whose macros are known, while the food is not: others are worked out from it. */
  measuredAt?: { quantity: number; totals: MacroTotals }
  alternatives: LineAlternative[]
}

/** A food that the client may take instead. */
export interface LineAlternative {
  id: string
  ingredientLineId: string
  altIndex: number
  foodId: string
  food?: BuilderFood
  storedFoodName?: string
  /** The amount that was stored, with its macros: all that is known of a food that the library has no more. */
  measuredAt?: { quantity: number; unitId: string; totals: MacroTotals }
  unitId: string
  quantity: number
  /** As it was when the swap was made; `alternativeEquivalence` says how it is now. */
  equivalenceMeta: EquivalenceMeta
}

export interface EquivalenceMeta {
  isEquivalent: boolean
  deltaCalories: number
  deltaProtein: number
  deltaCarbs: number
  deltaFats: number
  deltaFiber: number
}

export interface TextSource {
  id: string
  nutritionPlanId: string
  textContent: string
  sourceVersionHash: string
}

export interface PdfSource {
  id: string
  nutritionPlanId: string
  documentUrl: string
  documentName: string
  sourceVersionHash: string
  extractedText?: string
  /** ISO, as it is stored. */
  lastGeneratedStructuredAt?: string
}

/** What was read out of a PDF plan's text, for the coach to review. */
export interface StructuredArtifact {
  id: string
  nutritionPlanId: string
  generatedFromType: 'PDF'
  generatedFromVersionHash: string
  status: 'DRAFT'
  needsReviewCount: number
  createdAt: string
  updatedAt: string
  items: StructuredItem[]
}

/** One meal found in a text. */
export interface StructuredItem {
  id: string
  nutritionPlanStructuredId: string
  dayIndex: number
  mealSlot: string
  contentText: string
  needsReview: boolean
}

/** A recipe's own fields while it is edited as a plan, or how far a generated plan landed from its numbers. */
export interface PlanMetadata {
  category?: string
  prepTimeMinutes?: number
  cookTimeMinutes?: number
  servings?: number
  description?: string
  tags?: string[]
  instructions?: string
  imageUrl?: string
  generationDeviations?: GenerationDeviation[]
}

const DEFAULT_TITLES: Record<EditorPlanType, string> = {
  TEXT: 'New Written Plan',
  PDF: 'New PDF Plan',
  MACROS: 'New Macros Plan',
  STRUCTURED: 'New Structured Plan',
}

export const defaultPlanTitle = (type: string): string =>
  Object.hasOwn(DEFAULT_TITLES, type) ? DEFAULT_TITLES[type as EditorPlanType] : 'New Nutrition Plan'

/** A plan to start from. A structured one has no day yet; `newStructuredPlan` makes one with a day. */
export function newPlan(type: 'MACROS', title?: string): MacrosPlan
export function newPlan(type: EditorPlanType, title?: string): EditorPlan
export function newPlan(type: EditorPlanType, title = defaultPlanTitle(type)): EditorPlan | MacrosPlan {
  const now = new Date()
  const plan: EditorPlan = { id: newId(), title, type, status: 'DRAFT', createdAt: now, updatedAt: now, days: [] }
  const source = { id: newId(), nutritionPlanId: plan.id, sourceVersionHash: '' }
  switch (type) {
    case 'TEXT':
      return { ...plan, textSource: { ...source, textContent: '' } }
    case 'PDF':
      return { ...plan, pdfSource: { ...source, documentUrl: '', documentName: '' } }
    case 'MACROS':
      return { ...plan, days: [newMacrosDay(plan.id, 0)] }
    case 'STRUCTURED':
      return plan
  }
}

export function newStructuredPlan(title?: string): EditorPlan {
  const plan = newPlan('STRUCTURED', title)
  return { ...plan, days: [newPlanDay(plan.id, 0)] }
}

export const defaultDayName = (index: number) => `Day ${index + 1}`
export const defaultMealName = (index: number) => `Meal ${index + 1}`

export const newPlanDay = (planId: string, index: number): EditorPlanDay => ({
  id: newId(),
  nutritionPlanId: planId,
  dayIndex: index,
  dayName: defaultDayName(index),
  mealBlocks: [],
})

export function newMealBlock(dayId: string, index: number): MealBlock {
  const id = newId()
  return {
    id,
    nutritionPlanDayId: dayId,
    mealIndex: index,
    mealName: defaultMealName(index),
    optionsEnabled: { A: true, B: false, C: false },
    options: [newMealOption(id, 'A')],
  }
}

export const newMealOption = (mealId: string, optionKey: OptionLabel): MealOption => ({
  id: newId(),
  mealBlockId: mealId,
  optionKey,
  orderIndex: OPTION_LABELS.indexOf(optionKey),
  ingredients: [],
})

export const newIngredientLine = (optionId: string, index: number): IngredientLine => ({
  id: newId(),
  mealOptionId: optionId,
  lineIndex: index,
  foodLabelRawText: '',
  unitId: 'g',
  computedTotals: { ...EMPTY_MACROS },
  alternatives: [],
})

export const newMacrosDay = (planId: string, index: number): MacrosPlanDay => ({
  id: newId(),
  nutritionPlanId: planId,
  dayIndex: index,
  dayName: defaultDayName(index),
  dailyGoal: {},
  meals: [],
})

export const newMacrosMeal = (dayId: string, index: number): MacrosPlanMeal => ({
  id: newId(),
  nutritionPlanDayId: dayId,
  mealIndex: index,
  mealName: defaultMealName(index),
})

/** Tells whether a source text has changed since something was made from it. */
export function hashText(text: string): string {
  let hash = 0
  for (let at = 0; at < text.length; at++) hash = (hash * 31 + text.charCodeAt(at)) | 0
  return Math.abs(hash).toString(36)
}
