/*
 * Puts names of foods through toldByName and compares the allergens it finds with those expected.
 * The expectations come from a table written by hand, then from the curated foods stored as CSV.
 * There the comparison runs both ways: nothing stored may be missed, and what is found besides
 * must be a known exception. A last test looks at the order of the word lists themselves.
 */
import { readFileSync } from 'node:fs'
import { describe, expect, it, test } from 'vitest'
import { ALLERGEN_INFO } from '@/data/nutrition/allergens'
import { FOOD_WORDS } from '@/data/nutrition/foodWords'
import { normalizeSearchText } from '@/lib/base/search'
import { parseCuratedCsv, toCuratedFood } from '@/lib/foods/curatedFoods'
import { toldByName } from './foodWords'

/**
 * Holdings that are no key of ALLERGEN_INFO are dropped here, so that the tests compare allergens
 * alone.
 */
const allergensIn = (name: string) => [...toldByName(name).holds].filter((one) => one in ALLERGEN_INFO)

describe('the name of a food tells its allergens', () => {
  // A row is a name and its allergens with spaces between them, or an empty text for none. In
  // "Spaghetti, gluten free" the comma starts a part that holds nothing but the denial, so it
  // counts for the whole food and the gluten goes. In "Pasta with gluten-free sauce" the denial
  // shares its part with "sauce", so the pasta keeps its gluten.
  it.each([
    // What people eat every day
    ['Spaghetti', 'gluten'],
    ['Penne rigate', 'gluten'],
    ['Tortilla wraps', 'gluten'],
    ['Wholewheat toast', 'gluten'],
    ['Oatcakes', 'gluten'],
    ['Porridge', 'gluten'],
    ['Naan', 'gluten'],
    ['Udon noodles', 'gluten'],
    ['Cous cous', 'gluten'],
    ['Weet-bix', 'gluten'],
    ['Wholegrain crispbread with millet', 'gluten'],
    ['Multigrain loaf', 'gluten'],
    ['Rice, brown, wholegrain, boiled', ''],
    ['Wholegrain corn', ''],
    ['Ρύζι ολικής', ''],
    ["Za'atar", 'sesame'],
    ['Salad cream', 'eggs mustard'],
    ['Brazils', 'tree_nuts'],
    ['Granola', 'gluten tree_nuts'],
    ['Pizza slice', 'gluten dairy'],
    ['Pancakes', 'gluten eggs dairy'],
    ['Mixed nuts', 'tree_nuts peanuts'],
    ['Walnuts', 'tree_nuts'],
    ['Marzipan', 'tree_nuts'],
    ['Peanuts', 'peanuts'],
    ['Feta', 'dairy'],
    ['Skyr', 'dairy'],
    ['Halloumi, grilled', 'dairy'],
    ['Mayo', 'eggs mustard'],
    ['Soybeans', 'soy'],
    ['Teriyaki sauce', 'soy gluten'],
    ['Hake fillet', 'fish'],
    ['Caviar', 'fish'],
    ['Crabmeat', 'shellfish molluscs'],
    ['Langoustines', 'shellfish molluscs'],
    ['Hummus', 'sesame'],
    ['Lupini beans', 'lupin'],
    ['Celeriac', 'celery'],
    ['Red wine', 'sulphites'],
    ['Apricots, dried', 'sulphites'],
    // In Greek, in any form
    ['Ψωμί ολικής άλεσης', 'gluten'],
    ['ΜΑΚΑΡΟΝΙΑ', 'gluten'],
    ['Νιφάδες βρώμης', 'gluten'],
    ['Φέτα ΠΟΠ', 'dairy'],
    ['Στραγγιστό γιαούρτι 2%', 'dairy'],
    ['Αυγά βραστά', 'eggs'],
    ['Ασπράδια αυγών', 'eggs'],
    ['Αμύγδαλα', 'tree_nuts'],
    ['Καρύδια', 'tree_nuts'],
    ['Φιστίκια Αιγίνης', 'tree_nuts'],
    ['Φιστικοβούτυρο', 'peanuts'],
    ['Ξηροί καρποί', 'tree_nuts peanuts'],
    ['Σολομός ψητός', 'fish'],
    ['Τόνος σε νερό', 'fish'],
    ['Γαρίδες', 'shellfish molluscs'],
    ['Ταχίνι', 'sesame'],
    ['Σπανακόπιτα', 'gluten eggs dairy'],
    ['Χωριάτικη σαλάτα', 'dairy'],
    // Words that are put together
    ['Γαριδομακαρονάδα', 'shellfish molluscs gluten'],
    ['Λουκανικόπιτες', 'gluten'],
    ['Κουλουράκια', 'gluten'],
    ['Τυρόψωμο', 'gluten dairy'],
    ['Χταποδάκι ξυδάτο', 'shellfish molluscs'],
    ['Vollkornbrot', 'gluten'],
    ['Käsespätzle', 'gluten eggs dairy'],
    // As menus have it
    ['Tortilla española', 'eggs'],
    ['Maultaschen', 'gluten'],
    ['Crème caramel', 'eggs dairy'],
    ['Spaghetti alle vongole', 'gluten shellfish molluscs'],
    // What only sounds like it
    ['Rice cakes', ''],
    ['Rice noodles', ''],
    ['Buckwheat groats', ''],
    ['Coconut milk', ''],
    ['Coconut', ''],
    ['Nutmeg', ''],
    ['Eggplant', ''],
    ['Butternut squash', ''],
    ['Butter beans', ''],
    ['Water chestnuts', ''],
    ['Cream of tartar', ''],
    ['Corn tortillas', ''],
    ['Ginger beer', ''],
    ['Kidney beans', ''],
    ['Chickpeas', ''],
    ['Oyster mushrooms', ''],
    ['Pea protein powder', ''],
    ['Καρύδα τριμμένη', ''],
    ['Γάλα καρύδας', ''],
    ['Φέτες γαλοπούλας', ''],
    ['Πατάτες τηγανιτές', ''],
    ['Καστανό ρύζι', ''],
    ['Κόκα κόλα', ''],
    // What something is made of
    ['Peanut butter', 'peanuts'],
    ['Cashew butter', 'tree_nuts'],
    ['Cocoa butter', ''],
    ['Almond milk', 'tree_nuts'],
    ['Oat milk', 'gluten'],
    ['Soya milk latte', 'soy'],
    ['Goat milk yoghurt', 'dairy'],
    ['Soya yoghurt', 'soy'],
    ['Γάλα αμυγδάλου', 'tree_nuts'],
    ['Γάλα βρώμης', 'gluten'],
    ['Almond flour', 'tree_nuts'],
    ['Red lentil pasta', ''],
    ['Αλεύρι ρυζιού', ''],
    ['Buckwheat and wheat bread', 'gluten'],
    ['Porridge oats, milk, honey', 'gluten dairy'],
    ['Rice with milk', 'dairy'],
    ['Peanuts, butter', 'peanuts dairy'],
    ['Almond milk chocolate', 'tree_nuts dairy soy'],
    // What a name says isn't in it
    ['Gluten-free pasta', ''],
    ['Spaghetti, gluten free', ''],
    ['Gluten-free bread with barley malt', 'gluten'],
    ['Egg and dairy free muffin', 'gluten'],
    ['Vegan cheese', ''],
    ['Vegan mayonnaise', 'mustard'],
    ['Chocolate protein, vegan', 'soy'],
    // It is said of the sauce alone.
    ['Pasta with gluten-free sauce', 'gluten'],
    ['Feta and vegan sausage', 'dairy'],
    ['Lactose-free yoghurt', 'dairy'],
    ['Lactose free drink', 'dairy'],
    ['Eggs, free range', 'eggs'],
    ['Free range egg', 'eggs'],
    ['Muesli without nuts', 'gluten'],
    ['Pizza, no cheese', 'gluten dairy'],
    ['Ψωμί χωρίς γλουτένη', ''],
    ['Ice cream, no added sugar', 'dairy'],
    // Several at once
    ['Tuna mayo sandwich', 'fish eggs mustard gluten'],
    ['Crab sticks (surimi)', 'fish shellfish gluten eggs'],
    ['Caesar salad', 'fish eggs dairy mustard gluten'],
    ['Egg fried rice with soy sauce', 'eggs soy gluten'],
    ['Greek yoghurt, walnuts & honey', 'dairy tree_nuts'],
    ['Fish and chips, battered', 'fish gluten'],
    ['Chicken Kiev', 'gluten eggs dairy'],
    ['Mac & cheese', 'gluten dairy'],
  ])('%s: %s', (name, allergens) => {
    // Splitting '' yields one empty text, which the filter drops, so such a row expects an empty
    // list. Both sides are sorted because the order of the holdings doesn't matter. An allergen
    // too many fails a row just as one too few does.
    expect(allergensIn(name).sort()).toEqual(allergens.split(' ').filter(Boolean).sort())
  })
})

/** What a name suggests and the food doesn't hold: better withheld once too often. */
const SUGGESTED = [
  // Soups and stews are mostly begun with celery, and chocolate mostly holds soy.
  ...['Tomato soup: celery', 'Pumpkin soup: celery', 'Lentil soup (fakes): celery', 'Beef stew with potatoes: celery'],
  'Chocolate cake: soy',
]

test('for each food of the platform the name alone finds what is stored with it, and nothing besides', () => {
  // The path is resolved from this test's own place, three folders below the root, and not from
  // where the tests are started.
  const list = readFileSync(new URL('../../../public/data/curated-foods.csv', import.meta.url), 'utf8')
  const foods = parseCuratedCsv(list).map(toCuratedFood)
  // With an empty list nothing could be missed, and the next check would pass without having tried
  // a name.
  expect(foods.length).toBeGreaterThan(400)
  const told = foods.map(({ name, allergens_json: stored }) => ({ name, stored, found: allergensIn(name) }))
  // Each miss becomes a text such as "Name: gluten", so that a failure shows which food lacks
  // which allergen.
  const missed = told.flatMap(({ name, stored, found }) =>
    stored.filter((one) => !found.includes(one as never)).map((one) => `${name}: ${one}`),
  )
  expect(missed).toEqual([])
  // Prawns and mussels are one to whoever must not eat them.
  const isSeafood = (one: string) => one === 'shellfish' || one === 'molluscs'
  // A find is let through if it is stored, or if it is seafood and the food is stored with either
  // kind. With "shellfish" stored, a found "molluscs" is no surplus; with "fish" alone stored, it
  // is. The check for misses above makes no such allowance.
  const besides = told.flatMap(({ name, stored, found }) =>
    found
      .filter((one) => !stored.includes(one) && !(isSeafood(one) && stored.some(isSeafood)))
      .map((one) => `${name}: ${one}`),
  )
  // The lists must match exactly: a new surplus fails until it is listed, and so does a listed one
  // that no longer turns up.
  expect(besides.sort()).toEqual(SUGGESTED.sort())
})

test('a word is found in its list by the alphabet', () => {
  for (const { words } of FOOD_WORDS) {
    const listed = words.split(', ').map(normalizeSearchText)
    // The order is that of the normalized text by character codes, so a space sorts before a
    // letter and Greek after Latin. toSorted returns a copy; sorting in place would compare the
    // list with itself and could not fail.
    expect(listed).toEqual(listed.toSorted())
  }
})
