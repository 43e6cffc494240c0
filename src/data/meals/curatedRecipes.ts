/**
 * The recipes that every coach finds in the library, in the form that `parseRecipeDocument` reads. The number behind a
 * section's name is part of the form and says nothing about how many there are.
 */
export const CURATED_RECIPES = `# Everyday recipes for people who train

# BREAKFAST (30)

# Breakfast 01 — Skyr bowl with berries and oats
# Ingredients:
- Skyr, plain: 250 g
- Mixed berries, frozen: 120 g
- Oats: 50 g
# Instructions:
1. Thaw the berries overnight in the fridge.
2. Stir the oats into the skyr and leave them to soften for five minutes.
3. Top with the berries.

# Breakfast 02 — Scrambled eggs on rye
# Ingredients:
- Eggs: 3 whole eggs (≈ 150 g)
- Rye bread: 64 g
- Cherry tomatoes: 100 g
# Instructions:
1. Whisk the eggs with a pinch of salt.
2. Let them set slowly in a non-stick pan, stirring all the time.
3. Serve on toasted rye with the halved tomatoes.

# Breakfast 03 — Protein porridge with banana
# Ingredients:
- Oats: 60 g
- Whey protein powder: 30 g
- Banana: 118 g
- Milk, semi-skimmed 1.5 %: 200 g
# Instructions:
1. Simmer the oats in the milk and a splash of water for four minutes.
2. Take the pan off the heat and stir in the protein powder.
3. Slice the banana on top.

# Breakfast 04 — Spinach and feta omelette
# Ingredients:
- Eggs: 3 whole eggs (≈ 150 g)
- Spinach, raw: 80 g
- Feta: 40 g
- Olive oil: 5 g
# Instructions:
1. Wilt the spinach in the oil.
2. Pour the beaten eggs over it and crumble the feta on top.
3. Fold the omelette when the edges have set.

# Breakfast 05 — Cottage cheese toast with cucumber
# Ingredients:
- Cottage cheese: 200 g
- Wholemeal bread: 64 g
- Cucumber: 100 g
# Instructions:
1. Toast the bread.
2. Spread the cottage cheese thickly and lay the sliced cucumber on it.
3. Season with black pepper.

# Breakfast 06 — Overnight oats with chia and raspberries
# Ingredients:
- Oats: 60 g
- Chia seeds: 15 g
- Greek yoghurt, 0 % fat: 150 g
- Raspberries: 100 g
# Instructions:
1. Mix oats, chia, yoghurt and 100 ml of water in a jar.
2. Leave it in the fridge overnight.
3. Add the raspberries in the morning.

# Breakfast 07 — Smoked salmon on crispbread
# Ingredients:
- Smoked salmon: 80 g
- Rye crispbread: 40 g
- Cream cheese, light: 40 g
# Instructions:
1. Spread the crispbread with cream cheese.
2. Lay the salmon on top and finish with dill and lemon.

# Breakfast 08 — Egg white scramble with turkey and peppers
# Ingredients:
- Egg white, liquid: 200 g
- Turkey breast, cooked: 60 g
- Red pepper, raw: 100 g
- Wholemeal bread: 64 g
# Instructions:
1. Fry the diced pepper without oil until it is soft.
2. Add the turkey in strips, then the egg white, and stir until it has set.
3. Serve with the toasted bread.

# Breakfast 09 — Greek yoghurt with walnuts and honey
# Ingredients:
- Greek yoghurt, 2 % fat: 250 g
- Walnuts: 20 g
- Honey: 15 g
# Instructions:
1. Chop the walnuts roughly.
2. Scatter them over the yoghurt and finish with the honey.

# Breakfast 10 — Muesli with kefir and apple
# Ingredients:
- Muesli: 60 g
- Kefir: 250 g
- Apple: 150 g
# Instructions:
1. Grate the apple with its skin.
2. Mix everything and let it stand for ten minutes.

# Breakfast 11 — Peanut butter toast with banana
# Ingredients:
- Wholemeal bread: 64 g
- Peanut butter: 25 g
- Banana: 118 g
# Instructions:
1. Toast the bread and spread it with the peanut butter.
2. Lay the sliced banana on top.

# Breakfast 12 — Tofu scramble with mushrooms
# Ingredients:
- Tofu, firm: 180 g
- Mushrooms, raw: 120 g
- Wholemeal bread: 64 g
- Olive oil: 5 g
# Instructions:
1. Fry the sliced mushrooms in the oil until they are brown.
2. Crumble the tofu into the pan with a pinch of turmeric and salt.
3. Serve on toast after three minutes.

# Breakfast 13 — Avocado toast with poached eggs
# Ingredients:
- Avocado: 70 g
- Eggs: 2 whole eggs (≈ 100 g)
- Sourdough bread: 64 g
# Instructions:
1. Poach the eggs for three minutes in water that barely moves.
2. Crush the avocado on the toasted bread.
3. Set the eggs on top and season.

# Breakfast 14 — Buckwheat porridge with pear and almonds
# Ingredients:
- Buckwheat groats, cooked: 250 g
- Almond drink, unsweetened: 150 g
- Pear: 178 g
- Almonds: 20 g
# Instructions:
1. Warm the buckwheat in the almond drink.
2. Dice the pear and stir in half of it.
3. Top with the rest and the chopped almonds.

# Breakfast 15 — Pancakes with ricotta and blueberries
# Ingredients:
- Pancakes: 114 g
- Ricotta: 100 g
- Blueberries: 100 g
# Instructions:
1. Warm the pancakes in a dry pan.
2. Spread them with ricotta and add the blueberries.

# LUNCH (30)

# Lunch 01 — Chicken and rice bowl with broccoli
# Ingredients:
- Chicken breast, grilled: 150 g
- Basmati rice, cooked: 200 g
- Broccoli, boiled: 150 g
- Olive oil: 8 g
# Instructions:
1. Slice the chicken and warm it with the rice.
2. Add the broccoli and pour the oil over it.
3. Season with lemon and pepper.

# Lunch 02 — Tuna and white bean salad
# Ingredients:
- Tuna in water, canned: 112 g
- White beans, boiled: 150 g
- Tomato: 123 g
- Olive oil: 10 g
# Instructions:
1. Drain the tuna and break it up.
2. Mix with the beans, the diced tomato and the oil.
3. Add parsley and a little vinegar.

# Lunch 03 — Beef and potato pan with green beans
# Ingredients:
- Lean beef mince, cooked: 130 g
- Potatoes, boiled: 250 g
- Green beans, boiled: 150 g
- Olive oil: 5 g
# Instructions:
1. Fry the sliced potatoes in the oil until they are golden.
2. Add the mince and the beans and warm everything through.

# Lunch 04 — Turkey and hummus wrap
# Ingredients:
- Turkey breast, cooked: 120 g
- Flour tortilla: 64 g
- Lettuce, romaine: 50 g
- Hummus: 40 g
# Instructions:
1. Spread the tortilla with the hummus.
2. Add the turkey and the lettuce and roll it up tightly.

# Lunch 05 — Quinoa salad with chickpeas and feta
# Ingredients:
- Quinoa, cooked: 180 g
- Chickpeas, canned: 100 g
- Feta: 50 g
- Cucumber: 100 g
# Instructions:
1. Let the quinoa cool.
2. Mix it with the chickpeas and the diced cucumber.
3. Crumble the feta over it.

# Lunch 06 — Lentil bowl with sweet potato
# Ingredients:
- Lentils, boiled: 200 g
- Sweet potato, baked: 200 g
- Rocket: 40 g
- Olive oil: 10 g
# Instructions:
1. Halve the sweet potato and fill it with the warm lentils.
2. Serve on the rocket with the oil and some lemon juice.

# Lunch 07 — Prawn noodles with peppers
# Ingredients:
- Prawns, cooked: 150 g
- Rice noodles, boiled: 220 g
- Red pepper, raw: 120 g
- Sesame oil: 8 g
# Instructions:
1. Fry the pepper in strips in the sesame oil for three minutes.
2. Add the prawns and the noodles and toss until hot.

# Lunch 08 — Chicken pasta with pesto
# Ingredients:
- Chicken breast, grilled: 120 g
- Wholewheat pasta, boiled: 200 g
- Pesto with basil: 20 g
- Cherry tomatoes: 100 g
# Instructions:
1. Stir the pesto into the hot pasta.
2. Add the sliced chicken and the halved tomatoes.

# Lunch 09 — Egg fried rice with peas
# Ingredients:
- Basmati rice, cooked: 220 g
- Eggs: 2 whole eggs (≈ 100 g)
- Green peas, boiled: 100 g
- Sesame oil: 6 g
# Instructions:
1. Fry the cold rice in the oil until it crackles.
2. Push it aside, scramble the eggs in the gap and mix.
3. Add the peas and season.

# Lunch 10 — Baked potato with cottage cheese
# Ingredients:
- Potato, baked in its skin: 300 g
- Cottage cheese: 200 g
- Spring onion: 30 g
# Instructions:
1. Cut the potato open and fluff it with a fork.
2. Fill it with the cottage cheese and the sliced spring onion.

# DINNER (30)

# Dinner 01 — Salmon with potatoes and asparagus
# Ingredients:
- Salmon, baked: 150 g
- Potatoes, boiled: 220 g
- Asparagus, boiled: 150 g
# Instructions:
1. Bake the salmon at 180 °C for twelve minutes.
2. Serve it with the potatoes, the asparagus and a slice of lemon.

# Dinner 02 — Pork tenderloin with couscous and courgette
# Ingredients:
- Pork tenderloin, roasted: 150 g
- Couscous, cooked: 180 g
- Courgette, boiled: 200 g
- Olive oil: 8 g
# Instructions:
1. Slice the rested meat.
2. Fork the oil and some lemon zest into the couscous.
3. Serve with the courgette.

# Dinner 03 — Cod with rice and spinach
# Ingredients:
- Cod, baked: 200 g
- Rice, white, cooked: 200 g
- Spinach, boiled: 150 g
- Olive oil: 10 g
# Instructions:
1. Bake the cod with half of the oil for ten minutes.
2. Warm the spinach in the rest and serve both on the rice.

# Dinner 04 — Beef fillet with sweet potato and green beans
# Ingredients:
- Beef fillet, grilled: 140 g
- Sweet potato, baked: 220 g
- Green beans, boiled: 150 g
# Instructions:
1. Let the meat rest for five minutes before it is sliced.
2. Serve it with the sweet potato and the beans.

# Dinner 05 — Chicken thighs with bulgur and salad
# Ingredients:
- Chicken thigh without skin, roasted: 150 g
- Bulgur, cooked: 200 g
- Cucumber: 100 g
- Olive oil: 6 g
# Instructions:
1. Dice the cucumber and mix it with the bulgur, the oil and mint.
2. Serve the warm chicken on top.

# Dinner 06 — Chickpea curry with rice
# Ingredients:
- Chickpeas, canned: 200 g
- Coconut milk, canned: 60 g
- Spinach, raw: 100 g
- Basmati rice, cooked: 180 g
# Instructions:
1. Simmer the chickpeas in the coconut milk with curry spices for ten minutes.
2. Stir in the spinach until it wilts.
3. Serve with the rice.

# Dinner 07 — Turkey chilli with brown rice
# Ingredients:
- Turkey mince, raw: 150 g
- Kidney beans, canned: 120 g
- Tomatoes, canned: 200 g
- Brown rice, cooked: 150 g
# Instructions:
1. Brown the mince in a dry pan.
2. Add tomatoes and beans with chilli and cumin and simmer for twenty minutes.
3. Serve with the rice.

# Dinner 08 — Sea bass with lentils
# Ingredients:
- Sea bass, baked: 180 g
- Lentils, boiled: 200 g
- Carrots, boiled: 100 g
- Olive oil: 8 g
# Instructions:
1. Warm the lentils with the diced carrots and the oil.
2. Lay the fish on top and finish with parsley.

# Dinner 09 — Tofu stir-fry with brown rice
# Ingredients:
- Tofu, firm: 200 g
- Brown rice, cooked: 180 g
- Broccoli, boiled: 150 g
- Sesame oil: 6 g
# Instructions:
1. Press the tofu dry and fry the cubes in the oil until they are crisp.
2. Add the broccoli and serve on the rice.

# Dinner 10 — Veal escalope with mash and peas
# Ingredients:
- Veal escalope, raw: 160 g
- Mashed potatoes with milk: 250 g
- Green peas, boiled: 100 g
- Olive oil: 8 g
# Instructions:
1. Fry the veal in the oil for two minutes on each side.
2. Serve it with the mash and the peas.

# SNACKS (30)

# Snack 01 — Apple with peanut butter
# Ingredients:
- Apple: 182 g
- Peanut butter: 25 g
# Instructions:
1. Cut the apple into wedges.
2. Dip them into the peanut butter.

# Snack 02 — Whey shake with banana
# Ingredients:
- Whey protein powder: 30 g
- Banana: 118 g
- Milk, semi-skimmed 1.5 %: 250 g
# Instructions:
1. Blend everything until it is smooth.
2. Drink it cold.

# Snack 03 — Rice cakes with cottage cheese
# Ingredients:
- Rice cakes: 27 g
- Cottage cheese: 150 g
- Cherry tomatoes: 80 g
# Instructions:
1. Spread the rice cakes with the cottage cheese.
2. Top them with the sliced tomatoes.

# Snack 04 — Skyr with honey and almonds
# Ingredients:
- Skyr, plain: 200 g
- Honey: 10 g
- Almonds: 15 g
# Instructions:
1. Chop the almonds.
2. Scatter them over the skyr with the honey.

# Snack 05 — Hummus with carrots and pitta
# Ingredients:
- Hummus: 50 g
- Carrot, raw: 122 g
- Pitta bread, wholemeal: 32 g
# Instructions:
1. Cut the carrots into sticks and warm the pitta.
2. Serve both with the hummus.

# Snack 06 — Boiled eggs with tomatoes
# Ingredients:
- Boiled eggs: 2 whole eggs (≈ 100 g)
- Cherry tomatoes: 120 g
# Instructions:
1. Boil the eggs for eight minutes and cool them in cold water.
2. Halve them and serve with the tomatoes.

# Snack 07 — Dark chocolate, almonds and an orange
# Ingredients:
- Dark chocolate, 70 %: 20 g
- Almonds: 15 g
- Orange: 131 g
# Instructions:
1. Peel the orange.
2. Eat it with the almonds and the chocolate.

# Snack 08 — Turkey rolls with cucumber
# Ingredients:
- Turkey breast, cooked: 80 g
- Cream cheese, light: 30 g
- Cucumber: 100 g
# Instructions:
1. Spread the slices of turkey with the cream cheese.
2. Roll each around a stick of cucumber.

# Snack 09 — Edamame with an orange
# Ingredients:
- Edamame: 150 g
- Orange: 131 g
# Instructions:
1. Boil the edamame for four minutes and salt them.
2. Have the orange afterwards.

# Snack 10 — Pea protein shake with berries and oats
# Ingredients:
- Pea protein powder: 30 g
- Mixed berries, frozen: 120 g
- Oats: 30 g
- Oat drink: 250 g
# Instructions:
1. Blend everything for a minute.
2. Let it stand for five minutes so that the oats soften.
`

/** What the recipes call a food, where the library has another name for it. */
export const RECIPE_FOOD_NAMES: Record<string, string> = {
  Eggs: 'Egg, whole, raw',
  'Boiled eggs': 'Eggs, boiled',
  Oats: 'Rolled oats',
  'Turkey breast, cooked': 'Turkey breast, roasted',
  'Lean beef mince, cooked': 'Beef mince 5 % fat, cooked',
}
