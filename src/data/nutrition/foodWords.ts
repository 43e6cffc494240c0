/*
 * Lists the words by which a food's name can be turned into what the food holds, together with the
 * exceptions to them. `FOOD_WORDS` gives the holdings of a word, `MADE_OF` takes some away again
 * for what the food is made of, and `LEAVES_OUT` does so for words such as "vegan". Thus "almond
 * milk" has dairy from "milk" and tree nuts from "almond", and loses the dairy because the two
 * stand together. The remaining tables cover how people name holdings and foods when they ask to
 * avoid them. All of it is plain data, tied together by the `Holding` type, so a misspelt holding
 * doesn't compile.
 */
import type { AllergenKey } from './allergens'

/** What a food may hold that somebody must not eat: the allergens, and what diets leave out besides. */
export type Holding = AllergenKey | 'meat' | 'pork' | 'honey' | 'gelatine' | 'alcohol'

/**
 * One row joins words that share the same holdings, the same `called` names and the same flags; a
 * word that differs in one of these needs a row of its own. That is why "egg noodle" stands apart
 * from "noodle". Rows that hold nothing aren't idle: "butter bean" is listed with an empty `holds`
 * so that the longer words win over "butter" and its dairy. Keep the order of the rows, since the
 * first one counts where Greek words share a stem. `apart` and `within` are either `true` or left
 * out; `false` doesn't compile.
 */
interface FoodWords {
  /** Separated by commas, in any number and case. Several words are one food where they stand together. */
  words: string
  /**
   * The complete list for these words, not an addition to what shorter words in them hold. Since
   * the longest words win, "scrambled egg" has to name eggs again beside the dairy, or the eggs
   * would be lost. In the same way "mandelmilch" lists tree nuts alone, which keeps the dairy of
   * the word part "milch" away from it. Wherever `pork` stands, `meat` stands too, because neither
   * implies the other in the type: turkey bacon loses the pork of "bacon" and has to remain meat.
   * An empty list means that the words are known and hold nothing.
   */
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
 * What people eat in English and Greek, and what menus and packets call it elsewhere, and what it holds. The longest words
 * that fit hold: a butter bean is no butter. Of Greek words one form is enough; where two have one stem, the first row that
 * has it holds for its other forms. The words of a row stand in the order of the alphabet, the Greek ones last.
 */
export const FOOD_WORDS: FoodWords[] = [
  // Grain, and what is baked or cooked of it
  {
    words:
      'barley, bran, bulgar, bulghur, bulgur, cheerios, cous cous, couscous, durum, einkorn, emmer, farina, ' +
      'farro, fattoush, freekeh, gluten, kamut, kritharaki, malt, malted, marmite, oat, oatcake, oatmeal, oaty, ' +
      'orzo, panzanella, porridge, ready brek, rye, ryvita, seitan, semolina, spelt, tabbouleh, triticale, ' +
      'vegemite, wheat, wheat germ, wheatgerm, wholemeal, wholewheat, yeast extract',
    holds: ['gluten'],
  },
  {
    words:
      'βρώμη, γλουτένη, ζέα, κορν φλέικς, κουάκερ, κουσκούς, κριθαράκι, κριθάρι, κριθαρότο, κρίθινο, κρουτόν, ' +
      'ντίνκελ, πίτουρο, πίτυρο, πλιγούρη, πλιγούρι, σίκαλη, σιμιγδαλένιος, σιμιγδάλι, σιταρένιο, σιτάρι, σίτου',
    holds: ['gluten'],
  },
  {
    words: 'multigrain, wholegrain, ολικής, πολύσπορο',
    holds: ['gluten'],
    unless: 'buckwheat, corn, maize, millet, popcorn, quinoa, rice, καλαμπόκι, κεχρί, κινόα, ρύζι, φαγόπυρο',
  },
  {
    called: 'pasta',
    words:
      'bucatini, cannelloni, cavatappi, conchiglie, ditalini, farfalle, fettuccine, fusilli, gnocchi, ' +
      'lasagna sheet, lasagne sheet, linguine, linguini, macaroni, mezzelune, noodle, orecchiette, pappardelle, ' +
      'pasta, penne, ramen, rigatoni, risoni, soba, spaghetti, spaghettini, spaghettoni, tagliatelle, ' +
      'tortiglioni, udon, vermicelli, ziti, ζυμαρικά, μακαρονάδα, μακαρόνια, νιόκι, νουντλς, νούντλς, πέννες, ' +
      'σπαγγέτι, σπαγγέτο, φιδές',
    holds: ['gluten'],
  },
  {
    called: 'pasta',
    words: 'agnolotti, cappelletti, ravioli, tortelli, tortellini, tortelloni, ραβιόλι, τορτελίνι',
    holds: ['gluten', 'eggs', 'dairy'],
  },
  { words: 'trahana, trahanas, τραχανάς', holds: ['gluten', 'dairy'] },
  { called: 'pasta', words: 'egg noodle, hilopites, spaetzle, spatzle, χυλοπίτες', holds: ['gluten', 'eggs'] },
  { called: 'pasta, meat', words: 'lasagna, lasagne, λαζάνια', holds: ['gluten', 'dairy', 'meat'] },
  {
    called: 'pasta',
    words: 'mac and cheese, mac cheese, mac n cheese, macaroni cheese',
    holds: ['gluten', 'dairy'],
    apart: true,
  },
  { called: 'pasta', words: 'carbonara, καρμπονάρα', holds: ['gluten', 'eggs', 'dairy', 'meat', 'pork'] },
  {
    called: 'bread',
    words:
      'bagel, baguette, banh mi, bap, bread, breadstick, brezel, bruschetta, bun, burrito, chapati, chapatti, ' +
      'ciabatta, cornbread, cracker, crispbread, crostini, crouton, crumpet, enchilada, english muffin, fajita, ' +
      'flatbread, focaccia, gingerbread, grissini, knackebrod, lavash, loaf, matzah, matzo, muffuletta, naan, ' +
      'nan bread, panini, paratha, paximadi, piadina, pita, pitta, pretzel, pumpernickel, roll, roti, rusk, ' +
      'sandwich, smorrebrod, sourdough, taco, toast, tortilla, wrap, αραβική, κουλούρι, κράκερ, κριτσίνι, ' +
      'λαγάνα, μπαγκέτα, παξιμάδι, πίτα, σάντουιτς, τορτίγια, τοστ, φρυγανιά, ψωμάκι, ψωμί',
    holds: ['gluten'],
  },
  { called: 'bread', words: 'brioche, french toast, μπριός, τσουρέκι', holds: ['gluten', 'eggs', 'dairy'] },
  {
    called: 'bread',
    words: 'bread sauce, garlic bread, grilled cheese, mozzarella stick, quesadilla, rarebit, toastie',
    holds: ['gluten', 'dairy'],
  },
  { called: 'bread, fish', words: 'tuna melt', holds: ['gluten', 'dairy', 'fish'] },
  { called: 'bread', words: 'challah', holds: ['gluten', 'eggs'] },
  {
    called: 'bread, pork, red meat, meat',
    words: 'croque madame, croque monsieur, flammkuchen, tarte flambee',
    holds: ['gluten', 'dairy', 'meat', 'pork', 'eggs'],
  },
  { called: 'bread, pork, red meat, meat', words: 'blt', holds: ['gluten', 'meat', 'pork', 'eggs'] },
  { called: 'bread, red meat, meat', words: 'cheesesteak', holds: ['gluten', 'dairy', 'meat'] },
  { called: 'bread', words: 'φέτα τοστ, φέτα ψωμί', holds: ['gluten'] },
  { called: 'bread', words: 'bagel everything', holds: ['gluten', 'sesame'], apart: true },
  {
    called: 'bread',
    words: 'burger bun, everything bagel, hamburger bun, hot dog bun, koulouri, simit, κουλούρι θεσσαλονίκης',
    holds: ['gluten', 'sesame'],
  },
  {
    words:
      'arancini, batter, battered, bitterballen, borek, boreki, breadcrumb, breaded, burek, cream cracker, ' +
      'croqueta, croquette, crumbed, dim sum, dough, dumpling, empanada, en croute, filo, flour, graham cracker, ' +
      'gravy, gyoza, panko, parcel, pastry, pasty, phyllo, pierogi, polvorones, pot sticker, roux, samosa, ' +
      'spotted dick, strudel, stuffing, tempura, wellington, wonton, αλεύρι, ζύμη, κρούστα, μπουρέκι, πανέ, ' +
      'σφολιάτα, φύλλο κρούστας',
    holds: ['gluten'],
  },
  {
    words:
      'biscoff, biscotti, biscuit, cereal, cone, corn flake, cornflake, digestive, horlicks, lebkuchen, ' +
      'ovaltine, rice krispy, shreddies, speculoos, wafer, weet bix, weetabix, weetbix, γκοφρέτα, δημητριακά, ' +
      'μπισκότο',
    holds: ['gluten'],
  },
  { words: 'flap jack, flapjack, granola, muesli, γκρανόλα, μούσλι', holds: ['gluten', 'tree_nuts'] },
  { words: 'butter biscuit, cheese biscuit, shortbread', holds: ['gluten', 'dairy'] },
  {
    words:
      'blini, brownie, cake, cannoli, cheesecake, churro, cookie, crepe, croissant, crumble, cupcake, danish, ' +
      'donut, doughnut, dutch baby, eclair, gateau, kaiserschmarrn, ladyfinger, lamington, madeleine, mince pie, ' +
      'muffin, okonomiyaki, pain au chocolat, pancake, panettone, pastel de nata, pie, pikelet, profiterole, ' +
      'pudding, quiche, savoiardi, scone, sfogliatella, sfogliatelle, spanakopita, sponge, stollen, stroopwafel, ' +
      'tart, tartlet, tiropita, trifle, tyropita, waffle, yorkshire pudding, βάφλα, γαλακτομπούρεκο, εκλέρ, ' +
      'κέικ, κεκάκι, κολοκυθοκεφτέδες, κρέπα, κρουασάν, λουκουμάδες, λουκουμάς, μάφιν, μπατονσαλέ, μπουγάτσα, ' +
      'μπράουνι, ντόνατ, πεϊνιρλί, πρασόπιτα, προφιτερόλ, σοκολατίνα, σπανακόπιτα, τάρτα, τηγανίτα, τούρτα, ' +
      'τυρόπιτα, χορτόπιτα',
    holds: ['gluten', 'eggs', 'dairy'],
  },
  {
    words: 'chocolate biscuit, chocolate chip cookie, chocolate cookie',
    holds: ['gluten', 'eggs', 'dairy', 'soy'],
  },
  { words: 'rum baba, tiramisu, τιραμισού', holds: ['gluten', 'eggs', 'dairy', 'alcohol'] },
  { words: 'ραβανί, ρεβανί, σαμαλί', holds: ['gluten', 'eggs'] },
  { words: 'κουραμπιέδες, κουραμπιές', holds: ['gluten', 'tree_nuts', 'dairy'] },
  { words: 'μελομακάρονο', holds: ['gluten', 'tree_nuts', 'honey'] },
  { words: 'kit kat, kitkat', holds: ['gluten', 'dairy', 'soy'] },
  { words: 'rice krispy treat', holds: ['gluten', 'gelatine'] },
  { words: 's mores, smores', holds: ['gluten', 'gelatine', 'dairy'] },
  { words: 'baklava, kataifi, κανταΐφι, μπακλαβάς', holds: ['gluten', 'tree_nuts', 'dairy'] },
  {
    words: 'amaretti, bakewell, cantucci, cantuccini, financier, frangipane, macaron, macaroon',
    holds: ['gluten', 'tree_nuts', 'eggs', 'dairy'],
  },
  { words: 'calzone, pizza, πίτσα', holds: ['gluten', 'dairy'] },
  {
    called: 'alcohol',
    words: 'ale, beer, ipa, lager, pilsener, pilsner, stout, μπίρα, μπύρα',
    holds: ['gluten', 'alcohol'],
  },
  { words: 'non alcoholic beer', holds: ['gluten'] },

  // Milk
  {
    called: 'milk, dairy',
    words:
      'ayran, buttermilk, cappuccino, cappucino, casein, caseinate, condensed milk, cortado, curd, dairy, ' +
      'evaporated milk, flat white, half and half, lactose, lactose free, latte, macchiato, milk, milkshake, ' +
      'mocha, whey, white coffee, αριάνι, γάλα, γαλακτοκομικά, γάλακτος, καζεΐνη, καπουτσίνο, λακτόζη, ξινόγαλα, ' +
      'ορός',
    holds: ['dairy'],
  },
  {
    called: 'cheese, dairy',
    words:
      'anthotyro, asiago, babybel, bocconcini, brie, burrata, cacio, camembert, caprese, cheddar, cheese, ' +
      'cheesy, comté, cottage cheese, double gloucester, edam, emmental, emmentaler, feta, fondue, fontina, ' +
      'gorgonzola, gouda, grana padano, graviera, gruyere, halloumi, haloumi, havarti, jarlsberg, kaseri, ' +
      'kasseri, kefalotyri, manchego, manouri, mascarpone, mizithra, monterey jack, mozarella, mozzarella, ' +
      'paneer, parmesan, parmigiana, parmigiano, pecorino, pepper jack, philadelphia, provolone, quark, ' +
      'raclette, red leicester, ricotta, roquefort, saganaki, stilton, taleggio, tirokafteri, wensleydale, ' +
      'ανθότυρο, γκούντα, γραβιέρα, έμενταλ, ένταμ, κασέρι, κατίκι, κεφαλοτύρι, κότατζ, μανούρι, μασκαρπόνε, ' +
      'μοτσαρέλα, μυζήθρα, ξινομυζήθρα, παρμεζάνα, ρικότα, τσένταρ, τυρί, τυροκαυτερή, τυροσαλάτα, φέτα, χαλούμι',
    holds: ['dairy'],
  },
  {
    called: 'yoghurt, dairy',
    words: 'kefir, laban, labne, labneh, lassi, raita, skyr, tzatziki, yoghurt, yogurt, γιαούρτι, κεφίρ, τζατζίκι',
    holds: ['dairy'],
  },
  {
    called: 'cream, dairy',
    words:
      'affogato, alfredo, cream, creamed, creamer, creamy, creme, creme fraiche, frappuccino, fromage frais, ' +
      'gelato, greek salad, horiatiki, ice cream, icecream, makhani, ανθόγαλα, ελληνική σαλάτα, καζάν ντιπί, ' +
      'κρέμα, παγωτό, σαντιγί, χωριάτικη σαλάτα',
    holds: ['dairy'],
  },
  { called: 'cream, dairy', words: 'panna cotta, πανακότα', holds: ['dairy', 'gelatine'] },
  { words: 'bechamel, white sauce, μπεσαμέλ', holds: ['dairy', 'gluten'] },
  { called: 'butter, dairy', words: 'butter, buttered, butterscotch, buttery, ghee, βούτυρο', holds: ['dairy'] },
  { words: 'chia pudding, rice pudding, rizogalo, ρυζόγαλο', holds: ['dairy'] },
  {
    words: 'creme brulee, creme caramel, custard, flan, lemon curd, natillas, ranch, ranch dressing, κρέμα καραμελέ',
    holds: ['dairy', 'eggs'],
  },
  { words: 'caramel, dulce de leche, fudge, toffee', holds: ['dairy'] },
  { words: 'choc chip, chocolate, hot choc, σοκολάτα, σοκολατάκι', holds: ['dairy', 'soy'] },
  { words: 'protein bar, μπάρα πρωτεΐνης', holds: ['dairy', 'soy'] },
  { words: 'protein isolate, protein powder, protein shake, σκόνη πρωτεΐνης', holds: ['dairy'] },
  { words: 'dauphinoise, mashed potato, potato gratin, πουρές', holds: ['dairy'] },

  // Eggs
  {
    called: 'egg',
    words:
      'advocaat, albumen, avgolemono, chicken egg, duck egg, egg, egg yolk, eggnog, eggwhite, eggy, frittata, ' +
      'goose egg, hen egg, huevo rancheros, meringue, omelet, omelette, omlette, pavlova, potato tortilla, ' +
      'quail egg, shakshouka, shakshuka, spanish tortilla, tortilla de patatas, tortilla espanola, yolk, αβγό, ' +
      'αβγολέμονο, ασπράδι, αυγό, αυγολέμονο, κρόκος, μαρέγκα, ομελέτα',
    holds: ['eggs'],
  },
  {
    called: 'egg',
    words: 'egg scrambled, scrambled egg, καγιανάς, στραπατσάδα',
    holds: ['eggs', 'dairy'],
    apart: true,
  },
  { called: 'egg', words: 'scotch egg', holds: ['eggs', 'gluten', 'meat', 'pork'] },
  { called: 'egg', words: 'zabaglione, zabaione', holds: ['eggs', 'alcohol'] },
  { called: 'egg', words: 'egg benedict', holds: ['eggs', 'dairy', 'gluten', 'meat', 'pork'] },
  { called: 'egg', words: 'bearnaise, egg florentine, hollandaise', holds: ['eggs', 'dairy'] },
  { called: 'egg', words: 'egg royale', holds: ['eggs', 'dairy', 'gluten', 'fish'] },
  { called: 'egg', words: 'quorn', holds: ['eggs', 'gluten'] },
  { called: 'egg', words: 'αβγόφετες, αυγόφετα, αυγόφετες', holds: ['eggs', 'gluten', 'dairy'] },
  { words: 'chocolate mousse, mousse', holds: ['eggs', 'dairy', 'soy'] },
  {
    words:
      'aioli, coleslaw, ensaladilla, marie rose, mayo, mayonnaise, potato salad, remoulade, russian salad, ' +
      'salad cream, slaw, tartar sauce, tartare sauce, thousand island, μαγιονέζα, ρώσικη σαλάτα, ρωσική σαλάτα',
    holds: ['eggs', 'mustard'],
  },

  // Nuts and seeds
  {
    called: 'nut',
    words: 'ground nut, groundnut, monkey nut, peanut, peanutbutter, αράπικο φιστίκι, φιστίκι, φυστίκι',
    holds: ['peanuts'],
  },
  {
    called: 'nut',
    words: 'bombay mix, gado gado, kung pao, massaman, satay, φιστικοβούτυρο, φυστικοβούτυρο',
    holds: ['peanuts'],
  },
  { called: 'nut', words: 'pb j', holds: ['peanuts'], apart: true },
  {
    called: 'nut',
    words:
      'almond, amaretto, brazil nut, brazils, cashew, cashew nut, chestnut, filbert, frangipani, gianduja, ' +
      'hazel nut, hazelnut, macadamia, macadamia nut, marzipan, muhammara, nocciola, nougat, nutmilk, pecan, ' +
      'pecan nut, pignoli, pine nut, pinenut, pinoli, pistachio, pistachio nut, pistacio, praline, torrone, ' +
      'turron, walnut, αμύγδαλο, αμυγδαλοβούτυρο, αμυγδαλόψιχα, αμυγδαλωτό, καρύδι, καρυδόψιχα, κάσιους, ' +
      'κάστανο, κουκουνάρι, μακαντέμια, πεκάν, φιστίκι αιγίνης, φουντούκι, φυστίκι αιγίνης',
    holds: ['tree_nuts'],
  },
  {
    called: 'nut',
    words: 'nut almond, nut cashew, nut chestnut, nut hazelnut, nut macadamia, nut pecan, nut pistachio, nut walnut',
    holds: ['tree_nuts'],
    apart: true,
  },
  // A mix often has peanuts in it.
  {
    called: 'nut',
    words: 'nut, nutty, studentenfutter, trail mix, ξηροί καρποί, ξηρός καρπός',
    holds: ['tree_nuts', 'peanuts'],
  },
  {
    words: 'chocolate spread, hazelnut chocolate spread, hazelnut spread, nutella, μερέντα',
    holds: ['tree_nuts', 'dairy', 'soy'],
  },
  { words: 'korma, pesto, πέστο', holds: ['tree_nuts', 'dairy'] },
  { words: 'bisque, tandoori, tikka', holds: ['dairy'] },
  { words: 'pad thai', holds: ['peanuts', 'eggs', 'soy', 'fish', 'shellfish'] },
  {
    words:
      'baba ganoush, baba ghanoush, dukkah, gomasio, halva, halvah, halwa, hommus, houmous, hummus, humous, ' +
      'humus, sesame, tahina, tahini, za atar, zaatar, σησαμέλαιο, σουσάμι, ταχίνι, ταχινόσουπα, χαλβάς, χούμους',
    holds: ['sesame'],
  },

  { words: 'pasteli, παστέλι', holds: ['sesame', 'honey'] },

  // Pulses
  {
    called: 'soy',
    words:
      'bean curd, edamame, miso, natto, soy, soya, soyabean, soybean, soymilk, tamari, tempeh, ' +
      'textured vegetable protein, tofu, tvp, σόγια, σογιέλαιο, τέμπε, τόφου',
    holds: ['soy'],
  },
  {
    words:
      'chow mein, hoisin, ponzu, ramen soup, shoyu, soy sauce, soya sauce, teriyaki, yakisoba, σάλτσα σόγιας, ' +
      'τεριγιάκι',
    holds: ['soy', 'gluten'],
  },
  { words: 'vegan burger, vegetable burger, vegetarian burger, veggie burger', holds: ['soy', 'gluten'] },
  { words: 'lupin, lupine, lupini, λούπινα, λούπινο', holds: ['lupin'] },

  // Fish and seafood
  {
    called: 'oily fish, fatty fish, fish, seafood',
    words:
      'anchovy, herring, kipper, mackerel, pilchard, salmon, sardine, trout, αντσούγια, γαύρος, πέστροφα, ' +
      'σαρδέλα, σκουμπρί, σολομός',
    holds: ['fish'],
  },
  {
    called: 'fish, seafood',
    words:
      'bacalao, bacalhau, barramundi, basa, bass, bonito, boquerones, bottarga, bream, carp, catfish, caviar, ' +
      'ceviche, cod, cod liver oil, coley, dashi, dorade, dorado, eel, fish, flounder, gravad, gravlax, grouper, ' +
      'gurnard, haddock, hake, halibut, hoki, john dory, kingfish, lox, lumpfish, lutefisk, mahi mahi, matjes, ' +
      'merluza, milkfish, monkfish, mullet, nam pla, pangasius, perch, pike, plaice, pollack, pollock, redfish, ' +
      'rockfish, roe, rollmop, sashimi, sea bass, sea bream, seabass, seabream, skate, snapper, sole, sprat, ' +
      'sturgeon, swordfish, tilapia, trevally, tuna, turbot, whitebait, whiting, αθερίνα, αντζούγια, αυγοτάραχο, ' +
      'βακαλάος, γλώσσα, γόπα, κολιός, λαβράκι, λακέρδα, λυθρίνι, μαρίδα, μπακαλιάρος, μπαρμπούνι, ξιφίας, ' +
      'παλαμίδα, πέρκα, ρέγγα, ρέγκα, σαφρίδι, συναγρίδα, σφυρίδα, τόνος, τσιπούρα, τσίρος, φαγκρί, χαβιάρι, ψάρι',
    holds: ['fish'],
  },
  {
    called: 'fish, seafood',
    words:
      'fish cake, fish finger, fish stick, fishcake, tarama, taramasalata, taramosalata, ταραμάς, ταραμοσαλάτα, ' +
      'ψαροκροκέτα',
    holds: ['fish', 'gluten'],
  },
  { called: 'fish, seafood', words: 'fish and chip, fish chip', holds: ['fish', 'gluten'], apart: true },
  { words: 'worcester sauce, worcestershire', holds: ['fish', 'gluten'] },
  { called: 'fish, seafood', words: 'kedgeree, nicoise', holds: ['fish', 'eggs'] },
  { words: 'waldorf', holds: ['tree_nuts', 'celery', 'eggs', 'mustard'] },
  { words: 'kimchi', holds: ['fish', 'shellfish'] },
  { words: 'oyster sauce', holds: ['shellfish', 'molluscs', 'soy', 'gluten'] },
  { words: 'caesar, καίσαρα, σίζαρ', holds: ['fish', 'eggs', 'dairy', 'mustard', 'gluten'] },
  { called: 'fish, seafood', words: 'sushi, σούσι', holds: ['fish', 'shellfish', 'soy', 'sesame', 'gluten'] },
  {
    called: 'fish, seafood',
    words: 'crab stick, crabstick, seafood stick, surimi, σουρίμι',
    holds: ['fish', 'shellfish', 'gluten', 'eggs'],
  },
  {
    called: 'seafood',
    words: 'bouillabaisse, chowder, frutti di mare, paella, seafood, tom yum, θαλασσινά',
    holds: ['fish', 'shellfish', 'molluscs'],
  },
  // Who must not eat the one is mostly told to leave the other.
  {
    called: 'shellfish, seafood',
    words:
      'abalone, calamari, clam, cockle, crab, crabmeat, crawfish, crayfish, cuttlefish, gamba, krill, ' +
      'langoustine, lobster, moules, mussel, octopus, oyster, polpo, prawn, pulpo, scallop, scampi, sepia, ' +
      'shellfish, shrimp, squid, vongole, αστακός, γαρίδα, θράψαλο, καβούρι, καλαμάρι, καραβίδα, μύδι, σουπιά, ' +
      'σουπιές, στρείδι, χταπόδι, χτένια',
    holds: ['shellfish', 'molluscs'],
  },
  {
    called: 'shellfish, seafood',
    words: 'fried calamari, fried squid, kalamarakia, squid fried, takoyaki, καλαμαράκια',
    holds: ['shellfish', 'molluscs', 'gluten'],
    apart: true,
  },
  {
    called: 'seafood',
    words: 'conch, escargot, mollusc, mollusk, periwinkle, sea urchin, snail, whelk, αχινός, σαλιγκάρι',
    holds: ['molluscs'],
  },

  // Seasoning, soups and drinks
  { words: 'dijon, mustard, whole grain mustard, wholegrain mustard, μουστάρδα', holds: ['mustard'] },
  { called: 'spicy', words: 'curry, κάρι', holds: ['mustard'] },
  { words: 'french dressing, piccalilli', holds: ['mustard'] },
  { words: 'celeriac, celery, σέλερι, σέλινο, σελινόριζα', holds: ['celery'] },
  {
    words:
      'bouillon, broth, fasolada, gazpacho, minestrone, ragu, soup, stew, stock, ζωμός, κύβος, μινεστρόνε, ' +
      'σούπα, φασολάδα',
    holds: ['celery'],
  },
  { words: 'tomato soup, ντοματόσουπα', holds: ['gluten', 'celery'] },
  { words: 'cream soup, pumpkin soup, κρεμόσουπα', holds: ['dairy', 'celery'] },
  { words: 'noodle soup', holds: ['gluten', 'eggs', 'celery'] },
  { words: 'kakavia, κακαβιά, ψαρόσουπα', holds: ['fish', 'celery'] },
  {
    called: 'alcohol',
    words:
      'cava, champagne, cider, marsala, port wine, prosecco, sangria, sherry, vermouth, wine, κρασί, μηλίτης, ' +
      'σαμπάνια',
    holds: ['sulphites', 'alcohol'],
  },
  { words: 'sulfite, sulphite, θειώδη', holds: ['sulphites'] },
  {
    words:
      'apple cider vinegar, balsamic, cider vinegar, vinaigrette, wine vinegar, βαλσάμικο, βινεγκρέτ, ' +
      'ξύδι κρασιού',
    holds: ['sulphites'],
  },
  {
    words:
      'apricot dried, dried apricot, dried fig, dried mango, dried raisin, dried sultana, mango dried, ' +
      'αποξηραμένα βερίκοκα, βερίκοκα αποξηραμένα',
    holds: ['sulphites'],
    apart: true,
  },
  {
    called: 'alcohol',
    words:
      'aperol, baileys, bloody mary, brandy, cognac, daiquiri, gin, grappa, liqueur, margarita, martini, mojito, ' +
      'ouzo, pina colada, raki, rum, schnapps, tequila, tsipouro, vodka, whiskey, whisky, ούζο, ρακή, τσικουδιά, ' +
      'τσίπουρο',
    holds: ['alcohol'],
  },

  // Meat
  {
    called: 'poultry, meat',
    words:
      'chicken, duck, foie gras, goose, guinea fowl, pheasant, poultry, quail, turkey, γαλοπούλα, γάλος, ' +
      'κοτόπουλο, κοτόσουπα, ορτύκι, πάπια, πουλερικά, χήνα',
    holds: ['meat'],
  },
  {
    called: 'poultry, meat',
    words: 'chicken fried, chicken nugget, chicken tender, fried chicken, nugget, κοτομπουκιές',
    holds: ['meat', 'gluten'],
  },
  {
    called: 'red meat, meat',
    words:
      'beef, biltong, bison, bistecca, bresaola, brisket, bulgogi, chuck roast, elk, entrecote, filet mignon, ' +
      'goat meat, hogget, jerky, kangaroo, lamb, moose, mutton, osso buco, ossobuco, ostrich, oxtail, pastrami, ' +
      'pot roast, prime rib, rib eye, ribeye, rump roast, sauerbraten, short rib, sirloin, steak, tafelspitz, ' +
      'tenderloin, veal, venison, vitello, αρνάκι, αρνί, αρνίσιο, βοδινό, κατσικάκι, κατσίκι, μοσχάρι, ' +
      'μοσχαρίσιο, μπριζόλα, παϊδάκι, προβατίνα',
    holds: ['meat'],
  },
  {
    called: 'meat',
    words:
      'albondigas, bone broth, chili con carne, chilli con carne, con carne, cotoletta, doner, dripping, ' +
      'frikadelle, frikadellen, geschnetzeltes, goulash, gulasch, kebab, kofta, kofte, lancashire hotpot, meat, ' +
      'meatloaf, merguez, mince, minced, pate, pho bo, rabbit, rillettes, rouladen, shawarma, stroganoff, suet, ' +
      'tallow, κεμπάπ, κιμάς, κοκορέτσι, κουνέλι, κρέας, κρέατα, κρέατος, λαχανοντολμάδες, σουτζουκάκια, στιφάδο',
    holds: ['meat'],
  },
  {
    called: 'offal, organ meat, meat',
    words: 'giblet, kidney, liver, offal, sweetbread, tripe, εντόσθια, συκωτάκι, συκώτι',
    holds: ['meat'],
  },
  { called: 'poultry, meat', words: 'cobb salad', holds: ['meat', 'eggs', 'dairy'] },
  { called: 'poultry, meat', words: 'buffalo wing, hot wing, wing buffalo', holds: ['meat'], apart: true },
  {
    called: 'meat',
    words: 'cooked breakfast, english breakfast, fry up, irish breakfast',
    holds: ['meat', 'pork', 'eggs', 'gluten'],
  },
  { called: 'poultry, meat', words: 'coq au vin', holds: ['meat', 'alcohol'] },
  { called: 'meat', words: 'vitello tonnato', holds: ['meat', 'fish', 'eggs'] },
  { called: 'meat', words: 'μαγειρίτσα', holds: ['meat', 'eggs'] },
  { called: 'meat', words: 'bolognaise sauce, bolognese sauce', holds: ['meat'] },
  {
    called: 'meat',
    words:
      'bolognaise, bolognese, chicken fried steak, cornish pasty, kibbeh, lahmacun, lahmajoun, manti, ' +
      'maultaschen, pelmeni, sloppy joe, spag bol, γιουβέτσι, μπολονέζ',
    holds: ['meat', 'gluten'],
  },
  {
    called: 'meat',
    words: 'keftedes, meatball, rissole, κεφτεδάκι, κεφτέδες, κεφτές, μπιφτέκι',
    holds: ['meat', 'gluten', 'eggs'],
  },
  {
    called: 'meat',
    words: 'cordon bleu, goujon, katsu, schnitzel, tonkatsu, σνίτσελ',
    holds: ['meat', 'gluten', 'eggs'],
  },
  { called: 'meat', words: 'chicken parm, kiev', holds: ['meat', 'gluten', 'eggs', 'dairy'] },
  {
    called: 'meat',
    words: 'beefburger, burger, hamburger, μπέργκερ, χάμπουργκερ',
    holds: ['meat', 'gluten', 'sesame'],
  },
  {
    called: 'pork, red meat, meat',
    words: 'quiche lorraine, toad in the hole',
    holds: ['gluten', 'eggs', 'dairy', 'meat', 'pork'],
  },
  { called: 'meat', words: 'cheeseburger, τσίζμπεργκερ', holds: ['meat', 'gluten', 'sesame', 'dairy'] },
  { called: 'meat', words: 'moussaka, pastitsio, μουσακάς, παστίτσιο', holds: ['meat', 'gluten', 'eggs', 'dairy'] },
  { called: 'meat', words: 'cottage pie, shepherd pie, shepherd s pie', holds: ['meat', 'dairy', 'celery'] },
  {
    called: 'pork, red meat, meat',
    words:
      'amatriciana, baby back rib, boar, chicharron, chicharrones, crackling, feijoada, guanciale, gyros, lard, ' +
      'lardo, lomo, pork, saltimbocca, souvlaki, spare rib, γύρος, κοντοσούβλι, λαρδί, πανσέτα, σουβλάκι, ' +
      'χοιρινό, ψαρονέφρι',
    holds: ['meat', 'pork'],
  },
  {
    called: 'pork, red meat, processed meat, cold cut, deli meat, αλλαντικά, meat',
    words:
      'andouille, bacon, banger, bratwurst, cabanossi, chipolata, chistorra, chorizo, coppa, frankfurter, ' +
      'gammon, ham, jamon, kabanos, kielbasa, kransky, leberkase, liverwurst, loukaniko, morcilla, mortadella, ' +
      'nduja, pancetta, pepperoni, prosciutto, salami, sausage, saveloy, serrano, spam, speck, wiener, wurst, ' +
      'απάκι, ζαμπόν, λουκάνικο, μπέικον, προσούτο, σαλάμι, χοιρομέρι',
    holds: ['meat', 'pork'],
  },
  {
    called: 'pork, red meat, processed meat, meat',
    words: 'black pudding, corn dog, haggis, hot dog, sausage roll',
    holds: ['meat', 'pork', 'gluten'],
  },
  {
    called: 'pork, red meat, meat',
    words:
      'gyros in pita, gyros in pitta, gyros pita, gyros pitta, gyros wrap, souvlaki in pita, souvlaki in pitta, ' +
      'souvlaki wrap',
    holds: ['meat', 'pork', 'gluten', 'dairy'],
  },
  { words: 'honey, μέλι', holds: ['honey'] },
  {
    words: 'gelatin, gelatine, gummi, gummy, haribo, jello, jelly, jelly sweet, marshmallow, wine gum, ζελατίνη, ζελέ',
    holds: ['gelatine'],
  },

  {
    called: 'spicy',
    words:
      'cayenne, chilli, chipotle, gochujang, habanero, harissa, hot pepper, hot sauce, jalapeno, peri peri, ' +
      'sambal, sriracha, tabasco, wasabi, καυτερή πιπεριά, μπούκοβο, τσίλι',
    holds: [],
  },
  { called: 'tomato', words: 'ketchup, marinara, passata, pomodoro, κέτσαπ', holds: [] },
  { called: 'onion', words: 'shallot', holds: [] },
  {
    called: 'mushroom',
    words: 'champignon, chanterelle, enoki, oyster mushroom, porcini, portobello, shiitake, μανιτάρι',
    holds: [],
  },
  {
    called: 'leafy green',
    words: 'arugula, cabbage, chard, collard, kale, lettuce, rocket, spinach, μαρούλι, ρόκα, σπανάκι, χόρτα',
    holds: [],
  },

  // Parts of longer words
  { within: true, words: 'μακαρον, όπιτ, όψωμ', holds: ['gluten'] },
  { within: true, called: 'cheese, dairy', words: 'τυροκ, τυρόπ, τυροσ, τυρόψ', holds: ['dairy'] },
  { within: true, called: 'poultry, meat', words: 'κοτοκρ, κοτομπ, κοτόπ, κοτοσ', holds: ['meat'] },
  { within: true, called: 'meat', words: 'κρεατο, μοσχαρ', holds: ['meat'] },
  {
    within: true,
    called: 'pork, red meat, meat',
    words: 'ζαμπον, λουκανικ, λουκανοπ, μπεικον, χοιριν',
    holds: ['meat', 'pork'],
  },
  { within: true, called: 'fish, seafood', words: 'σολομο, τονοσαλ, ψαρο', holds: ['fish'] },
  {
    within: true,
    called: 'shellfish, seafood',
    words: 'αστακο, γαριδο, γαριδουλ, καβουρ, καλαμαρ, χταποδ',
    holds: ['shellfish', 'molluscs'],
  },
  { within: true, called: 'nut', words: 'αμυγδαλ, καρυδατ, καρυδο, φουντουκ', holds: ['tree_nuts'] },

  // In German, Spanish and Italian
  {
    within: true,
    words: 'brotchen, dinkel, haferf, knodel, kuchen, laugen, nudeln, roggen, spatzle, strudel, vollkorn, weizen',
    holds: ['gluten'],
  },
  { within: true, words: 'eierku, kuchen, spatzle, torte', holds: ['eggs'] },
  {
    within: true,
    called: 'dairy',
    words: 'formaggio, joghurt, kase, milch, quark, queijo, queso, sahne',
    holds: ['dairy'],
  },
  { within: true, called: 'meat', words: 'fleisch, hahnchen, huhnchen, putenb, wurst', holds: ['meat'] },
  { within: true, called: 'pork, red meat, meat', words: 'schinken, schwein, speckw', holds: ['meat', 'pork'] },
  { within: true, called: 'fish, seafood', words: 'forelle, lachs, thunfisch', holds: ['fish'] },
  { within: true, called: 'nut', words: 'erdnuss', holds: ['peanuts'] },
  { within: true, called: 'nut', words: 'haselnuss, mandeln, walnuss', holds: ['tree_nuts'] },
  { words: 'brot, hafer, mischbrot, musli, pan con tomate, schwarzbrot, toastbrot, weissbrot', holds: ['gluten'] },
  { words: 'kirschtorte, schwarzwalder kirschtorte, torte', holds: ['gluten', 'eggs', 'dairy'] },
  { called: 'egg', words: 'ei, eier, huevo, ruhrei, spiegelei, uova, uovo', holds: ['eggs'] },
  { called: 'dairy', words: 'leche, syrniki', holds: ['dairy'] },
  { called: 'poultry, meat', words: 'pollo', holds: ['meat'] },
  { called: 'fish, seafood', words: 'atun, fisch, hering, pescado, pesce, salmone, tonno', holds: ['fish'] },
  { called: 'shellfish, seafood', words: 'camarones, garnele, garnelen, muscheln', holds: ['shellfish', 'molluscs'] },
  { words: 'mostaza, senape, senf', holds: ['mustard'] },
  { words: 'sojamilch', holds: ['soy'] },
  { words: 'mandelmilch', holds: ['tree_nuts'] },
  { words: 'hafermilch', holds: ['gluten'] },
  { words: 'kokosmilch, reismilch', holds: [] },

  // Kinds that people name where they don't want any of them
  {
    called: 'berry, fruit',
    words:
      'blackberry, blackcurrant, blueberry, cranberry, gooseberry, raspberry, redcurrant, strawberry, μύρτιλο, ' +
      'φράουλα',
    holds: [],
  },
  {
    called: 'fruit',
    words:
      'apple, apricot, banana, cherry, date, fig, grape, kiwi, mango, melon, nectarine, papaya, peach, pear, ' +
      'pineapple, plum, pomegranate, raisin, watermelon, ακτινίδιο, αχλάδι, καρπούζι, μήλο, μπανάνα, πεπόνι, ' +
      'ροδάκινο, σταφύλι',
    holds: [],
  },
  { words: 'cherry tomato, grape seed oil, grape tomato, plum tomato', holds: [] },
  {
    called: 'citrus, citrus fruit, fruit',
    words: 'clementine, grapefruit, lemon, lime, mandarin, orange, tangerine, λεμόνι, μανταρίνι, πορτοκάλι',
    holds: [],
  },
  {
    called: 'legume, pulse',
    words: 'bean, butter bean, chickpea, falafel, kidney bean, lentil, ρεβίθια, φακές, φασόλια',
    holds: [],
  },

  // What only sounds like it
  {
    words:
      'beef tomato, beefsteak tomato, butter lettuce, butternut squash, cellophane noodle, coconut, corn cake, ' +
      'corn taco, corn tortilla, courgette noodle, crab apple, cream of tartar, cream soda, custard apple, ' +
      'egg plant, ginger ale, ginger beer, glass noodle, konjac noodle, lamb s lettuce, lambs lettuce, ' +
      'milk thistle, pasta sauce, plant milk, rice cake, rice paper roll, root beer, sauce for pasta, ' +
      'shirataki noodle, soup vegetable, stuffed pepper, stuffed tomato, stuffed vine leaf, summer roll, ' +
      'taco shell, tiger nut, tortilla chip, water chestnut, zucchini noodle, γλώσσα βοδινή, καρέ, καρύδα, ' +
      'καρύδας, καστανή, καστανό ρύζι, κόλα, κύβοι, κύβους, μελιτζάνες τηγανιτές, μπασμάτι καστανό, ' +
      'πατάτες τηγανιτές, πιπεριές τηγανιτές, ρύζι καστανό, ρυζογκοφρέτα, τηγανιτά, τηγανιτές πατάτες, τηγανιτή, ' +
      'τηγανιτό, τηγανιτός, φέτες',
    holds: [],
  },
  { words: 'nut coconut', holds: [], apart: true },
]

/**
 * A row only takes holdings away from the food; what the material itself holds comes from its own
 * row in `FOOD_WORDS`. In "oat milk latte" the first row of `MADE_OF` frees "latte" of dairy
 * because "milk" stands before it, the second frees "milk" because "oat" does, and the gluten of
 * "oat" remains. With "goat milk yoghurt" only the first step applies, so "milk" keeps its dairy.
 * In "tuna steak" the meat of "steak" goes and the fish of "tuna" stays.
 */
interface MadeOf {
  /** Words that stand right before the food, or in Greek right behind it. */
  of: string
  /**
   * Kept apart from `of` because the position differs: "almond milk", but "γάλα αμυγδάλου". The
   * words are given in the form they take behind a food, mostly the genitive, so "αμυγδάλου" and
   * not "αμύγδαλο". Where a name is also used unchanged, both forms are listed, as "γαλοπούλα" and
   * "γαλοπούλας" are in the last row. That row has "κοτόπουλο" in `of` as well, since the word can
   * stand on either side of "σουβλάκι". A row without this field applies to words before the food
   * only.
   */
  greek?: string
  /**
   * Every material of the row applies to every food here, so a pair that isn't true of all of them
   * needs another row. "Spelt" stands in a row for milk but not in the one for flour and pasta,
   * because spelt flour still has gluten. "Noodle" has a row with fewer grains than pasta, so
   * "buckwheat noodle" keeps its gluten while "buckwheat pasta" loses it. As a worked case,
   * "burger" holds meat, gluten and sesame; "bean" before it takes away meat and pork, which
   * leaves gluten and sesame.
   */
  foods: string
  /** What the food doesn't hold then. */
  without: Holding[]
}

/** Almond milk is no milk, and rice noodles are none of wheat: what a food is made of says what it doesn't hold. */
export const MADE_OF: MadeOf[] = [
  // Of which milk, the word before it says.
  { of: 'milk', foods: 'cappuccino, ice cream, kefir, latte, macchiato, mocha, yoghurt, yogurt', without: ['dairy'] },
  {
    of: 'almond, cashew, coconut, hemp, oat, pea, rice, soy, soya',
    greek: 'αμυγδάλου, βρώμης, καρύδας, κάσιους, ρυζιού, σόγιας',
    foods: 'cheese, cream, creamer, latte, milk, yoghurt, yogurt, γάλα, γιαούρτι, κρέμα, τυρί',
    without: ['dairy'],
  },
  {
    of: 'flax, hazelnut, macadamia, nut, peanut, pistachio, plant, quinoa, spelt, walnut',
    foods: 'milk',
    without: ['dairy'],
  },
  {
    of:
      'almond, apple, cacao, cashew, cocoa, coconut, hazelnut, macadamia, nut, peanut, pecan, pistachio, seed, ' +
      'sesame, soy, soya, walnut',
    greek: 'αμυγδάλου, κακάο, καρύδας, κάσιους, φιστικιού, φουντουκιού, φυστικιού',
    foods: 'butter, βούτυρο',
    without: ['dairy'],
  },
  {
    of:
      'almond, amaranth, bean, buckwheat, cassava, chestnut, chickpea, coconut, corn, gram, lentil, lupin, ' +
      'maize, millet, pea, potato, quinoa, rice, sorghum, soy, soya, tapioca, teff',
    greek: 'αμυγδάλου, καλαμποκιού, καρύδας, κινόα, ρεβιθιού, ρυζιού, σόγιας, φαγόπυρου, φακής',
    foods:
      'flour, fusilli, linguine, macaroni, pasta, penne, spaghetti, vermicelli, αλεύρι, ζυμαρικά, μακαρόνια, ' +
      'νουντλς, νούντλς',
    without: ['gluten'],
  },
  { of: 'bean, chickpea, lentil, rice, soy, soya', foods: 'noodle', without: ['gluten'] },
  { of: 'amaranth, buckwheat, millet, quinoa, rice', foods: 'porridge', without: ['gluten'] },
  { of: 'corn, maize, oat, pea, rice, soy, soya', foods: 'bran', without: ['gluten'] },
  {
    of:
      'aubergine, bean, beetroot, cauliflower, chickpea, cod, falafel, fish, hake, halibut, halloumi, lentil, ' +
      'mackerel, mushroom, quinoa, quorn, salmon, seitan, soy, soya, spinach, swordfish, tempeh, tofu, tuna, ' +
      'vegetable, vegetarian, veggie',
    foods:
      'bacon, bolognese, burger, frankfurter, ham, kebab, kofta, lasagna, lasagne, meatball, mince, moussaka, ' +
      'nugget, pate, sausage, schnitzel, steak',
    without: ['meat', 'pork'],
  },
  {
    of: '',
    greek: 'λαχανικών, μανιταριών, ρεβιθιού, σόγιας, φακής',
    foods: 'κεφτέδες, κεφτές, κιμάς, λουκάνικο, μπέργκερ, μπιφτέκι',
    without: ['meat', 'pork'],
  },
  {
    of: 'beef, collagen, egg, hemp, pea, plant, rice, soy, soya',
    foods: 'protein isolate, protein powder, protein shake',
    without: ['dairy'],
  },
  {
    of: 'beef, chicken, duck, lamb, turkey, veal, κοτόπουλο',
    greek: 'αρνί, γαλοπούλα, γαλοπούλας, κοτόπουλο, μοσχάρι',
    foods:
      'bacon, bratwurst, chorizo, frankfurter, gyros, ham, hot dog, mortadella, pepperoni, salami, sausage, ' +
      'souvlaki, γύρος, λουκάνικο, σουβλάκι',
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

/**
 * What the vegan, νηστίσιμο and vegetarian rows of `LEAVES_OUT` have in common, so a change here
 * reaches all three. The first two spread it into new arrays and add to it; the vegetarian row
 * uses this very array, so altering it at run time would change that row alone. It has to be
 * declared before `LEAVES_OUT`, which reads it while the module loads. For example, "vegetarian
 * carbonara" starts with gluten, eggs, dairy, meat and pork and keeps the first three, while
 * "vegan mayo" loses its eggs and keeps the mustard. Honey is left out by the vegan row only.
 */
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
