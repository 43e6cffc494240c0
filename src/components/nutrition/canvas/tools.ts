import type { CanvasHandlers } from '@/hooks/nutrition/usePlanCanvas'
import type { PlanActions } from '@/hooks/nutrition/usePlanDayMealActions'
import type { BuilderFood, SidebarItem } from '@/lib/nutrition/builderFoods'
import type { GenerationDeviation, OptionLabel } from '@/lib/nutrition/planContent'
import type { FoodLookup } from '@/lib/nutrition/recipeInput'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import type { NamedFood } from '../FoodValuesDialog'

/** What every meal of the canvas works with. The object changes only when foods or recipes arrive. */
export interface CanvasTools {
  actions: PlanActions
  canvas: CanvasHandlers
  findFood: FoodLookup
  allFoods: BuilderFood[]
  knownFoods: () => BuilderFood[]
  createFood: (name: string) => BuilderFood
  /** Asks for the values of a food that was made by typing its name. */
  onGiveValues: (food: NamedFood) => void
  basis: CarbDisplayBasis
  recipes: SidebarItem[]
  deviations: GenerationDeviation[] | undefined
  singleItemMode: boolean
  /** The one meal is a recipe. */
  recipeMode: boolean
  /** Missing where the host can't save recipes. */
  onSaveAsRecipe?: (mealIndex: number, optionKey: OptionLabel) => void
  /** On phones, where the library is a sheet. */
  onOpenLibrary?: (mealId: string) => void
}
