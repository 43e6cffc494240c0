/*
 * Follows the path from raw sheets to import records: recognising a workbook, finding the titles,
 * reading cells, joining sheets by food code and choosing categories. Small sheets in memory are
 * enough, since the parser asks only for a name and a readRows function. The last test covers
 * readUsdaExport, which tells JSON documents apart by their shape.
 */
import { expect, test } from 'vitest'
import { guessCofCategory, toCofImportFood } from './cofFood'
import { detectCofWorkbook, findCofHeaderRow, parseCofValue, parseCofWorkbook } from './cofWorkbook'
import { readUsdaExport } from './sources'

const log = () => {}
const sheet = (name: string, ...rows: (string | null)[][]) => ({ name, readRows: () => rows })

/** As the published workbook has them: titles, then a row of abbreviations and one of descriptions. */
const factors = sheet('1.2 Factors', ['Food Code', 'Food Name', 'Group'], ['13-001', 'Chickpeas, canned', 'DB'])
/**
 * The rows below the titles each hold a case. The "N" under AOAC must leave the 4 g of NSP fibre
 * standing, 17-003 has values but no name, 17-004 has a name but no values, and "-" is no code.
 * Only the first two foods may come out.
 */
const proximates = sheet(
  '1.3 Proximates',
  ['Table 1.3'],
  [
    'Food Code',
    'Food Name',
    'Protein (g)',
    'Fat (g)',
    'Carbohydrate (g)',
    'Energy (kcal) (kcal)',
    'NSP (g)',
    'AOAC fibre (g)',
    'Satd FA /100g fd (g)',
    'Alcohol, by volume',
  ],
  [null, null, 'PROT', 'FAT', 'CHO', 'KCALS', 'ENGFIB', 'AOACFIB', 'SATFOD', 'ALCO'],
  [null, null, 'Protein', 'Total fat'],
  ['13-001', 'Chickpeas, canned', '7.2', '2.9', '16.1', '115', '4', 'N', '0.3', '0'],
  ['18-002', 'Chicken, roasted', '27', '10', 'Tr', 'N', '0', '0', 'N', null],
  ['17-003', null, '1', '1', '1', '20'],
  ['17-004', 'Never analysed'],
  ['-'],
)
/**
 * There is no row of abbreviations here, so data starts right below the titles. The trace becomes
 * 0.001 mg for 100 g, hence 0.00001 per gram in the result.
 */
const vitamins = sheet('1.5 Vitamins', ['Food Code', 'Vitamin C (mg)'], ['13-001', 'Tr'], ['18-002', 'N'])
/**
 * The sheet of fractions stands before the vitamins on purpose: a search for "vitamin" alone would
 * pick it, and vitamin C would be lost. Inorganics are absent, which the parser has to tolerate.
 */
const workbook = [factors, proximates, sheet('1.6 Vitamin fractions', ['Food Code']), vitamins]

test('the sheets of a workbook are joined into one food for each code, with what was measured', () => {
  const foods = parseCofWorkbook(workbook, log).map((entry) => toCofImportFood(entry, new Date(0)))
  expect(foods).toMatchObject([
    {
      name: 'Chickpeas, canned',
      category: 'legumes',
      nutrients: { caloriesPerG: 1.15, carbsPerG: 0.161, fiberPerG: 0.04, alcoholPerG: 0 },
      micronutrients: { saturatedFatPerG: 0.003, vitaminC_mgPerG: 0.00001 },
      sourceJson: { ukCofId: '13-001', importedAt: '1970-01-01T00:00:00.000Z' },
    },
    // Its energy was not measured, and follows from the macronutrients.
    { name: 'Chicken, roasted', category: 'protein', macroGroup: 'protein', preparationState: 'cooked' },
  ])
  expect(foods).toHaveLength(2)
  // 27 g of protein at 4 kcal and 10 g of fat at 9 kcal make 198 kcal for 100 g. The trace of
  // carbohydrate adds a few thousandths, so the comparison is approximate.
  expect(foods[1]!.nutrients.caloriesPerG).toBeCloseTo(1.98)
  // Saturated fat and vitamin C are "N" for this food, and must be absent rather than 0.
  expect(foods[1]!.micronutrients).toEqual({})
})

test('a workbook is known by its sheets, and one that misses the main one says what it has', () => {
  expect(detectCofWorkbook(workbook.map(({ name }) => name))).toBe('uk_cof')
  // Proximates and vitamins don't suffice without a sheet of factors.
  expect(detectCofWorkbook(['Proximates', 'Vitamins'])).toBe('unknown')
  expect(() => parseCofWorkbook([factors, vitamins], log)).toThrow('Available sheets: 1.2 Factors, 1.5 Vitamins')
})

test('the titles are found above the data, with or without their row of abbreviations', () => {
  const abbreviations = [null, 'PROT', 'FAT', 'CHO']
  const titles = ['Food Code', 'Protein (g)']
  const data = ['11-001', '1']
  expect(findCofHeaderRow([['A table'], [], titles, abbreviations, data])).toEqual({ headerRow: 2, dataStartRow: 4 })
  // Abbreviations three rows below the titles are too far away to belong to them, so data starts
  // right after the titles.
  expect(findCofHeaderRow([titles, data, data, abbreviations])).toEqual({ headerRow: 0, dataStartRow: 1 })
  // Without titles, the row of abbreviations serves as the header itself.
  expect(findCofHeaderRow([['A table'], abbreviations, data])).toEqual({ headerRow: 1, dataStartRow: 2 })
  expect(findCofHeaderRow([data])).toEqual({ headerRow: 0, dataStartRow: 1 })
})

test('a cell is a number, a trace or nothing', () => {
  // Brackets are taken off before parsing, a unit after the number is ignored, and a comma goes
  // when three digits follow: "1,020" is 1020.
  const cells = ['Tr', 'trace', 'N', 'N/A', '-', '[2.5]', '[x]', '12.5g', '1,020', '']
  expect(cells.map(parseCofValue)).toEqual([0.001, 0.001, null, null, null, 2.5, null, 12.5, 1020, null])
})

// Green beans must not become legumes through the word "bean". The last two rows have neither code
// nor group, so the name alone decides.
test.each([
  ['13-080', undefined, 'Green beans, boiled', 'vegetable'],
  ['14-200', undefined, 'Almonds, whole', 'nuts_seeds'],
  ['14-201', undefined, 'Passion fruit, flesh and seeds', 'fruit'],
  ['12-900', undefined, 'Eggs, chicken, whole, raw', 'protein'],
  ['17-038', 'OC', 'Oil, olive', 'oils'],
  ['17-300', undefined, 'Soup, tomato', 'other'],
  ['99-1', 'MAA', 'Dates, dried', 'fruit'],
  ['99-1', 'MDX', 'Something', 'protein'],
  [undefined, 'ZZ', 'Olive oil, virgin', 'oils'],
  [undefined, undefined, 'Steak, grilled', 'other'],
  [undefined, undefined, 'Iced tea', 'beverages'],
])('code %s, group %s, %s: %s', (code, group, name, category) => {
  expect(guessCofCategory(code, group, name)).toBe(category)
})

test('exports of the USDA are known by their lists', () => {
  // An empty list of nutrients is enough, since only its presence is tested.
  const foods = [{ fdcId: 1, foodNutrients: [] }]
  expect(readUsdaExport({ FoundationFoods: foods, SRLegacyFoods: [] })).toEqual({ source: 'usda_foundation', foods })
  expect(readUsdaExport({ SRLegacyFoods: foods }).source).toBe('usda_sr_legacy')
  expect(readUsdaExport(foods)).toEqual({ source: 'usda_foundation', foods })
  // The first three and the last have no first food to look at; the fourth has one without
  // foodNutrients.
  expect([null, 3, [], [{ fdcId: 1 }], {}].map((document) => readUsdaExport(document).source)).toEqual(
    Array(5).fill('unknown'),
  )
})
