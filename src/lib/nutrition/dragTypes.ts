/** The data types with which foods and recipes are dragged from the library into a plan. */
export const FOOD_DRAG_TYPE = 'application/food'
export const SIDEBAR_ITEM_DRAG_TYPE = 'application/sidebar-item'
export const RECIPE_DRAG_TYPE = 'application/recipe'
