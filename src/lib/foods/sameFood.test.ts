/*
 * Checks the comparison that decides whether two names mean the same food. Two tables of pairs fix
 * what is accepted and what is refused, and a last test runs the platform's own list and the table
 * of other names through the same word sets. A refusal is null while 0 is the best acceptance, so
 * results are compared with these values and not by truthiness.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { FOOD_NAMES } from '@/data/foods/names'
import { parseCuratedCsv } from './curatedFoods'
import { foodMatcher, foodWords } from './sameFood'

const differenceOf = (text: string, name: string) => foodMatcher(text)(foodWords(name), [])

test.each([
  ['Tomatoes', 'Tomato'],
  ['berries', 'Mixed berries, frozen'],
  ['Skinless chicken thighs', 'Chicken thigh without skin, raw'],
  ['Cooked chicken breast', 'Chicken breast, roasted'],
  ['Αυγό', 'Eggs'],
  ['στήθος κοτόπουλου', 'Chicken breast, raw'],
  ['γιαούρτι στραγγιστό 2%', 'Greek yoghurt, 2 % fat'],
  ['ground turkey', 'Turkey mince, raw'],
  ['gin', 'Spirits, 40 % (vodka, gin, whisky)'],
  ['boneless, skinless chicken breast', 'Chicken breast, raw'],
  ['Rolled oats (dry)', 'Rolled oats'],
  ['90% lean ground beef', 'Beef mince 10 % fat, raw'],
  ['ground beef 80/20', 'Beef mince 20 % fat, raw'],
])('%s is %s', (text, name) => {
  expect(differenceOf(text, name)).not.toBeNull()
})

// A word left over on either side refuses the food: the text "Beef mince" doesn't account for the
// 20 % in the name, and plain Greek yoghurt doesn't answer the 2 % that was typed.
test.each([
  ['Egg', 'Egg white, liquid'],
  ['Rice', 'Rice, white, uncooked'],
  ['Boiled rice', 'Rice noodles, boiled'],
  ['Milk chocolate', 'Milk, chocolate'],
  ['Yoghurt', 'Yogurt, frozen'],
  ['Corn', 'Cornflakes'],
  ['Greek yoghurt 2%', 'Greek yoghurt'],
  ['Beef mince', 'Beef mince 20 % fat, raw'],
  ['Lean ground beef', 'Beef mince 5 % fat, raw'],
  ['Skinless chicken thigh', 'Chicken thigh with skin, raw'],
  ['Φασολάκια', 'Green beans, raw'],
  ['Καρύδα', 'Walnuts'],
  ['raw', 'Salmon, raw'],
  ['', 'Apple'],
])('%s is not %s', (text, name) => {
  expect(differenceOf(text, name)).toBeNull()
})

test('every food of the platform answers best to its own name, and every other name means what it stands for', () => {
  const names = parseCuratedCsv(readFileSync('public/data/curated-foods.csv', 'utf8')).map(({ name }) => name!)
  // Equal word sets give 0, and `find` stops at the first such name, so of two foods with the same
  // words the later one would be listed here.
  const found = names.filter((name) => names.find((one) => differenceOf(name, one) === 0) !== name)
  expect(found).toEqual([])
  const lost = FOOD_NAMES.match(/.+/g)!.flatMap((line) => {
    const [name = '', others = ''] = line.split(': ')
    return others.split(', ').filter((other) => String([...foodWords(other)]) !== String([...foodWords(name)]))
  })
  expect(lost).toEqual([])
})
