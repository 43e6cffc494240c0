import { lookUp } from '@/lib/base/objects'

/** In each category the words that tell a finer one, tried in this order. Whole words: eggplant is no egg. */
const FINER: Record<string, [string, RegExp][]> = {
  protein: [
    ['eggs', words('eggs?|omelette|omelet')],
    [
      'meat_processed',
      words(
        'sausages?|bacon|ham|salami|prosciutto|pancetta|chorizo|pastrami|frankfurters?|hot ?dogs?|pepperoni|mortadella|luncheon|jerky|bresaola|loukaniko|pariza',
      ),
    ],
    ['meat_poultry', words('chicken|turkey|duck|goose|quail|poultry|hen')],
  ],
  condiments: [
    [
      'herbs_spices',
      words(
        'oregano|basil|thyme|rosemary|parsley|dill|mint|coriander|cilantro|sage|bay lea(?:f|ves)|cinnamon|cumin|turmeric|paprika|pepper|nutmeg|cloves?|cardamom|cayenne|chill?i powder|curry powder|saffron|allspice|ginger|garlic powder|onion powder|fennel seeds?|mustard seeds?|vanilla|spices?|herbs?',
      ),
    ],
  ],
  beverages: [
    ['juices', words('juices?')],
    [
      'alcohol',
      words(
        'wine|(?<!(?:ginger|root) )(?:beer|ale)|lager|stout|cider|vodka|gin|rum|whisky|whiskey|brandy|liqueur|ouzo|tsipouro|raki|tequila|champagne|prosecco|cocktail|spirits?|retsina',
      ),
    ],
  ],
}

function words(alternatives: string) {
  return new RegExp(`\\b(?:${alternatives})\\b`, 'i')
}

/** The finer category of a food, where diets need one: without it an egg would count as red meat. */
export const fineCategory = (category: string, name: string): string | undefined =>
  lookUp(FINER, category)?.find(([, told]) => told.test(name))?.[0]
