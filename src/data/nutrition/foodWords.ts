import type { AllergenKey } from './allergens'

/** What a food may hold that somebody must not eat: the allergens, and what diets leave out besides. */
export type Holding = AllergenKey | 'meat' | 'pork' | 'honey' | 'gelatine' | 'alcohol'

interface FoodWords {
  /** Separated by commas, in any number and case. Several words are one food where they stand together. */
  words: string
  holds: Holding[]
  /** What people call all of them: who wants no cheese wants no feta. */
  called?: string
  /** Also with a comma between the words, as tables of foods have them: "Apricots, dried". */
  apart?: true
  /** Grains without gluten: these words say of them only that nothing was taken away. */
  unless?: string
  /** Parts of longer words, where the word itself isn't listed: γαριδομακαρονάδα, Vollkornbrot. */
  within?: true
}

/**
 * What people eat in English and Greek, and what menus and packets call it elsewhere, and what it holds. The longest words that fit hold: a butter bean is no butter.
 * Of Greek words one form is enough; where two have one stem, the first row that has it holds for its other forms.
 */
export const FOOD_WORDS: FoodWords[] = [
  // Grain, and what is baked or cooked of it
  {
    words:
      'gluten, wheat, wholewheat, wholemeal, barley, rye, oat, oatmeal, oatcake, porridge, spelt, ' +
      'einkorn, emmer, kamut, triticale, farro, freekeh, bulgur, bulgar, bulghur, couscous, cous cous, semolina, durum, farina, ' +
      'malt, malted, bran, seitan, orzo, kritharaki, tabbouleh, fattoush, panzanella, oaty, wheatgerm, wheat germ, ryvita, ' +
      'cheerios, ready brek, marmite, vegemite, yeast extract',
    holds: ['gluten'],
  },
  {
    words:
      'γλουτένη, σιτάρι, σιταρένιο, σίτου, κριθάρι, κρίθινο, σίκαλη, βρώμη, πλιγούρι, πλιγούρη, κουσκούς, σιμιγδάλι, σιμιγδαλένιος, ' +
      'ζέα, ντίνκελ, κριθαρότο, πίτουρο, πίτυρο, κριθαράκι, κουάκερ, κορν φλέικς, κρουτόν',
    holds: ['gluten'],
  },
  {
    words: 'wholegrain, multigrain, ολικής, πολύσπορο',
    holds: ['gluten'],
    unless: 'rice, maize, corn, popcorn, quinoa, buckwheat, millet, ρύζι, καλαμπόκι, κινόα, φαγόπυρο, κεχρί',
  },
  {
    called: 'pasta',
    words:
      'pasta, spaghetti, spaghettini, risoni, penne, macaroni, fusilli, farfalle, rigatoni, linguine, linguini, tagliatelle, ' +
      'fettuccine, pappardelle, mezzelune, ditalini, ziti, cavatappi, tortiglioni, spaghettoni, conchiglie, orecchiette, bucatini, cannelloni, vermicelli, gnocchi, lasagne sheet, ' +
      'lasagna sheet, noodle, ramen, udon, soba, μακαρόνια, μακαρονάδα, ζυμαρικά, σπαγγέτι, σπαγγέτο, πέννες, φιδές, ' +
      'νουντλς, νούντλς, νιόκι',
    holds: ['gluten'],
  },
  {
    called: 'pasta',
    words: 'ravioli, tortellini, tortelloni, tortelli, cappelletti, agnolotti, ραβιόλι, τορτελίνι',
    holds: ['gluten', 'eggs', 'dairy'],
  },
  { words: 'trahana, trahanas, τραχανάς', holds: ['gluten', 'dairy'] },
  { called: 'pasta', words: 'egg noodle, hilopites, spaetzle, spatzle, χυλοπίτες', holds: ['gluten', 'eggs'] },
  { called: 'pasta, meat', words: 'lasagne, lasagna, λαζάνια', holds: ['gluten', 'dairy', 'meat'] },
  {
    called: 'pasta',
    words: 'macaroni cheese, mac cheese, mac and cheese, mac n cheese',
    holds: ['gluten', 'dairy'],
    apart: true,
  },
  { called: 'pasta', words: 'carbonara, καρμπονάρα', holds: ['gluten', 'eggs', 'dairy', 'meat', 'pork'] },
  {
    called: 'bread',
    words:
      'bread, cornbread, gingerbread, toast, pumpernickel, lavash, bap, baguette, ciabatta, focaccia, sourdough, naan, nan bread, chapati, chapatti, roti, paratha, pitta, ' +
      'pita, flatbread, crispbread, breadstick, grissini, crouton, rusk, paximadi, cracker, matzo, matzah, tortilla, ' +
      'wrap, burrito, enchilada, fajita, taco, sandwich, panini, bagel, crumpet, pretzel, loaf, bun, ' +
      'roll, bruschetta, crostini, brezel, banh mi, smorrebrod, knackebrod, piadina, muffuletta, english muffin, ψωμί, φρυγανιά, παξιμάδι, κριτσίνι, κράκερ, κουλούρι, λαγάνα, ψωμάκι, πίτα, ' +
      'αραβική, τορτίγια, τοστ, σάντουιτς, μπαγκέτα',
    holds: ['gluten'],
  },
  { called: 'bread', words: 'brioche, french toast, μπριός, τσουρέκι', holds: ['gluten', 'eggs', 'dairy'] },
  {
    called: 'bread',
    words: 'mozzarella stick, garlic bread, bread sauce, quesadilla, toastie, grilled cheese, rarebit',
    holds: ['gluten', 'dairy'],
  },
  { called: 'bread, fish', words: 'tuna melt', holds: ['gluten', 'dairy', 'fish'] },
  { called: 'bread', words: 'challah', holds: ['gluten', 'eggs'] },
  {
    called: 'bread, pork, red meat, meat',
    words: 'croque monsieur, croque madame, flammkuchen, tarte flambee',
    holds: ['gluten', 'dairy', 'meat', 'pork', 'eggs'],
  },
  { called: 'bread, pork, red meat, meat', words: 'blt', holds: ['gluten', 'meat', 'pork', 'eggs'] },
  { called: 'bread, red meat, meat', words: 'cheesesteak', holds: ['gluten', 'dairy', 'meat'] },
  { called: 'bread', words: 'φέτα ψωμί, φέτα τοστ', holds: ['gluten'] },
  { called: 'bread', words: 'bagel everything', holds: ['gluten', 'sesame'], apart: true },
  {
    called: 'bread',
    words: 'everything bagel, burger bun, hamburger bun, hot dog bun, koulouri, κουλούρι θεσσαλονίκης, simit',
    holds: ['gluten', 'sesame'],
  },
  {
    words:
      'flour, breadcrumb, panko, breaded, battered, batter, tempura, pastry, pot sticker, filo, phyllo, strudel, dough, crumbed, ' +
      'dumpling, pierogi, gyoza, borek, burek, boreki, μπουρέκι, polvorones, arancini, croquette, croqueta, bitterballen, en croute, parcel, cream cracker, graham cracker, spotted dick, dim sum, wonton, samosa, empanada, pasty, wellington, stuffing, gravy, roux, αλεύρι, φύλλο κρούστας, ζύμη, σφολιάτα, ' +
      'πανέ, κρούστα',
    holds: ['gluten'],
  },
  {
    words:
      'cereal, cornflake, corn flake, rice krispy, biscuit, digestive, wafer, cone, biscotti, speculoos, biscoff, lebkuchen, weetabix, weetbix, weet bix, shreddies, horlicks, ovaltine, ' +
      'δημητριακά, μπισκότο, γκοφρέτα',
    holds: ['gluten'],
  },
  { words: 'granola, muesli, flapjack, flap jack, γκρανόλα, μούσλι', holds: ['gluten', 'tree_nuts'] },
  { words: 'butter biscuit, shortbread, cheese biscuit', holds: ['gluten', 'dairy'] },
  {
    words:
      'cookie, cake, muffin, croissant, doughnut, donut, pancake, pikelet, lamington, crepe, waffle, pie, quiche, tart, tartlet, brownie, ' +
      'scone, cupcake, gateau, eclair, profiterole, cheesecake, ladyfinger, savoiardi, stollen, ' +
      'kaiserschmarrn, cannoli, sfogliatelle, sfogliatella, pastel de nata, okonomiyaki, stroopwafel, trifle, crumble, danish, sponge, pudding, ' +
      'churro, blini, mince pie, yorkshire pudding, pain au chocolat, panettone, madeleine, dutch baby, σοκολατίνα, προφιτερόλ, εκλέρ, πεϊνιρλί, μπατονσαλέ, κεκάκι, κέικ, κρουασάν, ντόνατ, τηγανίτα, ' +
      'βάφλα, κρέπα, τούρτα, μπουγάτσα, γαλακτομπούρεκο, τάρτα, μάφιν, μπράουνι, σπανακόπιτα, τυρόπιτα, ' +
      'χορτόπιτα, πρασόπιτα, λουκουμάς, λουκουμάδες, κολοκυθοκεφτέδες, spanakopita, tiropita, tyropita',
    holds: ['gluten', 'eggs', 'dairy'],
  },
  {
    words: 'chocolate chip cookie, chocolate cookie, chocolate biscuit',
    holds: ['gluten', 'eggs', 'dairy', 'soy'],
  },
  { words: 'tiramisu, rum baba, τιραμισού', holds: ['gluten', 'eggs', 'dairy', 'alcohol'] },
  { words: 'ραβανί, ρεβανί, σαμαλί', holds: ['gluten', 'eggs'] },
  { words: 'κουραμπιές, κουραμπιέδες', holds: ['gluten', 'tree_nuts', 'dairy'] },
  { words: 'μελομακάρονο', holds: ['gluten', 'tree_nuts', 'honey'] },
  { words: 'kitkat, kit kat', holds: ['gluten', 'dairy', 'soy'] },
  { words: 'rice krispy treat', holds: ['gluten', 'gelatine'] },
  { words: 's mores, smores', holds: ['gluten', 'gelatine', 'dairy'] },
  { words: 'baklava, kataifi, μπακλαβάς, κανταΐφι', holds: ['gluten', 'tree_nuts', 'dairy'] },
  {
    words: 'macaron, macaroon, frangipane, bakewell, financier, amaretti, cantuccini, cantucci',
    holds: ['gluten', 'tree_nuts', 'eggs', 'dairy'],
  },
  { words: 'pizza, calzone, πίτσα', holds: ['gluten', 'dairy'] },
  {
    called: 'alcohol',
    words: 'beer, lager, ale, stout, pilsner, pilsener, ipa, μπύρα, μπίρα',
    holds: ['gluten', 'alcohol'],
  },
  { words: 'non alcoholic beer', holds: ['gluten'] },

  // Milk
  {
    called: 'milk, dairy',
    words:
      'milk, buttermilk, milkshake, dairy, lactose, lactose free, latte, cappuccino, cappucino, cortado, white coffee, flat white, macchiato, mocha, half and half, ' +
      'condensed milk, evaporated milk, whey, casein, caseinate, curd, γάλα, γάλακτος, λακτόζη, γαλακτοκομικά, ορός, ' +
      'καζεΐνη, καπουτσίνο, ξινόγαλα, αριάνι, ayran',
    holds: ['dairy'],
  },
  {
    called: 'cheese, dairy',
    words:
      'cheese, cheesy, feta, caprese, parmigiana, cacio, mozzarella, mozarella, wensleydale, red leicester, double gloucester, pepper jack, asiago, jarlsberg, comté, taleggio, fontina, parmesan, parmigiano, pecorino, grana padano, cheddar, gouda, edam, emmental, emmentaler, ' +
      'gruyere, halloumi, haloumi, ricotta, mascarpone, brie, camembert, gorgonzola, roquefort, stilton, manchego, ' +
      'babybel, philadelphia, provolone, burrata, bocconcini, paneer, cottage cheese, quark, graviera, kefalotyri, kasseri, kaseri, manouri, ' +
      'mizithra, anthotyro, raclette, fondue, havarti, monterey jack, tirokafteri, saganaki, τυρί, φέτα, γραβιέρα, ' +
      'κεφαλοτύρι, κασέρι, μανούρι, μυζήθρα, ανθότυρο, ξινομυζήθρα, κατίκι, χαλούμι, μοτσαρέλα, παρμεζάνα, τσένταρ, ' +
      'γκούντα, ένταμ, έμενταλ, ρικότα, κότατζ, μασκαρπόνε, τυροκαυτερή, τυροσαλάτα',
    holds: ['dairy'],
  },
  {
    called: 'yoghurt, dairy',
    words: 'yoghurt, yogurt, skyr, kefir, labneh, labne, laban, lassi, tzatziki, raita, γιαούρτι, κεφίρ, τζατζίκι',
    holds: ['dairy'],
  },
  {
    called: 'cream, dairy',
    words:
      'cream, greek salad, horiatiki, χωριάτικη σαλάτα, ελληνική σαλάτα, ανθόγαλα, creme fraiche, creme, creamed, creamy, creamer, ice cream, icecream, gelato, affogato, alfredo, makhani, fromage frais, frappuccino, καζάν ντιπί, κρέμα, ' +
      'παγωτό, σαντιγί',
    holds: ['dairy'],
  },
  { called: 'cream, dairy', words: 'panna cotta, πανακότα', holds: ['dairy', 'gelatine'] },
  { words: 'bechamel, white sauce, μπεσαμέλ', holds: ['dairy', 'gluten'] },
  { called: 'butter, dairy', words: 'butter, buttery, buttered, butterscotch, ghee, βούτυρο', holds: ['dairy'] },
  { words: 'rice pudding, chia pudding, rizogalo, ρυζόγαλο', holds: ['dairy'] },
  {
    words: 'custard, lemon curd, ranch, ranch dressing, creme brulee, creme caramel, flan, natillas, κρέμα καραμελέ',
    holds: ['dairy', 'eggs'],
  },
  { words: 'caramel, toffee, fudge, dulce de leche', holds: ['dairy'] },
  { words: 'chocolate, choc chip, hot choc, σοκολάτα, σοκολατάκι', holds: ['dairy', 'soy'] },
  { words: 'protein bar, μπάρα πρωτεΐνης', holds: ['dairy', 'soy'] },
  { words: 'protein powder, protein shake, protein isolate, σκόνη πρωτεΐνης', holds: ['dairy'] },
  { words: 'mashed potato, potato gratin, dauphinoise, πουρές', holds: ['dairy'] },

  // Eggs
  {
    called: 'egg',
    words:
      'egg, eggy, advocaat, omelette, omelet, omlette, yolk, egg yolk, frittata, meringue, pavlova, eggwhite, eggnog, albumen, avgolemono, shakshuka, shakshouka, huevo rancheros, spanish tortilla, tortilla espanola, tortilla de patatas, potato tortilla, αυγό, αβγό, ' +
      'ασπράδι, κρόκος, chicken egg, hen egg, duck egg, goose egg, quail egg, ομελέτα, μαρέγκα, αυγολέμονο, αβγολέμονο',
    holds: ['eggs'],
  },
  {
    called: 'egg',
    words: 'egg scrambled, scrambled egg, στραπατσάδα, καγιανάς',
    holds: ['eggs', 'dairy'],
    apart: true,
  },
  { called: 'egg', words: 'scotch egg', holds: ['eggs', 'gluten', 'meat', 'pork'] },
  { called: 'egg', words: 'zabaglione, zabaione', holds: ['eggs', 'alcohol'] },
  { called: 'egg', words: 'egg benedict', holds: ['eggs', 'dairy', 'gluten', 'meat', 'pork'] },
  { called: 'egg', words: 'hollandaise, bearnaise, egg florentine', holds: ['eggs', 'dairy'] },
  { called: 'egg', words: 'egg royale', holds: ['eggs', 'dairy', 'gluten', 'fish'] },
  { called: 'egg', words: 'quorn', holds: ['eggs', 'gluten'] },
  { called: 'egg', words: 'αυγόφετα, αυγόφετες, αβγόφετες', holds: ['eggs', 'gluten', 'dairy'] },
  { words: 'chocolate mousse, mousse', holds: ['eggs', 'dairy', 'soy'] },
  {
    words:
      'mayonnaise, mayo, aioli, remoulade, tartare sauce, tartar sauce, thousand island, coleslaw, slaw, marie rose, salad cream, potato salad, russian salad, ensaladilla, ρώσικη σαλάτα, ρωσική σαλάτα, μαγιονέζα',
    holds: ['eggs', 'mustard'],
  },

  // Nuts and seeds
  {
    called: 'nut',
    words: 'peanut, groundnut, peanutbutter, ground nut, monkey nut, φιστίκι, φυστίκι, αράπικο φιστίκι',
    holds: ['peanuts'],
  },
  {
    called: 'nut',
    words: 'satay, massaman, gado gado, bombay mix, kung pao, φιστικοβούτυρο, φυστικοβούτυρο',
    holds: ['peanuts'],
  },
  { called: 'nut', words: 'pb j', holds: ['peanuts'], apart: true },
  {
    called: 'nut',
    words:
      'almond, walnut, cashew, pinenut, pistachio, pistacio, nutmilk, brazils, hazelnut, macadamia, pecan, chestnut, filbert, pignoli, pinoli, brazil nut, ' +
      'pine nut, cashew nut, pistachio nut, pecan nut, macadamia nut, hazel nut, marzipan, praline, nougat, gianduja, torrone, turron, ' +
      'nocciola, muhammara, frangipani, amaretto, αμύγδαλο, αμυγδαλόψιχα, αμυγδαλοβούτυρο, καρύδι, καρυδόψιχα, κάσιους, φουντούκι, ' +
      'φιστίκι αιγίνης, φυστίκι αιγίνης, κουκουνάρι, κάστανο, πεκάν, μακαντέμια, αμυγδαλωτό',
    holds: ['tree_nuts'],
  },
  {
    called: 'nut',
    words: 'nut almond, nut cashew, nut hazelnut, nut pecan, nut pistachio, nut walnut, nut macadamia, nut chestnut',
    holds: ['tree_nuts'],
    apart: true,
  },
  // A mix often has peanuts in it.
  {
    called: 'nut',
    words: 'nut, nutty, trail mix, studentenfutter, ξηροί καρποί, ξηρός καρπός',
    holds: ['tree_nuts', 'peanuts'],
  },
  {
    words: 'nutella, hazelnut chocolate spread, hazelnut spread, chocolate spread, μερέντα',
    holds: ['tree_nuts', 'dairy', 'soy'],
  },
  { words: 'pesto, πέστο, korma', holds: ['tree_nuts', 'dairy'] },
  { words: 'tikka, tandoori, bisque', holds: ['dairy'] },
  { words: 'pad thai', holds: ['peanuts', 'eggs', 'soy', 'fish', 'shellfish'] },
  {
    words:
      'sesame, tahini, tahina, halva, halvah, halwa, hummus, houmous, hommus, humus, humous, zaatar, za atar, dukkah, baba ganoush, baba ghanoush, ' +
      'gomasio, σουσάμι, σησαμέλαιο, ταχίνι, χαλβάς, χούμους, ταχινόσουπα',
    holds: ['sesame'],
  },

  { words: 'pasteli, παστέλι', holds: ['sesame', 'honey'] },

  // Pulses
  {
    called: 'soy',
    words:
      'soy, soya, tamari, soybean, soyabean, soymilk, bean curd, tofu, tempeh, edamame, miso, natto, tvp, textured vegetable protein, σόγια, σογιέλαιο, ' +
      'τόφου, τέμπε',
    holds: ['soy'],
  },
  {
    words:
      'soy sauce, soya sauce, shoyu, teriyaki, hoisin, ponzu, σάλτσα σόγιας, τεριγιάκι, chow mein, yakisoba, ramen soup',
    holds: ['soy', 'gluten'],
  },
  { words: 'veggie burger, vegetarian burger, vegan burger, vegetable burger', holds: ['soy', 'gluten'] },
  { words: 'lupin, lupini, lupine, λούπινο, λούπινα', holds: ['lupin'] },

  // Fish and seafood
  {
    called: 'oily fish, fatty fish, fish, seafood',
    words:
      'salmon, trout, mackerel, herring, kipper, sardine, pilchard, anchovy, σολομός, πέστροφα, σκουμπρί, σαρδέλα, γαύρος, αντσούγια',
    holds: ['fish'],
  },
  {
    called: 'fish, seafood',
    words:
      'fish, milkfish, tuna, cod, haddock, skate, john dory, hoki, trevally, gurnard, nam pla, pollock, pollack, coley, plaice, sole, halibut, hake, tilapia, ' +
      'bass, seabass, bream, seabream, swordfish, monkfish, catfish, carp, ' +
      'perch, pike, eel, snapper, grouper, mullet, turbot, whiting, whitebait, sprat, pangasius, basa, barramundi, ' +
      'mahi mahi, cod liver oil, flounder, sturgeon, kingfish, rockfish, redfish, lumpfish, dorade, dorado, sea bass, sea bream, caviar, ' +
      'roe, bonito, dashi, gravlax, lox, rollmop, sashimi, ceviche, bottarga, matjes, bacalao, bacalhau, boquerones, merluza, lutefisk, gravad, ψάρι, τόνος, ' +
      'μπακαλιάρος, βακαλάος, λαβράκι, τσιπούρα, ξιφίας, φαγκρί, ' +
      'μπαρμπούνι, γλώσσα, κολιός, ρέγγα, ρέγκα, πέρκα, μαρίδα, συναγρίδα, λακέρδα, αντζούγια, τσίρος, γόπα, σαφρίδι, αθερίνα, λυθρίνι, σφυρίδα, χαβιάρι, αυγοτάραχο, παλαμίδα',
    holds: ['fish'],
  },
  {
    called: 'fish, seafood',
    words:
      'fish finger, fish cake, fishcake, fish stick, tarama, taramosalata, taramasalata, ταραμοσαλάτα, ταραμάς, ψαροκροκέτα',
    holds: ['fish', 'gluten'],
  },
  { called: 'fish, seafood', words: 'fish and chip, fish chip', holds: ['fish', 'gluten'], apart: true },
  { words: 'worcestershire, worcester sauce', holds: ['fish', 'gluten'] },
  { called: 'fish, seafood', words: 'nicoise, kedgeree', holds: ['fish', 'eggs'] },
  { words: 'waldorf', holds: ['tree_nuts', 'celery', 'eggs', 'mustard'] },
  { words: 'kimchi', holds: ['fish', 'shellfish'] },
  { words: 'oyster sauce', holds: ['shellfish', 'molluscs', 'soy', 'gluten'] },
  { words: 'caesar, σίζαρ, καίσαρα', holds: ['fish', 'eggs', 'dairy', 'mustard', 'gluten'] },
  { called: 'fish, seafood', words: 'sushi, σούσι', holds: ['fish', 'shellfish', 'soy', 'sesame', 'gluten'] },
  {
    called: 'fish, seafood',
    words: 'surimi, crab stick, crabstick, seafood stick, σουρίμι',
    holds: ['fish', 'shellfish', 'gluten', 'eggs'],
  },
  {
    called: 'seafood',
    words: 'seafood, frutti di mare, θαλασσινά, paella, bouillabaisse, chowder, tom yum',
    holds: ['fish', 'shellfish', 'molluscs'],
  },
  // Who must not eat the one is mostly told to leave the other.
  {
    called: 'shellfish, seafood',
    words:
      'shellfish, shrimp, prawn, gamba, moules, lobster, crab, crabmeat, crayfish, crawfish, langoustine, scampi, krill, scallop, mussel, ' +
      'oyster, clam, cockle, squid, octopus, calamari, cuttlefish, abalone, vongole, polpo, pulpo, sepia, γαρίδα, αστακός, καβούρι, καραβίδα, μύδι, ' +
      'στρείδι, χταπόδι, καλαμάρι, σουπιά, σουπιές, θράψαλο, χτένια',
    holds: ['shellfish', 'molluscs'],
  },
  {
    called: 'shellfish, seafood',
    words: 'takoyaki, kalamarakia, fried squid, fried calamari, squid fried, καλαμαράκια',
    holds: ['shellfish', 'molluscs', 'gluten'],
    apart: true,
  },
  {
    called: 'seafood',
    words: 'sea urchin, αχινός, mollusc, mollusk, snail, escargot, whelk, periwinkle, conch, σαλιγκάρι',
    holds: ['molluscs'],
  },

  // Seasoning, soups and drinks
  { words: 'mustard, dijon, wholegrain mustard, whole grain mustard, μουστάρδα', holds: ['mustard'] },
  { called: 'spicy', words: 'curry, κάρι', holds: ['mustard'] },
  { words: 'piccalilli, french dressing', holds: ['mustard'] },
  { words: 'celery, celeriac, σέλινο, σέλερι, σελινόριζα', holds: ['celery'] },
  {
    words:
      'soup, stew, stock, broth, bouillon, minestrone, gazpacho, ragu, fasolada, σούπα, ζωμός, κύβος, φασολάδα, ' +
      'μινεστρόνε',
    holds: ['celery'],
  },
  { words: 'tomato soup, ντοματόσουπα', holds: ['gluten', 'celery'] },
  { words: 'pumpkin soup, cream soup, κρεμόσουπα', holds: ['dairy', 'celery'] },
  { words: 'noodle soup', holds: ['gluten', 'eggs', 'celery'] },
  { words: 'kakavia, κακαβιά, ψαρόσουπα', holds: ['fish', 'celery'] },
  {
    called: 'alcohol',
    words:
      'wine, champagne, prosecco, cava, sherry, port wine, vermouth, cider, sangria, marsala, κρασί, σαμπάνια, μηλίτης',
    holds: ['sulphites', 'alcohol'],
  },
  { words: 'sulphite, sulfite, θειώδη', holds: ['sulphites'] },
  {
    words:
      'wine vinegar, cider vinegar, apple cider vinegar, balsamic, vinaigrette, βαλσάμικο, ξύδι κρασιού, βινεγκρέτ',
    holds: ['sulphites'],
  },
  {
    words:
      'dried apricot, apricot dried, dried mango, mango dried, dried raisin, dried sultana, dried fig, ' +
      'αποξηραμένα βερίκοκα, βερίκοκα αποξηραμένα',
    holds: ['sulphites'],
    apart: true,
  },
  {
    called: 'alcohol',
    words:
      'vodka, whisky, whiskey, rum, gin, ouzo, tsipouro, raki, brandy, cognac, tequila, liqueur, schnapps, grappa, aperol, baileys, mojito, margarita, pina colada, bloody mary, daiquiri, martini, τσικουδιά, ούζο, τσίπουρο, ρακή',
    holds: ['alcohol'],
  },

  // Meat
  {
    called: 'poultry, meat',
    words:
      'chicken, turkey, duck, goose, quail, pheasant, guinea fowl, poultry, foie gras, κοτόπουλο, κοτόσουπα, γάλος, γαλοπούλα, ' +
      'πάπια, χήνα, ορτύκι, πουλερικά',
    holds: ['meat'],
  },
  {
    called: 'poultry, meat',
    words: 'chicken nugget, nugget, chicken tender, fried chicken, chicken fried, κοτομπουκιές',
    holds: ['meat', 'gluten'],
  },
  {
    called: 'red meat, meat',
    words:
      'beef, veal, lamb, mutton, hogget, goat meat, venison, bison, oxtail, steak, sirloin, ribeye, rib eye, entrecote, ' +
      'tenderloin, brisket, pastrami, bresaola, jerky, biltong, elk, moose, kangaroo, ostrich, filet mignon, pot roast, chuck roast, rump roast, ' +
      'short rib, prime rib, ossobuco, osso buco, bulgogi, sauerbraten, tafelspitz, bistecca, vitello, μοσχάρι, μοσχαρίσιο, βοδινό, αρνί, αρνίσιο, κατσίκι, αρνάκι, κατσικάκι, ' +
      'μπριζόλα, παϊδάκι, προβατίνα',
    holds: ['meat'],
  },
  {
    called: 'meat',
    words:
      'meat, mince, minced, meatloaf, bone broth, lancashire hotpot, pho bo, kofta, kofte, frikadelle, frikadellen, cotoletta, ' +
      'albondigas, geschnetzeltes, merguez, rabbit, pate, rillettes, suet, dripping, tallow, ' +
      'goulash, gulasch, stroganoff, rouladen, chilli con carne, chili con carne, con carne, kebab, doner, shawarma, ' +
      'κρέας, κρέατος, κρέατα, κιμάς, κουνέλι, κεμπάπ, στιφάδο, σουτζουκάκια, κοκορέτσι, λαχανοντολμάδες',
    holds: ['meat'],
  },
  {
    called: 'offal, organ meat, meat',
    words: 'offal, liver, kidney, tripe, sweetbread, giblet, συκώτι, συκωτάκι, εντόσθια',
    holds: ['meat'],
  },
  { called: 'poultry, meat', words: 'cobb salad', holds: ['meat', 'eggs', 'dairy'] },
  { called: 'poultry, meat', words: 'buffalo wing, wing buffalo, hot wing', holds: ['meat'], apart: true },
  {
    called: 'meat',
    words: 'english breakfast, fry up, irish breakfast, cooked breakfast',
    holds: ['meat', 'pork', 'eggs', 'gluten'],
  },
  { called: 'poultry, meat', words: 'coq au vin', holds: ['meat', 'alcohol'] },
  { called: 'meat', words: 'vitello tonnato', holds: ['meat', 'fish', 'eggs'] },
  { called: 'meat', words: 'μαγειρίτσα', holds: ['meat', 'eggs'] },
  { called: 'meat', words: 'bolognese sauce, bolognaise sauce', holds: ['meat'] },
  {
    called: 'meat',
    words:
      'bolognese, bolognaise, spag bol, cornish pasty, kibbeh, lahmacun, lahmajoun, pelmeni, manti, maultaschen, sloppy joe, chicken fried steak, ' +
      'μπολονέζ, γιουβέτσι',
    holds: ['meat', 'gluten'],
  },
  {
    called: 'meat',
    words: 'meatball, rissole, keftedes, κεφτές, κεφτέδες, κεφτεδάκι, μπιφτέκι',
    holds: ['meat', 'gluten', 'eggs'],
  },
  {
    called: 'meat',
    words: 'schnitzel, katsu, tonkatsu, goujon, cordon bleu, σνίτσελ',
    holds: ['meat', 'gluten', 'eggs'],
  },
  { called: 'meat', words: 'kiev, chicken parm', holds: ['meat', 'gluten', 'eggs', 'dairy'] },
  {
    called: 'meat',
    words: 'burger, hamburger, beefburger, μπέργκερ, χάμπουργκερ',
    holds: ['meat', 'gluten', 'sesame'],
  },
  {
    called: 'pork, red meat, meat',
    words: 'quiche lorraine, toad in the hole',
    holds: ['gluten', 'eggs', 'dairy', 'meat', 'pork'],
  },
  { called: 'meat', words: 'cheeseburger, τσίζμπεργκερ', holds: ['meat', 'gluten', 'sesame', 'dairy'] },
  { called: 'meat', words: 'moussaka, pastitsio, μουσακάς, παστίτσιο', holds: ['meat', 'gluten', 'eggs', 'dairy'] },
  { called: 'meat', words: 'shepherd pie, shepherd s pie, cottage pie', holds: ['meat', 'dairy', 'celery'] },
  {
    called: 'pork, red meat, meat',
    words:
      'pork, lard, lardo, guanciale, chicharron, chicharrones, saltimbocca, amatriciana, lomo, feijoada, boar, spare rib, baby back rib, crackling, ' +
      'souvlaki, gyros, χοιρινό, πανσέτα, λαρδί, κοντοσούβλι, ψαρονέφρι, σουβλάκι, γύρος',
    holds: ['meat', 'pork'],
  },
  {
    called: 'pork, red meat, processed meat, cold cut, deli meat, αλλαντικά, meat',
    words:
      'bacon, gammon, ham, prosciutto, pancetta, chorizo, salami, pepperoni, mortadella, serrano, speck, nduja, coppa, ' +
      'jamon, chistorra, morcilla, sausage, frankfurter, bratwurst, wurst, liverwurst, kielbasa, cabanossi, kabanos, ' +
      'andouille, leberkase, banger, wiener, chipolata, saveloy, kransky, spam, loukaniko, μπέικον, ζαμπόν, σαλάμι, λουκάνικο, προσούτο, απάκι, χοιρομέρι',
    holds: ['meat', 'pork'],
  },
  {
    called: 'pork, red meat, processed meat, meat',
    words: 'hot dog, corn dog, sausage roll, black pudding, haggis',
    holds: ['meat', 'pork', 'gluten'],
  },
  {
    called: 'pork, red meat, meat',
    words:
      'souvlaki in pitta, souvlaki in pita, souvlaki wrap, gyros in pitta, gyros in pita, gyros wrap, gyros pitta, gyros pita',
    holds: ['meat', 'pork', 'gluten', 'dairy'],
  },
  { words: 'honey, μέλι', holds: ['honey'] },
  {
    words: 'gelatin, gelatine, jelly, jello, marshmallow, haribo, wine gum, gummy, gummi, jelly sweet, ζελατίνη, ζελέ',
    holds: ['gelatine'],
  },

  {
    called: 'spicy',
    words:
      'chilli, jalapeno, habanero, cayenne, chipotle, sriracha, tabasco, harissa, sambal, gochujang, wasabi, peri peri, ' +
      'hot sauce, hot pepper, τσίλι, μπούκοβο, καυτερή πιπεριά',
    holds: [],
  },
  { called: 'tomato', words: 'ketchup, passata, marinara, pomodoro, κέτσαπ', holds: [] },
  { called: 'onion', words: 'shallot', holds: [] },
  {
    called: 'mushroom',
    words: 'portobello, champignon, shiitake, porcini, chanterelle, enoki, oyster mushroom, μανιτάρι',
    holds: [],
  },
  {
    called: 'leafy green',
    words: 'spinach, kale, lettuce, rocket, arugula, chard, cabbage, collard, σπανάκι, μαρούλι, ρόκα, χόρτα',
    holds: [],
  },

  // Parts of longer words
  { within: true, words: 'όπιτ, όψωμ, μακαρον', holds: ['gluten'] },
  { within: true, called: 'cheese, dairy', words: 'τυρόπ, τυρόψ, τυροκ, τυροσ', holds: ['dairy'] },
  { within: true, called: 'poultry, meat', words: 'κοτόπ, κοτομπ, κοτοκρ, κοτοσ', holds: ['meat'] },
  { within: true, called: 'meat', words: 'κρεατο, μοσχαρ', holds: ['meat'] },
  {
    within: true,
    called: 'pork, red meat, meat',
    words: 'λουκανικ, λουκανοπ, ζαμπον, μπεικον, χοιριν',
    holds: ['meat', 'pork'],
  },
  { within: true, called: 'fish, seafood', words: 'ψαρο, τονοσαλ, σολομο', holds: ['fish'] },
  {
    within: true,
    called: 'shellfish, seafood',
    words: 'γαριδο, γαριδουλ, αστακο, χταποδ, καλαμαρ, καβουρ',
    holds: ['shellfish', 'molluscs'],
  },
  { within: true, called: 'nut', words: 'αμυγδαλ, καρυδο, καρυδατ, φουντουκ', holds: ['tree_nuts'] },

  // In German, Spanish and Italian
  {
    within: true,
    words: 'vollkorn, weizen, roggen, dinkel, haferf, brotchen, knodel, spatzle, strudel, kuchen, nudeln, laugen',
    holds: ['gluten'],
  },
  { within: true, words: 'spatzle, kuchen, torte, eierku', holds: ['eggs'] },
  {
    within: true,
    called: 'dairy',
    words: 'milch, joghurt, quark, sahne, kase, queso, queijo, formaggio',
    holds: ['dairy'],
  },
  { within: true, called: 'meat', words: 'fleisch, wurst, hahnchen, huhnchen, putenb', holds: ['meat'] },
  { within: true, called: 'pork, red meat, meat', words: 'schwein, schinken, speckw', holds: ['meat', 'pork'] },
  { within: true, called: 'fish, seafood', words: 'lachs, thunfisch, forelle', holds: ['fish'] },
  { within: true, called: 'nut', words: 'erdnuss', holds: ['peanuts'] },
  { within: true, called: 'nut', words: 'haselnuss, walnuss, mandeln', holds: ['tree_nuts'] },
  { words: 'brot, weissbrot, schwarzbrot, toastbrot, mischbrot, hafer, musli, pan con tomate', holds: ['gluten'] },
  { words: 'schwarzwalder kirschtorte, kirschtorte, torte', holds: ['gluten', 'eggs', 'dairy'] },
  { called: 'egg', words: 'ei, eier, ruhrei, spiegelei, huevo, uovo, uova', holds: ['eggs'] },
  { called: 'dairy', words: 'leche, syrniki', holds: ['dairy'] },
  { called: 'poultry, meat', words: 'pollo', holds: ['meat'] },
  { called: 'fish, seafood', words: 'fisch, hering, atun, tonno, salmone, pescado, pesce', holds: ['fish'] },
  { called: 'shellfish, seafood', words: 'garnele, garnelen, muscheln, camarones', holds: ['shellfish', 'molluscs'] },
  { words: 'senf, mostaza, senape', holds: ['mustard'] },
  { words: 'sojamilch', holds: ['soy'] },
  { words: 'mandelmilch', holds: ['tree_nuts'] },
  { words: 'hafermilch', holds: ['gluten'] },
  { words: 'kokosmilch, reismilch', holds: [] },

  // Kinds that people name where they don't want any of them
  {
    called: 'berry, fruit',
    words:
      'strawberry, blueberry, raspberry, blackberry, cranberry, blackcurrant, redcurrant, gooseberry, φράουλα, μύρτιλο',
    holds: [],
  },
  {
    called: 'fruit',
    words:
      'apple, banana, pear, peach, nectarine, plum, apricot, cherry, grape, mango, papaya, pineapple, kiwi, melon, watermelon, fig, date, ' +
      'raisin, pomegranate, μήλο, μπανάνα, αχλάδι, ροδάκινο, καρπούζι, πεπόνι, σταφύλι, ακτινίδιο',
    holds: [],
  },
  { words: 'cherry tomato, plum tomato, grape tomato, grape seed oil', holds: [] },
  {
    called: 'citrus, citrus fruit, fruit',
    words: 'orange, lemon, lime, grapefruit, mandarin, clementine, tangerine, πορτοκάλι, λεμόνι, μανταρίνι',
    holds: [],
  },
  {
    called: 'legume, pulse',
    words: 'lentil, chickpea, bean, butter bean, kidney bean, falafel, φακές, ρεβίθια, φασόλια',
    holds: [],
  },

  // What only sounds like it
  {
    words:
      'rice cake, corn cake, rice paper roll, summer roll, corn tortilla, corn taco, taco shell, tortilla chip, glass noodle, cellophane noodle, ' +
      'shirataki noodle, konjac noodle, courgette noodle, zucchini noodle, butter lettuce, cream of tartar, ' +
      'cream soda, milk thistle, plant milk, butternut squash, egg plant, water chestnut, tiger nut, coconut, ' +
      'crab apple, beef tomato, beefsteak tomato, lamb s lettuce, lambs lettuce, ginger beer, root beer, ' +
      'ginger ale, soup vegetable, stuffed tomato, stuffed pepper, stuffed vine leaf, pasta sauce, sauce for pasta, ' +
      'custard apple, πατάτες τηγανιτές, τηγανιτές πατάτες, μελιτζάνες τηγανιτές, πιπεριές τηγανιτές, τηγανιτά, τηγανιτό, ' +
      'τηγανιτός, τηγανιτή, καστανό ρύζι, ρύζι καστανό, μπασμάτι καστανό, καστανή, κόλα, κύβοι, κύβους, καρέ, καρύδα, καρύδας, φέτες, ρυζογκοφρέτα, γλώσσα βοδινή',
    holds: [],
  },
  { words: 'nut coconut', holds: [], apart: true },
]

interface MadeOf {
  /** Words that stand right before the food, or in Greek right behind it. */
  of: string
  greek?: string
  foods: string
  /** What the food doesn't hold then. */
  without: Holding[]
}

/** Almond milk is no milk, and rice noodles are none of wheat: what a food is made of says what it doesn't hold. */
export const MADE_OF: MadeOf[] = [
  // Of which milk, the word before it says.
  { of: 'milk', foods: 'latte, cappuccino, mocha, macchiato, yoghurt, yogurt, kefir, ice cream', without: ['dairy'] },
  {
    of: 'almond, oat, rice, soy, soya, coconut, cashew, pea, hemp',
    greek: 'αμυγδάλου, βρώμης, ρυζιού, σόγιας, καρύδας, κάσιους',
    foods: 'milk, yoghurt, yogurt, cream, creamer, cheese, latte, γάλα, γιαούρτι, κρέμα, τυρί',
    without: ['dairy'],
  },
  {
    of: 'hazelnut, macadamia, walnut, pistachio, peanut, quinoa, spelt, flax, nut, plant',
    foods: 'milk',
    without: ['dairy'],
  },
  {
    of: 'peanut, almond, cashew, hazelnut, walnut, pistachio, pecan, macadamia, nut, seed, sesame, soy, soya, coconut, cocoa, cacao, apple',
    greek: 'φιστικιού, φυστικιού, αμυγδάλου, κάσιους, φουντουκιού, κακάο, καρύδας',
    foods: 'butter, βούτυρο',
    without: ['dairy'],
  },
  {
    of: 'rice, corn, maize, buckwheat, quinoa, lupin, chickpea, lentil, pea, bean, soy, soya, almond, coconut, chestnut, potato, tapioca, cassava, millet, sorghum, amaranth, teff, gram',
    greek: 'ρυζιού, καλαμποκιού, φαγόπυρου, κινόα, ρεβιθιού, αμυγδάλου, καρύδας, φακής, σόγιας',
    foods:
      'flour, pasta, spaghetti, penne, fusilli, macaroni, linguine, vermicelli, αλεύρι, ζυμαρικά, μακαρόνια, νουντλς, νούντλς',
    without: ['gluten'],
  },
  { of: 'rice, bean, lentil, chickpea, soy, soya', foods: 'noodle', without: ['gluten'] },
  { of: 'rice, quinoa, millet, buckwheat, amaranth', foods: 'porridge', without: ['gluten'] },
  { of: 'rice, corn, oat, pea, soy, soya, maize', foods: 'bran', without: ['gluten'] },
  {
    of: 'veggie, vegetable, vegetarian, bean, lentil, chickpea, soy, soya, tofu, tempeh, seitan, mushroom, spinach, quinoa, beetroot, falafel, halloumi, cauliflower, aubergine, fish, salmon, tuna, mackerel, cod, hake, swordfish, halibut, quorn',
    foods:
      'burger, sausage, mince, meatball, nugget, pate, steak, schnitzel, bacon, ham, kebab, frankfurter, bolognese, lasagne, lasagna, moussaka, kofta',
    without: ['meat', 'pork'],
  },
  {
    of: '',
    greek: 'σόγιας, λαχανικών, φακής, ρεβιθιού, μανιταριών',
    foods: 'κιμάς, μπιφτέκι, κεφτές, κεφτέδες, λουκάνικο, μπέργκερ',
    without: ['meat', 'pork'],
  },
  {
    of: 'pea, soy, soya, rice, hemp, egg, beef, plant, collagen',
    foods: 'protein powder, protein shake, protein isolate',
    without: ['dairy'],
  },
  {
    of: 'chicken, turkey, beef, lamb, veal, duck, κοτόπουλο',
    greek: 'κοτόπουλο, γαλοπούλα, γαλοπούλας, μοσχάρι, αρνί',
    foods:
      'sausage, frankfurter, bratwurst, bacon, ham, salami, pepperoni, chorizo, mortadella, souvlaki, gyros, hot dog, ' +
      'λουκάνικο, σουβλάκι, γύρος',
    without: ['pork'],
  },
]

/** What people call what a food holds: "gluten-free", "without egg", and "nuts" among what is never to be used. */
export const HOLDING_NAMES: [names: string, holdings: Holding[]][] = [
  ['gluten, γλουτένη', ['gluten']],
  ['dairy, γαλακτοκομικά', ['dairy']],
  ['egg, αυγό, αβγό', ['eggs']],
  ['nut, ξηρούς', ['tree_nuts', 'peanuts']],
  ['peanut', ['peanuts']],
  ['soya, soy, σόγια', ['soy']],
  ['fish, ψάρι', ['fish']],
  ['shellfish', ['shellfish', 'molluscs']],
  ['seafood, θαλασσινά', ['fish', 'shellfish', 'molluscs']],
  ['meat, κρέας', ['meat']],
  ['pork, χοιρινό', ['pork']],
  ['alcohol, αλκοόλ', ['alcohol']],
]

/** They say it only of what is never to be used: wheat-free bread may be of rye. */
export const UNWANTED_NAMES: typeof HOLDING_NAMES = [
  ['wheat, σιτάρι', ['gluten']],
  ['lactose, λακτόζη', ['dairy']],
  ['tree nut', ['tree_nuts']],
  ['ξηροί καρποί, ξηρούς καρπούς', ['tree_nuts', 'peanuts']],
  ['mollusc, mollusk, crustacean', ['shellfish', 'molluscs']],
  ['sesame, σουσάμι', ['sesame']],
  ['mustard, μουστάρδα', ['mustard']],
  ['celery, σέλινο', ['celery']],
  ['lupin, λούπινο', ['lupin']],
  ['sulphite, sulfite, θειώδη', ['sulphites']],
]

/** What people write around the foods that they name: "no spicy food", "any dairy products". */
export const AROUND_FOODS =
  'no, not, never, without, any, all, every, the, kind, kinds, type, types, of, food, foods, dish, dishes, product, products, ' +
  'όχι, χωρίς, όλα, προϊόντα, φαγητά'

const ANIMAL: Holding[] = ['meat', 'pork', 'fish', 'gelatine']

/** Words that say of themselves what isn't in a food. */
export const LEAVES_OUT: [words: string, holdings: Holding[]][] = [
  ['vegan, plant based, βίγκαν, vegan friendly', [...ANIMAL, 'dairy', 'eggs', 'shellfish', 'molluscs', 'honey']],
  ['νηστίσιμο', [...ANIMAL, 'dairy', 'eggs']],
  ['vegetarian, veggie, meatless, χορτοφαγικό', ANIMAL],
  ['eggless', ['eggs']],
  ['nondairy, non dairy, dairyfree, milk free', ['dairy']],
  ['glutenfree', ['gluten']],
]

/** One food by several names, in Britain and America. Who wants no peppers still has his black pepper. */
export const SAME_FOODS = [
  ...[
    'yoghurt, yogurt',
    'courgette, zucchini',
    'aubergine, eggplant',
    'prawn, shrimp',
    'soya, soy',
    'chickpea, garbanzo',
  ],
  ...[
    'coriander, cilantro',
    'rocket, arugula',
    'beetroot, beet',
    'chilli, chili, chile',
    'spring onion, scallion, green onion',
  ],
  ...[
    'pepper, bell pepper, capsicum',
    'sweetcorn, corn, καλαμπόκι',
    'swede, rutabaga',
    'peppercorn, black pepper, white pepper',
  ],
  // In Greek, what the food search doesn't translate
  ...['red meat, κόκκινο κρέας', 'poultry, πουλερικά', 'legume, όσπρια', 'offal, εντόσθια', 'citrus, εσπεριδοειδή'],
  ...['mushroom, μανιτάρι', 'sweet potato, γλυκοπατάτα', 'cauliflower, κουνουπίδι', 'beetroot, παντζάρι'],
  ...['celery, σέλινο', 'liver, συκώτι', 'octopus, χταπόδι', 'squid, καλαμάρι, calamari', 'mussel, μύδι'],
  ...['almond, αμύγδαλο', 'walnut, καρύδι', 'peanut, φιστίκι, φυστίκι', 'spicy, πικάντικο, καυτερό'],
]
