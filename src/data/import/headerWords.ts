import { normalizeSearchText } from '@/lib/base/search'

/** Words that head the columns of spreadsheets, in English, Greek and Spanish, as they are compared: without accents. */

const words = (text: string) => [...new Set(text.split(', ').map(normalizeSearchText))]
const table = <Key extends string>(rows: Record<Key, string>) =>
  Object.entries(rows).map(([key, text]) => ({ key: key as Key, aliases: words(text as string) }))

export const FOOD_SHEET_KEYWORDS = words(
  'calories, kcal, energy, θερμίδες, θερμιδες, calorías, calorias, protein, πρωτεΐνη, πρωτεινη, proteína, proteina, carbs, carbohydrates, υδατάνθρακες, υδατανθρακες, carbohidratos, fats, fat, λιπαρά, λιπαρα, grasas',
)
export const EXERCISE_SHEET_KEYWORDS = words(
  'exercise, muscle, equipment, movement, primary_muscle, muscle group, άσκηση, ασκηση, μυς, μυϊκή ομάδα, εξοπλισμός, εξοπλισμος, ejercicio, grupo muscular, equipamiento',
)
export const DATE_KEYWORDS = words('date, day, recorded_date, ημερομηνία, ημ/νία, ημέρα, fecha, día')

/** Of several columns that are called so, the first word counts. */
export const FOOD_COLUMN_ALIASES = table({
  name: 'name, food name, food, item, ingredient, food item, description, τρόφιμο, τροφιμο, όνομα, ονομα, τροφή, τροφη, alimento, nombre',
  category:
    'category, group, food group, type, food category, κατηγορία, κατηγορια, ομάδα, ομαδα, categoría, categoria',
  calories:
    'calories, kcal, energy, cals, energy kcal, cal, θερμίδες, θερμιδες, ενέργεια, ενεργεια, calorías, calorias',
  protein: 'protein, prot, protein g, protein (g), πρωτεΐνη, πρωτεινη, πρωτ, proteína, proteina',
  carbs:
    'carbs, carbohydrates, carb, carbs g, carbohydrate, carbohydrates (g), υδατάνθρακες, υδατανθρακες, υδ/κες, carbohidratos, carbos',
  fats: 'fats, fat, total fat, fat g, fat (g), lipid, λιπαρά, λιπαρα, λίπος, λιπος, grasas, grasa',
  fiber: 'fiber, fibre, dietary fiber, fiber g, fiber (g), φυτικές ίνες, φυτικες ινες, ίνες, ινες, fibra',
  serving_name:
    'serving, serving size, portion, unit, serve, μερίδα, μεριδα, ποσότητα, ποσοτητα, μονάδα, μοναδα, porción, porcion, ración, racion',
  serving_grams:
    'serving grams, serving weight, weight g, grams per serving, γραμμάρια μερίδας, βάρος μερίδας, γραμμάρια, gramos por porción',
})

export const EXERCISE_COLUMN_ALIASES = table({
  name: 'name, exercise name, exercise, movement, title, άσκηση, ασκηση, κίνηση, κινηση, όνομα, ονομα, ejercicio, movimiento, nombre',
  primary_muscle:
    'muscle, primary muscle, muscle group, target muscle, target, μυς, μυϊκή ομάδα, μυικη ομαδα, κύριος μυς, κυριος μυς, grupo muscular, músculo, musculo',
  equipment: 'equipment, gear, tools, apparatus, εξοπλισμός, εξοπλισμος, όργανο, οργανο, equipamiento, equipo',
  movement_pattern:
    'movement pattern, pattern, movement type, type, πρότυπο κίνησης, τύπος, τυπος, patrón de movimiento, tipo',
  youtube_url: 'video, youtube, video url, link, youtube url, βίντεο, βιντεο, σύνδεσμος, συνδεσμος',
  instructions:
    'instructions, notes, cues, description, coaching cues, σημειώσεις, σημειωσεις, οδηγίες, οδηγιες, περιγραφή, περιγραφη, notas, instrucciones, descripción, descripcion',
})

/** The unit that a size of a food becomes. */
export const SIZE_WORDS = new Map(
  table({
    large: 'μεγάλο, μεγάλη, μεγάλα, μεγαλο, μεγαλη, μεγαλα, large, big, grande',
    medium: 'μεσαίο, μεσαία, μεσαίη, μεσαιο, μεσαια, medium, med, mediano',
    small: 'μικρό, μικρή, μικρά, μικρο, μικρη, μικρα, small, pequeño, pequeno',
    whole: 'whole, ολόκληρο, ολοκληρο, ολόκληρη, ολοκληρη, entero, entera',
  }).flatMap(({ key, aliases }) => aliases.map((word) => [word, key] as const)),
)

/** Of several that fit, the first row counts. */
export const METRIC_HEADER_ALIASES = table({
  'sys-weight': 'weight, body weight, βάρος, βαρος, σωματικό βάρος, σωματικο βαρος, peso, peso corporal',
  'sys-sleep': 'sleep, sleep hours, sleep duration, ύπνος, υπνος, ώρες ύπνου, ωρες υπνου, sueño, sueno, horas de sueño',
  'sys-energy': 'energy, energy level, ενέργεια, ενεργεια, energía, energia',
  'sys-stress': 'stress, stress level, άγχος, αγχος, στρες, estrés, estres',
  'sys-mood': 'mood, διάθεση, διαθεση, ánimo, animo, estado de ánimo',
  'sys-steps': 'steps, step count, βήματα, βηματα, pasos',
  'sys-water': 'water, water intake, νερό, νερο, agua, consumo de agua',
  'sys-sleep-quality': 'sleep quality, ποιότητα ύπνου, ποιοτητα υπνου, calidad sueño, calidad sueno',
  'sys-soreness': 'soreness, doms, muscle soreness, πόνος, πονος, μυϊκός πόνος, μυικος πονος, dolor muscular',
  'sys-hunger': 'hunger, hunger level, πείνα, πεινα, hambre',
  'sys-calories':
    'calories, calories intake, calorie intake, θερμίδες, θερμιδες, θερμίδες πρόσληψη, calorías, calorias',
  'sys-protein': 'protein, protein intake, πρωτεΐνη, πρωτεινη, πρωτεΐνη πρόσληψη, proteína, proteina',
  'sys-carbs': 'carbs, carbohydrates, υδατάνθρακες, υδατανθρακες, carbohidratos',
  'sys-fats': 'fats, fat, fat intake, λιπαρά, λιπαρα, grasas',
  'sys-fiber': 'fiber, fibre, φυτικές ίνες, ίνες, ινες, fibra',
  'sys-bodyfat': 'body fat, bodyfat, bf%, σωματικό λίπος, σωματικο λιπος, grasa corporal',
  'sys-motivation': 'motivation, κίνητρο, κινητρο, motivación, motivacion',
  'sys-rhr': 'resting heart rate, rhr, heart rate, καρδιακοί παλμοί, καρδιακοι παλμοι, frecuencia cardíaca',
  'sys-hrv': 'hrv, heart rate variability, μεταβλητότητα καρδιακών παλμών',
  'sys-blood-sugar':
    'blood sugar, blood glucose, glucose, σάκχαρο, σακχαρο, γλυκόζη, γλυκοζη, azúcar en sangre, glucosa',
  'sys-bp-systolic':
    'blood pressure systolic, systolic, systolic pressure, bp sys, συστολική, συστολικη, συστολική πίεση, presión sistólica, presion sistolica',
  'sys-bp-diastolic':
    'blood pressure diastolic, diastolic, diastolic pressure, bp dia, διαστολική, διαστολικη, διαστολική πίεση, presión diastólica, presion diastolica',
  'sys-sleep-bedtime': 'bedtime, sleep time, time to bed, bed time, ώρα ύπνου, ωρα υπνου, hora de dormir',
  'sys-sleep-waketime': 'wake time, wake up, wakeup, wake up time, ώρα αφύπνισης, ωρα αφυπνισης, hora de despertar',
  'sys-active-calories': 'active calories, calories burned, ενεργές θερμίδες, calorías activas',
  'sys-workout-duration': 'workout duration, training duration, διάρκεια προπόνησης, duración entrenamiento',
  'sys-cardio-duration': 'cardio duration, cardio time, διάρκεια cardio, duración cardio',
})

export const HABIT_HEADER_ALIASES = table({
  creatine: 'creatine, κρεατίνη, κρεατινη, creatina',
  supplements: 'supplements, συμπληρώματα, συμπληρωματα, suplementos',
  meditation: 'meditation, meditate, διαλογισμός, διαλογισμος, meditación, meditacion',
  stretching: 'stretching, stretch, διατάσεις, διατασεις, estiramientos',
  'foam-rolling': 'foam rolling, foam roll, αφρώδης κύλινδρος',
  'cold-shower': 'cold shower, cold bath, κρύο ντους, ducha fría',
  journaling: 'journaling, journal, ημερολόγιο, diario',
})

/** A column of such words alone is asked as a yes/no question. */
export const BOOLEAN_WORDS = new Set(
  'y, n, yes, no, true, false, ναι, όχι, οχι, ναί, sí, si, ✓, ✗, ✔, ✘, ☑, ☐, 1, 0'.split(', '),
)
