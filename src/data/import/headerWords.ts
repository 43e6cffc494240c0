/*
 * Holds the words by which the parts of an imported spreadsheet are recognised: the kind of sheet,
 * its columns, sizes of food, daily metrics, habits and yes/no answers. Most lists are written as
 * one text and pass through words, which splits and normalizes them while the module loads, so a
 * heading must go through normalizeSearchText before it is compared. METRIC_WORDS and
 * BOOLEAN_WORDS keep their words as written. METRIC_HEADER_ALIASES is derived from METRIC_WORDS,
 * so a metric's names are edited in one place.
 */
import { normalizeSearchText } from '@/lib/base/search'

/** Words that head the columns of spreadsheets, in English, Greek and Spanish, as they are compared: without accents. */

const words = (text: string) => text.split(', ').map(normalizeSearchText)
/**
 * Makes an array of rows from a record and keeps the order in which the keys are written, which
 * matters wherever the first fit wins. The type parameter is inferred from the literal, so a row's
 * key stays a union such as 'large' | 'medium' | 'small' | 'whole' in SIZE_WORDS; the cast is
 * needed because Object.entries widens keys to string. The key isn't added to the aliases:
 * 'serving_name' is found by 'serving' or 'portion', never by its own spelling. A key made of
 * digits alone would move to the front, as JavaScript orders such keys first.
 */
const table = <Key extends string>(rows: Record<Key, string>) =>
  Object.entries(rows).map(([key, text]) => ({ key: key as Key, aliases: words(text as string) }))

/**
 * A flat list, since it tells the kind of sheet and not which column is which. It leaves out
 * 'name', 'type' and 'description', because those head columns in both the food and the exercise
 * table and so wouldn't tell the two apart.
 */
export const FOOD_SHEET_KEYWORDS = words(
  'calories, kcal, energy, θερμίδες, calorías, protein, πρωτεΐνη, proteína, carbs, carbohydrates, υδατάνθρακες, carbohidratos, fats, fat, λιπαρά, grasas',
)
/**
 * Shares no word with the food list above, so a heading equal to one of these words speaks for one
 * kind of sheet alone. A word added to both lists would end that. 'primary_muscle' is written with
 * its underscore, like the column key further down.
 */
export const EXERCISE_SHEET_KEYWORDS = words(
  'exercise, muscle, equipment, movement, primary_muscle, muscle group, άσκηση, μυς, μυϊκή ομάδα, εξοπλισμός, ejercicio, grupo muscular, equipamiento',
)
/**
 * Has no keys because there is one thing to find. The slash in 'ημ/νία' belongs to the word, as
 * the text is split just at a comma and a blank.
 */
export const DATE_KEYWORDS = words('date, day, recorded_date, ημερομηνία, ημ/νία, ημέρα, fecha, día')

/** Of several columns that are called so, the first word counts. */
export const FOOD_COLUMN_ALIASES = table({
  name: 'name, food name, food, item, ingredient, food item, description, τρόφιμο, όνομα, τροφή, alimento, nombre, lebensmittel, aliment, cibo',
  category: 'category, group, food group, type, food category, κατηγορία, ομάδα, categoría',
  calories:
    'calories, kcal, energy, cals, energy kcal, cal, θερμίδες, ενέργεια, calorías, kalorien, brennwert, calorie',
  protein: 'protein, prot, protein g, protein (g), πρωτεΐνη, πρωτ, proteína, eiweiß, protéines, proteine',
  carbs:
    'carbs, carbohydrates, carb, carbs g, carbohydrate, carbohydrates (g), υδατάνθρακες, υδ/κες, carbohidratos, carbos, hidratos, hidratos de carbono, kohlenhydrate, glucides, carboidrati',
  fats: 'fats, fat, total fat, fat g, fat (g), lipid, λιπαρά, λίπος, grasas, grasa, fett, lipides, grassi',
  fiber: 'fiber, fibre, dietary fiber, fiber g, fiber (g), φυτικές ίνες, ίνες, fibra, ballaststoffe, fibres',
  serving_name: 'serving, serving size, portion, unit, serve, μερίδα, ποσότητα, μονάδα, porción, ración',
  serving_grams:
    'serving grams, serving weight, weight g, grams per serving, γραμμάρια μερίδας, βάρος μερίδας, γραμμάρια, gramos por porción',
})

/**
 * Kept apart from the food columns because the same heading means different things: 'description'
 * is a food's name there but the instructions here, and 'type' is a category there but the
 * movement pattern here. The kind of sheet must therefore be known before a column is looked up.
 * Within this table 'movement' alone stands for the name, while 'movement pattern' and 'movement
 * type' stand for the pattern, so a comparison by parts of words would mix them up.
 */
export const EXERCISE_COLUMN_ALIASES = table({
  name: 'name, exercise name, exercise, movement, title, άσκηση, κίνηση, όνομα, ejercicio, movimiento, nombre',
  primary_muscle:
    'muscle, primary muscle, muscle group, target muscle, target, μυς, μυϊκή ομάδα, κύριος μυς, grupo muscular, músculo',
  equipment: 'equipment, gear, tools, apparatus, εξοπλισμός, όργανο, equipamiento, equipo',
  movement_pattern:
    'movement pattern, pattern, movement type, type, πρότυπο κίνησης, τύπος, patrón de movimiento, tipo',
  youtube_url: 'video, youtube, video url, link, youtube url, βίντεο, σύνδεσμος',
  instructions:
    'instructions, notes, cues, description, coaching cues, σημειώσεις, οδηγίες, περιγραφή, notas, instrucciones, descripción',
})

/** The unit that a size of a food becomes. */
export const SIZE_WORDS = new Map(
  table({
    large: 'μεγάλο, μεγάλη, μεγάλα, large, big, grande',
    medium: 'μεσαίο, μεσαία, μεσαίη, medium, med, mediano',
    small: 'μικρό, μικρή, μικρά, small, pequeño',
    whole: 'whole, ολόκληρο, ολόκληρη, entero, entera',
  }).flatMap(({ key, aliases }) => aliases.map((word) => [word, key] as const)),
)

/**
 * What each metric is called; a name of two metrics may mean either. The daily log's import also finds the names before the
 * stroke inside a longer heading. Those behind it, as "kg" and "hr", count only as whole words.
 */
export const METRIC_WORDS = {
  'sys-weight':
    'weight, body weight, βάρος, σωματικό βάρος, peso, peso corporal, | bodyweight, weigh, body mass, scale weight, weigh in, weight in, bw, wt, kg, kgs, kilos, lb, lbs, st, stone, gewicht, körpergewicht, poids, peso corporeo, βάρος σώματος, βάρους, ζύγιση, κιλά',
  'sys-sleep':
    'sleep, sleep hours, sleep duration, ύπνος, ώρες ύπνου, sueño, horas de sueño, | slept, sleep time, sleep analysis, asleep, time asleep, schlaf, schlafdauer, sommeil, sonno, sono, ύπνου, horas dormidas',
  'sys-energy': 'energy, energy level, ενέργεια, energía, | ενέργειας, energie',
  'sys-stress': 'stress, stress level, άγχος, στρες, estrés, | stressed',
  'sys-mood': 'mood, διάθεση, ánimo, estado de ánimo, | stimmung, humeur',
  'sys-steps': 'steps, step count, βήματα, pasos, | step, βημάτων, schritte, pas, passi, passos',
  'sys-water':
    'water, water intake, νερό, agua, consumo de agua, | h2o, fluid, fluids, hydration, υγρά, νερού, wasser, eau, acqua',
  'sys-sleep-quality':
    'sleep quality, ποιότητα ύπνου, calidad sueño, | quality of sleep, sleep rating, sleep level, rate sleep, rate your sleep, how was your sleep, how did you sleep, how well did you sleep, schlafqualität, schlafbewertung, wie war dein schlaf, wie hast du geschlafen, πώς κοιμήθηκες, πώς ήταν ο ύπνος, πώς ήταν ο ύπνος σου, calidad del sueño, calidad de sueño, calidad de tu sueño, nivel de sueño, cómo dormiste, cómo has dormido',
  'sys-soreness':
    'soreness, doms, muscle soreness, πόνος, μυϊκός πόνος, dolor muscular, | muskelkater, agujetas, courbatures',
  'sys-hunger': 'hunger, hunger level, πείνα, hambre, | hungry',
  'sys-calories':
    'calories, calories intake, calorie intake, θερμίδες, θερμίδες πρόσληψη, calorías, | calorie, θερμίδων, energía',
  'sys-protein':
    'protein, protein intake, πρωτεΐνη, πρωτεΐνη πρόσληψη, proteína, | proteins, πρωτεΐνες, πρωτεΐνης, proteínas, ew',
  'sys-carbs': 'carbs, carbohydrates, υδατάνθρακες, carbohidratos, | kh, kohlenh, cho, υδατ',
  'sys-fats': 'fats, fat, fat intake, λιπαρά, grasas, | λίπη',
  'sys-fiber': 'fiber, fibre, φυτικές ίνες, ίνες, fibra, | dietary fibre, fibras',
  'sys-bodyfat':
    'body fat, bodyfat, bf%, σωματικό λίπος, grasa corporal, | fat, bf, pbf, bfp, λίπος, λίπος σώματος, σωματικού λίπους, λίπους, grasa, körperfett, körperfettanteil, fettanteil, kfa, masse grasse, massa grassa, gordura corporal',
  'sys-motivation': 'motivation, κίνητρο, motivación',
  'sys-rhr':
    'resting heart rate, rhr, heart rate, καρδιακοί παλμοί, frecuencia cardíaca, | resting hr, resting pulse, hr, pulse, παλμοί, παλμοί ηρεμίας, σφυγμοί, pulso, ruhepuls',
  'sys-hrv': 'hrv, heart rate variability, μεταβλητότητα καρδιακών παλμών, | rmssd',
  'sys-blood-sugar':
    'blood sugar, blood glucose, glucose, σάκχαρο, γλυκόζη, azúcar en sangre, glucosa, | blood sugar level, blood glucose level, glucose level, επίπεδο σακχάρου, nivel de glucosa, ζάχαρο, blutzucker',
  'sys-bp-systolic':
    'blood pressure systolic, systolic, systolic pressure, bp sys, συστολική, συστολική πίεση, presión sistólica, | sys, bp systolic, systolisch, bp, blood pressure, rr, πίεση, αρτηριακή πίεση, tensión, presión arterial, blutdruck',
  'sys-bp-diastolic':
    'blood pressure diastolic, diastolic, diastolic pressure, bp dia, διαστολική, διαστολική πίεση, presión diastólica, | dia, bp diastolic, diastolisch, bp, blood pressure, rr, πίεση, αρτηριακή πίεση, tensión, presión arterial, blutdruck',
  'sys-sleep-bedtime':
    'bedtime, sleep time, time to bed, bed time, ώρα ύπνου, hora de dormir, | bedtime start, sleep start, went to bed, time you went to bed, fell asleep, sleep onset',
  'sys-sleep-waketime':
    'wake time, wake up, wakeup, wake up time, ώρα αφύπνισης, hora de despertar, | bedtime end, sleep end, wake, woke up, time you woke up, wake onset',
  'sys-active-calories':
    'active calories, calories burned, ενεργές θερμίδες, calorías activas, | activity calories, activity burn, active energy, active energy burned, active kcal, exercise calories, exercise cals, calories burnt, cals burned, kcal burned, calorías quemadas, θερμίδες που κάηκαν, θερμίδες καύσης, verbrannte kalorien, calories brûlées, calorie bruciate',
  'sys-workout-duration':
    'workout duration, training duration, διάρκεια προπόνησης, duración entrenamiento, | workout time, workout minutes, training time, training minutes, exercise minutes',
  'sys-cardio-duration': 'cardio duration, cardio time, διάρκεια cardio, duración cardio, | cardio',
  'sys-height': '| ύψος, altura, estatura, größe, körpergröße, altezza',
  'sys-bmi': '| body mass index, δμσ, δείκτης μάζας σώματος, imc, índice de masa corporal',
  'sys-lean-mass':
    '| lean mass, lbm, ffm, fat free mass, fat free body mass, fat free weight, fat free body weight, άλιπη μάζα, άλιπη μάζα σώματος, masa magra, fettfreie masse',
  'sys-muscle-mass': '| muscle, μυϊκή μάζα, masa muscular, muskelmasse, masse musculaire',
  'sys-chest': '| bust, στήθος, στήθους, θώρακας, θώρακα, pecho, brust, brustumfang, poitrine',
  'sys-waist': '| waistline, μέση, μέσης, cintura, taille, taillenumfang, bauchumfang, vita',
  'sys-hips':
    '| hip, ισχία, ισχίων, γοφοί, γοφών, cadera, caderas, hüfte, hüftumfang, hanches, fianchi, glutes, γλουτοί, glúteos, gesäß',
  'sys-shoulders': '| shoulder, ώμοι, ώμων, hombros, schultern',
  'sys-arms':
    '| arm, biceps, bicep, upper arm, upper arms, μπράτσο, μπράτσα, μπράτσου, βραχίονας, βραχίονα, brazo, brazos, oberarm, bras',
  'sys-thighs': '| thigh, μηρός, μηροί, μηρού, μηρών, μπούτι, muslo, muslos, oberschenkel, cuisse, cuisses',
  'sys-calves': '| calf, calfs, γάμπα, γάμπες, γάμπας, pantorrilla, pantorrillas, wade, waden, mollet',
  'sys-neck': '| λαιμός, λαιμού, cuello, hals',
  'sys-training-rpe': '| rpe, session rpe, training rpe',
  'sys-distance':
    '| distance covered, walking distance, walking running distance, km, απόσταση, distancia, distanz, strecke',
  'sys-digestion': '| πέψη, digestión',
  'sys-focus': '| focus, mental clarity, συγκέντρωση, concentración',
  'sys-recovery': '| recovery, recuperación',
  'sys-satiety': '| satiety, fullness',
}

/** Of several that fit, the first row counts. */
export const METRIC_HEADER_ALIASES = Object.entries(METRIC_WORDS).flatMap(([key, names]) => {
  // Takes the names before the stroke. The pattern also swallows the comma and blank in front of
  // it, which would otherwise leave an empty alias at the end. 'energy, energy level, ενέργεια,
  // energía, | ενέργειας, energie' thus gives four names. Without a stroke, as for
  // 'sys-motivation', the whole text is the first part, and a text that starts with the stroke, as
  // for 'sys-height', gives an empty one. Split returns at least one part, so the default is there
  // for the type and isn't reached.
  const [inside = ''] = names.split(/(?:, )?\| /)
  // Returning an empty array makes flatMap drop the row, so metrics with names behind the stroke
  // alone, such as 'sys-waist', are absent from the result. Without this test words('') would
  // still return one entry, made from the empty text. The rows that remain follow the order of
  // METRIC_WORDS, so moving a metric there can change which one a heading is given to.
  return inside ? { key, aliases: words(inside) } : []
})

/**
 * These keys lack the 'sys-' that every key of METRIC_WORDS starts with, so a habit can't be taken
 * for a metric when both kinds are kept together. The hyphen belongs to the key alone:
 * 'foam-rolling' is found by 'foam rolling' or 'foam roll'.
 */
export const HABIT_HEADER_ALIASES = table({
  creatine: 'creatine, κρεατίνη, creatina',
  supplements: 'supplements, συμπληρώματα, suplementos',
  meditation: 'meditation, meditate, διαλογισμός, meditación',
  stretching: 'stretching, stretch, διατάσεις, estiramientos',
  'foam-rolling': 'foam rolling, foam roll, αφρώδης κύλινδρος',
  'cold-shower': 'cold shower, cold bath, κρύο ντους, ducha fría',
  journaling: 'journaling, journal, ημερολόγιο, diario',
})

/** A column of such words alone is asked as a yes/no question. */
export const BOOLEAN_WORDS = new Set(
  'y, n, yes, no, true, false, ναι, όχι, οχι, ναί, sí, si, ✓, ✗, ✔, ✘, ☑, ☐, 1, 0'.split(', '),
)
