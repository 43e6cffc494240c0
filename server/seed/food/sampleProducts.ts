/*
 * Fills the store with packaged products of invented brands, so that search and import have
 * something to find without an outside service. Each sample is a short hand-written entry;
 * seedSampleProducts fills in what it leaves out, derives the barcode from its place in the list
 * and the basis from its pack size, and spreads the short tuples of amounts into named fields. A
 * product can carry two sets of amounts, those of the listing and those printed on the label,
 * which may disagree.
 */
import type { AllergenKey } from '@/data/nutrition/allergens'
import type { LabelAmounts } from '@/lib/foods/branded'
import { sampleProducts } from '../../rooms/foods/branded/productService'
import type { Practice } from '../practice'

/**
 * The order is fixed, as amountsOf reads the values by position. Null means that a value is not
 * known, which is something other than 0: the lentil soup has null for its fiber, the skyr has 0.
 */
type Amounts = [calories: number | null, protein: number, carbs: number, fats: number, fiber: number | null]

/**
 * One product as typed here. Only what is special about it has to be given, as the optional fields
 * have defaults in seedSampleProducts.
 */
interface Sample {
  name: string
  brand: string
  /**
   * The unit at the end also decides whether the amounts count per 100 g or per 100 ml, so it
   * needs a space before it.
   */
  pack: string
  /**
   * What the listing says, which may be wrong on purpose. The cocoa bar has 201 kcal here and 367
   * on its label: 55 g of 367 kcal per 100 g are about 202 kcal, the energy of one bar.
   */
  per100: Amounts
  /**
   * Left out, it is stored as an empty list.
   */
  allergens?: AllergenKey[]
  /**
   * The name of one piece and its weight in grams, such as a cake of 7.5 g. Left out, the product
   * is stored with a serving of null.
   */
  serving?: [label: string, grams: number]
  /** What the label says where the listing is wrong; null where it can't be read. */
  printed?: Amounts | null
}

/** Packs of invented brands. Among them are drinks, a pack that is listed twice, gaps and slips of the pen. */
const SAMPLES: Sample[] = [
  { name: 'Skyr Natural', brand: 'Fjordlund', pack: '450 g', per100: [62, 11, 4, 0.2, 0], allergens: ['dairy'] },
  { name: 'Skyr natural', brand: 'Fjordlund', pack: '150 g', per100: [62, 11, 4, 0.2, 0], allergens: ['dairy'] },
  { name: 'Skyr Blueberry', brand: 'Fjordlund', pack: '150 g', per100: [77, 9, 9.4, 0.2, 0.4], allergens: ['dairy'] },
  {
    name: 'Skyr Drink Vanilla',
    brand: 'Fjordlund',
    pack: '330 ml',
    per100: [58, 6.5, 7, 0.3, 0],
    allergens: ['dairy'],
  },
  { name: 'Greek Yoghurt 5%', brand: 'Olymbia', pack: '500 g', per100: [95, 9, 3.8, 5, 0], allergens: ['dairy'] },
  { name: 'Greek Yoghurt 2%', brand: 'Olymbia', pack: '500 g', per100: [70, 9.5, 3.6, 2, 0], allergens: ['dairy'] },
  {
    name: 'Protein Bar Peanut',
    brand: 'Kraftwinkel',
    pack: '55 g',
    per100: [372, 36, 28, 12, 9],
    allergens: ['peanuts', 'dairy'],
    serving: ['bar', 55],
  },
  {
    // The listing has the calories of one bar.
    name: 'Protein Bar Cocoa',
    brand: 'Kraftwinkel',
    pack: '55 g',
    per100: [201, 35, 30, 11, 8],
    printed: [367, 35, 30, 11, 8],
    allergens: ['dairy', 'soy'],
    serving: ['bar', 55],
  },
  {
    name: 'Oat Bar Apple',
    brand: 'Haferhain',
    pack: '40 g',
    per100: [398, 7, 60, 12, 8],
    allergens: ['gluten'],
    serving: ['bar', 40],
  },
  { name: 'Oat Drink Classic', brand: 'Haferhain', pack: '1 l', per100: [46, 1, 6.7, 1.5, 0.8], allergens: ['gluten'] },
  { name: 'Oat Drink Barista', brand: 'Haferhain', pack: '1 l', per100: [59, 1, 6.6, 3, 0.8], allergens: ['gluten'] },
  {
    name: 'Almond Drink Unsweetened',
    brand: 'Mandelhof',
    pack: '1 l',
    per100: [13, 0.5, 0.1, 1.1, 0.3],
    allergens: ['tree_nuts'],
  },
  {
    name: 'Soy Drink Protein',
    brand: 'Mandelhof',
    pack: '1 l',
    per100: [43, 5, 1.5, 1.8, 0.6],
    allergens: ['soy'],
    printed: null,
  },
  { name: 'Isotonic Drink Lemon', brand: 'Volta Sport', pack: '500 ml', per100: [24, 0, 6, 0, 0] },
  {
    name: 'Whey Isolate Vanilla',
    brand: 'Volta Sport',
    pack: '900 g',
    per100: [372, 84, 4, 2.2, 0],
    allergens: ['dairy', 'soy'],
    serving: ['scoop', 30],
  },
  {
    name: 'Vegan Protein Cocoa',
    brand: 'Volta Sport',
    pack: '750 g',
    per100: [384, 70, 8, 7, 5],
    serving: ['scoop', 30],
    printed: null,
  },
  {
    name: 'Rice Cakes with Sea Salt',
    brand: 'Körnerei Blum',
    pack: '100 g',
    per100: [383, 8, 80, 2.7, 3.5],
    serving: ['cake', 7.5],
  },
  {
    name: 'Crispbread Rye',
    brand: 'Körnerei Blum',
    pack: '250 g',
    per100: [333, 10, 60, 1.6, 15],
    allergens: ['gluten'],
    serving: ['slice', 10],
  },
  {
    name: 'Wholemeal Toast',
    brand: 'Körnerei Blum',
    pack: '500 g',
    per100: [246, 9, 41, 3.5, 7],
    allergens: ['gluten'],
    serving: ['slice', 25],
  },
  {
    name: 'Muesli Nuts and Seeds',
    brand: 'Haferhain',
    pack: '750 g',
    per100: [436, 12, 48, 19, 10],
    allergens: ['gluten', 'tree_nuts'],
  },
  {
    name: 'Cottage Cheese Light',
    brand: 'Almwiese',
    pack: '200 g',
    per100: [76, 12.5, 3, 1.5, 0],
    allergens: ['dairy'],
  },
  { name: 'Mozzarella Light', brand: 'Almwiese', pack: '125 g', per100: [169, 20, 1.5, 9.2, 0], allergens: ['dairy'] },
  { name: 'Feta', brand: 'Olymbia', pack: '200 g', per100: [276, 17, 0.7, 23, 0], allergens: ['dairy'] },
  { name: 'Hummus Classic', brand: 'Levantina', pack: '200 g', per100: [268, 7, 10, 21, 6], allergens: ['sesame'] },
  {
    name: 'Basil Pesto',
    brand: 'Levantina',
    pack: '190 g',
    per100: [424, 4.5, 6, 42, 2],
    allergens: ['dairy', 'tree_nuts'],
  },
  {
    name: 'Tuna in Water',
    brand: 'Marevita',
    pack: '150 g',
    per100: [108, 25, 0, 0.8, 0],
    allergens: ['fish'],
    serving: ['tin', 105],
  },
  { name: 'Smoked Salmon', brand: 'Marevita', pack: '100 g', per100: [184, 22, 0.5, 10.5, 0], allergens: ['fish'] },
  // Nobody typed the calories, and the label is out of focus.
  { name: 'Lentil Soup', brand: 'Levantina', pack: '400 g', per100: [null, 4.2, 9, 1.4, null], printed: null },
  // Neither the listing nor the label adds up.
  {
    name: 'Protein Pudding Caramel',
    brand: 'Almwiese',
    pack: '200 g',
    per100: [30, 10, 7, 1.5, 0.5],
    printed: [210, 10, 7, 1.5, 0.5],
    allergens: ['dairy'],
  },
  {
    name: 'Dark Chocolate 85%',
    brand: 'Kakaowerk',
    pack: '100 g',
    per100: [592, 10, 19, 46, 13],
    allergens: ['soy'],
    serving: ['piece', 10],
  },
]

const amountsOf = ([calories, protein, carbs, fats, fiber]: Amounts): LabelAmounts => ({
  calories,
  protein,
  carbs,
  fats,
  fiber,
})

/** Packaged products to find and import without a service for them. */
export function seedSampleProducts({ store }: Practice) {
  // A default stands in for undefined but not for null, and printed relies on that. Left out, it
  // takes the amounts of the listing, so label and listing agree; null stays null, and the spread
  // below then adds no printed field at all.
  SAMPLES.forEach(({ name, brand, pack, per100, allergens = [], serving, printed = per100 }, index) => {
    // The first product gets 2000000000017, the second 2000000000028, and so on in steps of 11.
    // The number hangs on the place in the list, so a sample put in the middle changes the
    // barcodes of those after it; one added at the end changes none. Two listings of one product
    // still get a barcode each.
    const barcode = String(2_000_000_000_017 + index * 11)
    // The barcode serves as the id too. For the basis, the pattern wants l or ml as a word of its
    // own at the end: '330 ml' and '1 l' give per_100ml, '450 g' gives per_100g, and '330ml'
    // without the space would count as grams.
    store.insert(sampleProducts, {
      id: barcode,
      barcode,
      name,
      brand,
      quantity: pack,
      countries: ['Germany'],
      allergens,
      imageUrl: '',
      labelUrl: '',
      basis: /\bm?l$/.test(pack) ? 'per_100ml' : 'per_100g',
      per100: amountsOf(per100),
      micronutrients: {},
      serving: serving ? { label: serving[0], grams: serving[1] } : null,
      pageUrl: '',
      ...(printed && { printed: amountsOf(printed) }),
    })
  })
}
