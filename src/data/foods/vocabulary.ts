/**
 * Words for foods and their household measures in English, Greek, Spanish, French and German. A group's words stand for
 * the same thing; its key is the English one. Greek words stand here with and without their accent, because they are
 * compared as they are written.
 */
export interface ServingUnitAliasGroup {
  /**
   * Unique within each of the two lists below but not across them: 'egg' and 'whole' are keys in
   * both SERVING_UNIT_ALIASES and FOOD_KEYWORD_SYNONYMS, so whoever stores a key must also know
   * which list it came from. The type is a plain string, so the compiler won't notice a key used
   * twice. The way back from a word to a key is not unique either. 'φέτα' stands under 'slice' and
   * 'wedge' among the units and under 'feta' among the foods, and a Map from word to key would
   * keep just the last group set for it.
   */
  key: string
  /** The key first, then other forms by language. Some words belong to several groups. */
  aliases: string[]
}

/**
 * Turns one row of text into a group, so that the lists below can be written as plain rows and
 * passed through map. The array's map also hands over an index and the whole array, which are
 * ignored because just one parameter is declared; a second parameter added here would receive the
 * index. As a const arrow function it must stand above both lists, which call it while the module
 * loads. For example, 'ml, milliliter, millilitre' becomes the key 'ml' with three aliases, the
 * key being one of them.
 */
const group = (aliases: string): ServingUnitAliasGroup => {
  // Splits at a comma followed by one blank, so names of several words stay whole: 'seabass, sea
  // bass, …' starts with the two words 'seabass' and 'sea bass'. The same rule binds whoever edits
  // a row. A comma without its blank would join two words into one that fits nothing, a second
  // blank would stay at the front of the next word, and a comma and blank at the end would add an
  // empty word. Nothing is trimmed, lowercased or stripped of accents here, hence pairs such as
  // 'αυγό, αυγο' in the rows.
  const words = aliases.split(', ')
  // The assertion holds for every row, since split with this separator returns at least one
  // element. The key stays in the aliases too, so a search through them needs no extra test for
  // it. Putting another word at the front of a row therefore renames the group. Repeats are kept:
  // 'portion, μερίδα, μεριδα, porción, portion' gives five entries with 'portion' first and last,
  // because English and French share the word. So the aliases are a list to search, not a set, and
  // their words can't serve as unique ids.
  return { key: words[0]!, aliases: words }
}

/** The order counts: the import wizard takes the first word that fits. */
export const SERVING_UNIT_ALIASES: ServingUnitAliasGroup[] = [
  'breast, στήθος, στηθος, filet, φιλέτο, φιλετο, pechuga, poitrine, brust',
  'thigh, μπούτι, μπουτι, muslo, cuisse, oberschenkel',
  'drumstick, κνήμη, κνημη, κοπανάκι, κοπανακι, jamoncito, pilon, unterschenkel',
  'wing, φτερούγα, φτερουγα, alita, aile, flügel',
  'fillet, φιλέτο, φιλετο, filet, filete',
  'patty, burger, μπιφτέκι, μπιφτεκι, hamburguesa, galette, frikadelle',
  'steak, μπριζόλα, μπριζολα, bistec, bifteck',
  'egg, αυγό, αυγο, αβγό, αβγο, huevo, oeuf, ei',
  'cup, κούπα, κουπα, φλιτζάνι, φλιτζανι, taza, tasse',
  'container, κεσεδάκι, κεσεδακι, βαζάκι, βαζακι, envase',
  'pot, γιαουρτάκι, γιαουρτακι, yogurt',
  'tbsp, tablespoon, κουταλιά, κουταλια, κ.σ., κσ, cucharada, esslöffel',
  'tsp, teaspoon, κουταλάκι, κουταλακι, κ.γ., κγ, cucharadita, teelöffel',
  'ml, milliliter, millilitre',
  'liter, litre, λίτρο, λιτρο, litro',
  'oz, ounce, ουγγιά, ουγγια, onza, once, unze',
  'lb, pound, λίβρα, λιβρα, libra, livre, pfund',
  'slice, φέτα, φετα, rebanada, tranche, scheibe',
  'piece, κομμάτι, κομματι, τεμάχιο, τεμαχιο, pedazo, morceau, stück',
  'portion, μερίδα, μεριδα, porción, portion',
  'serving, μερίδα, μεριδα, ración, portion',
  'handful, χούφτα, χουφτα, puñado, poignée',
  'scoop, σκουπ, μεζούρα, μεζουρα, cucharón, messlöffel',
  'small, μικρό, μικρο, pequeño, petit, klein',
  'medium, μεσαίο, μεσαιο, mediano, moyen, mittel',
  'large, μεγάλο, μεγαλο, grande, grand, groß, gross',
  'extra, πολύ μεγάλο, πολυ μεγαλο',
  'loaf, καρβέλι, καρβελι, hogaza, miche, laib',
  'roll, ψωμάκι, ψωμακι, panecillo, brötchen',
  'muffin, μάφιν, μαφιν',
  'bagel, μπέιγκελ, μπεϊγκελ',
  'croissant, κρουασάν, κρουασαν, cruasán',
  'whole, ολόκληρο, ολοκληρο, entero, entier, ganz',
  'half, μισό, μισο, medio, demi, halb',
  'wedge, φέτα, φετα, σφήνα, σφηνα',
  'floret, μπουκετάκι, μπουκετακι, röschen',
  'leaf, leaves, φύλλο, φυλλο, hoja, feuille, blatt',
  'clove, σκελίδα, σκελιδα, diente, gousse, zehe',
  'nut, καρύδι, καρυδι, ξηρός καρπός',
  'seed, σπόρος, σπορος, semilla, graine, samen',
  'kernel, πυρήνας, πυρηνας, grano, kern',
  'glass, ποτήρι, ποτηρι, vaso, verre',
  'bottle, μπουκάλι, μπουκαλι, botella, bouteille, flasche',
  'can, κονσέρβα, κονσερβα, lata, boîte, dose',
  'capsule, κάψουλα, καψουλα, cápsula, gélule, kapsel',
  'tablet, ταμπλέτα, ταμπλετα, χάπι, χαπι, tableta, comprimé, tablette',
  'drop, σταγόνα, σταγονα, gota, goutte, tropfen',
  'pinch, πρέζα, πρεζα, pizca, pincée, prise',
  'dash, σταλιά, σταλια, chorrito, trait, spritzer',
  'sprig, κλωναράκι, κλωναρακι, ramita, brin, zweig',
].map(group)

/** What foods and their preparation are called. */
export const FOOD_KEYWORD_SYNONYMS: ServingUnitAliasGroup[] = [
  // Meat
  'chicken, κοτόπουλο, κοτοπουλο, pollo, poulet, hähnchen, huhn',
  'turkey, γαλοπούλα, γαλοπουλα, pavo, dinde, pute, truthahn',
  'duck, πάπια, παπια, pato, canard, ente',
  'beef, μοσχάρι, μοσχαρι, βοδινό, βοδινο, res, boeuf, rind',
  'pork, χοιρινό, χοιρινο, cerdo, porc, schwein',
  'lamb, αρνί, αρνι, cordero, agneau, lamm',
  'veal, μοσχαράκι, μοσχαρακι, ternera, veau, kalb',
  // Fish and seafood
  'salmon, σολομός, σολομος, salmón, saumon, lachs',
  'tuna, τόνος, τονος, atún, thon, thunfisch',
  'cod, μπακαλιάρος, μπακαλιαρος, bacalao, cabillaud, kabeljau',
  'shrimp, γαρίδα, γαριδα, γαρίδες, γαριδες, camarón, crevette, garnele',
  'sardine, σαρδέλα, σαρδελα, σαρδέλες, σαρδελες, sardina, sardine',
  'mackerel, σκουμπρί, σκουμπρι, caballa, maquereau, makrele',
  'trout, πέστροφα, πεστροφα, trucha, truite, forelle',
  'seabass, sea bass, λαβράκι, λαβρακι, lubina, bar',
  'seabream, sea bream, τσιπούρα, τσιπουρα, dorada, daurade',
  // Eggs and dairy
  'egg, αυγό, αυγο, αβγό, αβγο, huevo, oeuf, ei',
  'yogurt, yoghurt, γιαούρτι, γιαουρτι, yogur, yaourt, joghurt',
  'milk, γάλα, γαλα, leche, lait, milch',
  'cheese, τυρί, τυρι, queso, fromage, käse',
  'feta, φέτα, φετα',
  'cottage, κότατζ, κοτατζ, requesón, hüttenkäse',
  'ricotta, ρικότα, ρικοτα',
  'cream, κρέμα, κρεμα, crema, crème, sahne',
  'butter, βούτυρο, βουτυρο, mantequilla, beurre',
  // Grains
  'rice, ρύζι, ρυζι, arroz, riz, reis',
  'oats, oatmeal, βρώμη, βρωμη, avena, avoine, hafer',
  'pasta, μακαρόνια, μακαρονια, ζυμαρικά, ζυμαρικα, pâtes, nudeln',
  'bread, ψωμί, ψωμι, pan, pain, brot',
  'quinoa, κινόα, κινοα',
  'couscous, κουσκούς, κουσκους, cuscús',
  'bulgur, πλιγούρι, πλιγουρι, boulgour',
  'barley, κριθάρι, κριθαρι, cebada, orge, gerste',
  // Legumes
  'lentils, lentil, φακές, φακες, lentejas, lentilles, linsen',
  'chickpeas, chickpea, ρεβίθια, ρεβιθια, garbanzos, pois chiches, kichererbsen',
  'beans, bean, φασόλια, φασολια, frijoles, haricots, bohnen',
  'peas, αρακάς, αρακας, μπιζέλια, μπιζελια, guisantes, petits pois, erbsen',
  // Vegetables
  'broccoli, μπρόκολο, μπροκολο, brócoli, brocoli, brokkoli',
  'spinach, σπανάκι, σπανακι, espinaca, épinard, spinat',
  'potato, πατάτα, πατατα, πατάτες, πατατες, patata, pomme de terre, kartoffel',
  'tomato, ντομάτα, ντοματα, tomate, tomate',
  'cucumber, αγγούρι, αγγουρι, pepino, concombre, gurke',
  'carrot, καρότο, καροτο, zanahoria, carotte, karotte',
  'pepper, πιπεριά, πιπερια, pimiento, poivron',
  'onion, κρεμμύδι, κρεμμυδι, cebolla, oignon, zwiebel',
  'garlic, σκόρδο, σκορδο, ajo, ail, knoblauch',
  'lettuce, μαρούλι, μαρουλι, lechuga, laitue, kopfsalat',
  'cabbage, λάχανο, λαχανο, repollo, chou, kohl',
  'zucchini, courgette, κολοκυθάκι, κολοκυθακι, calabacín',
  'eggplant, aubergine, μελιτζάνα, μελιτζανα, berenjena',
  // Fruit
  'banana, μπανάνα, μπανανα, plátano, banane',
  'apple, μήλο, μηλο, manzana, pomme, apfel',
  'orange, πορτοκάλι, πορτοκαλι, naranja, apfelsine',
  'strawberry, strawberries, φράουλα, φραουλα, φράουλες, φραουλες, fresa, fraise, erdbeere',
  'blueberry, blueberries, μύρτιλο, μυρτιλο, μύρτιλα, μυρτιλα, arándano, myrtille, heidelbeere',
  'grape, σταφύλι, σταφυλι, uva, traube',
  'watermelon, καρπούζι, καρπουζι, sandía, pastèque, wassermelone',
  'melon, πεπόνι, πεπονι, melón, melone',
  'peach, ροδάκινο, ροδακινο, melocotón, pêche, pfirsich',
  'pear, αχλάδι, αχλαδι, pera, poire, birne',
  'mango, μάνγκο, μανγκο, mangue',
  'pineapple, ανανάς, ανανας, piña, ananas',
  'kiwi, ακτινίδιο, ακτινιδιο',
  'cherry, cherries, κεράσι, κερασι, κεράσια, κερασια, cereza, cerise, kirsche',
  'avocado, αβοκάντο, αβοκαντο, aguacate, avocat',
  'olive, ελιά, ελια, ελαιόλαδο, ελαιολαδο, aceituna, oliven',
  // Nuts and seeds
  'coconut, καρύδα, καρυδα, coco, noix de coco, kokosnuss',
  'almond, αμύγδαλο, αμυγδαλο, αμύγδαλα, αμυγδαλα, almendra, amande, mandel',
  'walnut, καρύδι, καρυδι, καρύδια, καρυδια, nuez, noix, walnuss',
  'peanut, φιστίκι, φιστικι, cacahuete, cacahuète, erdnuss',
  'cashew, κάσιους, κασιους, anacardo, noix de cajou',
  'pistachio, φιστίκι αιγίνης, φιστικι αιγινης, pistacho, pistache, pistazie',
  'hazelnut, φουντούκι, φουντουκι, avellana, noisette, haselnuss',
  'sunflower, ηλίανθος, ηλιανθος, ηλιόσπορος, ηλιοσπορος, girasol, tournesol, sonnenblume',
  'chia, τσία, τσια',
  'flax, flaxseed, λιναρόσπορος, λιναροσπορος, linaza, lin, leinsamen',
  'sesame, σουσάμι, σουσαμι, sésamo, sésame, sesam',
  // Supplements
  'whey, ορός γάλακτος, πρωτεΐνη ορού, suero de leche',
  'casein, καζεΐνη, καζεινη, caseína, caséine, kasein',
  'creatine, κρεατίνη, κρεατινη, creatina, créatine, kreatin',
  // Drinks
  'coffee, καφές, καφες, café, kaffee',
  'tea, τσάι, τσαι, té, thé, tee',
  'juice, χυμός, χυμος, zumo, jugo, jus, saft',
  // Preparation
  'raw, ωμό, ωμο, ωμός, ωμος, crudo, cru, roh',
  'cooked, μαγειρεμένο, μαγειρεμενο, cocido, cuit, gekocht',
  'boiled, βραστό, βραστο, hervido, bouilli, gekocht',
  'grilled, ψητό, ψητο, σχάρας, σχαρας, asado, grillé, gegrillt',
  'fried, τηγανητό, τηγανητο, frito, frit, gebraten',
  'baked, φούρνου, φουρνου, horneado, cuit au four, gebacken',
  'steamed, ατμού, ατμου, al vapor, vapeur, gedämpft',
  'roasted, ψητό, ψητο, asado, rôti, geröstet',
  'smoked, καπνιστό, καπνιστο, ahumado, fumé, geräuchert',
  'dried, αποξηραμένο, αποξηραμενο, seco, séché, getrocknet',
  'canned, κονσέρβα, κονσερβα, enlatado, en conserve, dose',
  'frozen, κατεψυγμένο, κατεψυγμενο, congelado, surgelé, gefroren',
  'boneless, χωρίς κόκαλο, χωρις κοκαλο, sin hueso, sans os, ohne knochen',
  'skinless, χωρίς δέρμα, χωρις δερμα, sin piel, sans peau, ohne haut',
  'minced, ground, κιμάς, κιμας, picada, haché, gehackt',
  'sliced, φέτες, φετες, en rodajas, tranché, geschnitten',
  'diced, κύβοι, κυβοι, en cubos, en dés, gewürfelt',
  // What else a name says
  'whole, ολόκληρο, ολοκληρο, entero, entier, ganz',
  'with, με, con, avec, mit',
  'without, χωρίς, χωρις, sin, sans, ohne',
  'skin, δέρμα, δερμα, piel, peau, haut',
  'bone, κόκαλο, κοκαλο, hueso, knochen',
  'fat, λίπος, λιπος, λιπαρά, λιπαρα, grasa, gras, fett',
  'lean, άπαχο, απαχο, magro, maigre, mager',
].map(group)

/** Cuts of one animal: a search for its breast must not find its thigh. */
export const BODY_PART_GROUPS = {
  bodyPart: [
    ['breast', 'στήθος', 'στηθος', 'pechuga', 'poitrine', 'brust'],
    ['thigh', 'μπούτι', 'μπουτι', 'muslo', 'cuisse', 'oberschenkel'],
    ['drumstick', 'κνήμη', 'κνημη', 'jamoncito', 'pilon'],
    ['wing', 'φτερούγα', 'φτερουγα', 'ala', 'aile', 'flügel'],
    ['leg', 'πόδι', 'ποδι', 'pierna'],
    ['tenderloin', 'φιλέτο', 'φιλετο', 'solomillo', 'filet'],
  ],
}

/** Words that tell nothing of the food. */
export const FOOD_NAME_STOPWORDS = new Set(
  (
    'my the a an and or of in on for μου το τα η ο οι και με σε για custom homemade fresh organic ' +
    'σπιτικό σπιτικη φρέσκο φρεσκο οργανικό οργανικο'
  ).split(' '),
)
