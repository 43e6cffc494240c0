/**
 * The vocabulary in which exercises are classified: for each dimension a closed list of canonical values in the groups
 * that filters show, and the synonyms, older spellings and Greek names that stand for one of them. The server answers
 * with the same data. Look texts up through `@/lib/exercises/taxonomy`.
 */

export type TaxonomyDimension = 'muscle' | 'equipment' | 'movementPattern' | 'mechanics' | 'modality' | 'subPattern'

/**
 * One heading of a filter with the values under it. Within a dimension a value stands in one
 * group, so going through the groups yields it once. A key is unique only inside its dimension:
 * `core` heads Abs and Obliques under `muscle` but Core Flexion and others under `subPattern`, and
 * `other` and `all` are just as general. Whatever remembers a group must therefore keep the
 * dimension beside the key.
 */
export interface TaxonomyGroup {
  /**
   * An identifier in lower case with underscores, such as `free_weights`, and not a text to show.
   * A dimension that isn't divided has one group with the key `all`.
   */
  key: string
  /**
   * The canonical spellings, in the order written. They are typed as plain strings, so the
   * compiler doesn't compare them with the keys given to `aliasesOf`. Renaming 'Pull Up Bar' here
   * alone would still compile, but 'chin up bar' would go on resolving to the old spelling, which
   * would then be in no group. Change both places together, and remember that exercises store
   * these texts as they are.
   */
  values: string[]
}

/**
 * How one dimension is stored and offered. The record names the fields to read because they don't
 * follow from the dimension's name: `modality` is held in `exercise_type`, and `muscle` is spread
 * over two fields, the primary and the secondary muscles. `supportsUncategorized` is set for the
 * three dimensions whose source isn't a `_json` field, namely `movementPattern`, `mechanics` and
 * `modality`. The others leave it out, which reads as undefined and so counts as no.
 */
export interface TaxonomyDimensionRecord {
  /** Fields of the exercise record that hold this dimension. */
  sources: string[]
  /** Whether an exercise may leave the field empty and be filtered by that. */
  supportsUncategorized?: boolean
  /**
   * Even a dimension without subdivisions has a list here, holding a single group, so that code
   * can walk groups and then values in the same way for each dimension. To test whether a text is
   * canonical, look through the values of all its groups, not just the first.
   */
  groups: TaxonomyGroup[]
  /**
   * A note kept as data, so it goes along when the object is serialised, which a code comment
   * would not. It is optional, and only `subPattern` carries one.
   */
  _comment?: string
}

/**
 * The whole vocabulary in two halves that share their keys: the canonical values by dimension, and
 * the other spellings by dimension. Both are a `Record` over `TaxonomyDimension`, so a dimension
 * added to that union doesn't compile until it has an entry in each half, if only an empty one.
 * What the types can't check is that the value an alias leads to occurs in the groups of the same
 * dimension; whoever edits one half has to look at the other.
 */
export interface ExerciseTaxonomy {
  /**
   * Written by hand and not worked out from the lists, so adding a value or an alias leaves it as
   * it was.
   */
  version: number
  /**
   * Rules for whoever edits the lists, one sentence to an entry. As strings in the object they
   * stay with the data when it is serialised.
   */
  _comment: string[]
  /**
   * Kept apart because the same word can mean different things in two dimensions. 'core' is an
   * alias of Abs under `muscle`, while Core is itself a canonical value of `movementPattern` and
   * of `modality`. Likewise 'horizontal push' is folded into Push under `movementPattern` but is a
   * value of its own under `subPattern`. A text can therefore be resolved only once its dimension
   * is known; merging the dimensions into one table would lose these distinctions.
   */
  dimensions: Record<TaxonomyDimension, TaxonomyDimensionRecord>
  /** By dimension: normalised alias -> canonical value. */
  aliases: Record<TaxonomyDimension, Record<string, string>>
}

/** Turns "canonical value: its aliases" into "alias: canonical value". */
function aliasesOf(synonyms: Record<string, string[]>): Record<string, string> {
  // Each value is spread into one pair per alias and the pairs become one flat object: `Quads:
  // ['quadriceps', 'quad']` gives `{ quadriceps: 'Quads', quad: 'Quads' }`. An empty list adds
  // nothing. If two values claim the same alias, the later one wins without an error, so an alias
  // must be unique within its dimension. Nothing is normalised here: aliases have to be typed in
  // the form that texts are looked up in, which is lower case, without accents and with spaces for
  // hyphens, as in 'τετρακεφαλος' and 'anti lateral flexion'.
  return Object.fromEntries(
    Object.entries(synonyms).flatMap(([value, aliases]) => aliases.map((alias) => [alias, value])),
  )
}

/**
 * The alias tables are built once, when the module loads, and the object is shared by all who
 * import it, so treat it as read-only. Aliases stand for whole texts, not for words inside them:
 * under `equipment` 'bands' is Resistance Band but 'bands loops' is Miniband, and 'rope' is Battle
 * Ropes although two other values contain that word. Some aliases give up detail on purpose of a
 * short list: 'upper chest' becomes plain Chest and 'split squat' becomes Lunge. Under `equipment`
 * the text 'none' is an answer, Bodyweight, and not a missing value.
 */
export const EXERCISE_TAXONOMY: ExerciseTaxonomy = {
  version: 1,
  _comment: [
    'Canonical values are shown and stored exactly as written here.',
    'Any capitalisation, accent or hyphenation of a canonical value resolves to it; aliases hold true synonyms only.',
    'Words that name more than one value ("back", "shoulders") have no alias on purpose: they stay custom values.',
  ],
  dimensions: {
    muscle: {
      sources: ['primary_muscles_json', 'secondary_muscles_json'],
      groups: [
        { key: 'chest', values: ['Chest'] },
        { key: 'back', values: ['Lats', 'Upper Back', 'Lower Back', 'Traps'] },
        { key: 'shoulders', values: ['Front Delts', 'Side Delts', 'Rear Delts'] },
        { key: 'arms', values: ['Biceps', 'Triceps', 'Forearms'] },
        { key: 'core', values: ['Abs', 'Obliques'] },
        {
          key: 'legs',
          values: ['Glutes', 'Quads', 'Hamstrings', 'Adductors', 'Abductors', 'Hip Flexors', 'Calves'],
        },
        { key: 'other', values: ['Neck'] },
      ],
    },
    equipment: {
      sources: ['equipment_json'],
      groups: [
        {
          key: 'free_weights',
          values: ['Barbell', 'Dumbbell', 'Kettlebell', 'EZ Bar', 'Trap Bar', 'Weight Plate', 'Sandbag'],
        },
        { key: 'machines', values: ['Cable', 'Machine', 'Smith Machine', 'Landmine'] },
        {
          key: 'bodyweight',
          values: [
            'Bodyweight',
            'Pull Up Bar',
            'Rings',
            'Parallette Bars',
            'Suspension Trainer',
            'Climbing Rope',
            'Ab Wheel',
          ],
        },
        { key: 'benches', values: ['Bench', 'Plyo Box', 'Slant Board'] },
        { key: 'bands', values: ['Resistance Band', 'Miniband'] },
        { key: 'balls', values: ['Medicine Ball', 'Slam Ball', 'Wall Ball', 'Stability Ball', 'Bosu Ball'] },
        { key: 'conditioning', values: ['Battle Ropes', 'Jump Rope', 'Sled', 'Sliders'] },
        {
          key: 'cardio_machines',
          values: [
            'Treadmill',
            'Stationary Bike',
            'Air Bike',
            'Rowing Machine',
            'Ski Erg',
            'Stair Climber',
            'Elliptical',
          ],
        },
        { key: 'mobility', values: ['Foam Roller', 'Massage Ball', 'Yoga Strap'] },
      ],
    },
    movementPattern: {
      sources: ['movement_pattern'],
      supportsUncategorized: true,
      groups: [{ key: 'all', values: ['Push', 'Pull', 'Squat', 'Hinge', 'Lunge', 'Carry', 'Core', 'MultiPattern'] }],
    },
    mechanics: {
      sources: ['mechanics'],
      supportsUncategorized: true,
      groups: [{ key: 'all', values: ['Compound', 'Isolation'] }],
    },
    modality: {
      sources: ['exercise_type'],
      supportsUncategorized: true,
      groups: [
        {
          key: 'all',
          values: [
            'Strength',
            'Cardio',
            'Power/Explosive',
            'Conditioning',
            'Core',
            'Stability',
            'Balance',
            'Mobility',
            'Skill',
          ],
        },
      ],
    },
    subPattern: {
      _comment: 'A stored field only: no filter shows it yet, the values stand here so that one can be added.',
      sources: ['secondary_patterns_json'],
      groups: [
        {
          key: 'hip',
          values: [
            'Hip Extension',
            'Hip Flexion',
            'Hip Adduction',
            'Hip Abduction',
            'Hip External Rotation',
            'Hip Internal Rotation',
          ],
        },
        { key: 'knee', values: ['Knee Extension', 'Knee Flexion'] },
        { key: 'push_pull', values: ['Horizontal Push', 'Horizontal Pull', 'Vertical Push', 'Vertical Pull'] },
        { key: 'shoulder', values: ['Shoulder Flexion', 'Shoulder Abduction', 'Shoulder External Rotation'] },
        { key: 'elbow', values: ['Elbow Flexion', 'Elbow Extension'] },
        {
          key: 'core',
          values: [
            'Core Flexion',
            'Core Extension',
            'Core Rotation',
            'Anti-Extension',
            'Anti-Rotation',
            'Anti-Lateral-Flexion',
          ],
        },
      ],
    },
  },
  aliases: {
    muscle: aliasesOf({
      Quads: ['quadriceps', 'quad', 'quadricep', 'tetrakefalos', 'τετρακεφαλος'],
      Glutes: ['glute', 'gloutoi', 'γλουτοι', 'γλουτιαιοι'],
      Hamstrings: ['hams', 'hamstring', 'οπισθιοι μηριαιοι'],
      Abs: ['abdominals', 'abdominal', 'ab', 'core', 'κοιλιακοι', 'κορμος'],
      Obliques: ['πλαγιοι κοιλιακοι'],
      Chest: ['pecs', 'pectorals', 'chest upper', 'upper chest', 'στηθος', 'θωρακικοι'],
      Lats: ['latissimus', 'lat', 'πλατεις'],
      'Upper Back': ['back upper', 'πανω πλατη', 'rhomboids'],
      'Lower Back': ['back lower', 'κατω πλατη', 'erectors', 'spinal erectors'],
      Traps: ['trapezius', 'τραπεζοειδεις'],
      'Front Delts': ['shoulder front', 'front delt', 'anterior delt', 'anterior delts', 'προσθιος δελτοειδης'],
      'Side Delts': ['shoulder side', 'side delt', 'lateral delt', 'lateral delts', 'πλαγιος δελτοειδης'],
      'Rear Delts': ['shoulder rear', 'rear delt', 'posterior delt', 'posterior delts', 'οπισθιος δελτοειδης'],
      Biceps: ['bicep', 'δικεφαλος'],
      Triceps: ['tricep', 'τρικεφαλος'],
      Forearms: ['forearm', 'πηχεις', 'αντιβραχιο'],
      Calves: ['calf', 'γαμπες'],
      Adductors: ['adductor', 'προσαγωγοι'],
      Abductors: ['abductor', 'απαγωγοι'],
      'Hip Flexors': ['hip flexor'],
      Neck: ['λαιμος'],
    }),
    equipment: aliasesOf({
      'Bosu Ball': ['bosu'],
      'Plyo Box': ['box', 'plyobox'],
      'Weight Plate': ['plate', 'plates', 'weight plates'],
      Miniband: ['mini band', 'bands loops', 'loop band'],
      'Resistance Band': ['band', 'bands', 'bands handles', 'resistance bands'],
      'Suspension Trainer': ['suspension', 'trx'],
      'Massage Ball': ['lacrosse ball', 'trigger ball'],
      'Medicine Ball': ['med ball'],
      'Stability Ball': ['swiss ball', 'physio ball', 'gym ball'],
      'Pull Up Bar': ['chin up bar', 'pullup bar'],
      'Parallette Bars': ['parallettes', 'dip bars'],
      Rings: ['gymnastic rings'],
      'Battle Ropes': ['battle rope', 'rope'],
      'Jump Rope': ['skipping rope'],
      'Air Bike': ['assault bike', 'echo bike', 'airdyne'],
      'Stationary Bike': ['spin bike', 'bike'],
      'Rowing Machine': ['rower', 'concept2'],
      'Ski Erg': ['skierg'],
      'Stair Climber': ['stairmaster'],
      Elliptical: ['cross trainer'],
      Cable: ['cables', 'pulley'],
      Machine: ['selectorized'],
      'Smith Machine': ['smith'],
      'Trap Bar': ['hex bar'],
      'EZ Bar': ['curl bar'],
      Kettlebell: ['kettle bell'],
      Dumbbell: ['dumbbells', 'dumbell'],
      Bodyweight: ['bodyweigth', 'body weight', 'none', 'no equipment'],
      Sliders: ['valslide', 'slider', 'furniture sliders'],
      Sled: ['prowler'],
    }),
    movementPattern: aliasesOf({
      Push: ['horizontal push', 'vertical push', 'press'],
      Pull: ['horizontal pull', 'vertical pull', 'row'],
      Squat: ['knee dominant'],
      Hinge: ['hip dominant', 'deadlift'],
      Core: ['anti extension core', 'anti rotation core', 'core flexion', 'rotation'],
      Carry: ['loaded carry'],
      MultiPattern: ['multi pattern', 'multipattern', 'combination'],
      Lunge: ['split squat', 'step up'],
    }),
    mechanics: aliasesOf({
      Compound: ['compound movement', 'multi joint', 'multijoint'],
      Isolation: ['isolation movement', 'single joint', 'singlejoint'],
    }),
    modality: aliasesOf({
      'Power/Explosive': ['power', 'explosive', 'power explosive', 'plyometrics', 'plyometric'],
      Cardio: ['cardio', 'endurance'],
      Conditioning: ['conditioning metcon', 'metcon', 'general conditioning'],
      Mobility: ['stretching', 'static stretches', 'flexibility', 'warmup', 'warm up'],
      Stability: ['stability core', 'balance stability'],
      Strength: ['strength training', 'resistance'],
      Skill: ['technique', 'skill work'],
    }),
    subPattern: aliasesOf({
      'Anti-Lateral-Flexion': ['anti lateral flexion'],
      'Anti-Rotation': ['anti rotation'],
      'Anti-Extension': ['anti extension'],
      'Shoulder External Rotation': ['shoulder er'],
      'Hip External Rotation': ['hip er'],
      'Hip Internal Rotation': ['hip ir'],
    }),
  },
}
