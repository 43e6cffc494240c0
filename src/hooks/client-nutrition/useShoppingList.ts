/*
 * Builds the shopping list for a client's plan in memory, and saves it or sends it as a message.
 * The plans determine which foods to load, and the foods' units together with the choices
 * determine the list. Every change of choice makes a new choices object, which both rebuilds the
 * list and ends the "sent" state. Saving and sending take the list as an argument and add the
 * excluded options to it.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { useHydratedFoods } from '@/hooks/foods/useFoods'
import { toast } from '@/hooks/toast'
import { toIsoDate } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { clientsWrittenTo } from '@/lib/chat/cache'
import { clientQuery } from '@/lib/client/cache'
import { saveShoppingList, sendShoppingList } from '@/lib/client-nutrition/api'
import { clientNutritionPlansQuery, shoppingListChanged, shoppingListQuery } from '@/lib/client-nutrition/cache'
import { activeClientNutritionPlan } from '@/lib/client-nutrition/plans'
import {
  buildShoppingList,
  optionKeyOf,
  planToShopFor,
  type ShoppingList,
  type ShoppingOptionRef,
  shoppingFoodIds,
  shoppingListText,
  shoppingListToSave,
} from '@/lib/client-nutrition/shoppingList'
import { retryFailedFoods } from '@/lib/foods/cache'

interface Choices {
  weeks: number
  excluded: ShoppingOptionRef[]
}

/** What the client has to buy for the plan, made anew with every choice, and the ways to pass it on. */
export function useShoppingList(clientId: string, orgId: string) {
  const [choices, setChoices] = useState<Choices>({ weeks: 1, excluded: [] })
  // Holds the very object that was sent, not a copy, since isSent compares by identity. Going to 2
  // weeks and back to 1 therefore counts as not sent.
  const [sentChoices, setSentChoices] = useState<Choices | null>(null)
  const lastList = useQuery(shoppingListQuery(clientId)).data
  const client = useQuery(clientQuery(clientId)).data

  const plans = useQuery(clientNutritionPlansQuery(clientId, orgId))
  const plan = useMemo(() => planToShopFor(plans.data ?? []), [plans.data])
  const followed = useMemo(() => activeClientNutritionPlan(plans.data ?? []), [plans.data])
  const foodIds = useMemo(() => shoppingFoodIds(plan?.content_json), [plan])
  // A unit weighs what its food says, so without the foods there is no list.
  const { foods, isHydrating, hasFailed } = useHydratedFoods(foodIds)

  // Null as long as the plan or its foods are missing. The time is taken inside the memo, so a
  // mere render doesn't give the list a new date.
  const list = useMemo(() => {
    if (!plan || isHydrating || hasFailed) return null
    const units = new Map(foods.map((food) => [food.id, food.servingUnits]))
    return buildShoppingList(plan, { ...choices, units, now: new Date() })
  }, [plan, foods, isHydrating, hasFailed, choices])

  const toSave = (made: ShoppingList) => shoppingListToSave(made, choices.excluded)
  const save = useMutation({
    mutationFn: (made: ShoppingList) => saveShoppingList(clientId, toSave(made)),
    meta: { unreported: 'The copied text is what counts' },
    onSuccess: () => shoppingListChanged(clientId),
  })
  const send = useMutation({
    // The message text is made from the same list that is stored with it, so the two can't differ.
    mutationFn: (made: ShoppingList) => sendShoppingList(clientId, { ...toSave(made), message_body: textOf(made) }),
    meta: { unreported: 'Has a text of its own' },
    onError: () => toast.error('Could not send the shopping list', { description: 'Nothing was posted. Try again.' }),
    onSuccess: () => {
      setSentChoices(choices)
      toast.success(`Sent to ${client?.full_name || 'client'}`, {
        description: 'Shopping list posted in the conversation',
      })
      return Promise.all([shoppingListChanged(clientId), clientsWrittenTo()])
    },
  })

  return {
    plan,
    /** The client may follow another one. */
    followed,
    list,
    weeks: choices.weeks,
    chooseWeeks: (weeks: number) => setChoices({ ...choices, weeks }),
    isExcluded: (option: ShoppingOptionRef) => choices.excluded.some(isSameAs(option)),
    /** Leaves an option out, or takes it in again. */
    toggleOption: (option: ShoppingOptionRef) => {
      const others = choices.excluded.filter((one) => !isSameAs(option)(one))
      // Nothing was filtered out, so the option was still in the list and is now excluded. With A
      // and B excluded, toggling A leaves B, and toggling C gives A, B and C.
      const wasIncluded = others.length === choices.excluded.length
      setChoices({ ...choices, excluded: wasIncluded ? [...others, option] : others })
    },
    lastSentAt: lastList?.last_sent_at,
    isLoading: plans.isLoading || isHydrating,
    hasFailed: plans.isLoadingError || hasFailed,
    // The plans go first, as the food ids come from them. Only a failed first load counts here; if
    // a later refresh fails, the plans already loaded stay in use.
    retry: () => (plans.isLoadingError ? plans.refetch() : retryFailedFoods(orgId)),
    textOf,
    save: save.mutate,
    send: send.mutate,
    isSending: send.isPending,
    isSent: sentChoices === choices,
  }
}

/**
 * Dated by when the list was made, not by when the text is asked for.
 */
const textOf = (list: ShoppingList) => shoppingListText(list, formatDayMonthYear(toIsoDate(new Date(list.generatedAt))))

/**
 * Compares by key, because two references to the same option can be different objects.
 */
const isSameAs = (option: ShoppingOptionRef) => (other: ShoppingOptionRef) => optionKeyOf(option) === optionKeyOf(other)
