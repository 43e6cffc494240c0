import { plainName, wordsOf } from './names'

/** What sheets and files are called after beside people, in English, Greek, Spanish and German. */
const DESCRIBES = new Set(
  `a all and answers api archive average backup bilanz bodies body bodyweight calorie calories chart charts check checkin
  checkins client clients coach coaching copy cut bulk daily dashboard data date day days de der des diary die diet doc
  draft entries entry example export exported fat file final fitness food foods for form google graph gym habits health
  history home im import in index info ins intake kg lb lbs list log logs macro macros main master measurement
  measurements meals measures metric metrics month monthly month months my new notes nutrition of old online overview
  page phase plan plans profile program programs progress questionnaire report reports response responses results review
  routine s sample scale session sessions settings sheet sheets sleep start stats statistics steps summary supplements
  table tab team template templates test the total totals tracker tracking training update updated v version water week
  weekly weeks weigh weighin weighins weight weights with workout workouts year yearly xlsx csv
  january february march july september october november december feb mar apr jun jul aug sep sept oct nov dec
  tabelle blatt gewicht gewichte messungen masse ubersicht ernahrung wochen woche monat tag fortschritt kunden
  hoja hojas peso pesos medidas resumen datos cliente clientes semana mes progreso dieta del el la los las mi
  active inactive paused archived group team avg sum mean median subtotal everyone target targets goal goals gesamt durchschnitt
  summe media moyenne on hold waiting past former leads prospects class everybody verlauf stammdaten kunde kundin
  φυλλο βαρη βαροσ μετρησεισ συνολο συνοψη δεδομενα πελατησ πελατεσ εβδομαδα μηνασ προοδοσ διατροφη προπονηση ζυγισμα
  ζυγισεισ ημερολογιο αρχειο του τησ feuil feuille poids`.split(/\s+/),
)

/** People are called so as well, but hardly ever a sheet after them alone. */
const MONTHS = new Set(['jan', 'april', 'may', 'june', 'august'])

/** What remains of a title without the words that say what it holds: "Weights_Anna Berg (2)" is called after Anna Berg. */
export const nameInTitle = (title: string) =>
  title
    .replace(/\([^()]*\)/g, ' ')
    .split(/(?<!\p{L})(?:[Aa]nd|und|et|και)(?!\p{L})|[&+]/u)
    .map(nameInPart)
    .filter(Boolean)
    .join(' & ')

const describes = (word: string) =>
  /^[\d\W]*$/u.test(word.replace(/\p{L}/gu, 'x')) || DESCRIBES.has(plainName(word.replace(/(?<!\d)\d+$/, '')))

const wordsIn = (title: string) =>
  title
    .split(/[\s_.,;()[\]]+/)
    .map((word) => word.replace(/['’]s?$/, ''))
    .filter(Boolean)

/** "Ines Duarte" in "Checks Ines Duarte" and "Ines Duarte checks". "Ines Duarte Reis" may be somebody else. */
export function wholeNameIn(title: string, names: string[][]): string | null {
  const words = title.split(' ')
  const isName = (part: string[], own: string[]) => wordsOf(part.join(' ')).toSorted().join() === own.toSorted().join()
  const found = names
    .filter((own) => own.length > 1 && own.length < words.length)
    .flatMap((own) => {
      const [first, last] = [words.slice(0, own.length), words.slice(-own.length)]
      const isFirst = isName(first, own) && !/^\p{Lu}/u.test(words[own.length]!)
      return isFirst ? first.join(' ') : isName(last, own) ? last.join(' ') : []
    })
  return found.toSorted((a, b) => b.length - a.length)[0] ?? null
}

/** Whether what stands among names is none: "Total", "Group average", "Week 50", "n/a". */
export const saysNobody = (name: string) => /^n\/a$/i.test(name) || wordsIn(name).every(describes)

function nameInPart(title: string): string {
  const words = wordsIn(title)
  const parts = words.flatMap((word) =>
    word.split('-').some(describes) || words.length === 1 ? word.split('-') : word,
  )
  const names = parts.filter((word) => word && !describes(word))
  const name = names.slice(0, names.length > 2 && MONTHS.has(plainName(names.at(-1)!)) ? -1 : undefined).join(' ')
  if (name.length < 2) return ''
  return MONTHS.has(plainName(name)) ? '' : name
}
