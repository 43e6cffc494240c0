/*
 * Lays recipes out as rows of the shared library table, with photo, name, star, details and a
 * menu. Each part is a function that `LibraryTable` gets as a prop, and actions go straight to the
 * `tools` of the parent. Columns drop out as the screen narrows: time and tags below `xl`, the
 * category below `lg`. Below `md` the macros also appear as letters in the row's detail.
 */
import { Clock } from 'lucide-react'
import { RecipePhoto } from '@/components/nutrition/recipes/RecipePhoto'
import { Badge } from '@/components/ui/Badge'
import { MEAL_CATEGORY_COLORS } from '@/data/nutrition/mealCategories'
import type { ListSelection } from '@/hooks/useListSelection'
import { totalMinutes } from '@/lib/meals/recipeLibrary'
import { cleanRecipeDisplayName, type Recipe, splitCategories } from '@/lib/nutrition/recipes'
import { MacroCell, MacroLetters } from '../library/ItemMacros'
import { LibraryTable } from '../library/LibraryTable'
import { HasInstructions } from './RecipeCards'
import { RecipeMenu, type RecipeTools } from './RecipeMenu'
import { RecipeStar } from './RecipeStar'

interface RecipeTableProps {
  recipes: Recipe[]
  selection: ListSelection
  tools: RecipeTools
}

export const RecipeTable = ({ recipes, selection, tools }: RecipeTableProps) => (
  <LibraryTable
    items={recipes}
    selection={selection}
    selectAllLabel="Select all recipes"
    nameTitle="Name"
    lead={({ image_url }) => <RecipePhoto url={image_url} alt="" className="size-10 rounded-control object-cover" />}
    nameOf={({ name }) => cleanRecipeDisplayName(name)}
    trail={(recipe) => (
      <>
        {recipe.instructions_text && <HasInstructions />}
        <RecipeStar isFavourite={recipe.is_favourite} onToggle={() => tools.onStar(recipe)} />
      </>
    )}
    detail={(recipe) => <MacroLetters macros={recipe} className="md:hidden" />}
    columns={[
      {
        title: 'Category',
        className: 'w-36 max-lg:hidden',
        // One category field can name several categories, and each gets its own badge. The name is
        // both the React key and the key of the colour, so a name without a colour entry gets no
        // extra class.
        cell: ({ category }) => (
          <span className="flex flex-wrap gap-1">
            {splitCategories(category).map((name) => (
              <Badge key={name} className={MEAL_CATEGORY_COLORS[name]}>
                <span className="capitalize">{name}</span>
              </Badge>
            ))}
          </span>
        ),
      },
      {
        title: 'Total Time',
        className: 'w-28 max-xl:hidden',
        // The total comes from `totalMinutes`, which gets the whole recipe.
        cell: (recipe) => {
          const minutes = totalMinutes(recipe)
          // Zero shows as a dash, so that a row doesn't claim the dish takes "0 min".
          if (minutes === 0) return '—'
          return (
            <span className="inline-flex items-center gap-1 tabular-nums">
              <Clock className="size-3.5" aria-hidden />
              {minutes} min
            </span>
          )
        },
      },
      { title: 'Macros', className: 'w-48', cell: (recipe) => <MacroCell macros={recipe} /> },
      {
        title: 'Tags',
        className: 'w-44 max-xl:hidden',
        // Missing tags become an empty list, because `RecipeTags` reads `length` and slices
        // without a check.
        cell: ({ tags_json }) => <RecipeTags tags={tags_json ?? []} />,
      },
    ]}
    menu={(recipe) => <RecipeMenu recipe={recipe} tools={tools} />}
    onOpen={tools.onOpen}
  />
)

/**
 * Limits the badges per row; `RecipeTags` uses it for both the cut and the count of the rest.
 */
const SHOWN_TAGS = 2

/**
 * Five tags give two badges and "+3"; exactly two give no counter. The tag text is the React key,
 * so tags within one recipe need to differ.
 */
const RecipeTags = ({ tags }: { tags: string[] }) => (
  <span className="flex flex-wrap gap-1">
    {tags.slice(0, SHOWN_TAGS).map((tag) => (
      <Badge key={tag} variant="outline" className="max-w-full capitalize">
        <span className="truncate">{tag}</span>
      </Badge>
    ))}
    {tags.length > SHOWN_TAGS && <Badge>+{tags.length - SHOWN_TAGS}</Badge>}
  </span>
)
