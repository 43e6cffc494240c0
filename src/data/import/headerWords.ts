import { normalizeSearchText } from '@/lib/base/search'

/** Words that head the columns of spreadsheets, in English, Greek and Spanish, as they are compared: without accents. */

const words = (text: string) => text.split(', ').map(normalizeSearchText)
const table = <Key extends string>(rows: Record<Key, string>) =>
  Object.entries(rows).map(([key, text]) => ({ key: key as Key, aliases: words(text as string) }))

export const FOOD_SHEET_KEYWORDS = words(
  'calories, kcal, energy, θερμίδες, calorías, protein, πρωτεΐνη, proteína, carbs, carbohydrates, υδατάνθρακες, carbohidratos, fats, fat, λιπαρά, grasas',
)
export const EXERCISE_SHEET_KEYWORDS = words(
  'exercise, muscle, equipment, movement, primary_muscle, muscle group, άσκηση, μυς, μυϊκή ομάδα, εξοπλισμός, ejercicio, grupo muscular, equipamiento',
)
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

/** Of several that fit, the first row counts. */
export const METRIC_HEADER_ALIASES = table({
  'sys-weight': 'weight, body weight, βάρος, σωματικό βάρος, peso, peso corporal',
  'sys-sleep': 'sleep, sleep hours, sleep duration, ύπνος, ώρες ύπνου, sueño, horas de sueño',
  'sys-energy': 'energy, energy level, ενέργεια, energía',
  'sys-stress': 'stress, stress level, άγχος, στρες, estrés',
  'sys-mood': 'mood, διάθεση, ánimo, estado de ánimo',
  'sys-steps': 'steps, step count, βήματα, pasos',
  'sys-water': 'water, water intake, νερό, agua, consumo de agua',
  'sys-sleep-quality': 'sleep quality, ποιότητα ύπνου, calidad sueño',
  'sys-soreness': 'soreness, doms, muscle soreness, πόνος, μυϊκός πόνος, dolor muscular',
  'sys-hunger': 'hunger, hunger level, πείνα, hambre',
  'sys-calories': 'calories, calories intake, calorie intake, θερμίδες, θερμίδες πρόσληψη, calorías',
  'sys-protein': 'protein, protein intake, πρωτεΐνη, πρωτεΐνη πρόσληψη, proteína',
  'sys-carbs': 'carbs, carbohydrates, υδατάνθρακες, carbohidratos',
  'sys-fats': 'fats, fat, fat intake, λιπαρά, grasas',
  'sys-fiber': 'fiber, fibre, φυτικές ίνες, ίνες, fibra',
  'sys-bodyfat': 'body fat, bodyfat, bf%, σωματικό λίπος, grasa corporal',
  'sys-motivation': 'motivation, κίνητρο, motivación',
  'sys-rhr': 'resting heart rate, rhr, heart rate, καρδιακοί παλμοί, frecuencia cardíaca',
  'sys-hrv': 'hrv, heart rate variability, μεταβλητότητα καρδιακών παλμών',
  'sys-blood-sugar': 'blood sugar, blood glucose, glucose, σάκχαρο, γλυκόζη, azúcar en sangre, glucosa',
  'sys-bp-systolic':
    'blood pressure systolic, systolic, systolic pressure, bp sys, συστολική, συστολική πίεση, presión sistólica',
  'sys-bp-diastolic':
    'blood pressure diastolic, diastolic, diastolic pressure, bp dia, διαστολική, διαστολική πίεση, presión diastólica',
  'sys-sleep-bedtime': 'bedtime, sleep time, time to bed, bed time, ώρα ύπνου, hora de dormir',
  'sys-sleep-waketime': 'wake time, wake up, wakeup, wake up time, ώρα αφύπνισης, hora de despertar',
  'sys-active-calories': 'active calories, calories burned, ενεργές θερμίδες, calorías activas',
  'sys-workout-duration': 'workout duration, training duration, διάρκεια προπόνησης, duración entrenamiento',
  'sys-cardio-duration': 'cardio duration, cardio time, διάρκεια cardio, duración cardio',
})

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
