import { normalizeSearchText } from '@/lib/base/search'
import { FOOD_COLUMN_ALIASES, METRIC_WORDS } from './headerWords'

/**
 * What the heading of a column may say in a coach's spreadsheet, in English, Greek, Spanish and, for what clients' lists and
 * weigh-ins hold, a few more languages. An import takes a column for a metric or a field of a client only when every word of
 * its heading stands here: "Deep sleep" is another thing than "Sleep", and "Partner's e-mail" another address.
 */

/** As headings are compared: without accents, signs and the number in front; "B.P." and "B/P" are "BP". */
export const plainWords = (text: string) =>
  normalizeSearchText(
    text
      .slice(0, 200)
      .replace(/^\s*\d+[.)]\s+/, '')
      .replace(/(?<=(?<!\p{L})\p{L})[./](?=\p{L}(?!\p{L}))/gu, '')
      .replace(/\p{Ll}{3}(?=\p{Lu})|\p{Ll}(?=\p{Lu}\p{Ll}{2})/gu, '$& '),
  )
    .replace(/e-mail/g, 'email')
    .replace(/['’]s(?!\p{L})/gu, ' ')
    .replace(/(?<=\p{L}\s?)#/gu, ' number')
    .replace(/[%"″]/g, ' $& ')
    .replace(/[^\p{L}\p{N}%"″]+/gu, ' ')
    .trim()

const listed = (text: string) => text.split(', ').map(plainWords)
const table = <Key extends string>(rows: Record<Key, string>) =>
  Object.entries<string>(rows).map(([key, text]) => [key as Key, listed(text)] as const)
const byName = <Key extends string>(rows: Record<Key, string>) =>
  new Map(table(rows).flatMap(([key, names]) => names.map((name) => [name, key] as const)))

/** In diaries and plans macros are called as in tables of foods. */
const FOOD_NAMES = new Map(FOOD_COLUMN_ALIASES.map(({ key, aliases }) => [`sys-${key}`, aliases.map(plainWords)]))

export const METRIC_NAMES = new Map(
  table(METRIC_WORDS).map(([key, names]) => [key as string, [...names, ...(FOOD_NAMES.get(key) ?? [])]]),
)

/** Names that count only where no column says it better: a device's "Calories burned" may be those of the whole day. */
export const VAGUE_NAMES = new Set(
  listed('calories burned, calories burnt, cals burned, kcal burned, hr, pulse, heart rate, glutes, bauchumfang'),
)

/** What scales give in kilograms or as a share of the body. */
export const MASS_OR_SHARE = new Set(listed('muscle, muskelmasse, masse musculaire'))

/** Beside these a scale has measured a body: nobody has eaten its protein. */
export const SCALE_FIGURES = new Set(
  listed(
    'visceral fat, visceral, metabolic age, body age, bone mass, bone, bones, body water, physique rating, bmr, viszeralfett, viszerales fett, metabolisches alter, knochenmasse, körperwasser, grasa visceral, edad metabólica, masa ósea, agua corporal, σπλαχνικό λίπος, μεταβολική ηλικία, οστική μάζα',
  ),
)

/** Beside these a device has counted, and "Calories" are those that were burnt. */
export const DEVICE_FIGURES = new Set(
  listed(
    'strain, day strain, readiness, readiness score, recovery score, sleep score, sleep performance, activity score, floors, floors climbed, body battery, vo2 max, active minutes, minutes in zone, time in zone, zone minutes, effort points, heart points, minutes sedentary, move minutes, stand hours, resting energy, resting calories, basal energy, total burn, activity burn, training load, max hr, average hr, avg hr, mean hr, max heart rate, average heart rate, avg heart rate, average pulse, avg pulse',
  ),
)

/** What tells people and their rows apart: here too every word counts. */
const PERSON_COLUMNS = table({
  date: 'date, day, recorded date, date time, datetime, test date, test date time, check in, check in day, check in date, weigh in date, date of weigh in, day of weigh in, measurement date, date of measurement, time of measurement, recorded at, measured at, measured on, week of, week starting, week beginning, week commencing, week ending, ημερομηνία, ημ/νία, ημνία, ημ, ημέρα, εβδομάδα από, fecha, día, semana del, datum, tag, woche ab, data',
  /** When a row was written counts where nothing says the day itself. */
  written:
    'timestamp, time stamp, device timestamp, submitted at, submission date, created at, created, date added, updated at, logged at, entry date, log date, χρονική σήμανση, marca temporal, zeitstempel, horodateur',
  client:
    'client, clients, members, athletes, participants, swimmer, swimmers, runner, player, client name, contact name, patient name, attendee name, invitee name, student, student name, mitglied, teilnehmer, klient, kundin, kundenname, μέλος, nom complet, nom et prénom, vorname nachname, first last name, last name first name, surname name, surname first name, name vorname, clients name, name of member, lead name,  customer, customer name, name, names, full name, fullname, display name, first and last name, name and surname, who, athlete, athlete name, member, member name, person, user, user name, profile, profile name, trainee, participant, patient, πελάτης, πελάτη, όνομα, ονοματεπώνυμο, όνομα και επώνυμο, αθλητής, cliente, clientes, nombre, nombre completo, nombre y apellido, nombre y apellidos, atleta, alumno, nom, nome, vor und nachname, kunde',
  given: 'first name, firstname, first, fname, given name, forename, prénom, vorname, voornaam',
  surname:
    'last name, lastname, last, lname, surname, family name, zuname, επώνυμο, επίθετο, apellido, apellidos, nom de famille, nachname, familienname, achternaam, cognome, apelido, sobrenome',
  /** Beside a surname the given name, beside that the surname. */
  name: 'name, όνομα, nombre, nom, nome, naam',
  email:
    'email, emails, e mail, email id, email addresses, mailadresse, email address, mail, mail address, correo, correo electrónico, ηλεκτρονική διεύθυνση, ηλεκτρονικό ταχυδρομείο, adresse email, courriel, email adresse',
  phone:
    'phone, phones, phone no, phone number, telephone, telephone number, tel, mobile, mobile phone, mobile number, mobile phone number, cell, cell phone, cellphone, contact number, contact no, mobile no, tel no, tel nr, whatsapp, WhatsApp, mob, mobilnummer, mobiltelefon, celular, numéro de téléphone, τηλέφωνο, τηλ, κινητό, κινητό τηλέφωνο, αριθμός τηλεφώνου, teléfono, número de teléfono, móvil, telefon, telefonnummer, handy, handynummer, mobil, téléphone, portable, telefono, cellulare, telefone',
  gender: 'gender, sex, m f, gender m f, sex at birth, φύλο, sexo, género, geschlecht, sexe, genre',
  birth:
    'date of birth, birth date, birthdate, birthday, dob, d o b, born, γέννηση, γέννησης, ημερομηνία γέννησης, ημ γέννησης, γενέθλια, fecha de nacimiento, nacimiento, date de naissance, date naissance, naissance, geburtsdatum, geburtstag, data de nascimento, nascimento, data di nascita, nascita',
  /** "ID" alone may count the rows. */
  id: 'id',
  /** Of a person, as studios number them. */
  number:
    'client id, client no, client nr, client number, client code, customer id, customer no, customer number, member id, member no, member nr, member number, membership id, membership no, membership number, athlete id, patient id, user id, κωδικός πελάτη, αριθμός μέλους, id cliente, código cliente, código de cliente, número de cliente, número de socio, kundennummer, kunden nr, kunden id, mitgliedsnummer, mitglieds nr, mitglied nr, numéro client, codice cliente',
  program:
    'program, programme, plan, program name, programme name, plan name, program title, plan title, template name, training program, training plan, workout program, workout plan, meal plan, nutrition plan, diet plan, πρόγραμμα, όνομα προγράμματος, πλάνο, programa, nombre del programa, trainingsplan, ernährungsplan',
  phase:
    'phase, phase name, weeks, wochen, εβδομάδες, semanas, training block, mesocycle, month, φάση, μήνας, fase, mes, monat',
  week: 'week, week no, week number, εβδομάδα, semana, woche, semaine',
  height: 'height, ht, tall, body height, ύψος, altura, estatura, größe, körpergröße, taille, altezza',
  notes:
    'notes, note, additional notes, general notes, additional info, bemerkung, anmerkungen, comments, comment, remarks, σημειώσεις, σχόλια, παρατηρήσεις, notas, comentarios, observaciones, notizen, bemerkung, bemerkungen, hinweis, hinweise, kommentar, remarques',
})

/** What plans, food diaries and training logs say besides. Here a part of the heading is enough: "Working sets". */
const PLAN_COLUMNS = table({
  instructions: 'instructions, cues, coach notes, coaching notes, exercise notes, οδηγίες',
  exercise:
    'exercise, exercises, excercise, excersise, exercize, movement, lift, άσκηση, ασκήσεις, ejercicio, ejercicios, übung, übungen, exercice, exercices, esercizio',
  sets: 'sets, set, rounds, σετ, σειρές, γύροι, series, sätze, serien, séries, serie',
  reps: 'reps, rep, repetitions, rep range, επαναλήψεις, repeticiones, repes, wiederholungen, wdh, répétitions, ripetizioni',
  load: 'load, weight, wt, weight used, kg, kg used, lbs, 1rm, βάρος, κιλά, φορτίο, carga, peso, gewicht, charge',
  rir: 'rir, rpe, effort, reps in reserve, προσπάθεια, esfuerzo',
  rest: 'rest, pause, rest time, διάλειμμα, ξεκούραση, descanso, pausen, repos',
  tempo: 'tempo, ρυθμός, cadencia',
  duration: 'duration, minutes, time, hold, work, διάρκεια, κράτημα, duración, dauer, haltezeit, durée',
  frequency:
    'frequency, how often, per week, a week, times a week, x week, weekly, per day, a day, times a day, häufigkeit, pro woche, wöchentlich, pro tag, συχνότητα, ανά εβδομάδα, φορές την εβδομάδα, frecuencia, por semana, veces por semana, fréquence, par semaine',
  distance: 'distance, απόσταση, distancia, distanz',
  workout:
    'workout, workout name, workout title, session, day title, day name, training day, split, προπόνηση, entrenamiento, sesión, einheit, trainingstag, séance',
  planDay: 'day, plan day, ημέρα, día, tag, jour',
  meal: 'meal, meals, γεύμα, comida, ingesta, mahlzeit',
  option: 'option, alternative, choice, επιλογή, opción',
  food: 'food, foods, ingredient, ingredients, item, τρόφιμο, τροφή, alimento, ingrediente, lebensmittel',
  quantity:
    'quantity, amount, grams, gram, serving, servings, serving size, serve, portion, portion size, qty, ποσότητα, γραμμάρια, μερίδα, μερίδας, cantidad, gramos, porción, ración, menge, portionsgröße, quantité',
  supplement: 'supplement, supplements, συμπλήρωμα, συμπληρώματα, suplemento, suplementos',
  dose: 'dose, dosage, δόση, δοσολογία, dosis',
  timing: 'timing, time of day, when, time, πότε, ώρα, momento, cuándo',
  link: 'link, url, product, σύνδεσμος, enlace',
})

const MACRO_COLUMNS = (['calories', 'protein', 'carbs', 'fats'] as const).map(
  (key) => [key, METRIC_NAMES.get(`sys-${key}`)!] as const,
)

export const COLUMN_NAMES = [...PERSON_COLUMNS, ...PLAN_COLUMNS, ...MACRO_COLUMNS]
export type ColumnRole = (typeof COLUMN_NAMES)[number][0]
export const WHOLE_ROLES = new Set<ColumnRole>(PERSON_COLUMNS.map(([role]) => role))

/** The column of a list that may say whether somebody still comes, and what it says then. */
export const STATUS_COLUMNS = new Set(
  listed(
    'status, state, client status, member status, customer status, account status, contract status, membership, membership status, membership state, κατάσταση, κατάσταση μέλους, estado, estado del cliente, mitgliedsstatus, kundenstatus, statut, stato',
  ),
)
export const CLIENT_STATUSES = byName({
  active:
    'active, current, running, ongoing, ενεργός, ενεργή, ενεργό, activo, activa, aktiv, laufend, actif, attivo, attiva',
  paused:
    'paused, pause, pausing, on pause, frozen, freeze, on freeze, on hold, hold, suspended, on break, σε παύση, παύση, παγωμένη, παγωμένο, pausado, pausada, en pausa, congelado, congelada, pausiert, ruhend, ruht, en pause, suspendu, in pausa, sospeso',
  lead: 'lead, prospect, enquiry, inquiry, interested, interessent',
  archived:
    'archived, former, former client, former member, ex, past, inactive, not active, left, has left, gone, cancelled, canceled, ended, expired, terminated, lapsed, quit, stopped, closed, ανενεργός, ανενεργή, ανενεργό, πρώην, έληξε, διαγραμμένος, inactivo, inactiva, baja, de baja, cancelado, cancelada, inaktiv, ehemalig, ehemals, gekündigt, ausgetreten, beendet, abgelaufen, inactif, ancien, ancienne, résilié, inattivo, inattiva',
})

/** Words that change nothing about what was measured. */
export const ADDS_NOTHING = new Set(
  listed(
    'the, a, an, my, ø, your, our, s, of, in, on, at, for, per, and, is, are, did, do, have, you, what, what was, how many, how much, how long, many, much, please, enter, client, current, today, todays, now, right now, this, actual, daily, day, each, every, taken, walked, average, avg, mean, total, reading, value, values, measurement, measurements, measure, measured, circumference, girth, size, number, count, amount, intake, duration, last night, got, get, night, ' +
      'το, η, ο, τα, οι, σου, σας, του, της, των, με, σε, ποιο, ποια, είναι, πόσο, πόσα, τρέχον, τωρινό, σημερινό, σήμερα, ημερήσια, ημερήσιο, ημέρας, μέσος όρος, σύνολο, συνολικό, συνολικά, περιφέρεια, περίμετρος, μέτρηση, αριθμός, κατανάλωση, πρόσληψη, ' +
      'el, la, los, las, de, del, tu, su, es, cuál, cuánto, diario, diaria, diarios, diarias, hoy, promedio, medio, media, contorno, perímetro, circunferencia, medida, consumo, ' +
      'der, die, das, dein, ihr, aktuelles, aktueller, täglich, heute, umfang, pro, tag, le, du, votre, tour, actuel',
  ),
)

/** These name a rating: they change nothing about one, and make anything else another thing. */
export const SAYS_RATING = new Set(
  listed(
    'rate, rated, rating, ratings, scale of, score, level, levels, quality, overall, how, how well, was, were, felt, επίπεδο, επίπεδα, ποιότητα, βαθμολογία, βαθμός, πώς, ήταν, nivel, niveles, calidad, valoración, puntuación, cómo, fue, estuvo, bewertung, qualität, niveau, wie, war',
  ),
)

/** "Member email" and "Home phone" are still their own. */
export const SAYS_THEIRS = new Set(
  listed(
    'client, clients, member, members, customer, patient, athlete, participant, attendee, invitee, student, contact, billing, preferred, best, daytime, addresses, home, work, business, office, private, personal, main, primary, privat, geschäftlich, dienstlich, casa, trabajo, oficina, σπιτιού, σπίτι, εργασίας, domicile, travail',
  ),
)

/** What tables and files are called beside what they hold. */
export const ABOUT_TABLES = new Set(
  listed(
    'log, logs, tracker, tracking, ending, starting, spring, summer, autumn, fall, winter, small, group, team, challenge, loss, sheet, list, clients, data, chart, table, results, result, history, board, diary, record, records, overview, export, update, updates, competition, contest, members, weeks, days, row, column, tabelle, liste, gruppe, verlauf, lista, grupo, tabla, ομάδα, λίστα, πίνακας',
  ),
)

/** Words of questions that have no question mark. */
export const ASKS = new Set(
  listed(
    'you, your, i, my, how, what, which, when, did, do, does, have, any, please, rate, describe, σου, σας, μου, πώς, πόσο, πόσα, πόση, τι, ποιο, ποια, tu, su, te, cómo, qué, cuánto, cuántos, cuántas, cuál, du, dein, deine, dir, sie, ihr, ihre, wie, was, vous, votre, vos, comment, combien, quel, quelle',
  ),
)

/** With one of these a heading speaks to the client, who alone has written below it. */
export const TO_CLIENT = listed(
  'you, your, yourself, how was, how were, went well, was hard, was difficult, win, wins, struggle, struggles, biggest challenge, proud, rate the, to coach, for coach, σου, σας, πώς ήταν, πώς πήγε, πήγε καλά, δυσκόλεψε, ένιωσες, νιώθεις, κοιμήθηκες, έφαγες, τήρησες, έκανες, είσαι, έχεις, θέλεις, χρειάζεσαι, tu, tus, te, cómo fue, cómo estuvo, salió bien, fue difícil, dormiste, quieres, necesitas, hast du, bist du, warst du, fühlst du, möchtest du, brauchst du, dich, dir, dein, deine, deinen, deiner, wie war, wie waren, lief gut, gut geklappt, war schwierig, vous, votre, vos, ta, ton, tes',
)

/** When a body was measured changes little; what was eaten in the morning is no day. */
export const SAYS_WHEN = new Set(
  listed(
    'resting, at rest, morning, this morning, am, pm, evening, fasted, fasting, empty stomach, before breakfast, after waking, upon waking, before bed, weekly, this week, week, navel, at navel, belly button, relaxed, πρωί, πρωινό, βράδυ, νηστικός, νηστική, νηστείας, εβδομαδιαίο, mañana, por la mañana, en ayunas, ayunas, semanal, morgens, abends, nüchtern, matin',
  ),
)

/** Of two weights of a day the first counts. */
export const SAYS_LATE = new Set(listed('pm, evening, before bed, βράδυ, abends, noche, soir'))

/** What may stand above several headings without changing what they say. */
export const GROUPS = new Set(
  listed(
    'body, food, nutrition, diet, macros, measurements, body measurements, body composition, composition, girths, circumferences, activity, sleep, wellness, vitals, health, habits, check in, metrics, stats, values, σώμα, διατροφή, μετρήσεις, ύπνος, cuerpo, nutrición, medidas, sueño',
  ),
)

export const SIDES: ReadonlyMap<string, 'left' | 'right'> = byName({
  left: 'left, l, lt, αριστερό, αριστερά, αριστερός, αριστερή, αριστερού, αρ, α, izquierdo, izquierda, izq, links, li, linker, linke, linkes, gauche, sinistro, sinistra',
  right:
    'right, r, rt, δεξί, δεξιά, δεξιός, δεξιό, δεξιού, δεξ, δ, derecho, derecha, der, rechts, re, rechter, rechte, rechtes, droit, droite, destro, destra',
})

/** By what each unit is called, as headings and cells write it. */
export const UNIT_NAMES: ReadonlyMap<string, string> = byName({
  kg: 'kg, kgs, kilo, kilos, kilogram, kilograms, κιλά, κιλό, χγρ, kilogramos',
  g: 'g, gr, gram, grams, gms, grammes, γρ, γραμμάρια, gramos',
  lb: 'lb, lbs, pound, pounds, λίβρες, λίβρα, λμπ, libras',
  st: 'st, stone, stones',
  mg: 'mg',
  µg: 'µg, mcg',
  cm: 'cm, cms, centimeters, centimetres, εκ, εκατοστά, πόντοι, centímetros',
  mm: 'mm',
  m: 'm, μ, meters, metres, meter, metre, μέτρα, metros',
  km: 'km, kms, kilometers, kilometres, χλμ, χιλιόμετρα, kilómetros, kilometer',
  in: 'in, inch, inches, ίντσες, ίντσα, pulgadas, ", ″',
  ft: 'ft, feet',
  mi: 'mi, mile, miles, μίλια, millas',
  l: 'l, liter, liters, litre, litres, lt, ltr, λίτρα, λίτρο, λτ, litros',
  cl: 'cl',
  gal: 'gal, gallon, gallons',
  ml: 'ml, mls, milliliters, millilitres',
  oz: 'oz, fl oz, ounce, ounces, fluid ounces',
  h: 'h, hr, hrs, hour, hours, ώρες, ώρα, ω, horas, std, stunden, ore, uur, heures',
  min: 'min, mins, minute, minutes, λεπτά, λεπτό, λ, minutos, minuten',
  s: 'sec, secs, second, seconds',
  kcal: 'kcal, cal, cals, kcals, calories, θερμίδες, calorías, kalorien',
  kj: 'kj, kilojoules',
  piece: 'piece, pieces, pc, pcs, τεμ, τεμάχιο, τεμάχια, pieza, piezas, stück, stk',
  '%': '%, percent, percentage, pct, τοις εκατό, ποσοστό, porcentaje, prozent',
  bpm: 'bpm, beats per minute, count min, rpm',
  ms: 'ms',
  'mg/dl': 'mg/dl',
  'mmol/l': 'mmol/l, mmol',
  mmhg: 'mmhg, mm hg',
  'kg/m²': 'kg/m², kg/m2',
  steps: 'steps, βήματα, pasos',
  k: 'k, thousand, thousands, χιλιάδες',
  // The effort of a training is rated to 10 everywhere.
  '/10': 'rpe',
})

/**
 * Each row of such a table is a training, a payment or an appointment, and no day of a person's body. The first words say
 * so alone, of the others it takes two.
 */
export const OTHER_RECORDS = [
  {
    kind: 'trainings',
    sure: 'reps, repetitions, best set, 1rm, one rep max, estimated 1rm, e1rm, laps, number of laps, pace, avg pace, average pace, activity type, workout type, moving time, επαναλήψεις, repeticiones, ritmo, wiederholungen',
    hints:
      'sets, set, exercise, exercise name, lift, movement, rpe, rir, pr, personal best, best pace, avg speed, average speed, max speed, activity name, sport, elapsed time, elevation gain, total ascent, session, workout, workout name, σετ, άσκηση, ejercicio, übung',
  },
  {
    kind: 'payments',
    sure: 'invoice, invoice number, invoice no, invoice date, vat, payment method, amount due, amount paid, τιμολόγιο, φπα, factura, iva, rechnung, rechnungsnummer, mwst',
    hints:
      'price, tax, currency, payment, paid, due date, balance, fee, discount, subtotal, amount, πληρωμή, ποσό, precio, pago, importe, betrag',
  },
  {
    kind: 'appointments',
    sure: 'booking, booking id, booking date, booked on, booked, appointment type, class name, instructor, no show, κράτηση, reserva',
    hints: 'appointment, class, attended, attendance, location, status, ραντεβού, cita, termin',
  },
].map(({ kind, sure, hints }) => ({ kind, sure: new Set(listed(sure)), hints: new Set(listed(hints)) }))

/** Beside each other these letters are macros. */
export const MACRO_LETTERS = new Map([
  ['p', 'Protein'],
  ['c', 'Carbs'],
  ['f', 'Fat'],
])

export const MEALS = new Set(
  listed(
    'breakfast, lunch, dinner, supper, snack, snacks, frühstück, mittagessen, abendessen, πρωινό, δεκατιανό, μεσημεριανό, απογευματινό, βραδινό, desayuno, almuerzo, merienda, cena, déjeuner, dîner, collation',
  ),
)

/** How their names begin, from January on. */
export const MONTHS =
  'jan ene ιαν, feb φεβ fev, mar μαρ, apr abr απρ avr, may μαι mai, jun ιουν juin, jul ιουλ juil, aug ago αυγ aou, sep σεπ, oct οκτ okt out, nov νοε, dec dic δεκ dez'
    .split(', ')
    .map((names) => names.split(' '))

/** Sunday is 0. */
export const WEEKDAYS = new Map(
  [
    'sunday, sun, κυριακή, κυρ, domingo, dom, sonntag, so, dimanche, dim',
    'monday, mon, δευτέρα, δευ, δευτ, lunes, lun, montag, mo, lundi',
    'tuesday, tue, tues, τρίτη, τρι, τριτ, martes, mar, dienstag, di, mardi',
    'wednesday, wed, τετάρτη, τετ, miércoles, mié, mittwoch, mi, mercredi, mer',
    'thursday, thu, thur, thurs, πέμπτη, πέμ, jueves, jue, donnerstag, do, jeudi, jeu',
    'friday, fri, παρασκευή, παρ, viernes, vie, freitag, fr, vendredi, ven',
    'saturday, sat, σάββατο, σάβ, sábado, sáb, samstag, sa, samedi, sam',
  ].flatMap((names, weekday) => listed(names).map((name) => [name, weekday] as const)),
)

/** Where each row holds one value, with what it is and its unit beside it. */
export const VALUE_COLUMNS = byName({
  metric:
    'metric, metric name, measurement, measurement type, marker, biomarker, parameter, type, μέτρηση, métrica, medición, messwert',
  value: 'value, amount, result, reading, τιμή, αποτέλεσμα, valor, resultado, wert',
  unit: 'unit, units, uom, system, μονάδα, unidad, einheit',
})

/** What rows say of their units in one word for all of them. */
export const UNIT_SYSTEMS = byName({
  metric: 'metric, si',
  imperial: 'imperial, us, usa, usc, american, uk',
})

/** What is planned was neither measured nor eaten. */
export const PLANNED =
  /^(?:goals?|targets?|planned|plan|forecast|remaining|left|limit|budget|ziele?|soll|rest|στόχο[ιςσ]|υπόλοιπο|objetivos?|objectifs?|restante?|meta)$/iu

/** What sheets are called that hold no measured values, and no clients. */
export const TARGET_SHEETS = new Set(listed('targets, goals, adjustments, ziele, στόχοι, objetivos, objectifs'))
/** Only where nothing else stands beside: "12 week plan" may be a diary. */
export const PLAN_SHEETS = new Set(
  listed(
    'plan, planned, meal plan, budget, prescription, example, sample, template, demo, how to, soll, beispiel, vorlage, πλάνο, παράδειγμα, ejemplo, plantilla, exemple',
  ),
)
export const STAFF_SHEETS = new Set(
  listed(
    'coaches, trainers, trainer, staff, team, instructors, employees, suppliers, vendors, προπονητές, προσωπικό, entrenadores, equipo, mitarbeiter',
  ),
)

/** Sums and averages stand below values, beside them and above their column. */
const SUMS = 'totals?|sum|σ[ύυ]νολο|συνολικ[όάή]|summe|gesamt|suma|somme|totale'
const AVERAGES = 'average|avg|mean|μέσος όρος|μ\\.?ο\\.?|durchschnitt|promedio|media|moyenne'

/** "Total steps" */
export const SAYS_SUM = new RegExp(`(?<!\\p{L})(?:${SUMS})(?!\\p{L})`, 'iu')
/** "Avg steps" */
export const SAYS_AVERAGE = new RegExp(`(?<!\\p{L})(?:${AVERAGES}|daily|per day)(?!\\p{L})`, 'iu')
/** "Week 51 average" */
export const SUM_AT_END = new RegExp(`(?:^|\\s)(?:${SUMS}|${AVERAGES})$`, 'iu')
/** A total below the values, or below the meals of a day, is no value. */
export const TOTALS = new RegExp(
  `^(?:(?:daily|weekly|day|week|grand|sub|group|team|class)[\\s-]?)?(?:${SUMS}|${AVERAGES})(?!\\p{L})`,
  'iu',
)

/** Beside what was eaten these change nothing; a watch counts what was burnt, unless its heading says one. */
export const SAYS_EATEN = new Set(
  listed('in, intake, eaten, consumed, logged, food, dietary, consumido, consumida, consumidos, consumidas'),
)

/** A column that says which rows were measured, and which are planned. */
export const SAYS_KIND = /^(?:type|kind|status|label|entry|art|typ|τύπος|tipo)$/i

/** Scans have a row for each of them, and one for the whole body. */
export const BODY_PART = /^(?:region|segment|body part)$/i

/** On such a day nobody was measured. */
export const IS_OF_OFFICE =
  /next|due|appointment|renew|expir|επόμεν|próxim|nächst|invoice|paid|payment|booked|booking|order|πληρωμ|pago|rechnung/i
export const SAYS_DAY = /date|datum|fecha|data(?!\p{L})|ημ\S?νία|ημερομηνία/iu
/** A day that belongs to the person, not to a measurement. */
export const MEMBER_SINCE =
  /^(?!.*week).*(?:start(?! time)|join|since|sign.?up|regist|enrol|έναρξη|εναρξη|εγγραφ|inicio|alta)/i

/** "How many workouts did you do?" asks for no rating. */
export const ASKS_HOW_MANY =
  /how (?:many|much|often|long)|number of|hours|days|times|πόσ[αεο]|ώρες|cuánt|horas|wie ?(?:viel|oft|lange)|anzahl|stunden/i

/** The client reads the answers too, and not "Coach notes". "Comments for your coach" are theirs. */
export const OF_COACH =
  /^(?!.*(?<!\p{L})(?:for|to|für|para|για)(?!\p{L}))(?=.*(?:coach|trainer|entrenador|προπονητ))(?=.*(?:not|comment|kommentar|name|σχόλι|σημειώσ))|private|internal/iu

/** "Energy (1-5)" says how it is answered, and no first of May. */
export const ENDS_IN_SCALE = /\D[01]\s?[-–]\s?(?:[3-7]|10)\D*$/
