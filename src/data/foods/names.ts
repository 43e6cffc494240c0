/**
 * What foods are called in plans: in British and American English, and in Greek, where one form of a noun or adjective
 * stands for all. Before the colon is the name that the others are compared as. Words that are something else together
 * than each alone stand here as one: an egg white is no white egg.
 */
export const FOOD_NAMES = `
raw: raw weight, ωμός
uncooked: uncooked weight, άβραστος, αμαγείρευτος
dry: dry weight, ξερός, στεγνός
dried: αποξηραμένος, ξηρός
cooked: cooked weight, weighed cooked, when cooked, μαγειρεμένος
boiled: hard boiled, soft boiled, βραστός, βρασμένος
steamed: στον ατμό, ατμού
poached: ποσέ
grilled: broiled, barbecued, bbq, chargrilled, griddled, ψητός, σχάρας, στη σχάρα
baked: φούρνου, στο φούρνο, στον φούρνο
roasted: roast, καβουρδισμένος
fried: τηγανητός, τηγανιτός
smoked: καπνιστός
can: tin, κονσέρβα
canned: tinned, κονσέρβας
frozen: κατεψυγμένος
fresh: freshly squeezed, φρέσκος
plain: with water, απλός
natural: φυσικός
organic: βιολογικός, bio
homemade: home made, σπιτικός
chopped: ψιλοκομμένος
grated: τριμμένος
sliced: in slices, σε φέτες
slice: rasher
salted: αλατισμένος
unsalted: no salt, ανάλατος
unsweetened: no added sugar, no sugar, χωρίς ζάχαρη
sugar free: zero, diet
large: big, μεγάλος
medium: med, μεσαίος, μέτριος
small: μικρός
and: και
in: σε
with: με
without: χωρίς
white: άσπρος, λευκός
black: μαύρος
red: κόκκινος
green: πράσινος
wholemeal: whole wheat, wholewheat, whole grain, wholegrain, whole meal, ολικής άλεσης, ολικής
whole: full fat, full cream, πλήρης, ολόκληρος
low fat: reduced fat, χαμηλά λιπαρά, με χαμηλά λιπαρά
light: λάιτ
0%: fat free, nonfat, non fat, zero fat, no fat, χωρίς λιπαρά
boneless: off the bone, χωρίς κόκαλο
skinless: without skin, no skin, skin removed, χωρίς δέρμα

apple: green apple, red apple, μήλο
banana: μπανάνα
orange: πορτοκάλι
mandarin: tangerine, μανταρίνι
clementine: κλημεντίνη
grapefruit: γκρέιπφρουτ
lemon: λεμόνι
pear: αχλάδι
peach: ροδάκινο
nectarine: νεκταρίνι
apricot: βερίκοκο
plum: δαμάσκηνο
prune: dried plum, αποξηραμένο δαμάσκηνο
cherry: κεράσι
grape: σταφύλι, ρώγα σταφυλιού
strawberry: φράουλα
blueberry: μύρτιλο
raspberry: βατόμουρο, σμέουρο
mixed berry: berry, mixed berries, berry mix, μούρα, φρούτα του δάσους
kiwi: kiwis, kiwi fruit, kiwifruit, ακτινίδιο
mango: μάνγκο
pineapple: ανανάς
watermelon: καρπούζι
melon: πεπόνι
fig: σύκο
persimmon: λωτός
quince: κυδώνι
pomegranate: ρόδι
avocado: αβοκάντο
raisin: σταφίδα
date: χουρμάς
desiccated: shredded

tomato: ντομάτα, τομάτα
cherry tomato: ντοματίνι, cherry tomatoes
canned tomato: chopped tomato, canned chopped tomato, chopped canned tomato
cucumber: αγγούρι
lettuce: μαρούλι
rocket: arugula, ρόκα
spinach: baby spinach, σπανάκι
broccoli: μπρόκολο
cauliflower: κουνουπίδι
green bean: french bean, string bean, πράσινο φασολάκι, φρέσκο φασολάκι
boiled green bean: φασολάκι βραστό, βραστό φασολάκι, φασολάκι βρασμένο, φασολάκι στον ατμό
carrot: καρότο
red pepper: sweet pepper, bell pepper, red bell pepper, yellow pepper, yellow bell pepper, orange pepper, orange bell pepper, capsicum, red capsicum, yellow capsicum, πιπεριά, κόκκινη πιπεριά
green pepper: green bell pepper, green capsicum, πράσινη πιπεριά
chilli: chili
onion: red onion, white onion, κρεμμύδι
spring onion: scallion, green onion, φρέσκο κρεμμυδάκι
garlic: σκόρδο
leek: πράσο
courgette: zucchini, κολοκύθι, κολοκυθάκι
aubergine: eggplant, μελιτζάνα
mushroom: μανιτάρι
asparagus: σπαράγγι
brussels sprout: brussel sprout, λαχανάκι βρυξελλών
cabbage: λάχανο
celery: σέλερι
celery stalk: celery stick
fennel: μάραθος
beetroot: beet, παντζάρι
radish: ραπανάκι
artichoke: αγκινάρα
pumpkin: κολοκύθα
sweetcorn: sweet corn, canned corn, tinned corn, καλαμπόκι
green pea: pea, garden pea, αρακάς
dandelion green: horta, χόρτα
amaranth green: vlita, βλίτα
mixed vegetable: ανάμεικτα λαχανικά
tomato paste: tomato puree, πελτές, τοματοπελτές, ντοματοπελτές
tomato passata: passata, πασάτα
gherkin: pickle, αγγουράκι τουρσί
greek salad: horiatiki, χωριάτικη, χωριάτικη σαλάτα

rolled oat: oat, porridge oat, steel cut oat, oat flake, dry oatmeal, oatmeal dry, uncooked oatmeal, oatmeal uncooked, βρώμη, νιφάδες βρώμης
oatmeal made with water: cooked oatmeal, oatmeal cooked, cooked oat, oat cooked
granola: γκρανόλα
muesli: μούσλι
cornflake: corn flake
rice: ρύζι
basmati: μπασμάτι
jasmine: γιασεμί
brown rice: wholemeal rice, whole wheat rice, ρύζι καστανό, καστανό ρύζι, ρύζι ολικής, αναποφλοίωτο ρύζι
pasta: μακαρόνια, ζυμαρικά, spaghetti, penne, fusilli, macaroni, linguine, tagliatelle, σπαγγέτι, πέννες
spaghetti bolognese: spaghetti bolognaise, μακαρόνια με κιμά
orzo: kritharaki, κριθαράκι
noodle: νούντλς
couscous: κουσκούς
bulgur: bulgar, bulgur wheat, πλιγούρι
quinoa: κινόα
semolina: σιμιγδάλι
wheat flour: flour, plain flour, all purpose flour, αλεύρι
potato: new potato, baby potato, πατάτα
jacket potato: baked potato, potato baked, potato baked in its skin, πατάτα οφτή
mashed potato: mashed potato with milk, potato mash, potato puree, πουρές, πουρές πατάτας
sweet potato: γλυκοπατάτα
chip deep fried: french fry, fry, τηγανητή πατάτα, πατάτα τηγανητή
crisp: potato chip, potato crisp, πατατάκι
bread: toast, ψωμί
rye: σικάλεως, σίκαλης
sourdough bread: sourdough, προζυμένιο ψωμί, ψωμί με προζύμι
pitta bread: pitta, pita, pita bread, πίτα, αραβική πίτα
flour tortilla: tortilla, tortilla wrap, flour tortilla wrap, τορτίγια
burger bun: hamburger bun, ψωμάκι για μπέργκερ
barley rusk: paximadi, παξιμάδι, παξιμάδι κρίθινο, κριθαροκούλουρο, κρίθινο παξιμάδι
rusk: φρυγανιά
country bread: horiatiko, χωριάτικο ψωμί
sesame bread ring: koulouri, κουλούρι, κουλούρι θεσσαλονίκης
cracker: κράκερ
rice cake: ρυζογκοφρέτα
rye crispbread: crispbread, rye crisp bread
breadcrumb: bread crumb, φρυγανιά τριμμένη
filo pastry: filo, phyllo, phyllo pastry, φύλλο κρούστας
pancake: τηγανίτα
croissant: κρουασάν

lentil: red lentil, green lentil, brown lentil, φακή
chickpea: chick pea, garbanzo, garbanzo bean, ρεβίθι
bean: φασόλι
giant bean: gigantes, γίγαντες
fava: φάβα
tofu: τόφου
soya: soy, σόγια
hummus: houmous, hommus, χούμους
bean soup: fasolada, φασολάδα
lentil soup: fakes, σούπα φακές, φακές σούπα

almond: flaked almond, ground almond, αμύγδαλο
walnut: καρύδι, καρυδόψιχα
cashew: cashew nut, κάσιους
hazelnut: φουντούκι
pistachio: pistachio nut, φιστίκι αιγίνης, φυστίκι αιγίνης
brazil nut: βραζιλιάνικο καρύδι
pine nut: κουκουνάρι
peanut: φιστίκι, φυστίκι, αράπικο φιστίκι
peanut butter: pb, φυστικοβούτυρο, φιστικοβούτυρο
almond butter: αμυγδαλοβούτυρο
tahini: ταχίνι
coconut: καρύδα, καρύδας, καρύδες
chia seed: chia, σπόροι chia, σπόροι τσία, τσία
linseed: ground linseed, milled linseed, ground flaxseed, milled flaxseed, flaxseed, flax seed, flax, λιναρόσπορος
sesame seed: σουσάμι
sunflower seed: ηλιόσπορος
pumpkin seed: κολοκυθόσπορος

milk: γάλα, γάλακτος
skimmed milk: skim milk, milk skim, 0% milk, milk 0%, fat free milk, nonfat milk, non fat milk, άπαχο γάλα, γάλα άπαχο, αποβουτυρωμένο γάλα, γάλα αποβουτυρωμένο, γάλα 0%
semiskimmed milk: semi skimmed milk, milk semi skimmed, milk semi skimmed 1.5%, semi skimmed milk 1.5%, 1.5% milk, milk 1.5%, 2% milk, milk 2%, low fat milk, reduced fat milk, ημιαποβουτυρωμένο γάλα, γάλα ημιαποβουτυρωμένο, ελαφρύ γάλα, γάλα ελαφρύ, γάλα 1.5%, γάλα 2%, γάλα 1.7%
chocolatemilk: chocolate milk, γάλα σοκολάτας, γάλα με κακάο, σοκολατούχο γάλα
milk chocolate: σοκολάτα γάλακτος
goat milk: κατσικίσιο γάλα, γάλα κατσικίσιο
oat drink: oat milk, γάλα βρώμης, ρόφημα βρώμης
soya drink: soya milk, soy milk, soymilk, γάλα σόγιας, ρόφημα σόγιας
almond drink: almond milk, γάλα αμυγδάλου, ρόφημα αμυγδάλου
coconut milk: γάλα καρύδας
condensed: ζαχαρούχος
kefir: κεφίρ
yoghurt: yogurt, γιαούρτι
greek yoghurt: greek style yoghurt, greek style yogurt, greek yogurt, greek yoghurt 5%, 5% greek yoghurt, στραγγιστό γιαούρτι 5%, γιαούρτι στραγγιστό 5%
frozenyoghurt: frozen yoghurt, frozen yogurt
greek yoghurt 2%: strained yoghurt 2%, στραγγιστό γιαούρτι 2%, γιαούρτι στραγγιστό 2%
greek yoghurt 0%: strained yoghurt 0%, στραγγιστό γιαούρτι 0%, γιαούρτι στραγγιστό 0%
low fat yoghurt: 2% yoghurt, yoghurt 2%, γιαούρτι 2%, ελαφρύ γιαούρτι
strained yoghurt: στραγγιστό γιαούρτι, γιαούρτι στραγγιστό
cottage cheese: κότατζ, τυρί κότατζ
feta: feta cheese, φέτα, τυρί φέτα
halloumi: halloumi cheese, χαλούμι
graviera: γραβιέρα
manouri: μανούρι
mozzarella: mozzarella cheese, μοτσαρέλα
parmesan: parmesan cheese, parmigiano, παρμεζάνα
cheddar: cheddar cheese, τσένταρ
gouda: gouda cheese, γκούντα
emmental: emmental cheese, έμενταλ
ricotta: ricotta cheese, ρικότα
goat cheese: κατσικίσιο τυρί
light cream cheese: cream cheese light
cream cheese: τυρί κρέμα, philadelphia
whipping cream: heavy cream, κρέμα γάλακτος
single cream: light cream
icecream: ice cream, παγωτό
vanilla: βανίλια
cheese: τυρί
cream: κρέμα
tzatziki: τζατζίκι

egg: αυγό, αβγό
eggwhite: whites, egg white, egg white liquid, liquid egg white, white of one egg, white egg liquid, ασπράδι, ασπράδι αυγού
eggyolk: egg yolk, κρόκος, κρόκος αυγού
scrambled: στραπατσάδα
omelette: omelet, omelette of two eggs, ομελέτα
chicken: κοτόπουλο
chicken breast: chicken breast fillet, chicken fillet, breast of chicken, στήθος κοτόπουλο, φιλέτο κοτόπουλο, κοτόπουλο στήθος, κοτόπουλο φιλέτο, φιλέτο στήθος κοτόπουλο
chicken thigh: μπούτι κοτόπουλο, κοτόπουλο μπούτι
turkey: γαλοπούλα
turkey breast: turkey breast fillet, turkey fillet, στήθος γαλοπούλα, φιλέτο γαλοπούλα
beef: μοσχάρι, μοσχαρίσιος
beef mince: lean beef mince, extra lean beef mince, lean ground beef, extra lean ground beef, lean minced beef, steak mince, lean steak mince, ground beef, minced beef, beef ground, beef minced, μοσχαρίσιος κιμάς, κιμάς μοσχαρίσιος
chicken mince: ground chicken, minced chicken, κιμάς κοτόπουλο
turkey mince: ground turkey, minced turkey, turkey mince 7%, ground turkey 7%, 7% ground turkey, lean ground turkey, lean turkey mince, κιμάς γαλοπούλα
mince: κιμάς
steak: μπριζόλα
rib eye steak: rib eye, ribeye, ribeye steak
sirloin steak: beef sirloin steak, sirloin, beef sirloin
beef fillet: fillet steak, beef tenderloin, fillet of beef, μοσχαρίσιο φιλέτο
pork: χοιρινός
pork tenderloin: pork fillet, ψαρονέφρι
pork chop: χοιρινή μπριζόλα
lamb chop: παϊδάκι
lamb: αρνί
bacon: μπέικον
ham: ζαμπόν
salami: σαλάμι
frankfurter: λουκάνικο φρανκφούρτης
loukaniko: χωριάτικο λουκάνικο
gyros: γύρος
souvlaki: σουβλάκι
meatball: keftedes, κεφτές, κεφτεδάκι

salmon: σολομός
tuna: τόνος
tuna in water: tuna in brine, tuna in spring water, τόνος σε νερό
tuna in oil: τόνος σε λάδι
cod: μπακαλιάρος
hake: βακαλάος
sea bass: seabass, λαβράκι
sea bream: seabream, τσιπούρα
trout: πέστροφα
mackerel: σκουμπρί
sardine: σαρδέλα
anchovy: αντσούγια
fish finger: fish stick
prawn: king prawn, tiger prawn, shrimp, γαρίδα
squid: calamari, καλαμάρι
octopus: χταπόδι
mussel: μύδι
tarama: taramosalata, ταραμοσαλάτα, ταραμάς

olive oil: λάδι, extra virgin olive oil, virgin olive oil, evoo, ελαιόλαδο, εξαιρετικό παρθένο ελαιόλαδο
sunflower oil: ηλιέλαιο
rapeseed oil: canola oil
butter: βούτυρο
margarine: μαργαρίνη
olive: ελιά
salt: αλάτι
oregano: ρίγανη
parsley: μαϊντανός
cinnamon: κανέλα
mustard: μουστάρδα
ketchup: tomato ketchup, κέτσαπ
mayonnaise: mayo, μαγιονέζα
soya sauce: soy sauce, σάλτσα σόγιας
balsamic vinegar: balsamic, βαλσάμικο, ξύδι βαλσάμικο
vinegar: ξύδι
honey: μέλι
jam: μαρμελάδα
sugar: ζάχαρη
chocolate: σοκολάτα
dark chocolate: dark chocolate 70%, 70% dark chocolate, μαύρη σοκολάτα, σοκολάτα υγείας
cocoa: cacao, κακάο
halva: χαλβάς
baklava: μπακλαβάς
sesame bar: pasteli, παστέλι
rice pudding: rizogalo, ρυζόγαλο
digestive biscuit: digestive
cereal bar: muesli bar, μπάρα δημητριακών
popcorn: pop corn, ποπ κορν

water: νερό
greek coffee: ελληνικός καφές
coffee: black coffee, coffee black, filter coffee, americano, καφές φίλτρου
tea: black tea, τσάι
cola: coke, coca cola
juice: χυμός
orange juice: χυμός πορτοκάλι
beer: μπύρα, μπίρα
wine: κρασί
wine vinegar: red wine vinegar, white wine vinegar

whey protein powder: whey, whey protein, whey powder, protein powder whey, chocolate whey, vanilla whey, chocolate whey protein, vanilla whey protein, whey protein chocolate, whey protein vanilla, chocolate protein powder, vanilla protein powder, πρωτεΐνη ορού γάλακτος
whey protein isolate: whey isolate, isolate whey
protein bar: μπάρα πρωτεΐνης
creatine monohydrate: creatine, κρεατίνη
pizza: pizza margherita, πίτσα, πίτσα μαργαρίτα
hamburger: burger, beefburger, μπέργκερ
moussaka: μουσακάς
pastitsio: παστίτσιο
spinach pie: spanakopita, σπανακόπιτα
cheese pie: tiropita, τυρόπιτα
stuffed vine leaf: dolmadakia, dolmades, ντολμαδάκι
stuffed tomato and pepper: gemista, γεμιστά
green bean in tomato: fasolakia, φασολάκια λαδερά
aubergine salad: melitzanosalata, μελιτζανοσαλάτα
chilli con carne: chili con carne
`

/** What changes nothing, whatever food it is said of. */
export const SAYS_NOTHING =
  'raw, fresh, plain, natural, organic, homemade, frozen, salted, unsalted, unsweetened, shelled, boneless, drained, ' +
  'chopped, grated, sliced, diced, peeled, pitted, ripe'
/**
 * Separated by a comma and a space, like the list above, so splitting at the comma alone leaves a
 * space before each word but the first. Where `FOOD_NAMES` has several spellings, the one before
 * its colon stands here: 'large' and not 'big', 'medium' and not 'med'. 'whole' is in this list
 * and not in `SAYS_NOTHING`, since of some foods it does say something: 'full fat' is compared as
 * 'whole', and whole milk is not skimmed milk. 'wholemeal' is a separate name there and isn't
 * covered by 'whole'.
 */
export const SMALL_WORDS = 'whole, large, medium, small, and, of, a, the'

/** What the food of each name is as a rule: who writes "rice" or "dates" means these, and "white rice" is no other. */
export const AS_A_RULE = `
rice: white
rolled oat: dry raw uncooked
chicken breast: skinless
turkey breast: skinless
salmon: skinless
cod: skinless
bread: white
pitta bread: white
potato: white red
pasta: white
cabbage: white
grape: green red
wheat flour: white
sugar: white
wine: white
bean: white
yoghurt: milk
lettuce: romaine
melon: cantaloupe
casein: protein powder
pea protein: powder
tofu: firm
date: medjool
bread roll: crusty
whey protein powder: powder
protein powder: whey
paprika: powder
gelatine: powder
cinnamon: ground
oregano: dried
ginger: root
icecream: vanilla
popcorn: air popped
buckwheat: groat
cappuccino: with milk
pesto: with basil
anchovy: in oil
ham: cooked
bacon: cooked
asparagus: boiled
sweetcorn: canned
goat cheese: soft
pork sausage: grilled
pork chop: grilled
lamb chop: grilled
rib eye steak: grilled
fish finger: baked
beetroot: boiled
artichoke: boiled
okra: boiled
brussels sprout: boiled
dandelion green: boiled
amaranth green: boiled
tuna in water: canned
tuna in oil: canned
sardine in oil: canned
baked bean: in tomato sauce
fava: santorini split pea puree
briam: baked vegetable
halva: tahini
loukaniko: greek country sausage
meatball: greek
avgolemono: chicken soup with egg lemon
vodka: spirit 40% gin whisky
gin: spirit 40% vodka whisky
whisky: spirit 40% vodka gin
surimi: crab stick
crab stick: surimi
tarama: fish roe spread
`

/** The states in which foods are weighed, each with those that may stand in the food's name for it. */
export const STATES = `
raw: uncooked, dry
uncooked: raw, dry, dried
dry: raw, uncooked, dried
dried: uncooked, dry
cooked: boiled, steamed, poached, grilled, baked, roasted
boiled: cooked, steamed, poached
steamed: cooked, boiled
poached: cooked, boiled
grilled: cooked, baked, roasted
baked: grilled, roasted
roasted: grilled, baked
fried: fried
scrambled: scrambled
`
