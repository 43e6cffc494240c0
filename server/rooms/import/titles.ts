import { ABOUT_TABLES } from '@/data/import/headings'
import { areSameWords, plainName, wordsOf } from './names'

/** What programs, plans and forms are called that have no name of their own. */
const KINDS = new Set(
  `question questions week day program programs programme programmes plan plans training workout workouts routine block phase exercise exercises
  meal meals diet nutrition food foods supplement supplements form forms response responses answer answers sheet
  table list log draft template copy new my the trainingsplan ernahrungsplan tabelle blatt programa rutina
  entrenamiento dieta plantilla hoja tabla προγραμμα πλανο προπονηση διατροφη φυλλο feuil feuille`.split(/\s+/),
)

/** What sheets and files are called after besides people, in English, Greek, Spanish and German. */
const DESCRIBES = new Set([
  ...ABOUT_TABLES,
  ...KINDS,
  ...`a all and api archive average backup bilanz bodies body bodyweight calorie calories charts check checkin checkins
  client coach coaching cut bulk daily dashboard date day de der des die doc entries entry example exported fat file
  final fitness for google graph gym habits health home im import in index info ins intake kg lb lbs macro macros
  main master measurement measurements measures metric metrics month monthly months notes of old online page profile
  progress questionnaire report reports review s sample scale session sessions settings sheets sleep start stats
  statistics steps summary tab templates test total totals updated v version water week weekly weigh weighin
  weighins weight weights with year yearly xlsx csv january february march july september october november december
  feb mar apr jun jul aug sep sept oct nov dec gewicht gewichte messungen masse ubersicht ernahrung wochen woche
  monat tag fortschritt kunden hojas peso pesos medidas resumen datos cliente clientes semana mes progreso del el la
  los las mi active inactive paused archived avg sum mean median subtotal everyone target targets goal goals gesamt
  durchschnitt summe media moyenne on hold waiting past former leads prospects class everybody stammdaten kunde
  kundin women men ladies gents staff frauen manner damen herren mujeres hombres γυναικεσ ανδρεσ βαρη βαροσ μετρησεισ συνολο συνοψη δεδομενα πελατησ πελατεσ εβδομαδα μηνασ προοδοσ ζυγισμα ζυγισεισ
  ημερολογιο αρχειο του τησ poids`.split(/\s+/),
])

/** People are called so as well, but hardly ever a sheet after them alone. */
const SEASONS = new Set('jan april may june august spring summer autumn winter small'.split(' '))

/** What remains of a title without the words that say what it holds: "Weights_Anna Berg (2)" is called after Anna Berg. */
export const nameInTitle = (title: string) =>
  title
    .replace(/\([^()]*\)/g, ' ')
    .split(/(?<!\p{L})(?:[Aa]nd|und|et|και)(?!\p{L})|[&+]/u)
    .map(nameInPart)
    .filter(Boolean)
    .join(' & ')

const describes = (word: string) => {
  const plain = plainName(word.replace(/(?<!\d)\d+$/, ''))
  return !/\p{L}/u.test(word) || (DESCRIBES.has(plain) && !SEASONS.has(plain))
}

/** "Program", "Meal plan" and "Sheet1" say what something is, and are no names. */
export const saysKind = (title: string) =>
  wordsIn(title.replace(/(?<!\d)\d+$/, '')).every((word) => KINDS.has(plainName(word)))

const wordsIn = (title: string) =>
  title
    .split(/[\s_.,;()[\]]+/)
    .map((word) => word.replace(/['’]s?$/, ''))
    .filter(Boolean)

/** "Ines Duarte" in "Checks Ines Duarte" and "Ines Duarte checks". "Ines Duarte Reis" may be somebody else. */
export function wholeNameIn(title: string, names: string[][]): string | null {
  const words = title.split(' ')
  const isName = (part: string[], own: string[]) => areSameWords(wordsOf(part.join(' ')), own)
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
  const name = names.slice(0, names.length > 2 && SEASONS.has(plainName(names.at(-1)!)) ? -1 : undefined).join(' ')
  if (name.length < 2) return ''
  return SEASONS.has(plainName(name)) ? '' : name
}
