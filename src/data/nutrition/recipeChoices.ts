/** Tags that are offered before a practice has its own. */
export const SUGGESTED_RECIPE_TAGS = [
  'Quick',
  'Meal Prep',
  'High Protein',
  'Low Carb',
  'Vegetarian',
  'Vegan',
  'Gluten-Free',
  'Dairy-Free',
  'Budget-Friendly',
  'Family-Style',
]
