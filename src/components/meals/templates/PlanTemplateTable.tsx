/*
 * Sets up the shared library table for plan templates: icon, name, detail line, type, macros, tags
 * and a menu per row. Opening a row hands over the whole plan, while the menu's actions pass on
 * its id. Narrow screens lose some columns, and the macros then appear in short form under the
 * name.
 */
import { Badge } from '@/components/ui/Badge'
import type { ItemHandlers } from '@/components/ui/library/useItemHandlers'
import type { ListSelection } from '@/hooks/useListSelection'
import type { PlanType } from '@/lib/nutrition/planContent'
import type { NutritionPlan } from '@/lib/nutrition/plans'
import { MacroCell, MacroLetters } from '../library/ItemMacros'
import { LibraryItemMenu } from '../library/LibraryItemMenu'
import { LibraryTable } from '../library/LibraryTable'
import { hasMacros, planTypeIcon } from './planTypes'

/**
 * A type without an entry is shown by its own key, with the badge's `capitalize` raising the first
 * letter: 'structured' reads "Detailed", whereas a key such as 'text' would read "Text".
 */
const TYPE_WORDS: Partial<Record<PlanType, string>> = { structured: 'Detailed', pdf: 'PDF' }

interface PlanTemplateTableProps {
  plans: NutritionPlan[]
  selection: ListSelection
  handlers: ItemHandlers<NutritionPlan>
  /**
   * Kept apart from `handlers` because it also needs the new name and `seen`, both passed on from
   * the menu unchanged.
   */
  onRename: (id: string, name: string, seen: string) => Promise<unknown>
  isDuplicating: boolean
  isDeleting: boolean
}

/**
 * `busy` gathers the props not named here, now isDuplicating and isDeleting, and is spread into
 * each row's menu. A prop added to the interface but not named here would end up there too.
 */
export const PlanTemplateTable = ({ plans, selection, handlers, onRename, ...busy }: PlanTemplateTableProps) => (
  <LibraryTable
    items={plans}
    selection={selection}
    selectAllLabel="Select all templates"
    nameTitle="Template Name"
    lead={({ plan_type }) => <TypeIcon type={plan_type} />}
    detail={(plan) => (
      <>
        {plan.description && <span className="block truncate text-muted-foreground text-xs">{plan.description}</span>}
        {hasMacros(plan) && <MacroLetters macros={plan} className="md:hidden" />}
      </>
    )}
    columns={[
      {
        title: 'Type',
        className: 'w-28',
        cell: ({ plan_type }) => (
          <Badge variant="outline" className="capitalize">
            {TYPE_WORDS[plan_type] ?? plan_type}
          </Badge>
        ),
      },
      { title: 'Macros', className: 'w-48', cell: (plan) => hasMacros(plan) && <MacroCell macros={plan} /> },
      { title: 'Tags', className: 'w-44 max-xl:hidden', cell: ({ tags_json }) => <FirstTags tags={tags_json ?? []} /> },
    ]}
    menu={({ id, name }) => (
      <LibraryItemMenu
        itemName={name}
        itemType="plan"
        onEdit={() => handlers.onEdit(id)}
        onRename={(newName, seen) => onRename(id, newName, seen)}
        onDuplicate={() => handlers.onDuplicate(id)}
        onDelete={() => handlers.onDelete(id)}
        {...busy}
      />
    )}
    onOpen={handlers.onOpen}
  />
)

/**
 * The component is put in a capitalised variable because JSX reads a lower-case tag as an HTML
 * element.
 */
function TypeIcon({ type }: { type: NutritionPlan['plan_type'] }) {
  const Icon = planTypeIcon(type)
  return (
    <span className="flex size-8 shrink-0 items-center justify-center rounded-control bg-tone-nutrition-bg text-tone-nutrition">
      <Icon className="size-4" aria-hidden />
    </span>
  )
}

/**
 * Shows the first two tags and drops the rest without a count: of three tags, the third does not
 * appear.
 */
const FirstTags = ({ tags }: { tags: string[] }) => (
  <span className="flex flex-wrap gap-1">
    {tags.slice(0, 2).map((tag) => (
      <Badge key={tag} variant="outline" className="max-w-full">
        <span className="truncate">{tag}</span>
      </Badge>
    ))}
  </span>
)
