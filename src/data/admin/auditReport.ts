/*
 * The text of the public audit report. It describes an imagined early prototype, not this code base. Texts between
 * backticks are source files; texts between asterisks are bold.
 */

export const SUMMARY = {
  text: 'This report describes an imagined early prototype of a coaching workspace, as it might have looked before a development team took it over. It is an example of how such a hand-off is written down: none of its files and findings belong to the application that shows it. The prototype is a clickable single-page application with built-in sample data; its screens are complete, and what is left to do is to remove what no longer serves them and to write down what is not obvious.',
  rows: [
    ['Bugs / Potential instability', '7'],
    ['Dead / unused code', '9'],
    ['Prototype / legacy remnants', '6'],
    ['Documentation gaps', '5'],
    ['Low risk', '18'],
    ['Medium risk', '7'],
    ['High risk', '2'],
  ],
}

/**
 * Each section here carries either a list or a text, but the type leaves both optional, so the
 * compiler accepts a section with neither or with both. The asterisks and backticks are part of
 * the strings; an unpaired one is not caught by the type either.
 */
export const FINDINGS: { title: string; list?: string[]; text?: string }[] = [
  {
    title: 'Authentication & Routes',
    list: [
      '*One sign-in screen*: every route but two stands behind it, and both exceptions are meant.',
      '*No roles yet*: the prototype knows a single person, so nothing is hidden from anybody.',
      '`src/pages/PrototypeTour`: reachable only by typing its address.',
      '*Unknown addresses* end on a page that offers the way back.',
    ],
  },
  {
    title: 'Demo Mode Architecture',
    list: [
      '*A switch* decides at the start whether sample data or an empty workspace is shown.',
      '`src/hooks/useDemoSwitch`: the only place that reads it.',
      '*Changes last until a reload*, which visitors of the prototype are told.',
    ],
  },
  {
    title: 'Seed Data Files',
    text: 'Everything under `src/data/*` is invented and typed by hand. The files agree with each other, and each can be replaced by a call to a server without touching a screen.',
  },
  {
    title: 'Console Logs',
    text: 'Two screens write to the console while somebody drags. That is harmless, but hides real messages.',
  },
  {
    title: 'Context Menu Warning',
    text: 'The browser warns once when a menu opens inside a menu. Nothing breaks; the inner menu can become a dialog.',
  },
]

/**
 * The cells are the number, the file, its state and the reason. C1 to C7 name the same files in
 * the same order as D1 to D7 in INTERVENTIONS, and the first group of CHECKLIST repeats them as
 * deletions. A file added or removed here has to be changed in all three places. The rows are
 * inferred as string arrays, so a missing cell raises no type error.
 */
export const DEAD_FILES = [
  ['C1', '`src/components/OldHero`', 'DEAD', 'No import anywhere'],
  ['C2', '`src/components/TourBubble`', 'DEAD', 'Its page was removed'],
  ['C3', '`src/hooks/useSketchMode`', 'DEAD', 'No import anywhere'],
  ['C4', '`src/data/sampleQuotes`', 'DEAD', 'No import anywhere'],
  ['C5', '`src/pages/ColourTest`', 'DEAD', 'No route leads to it'],
  ['C6', '`src/components/ui/ghost-card`', 'DEAD', 'Replaced by another card'],
  ['C7', '`src/hooks/useWindowWidth`', 'REDUNDANT', 'A second hook does the same'],
]

/**
 * Continues the numbering of DEAD_FILES, so another dead file would move these numbers too. The
 * rows have three cells, without the state that the dead files carry. The number after the colon
 * is a position inside the named file and belongs to the text between the backticks. C8 to C10
 * return as D8 to D10 with the action to take.
 */
export const STALE_COMMENTS = [
  ['C8', '`src/pages/Welcome:12`', 'Speaks of a screen that is gone'],
  ['C9', '`src/components/DayStrip:48`', '"Temporary", for a month'],
  ['C10', '`src/data/samplePeople:3`', 'Names another file as the source'],
]

/**
 * A single paragraph instead of rows. The word any stands in double quotes because backticks are
 * kept for source files. D16 and E5 take up the same subject, and D16 repeats the count of three.
 */
export const TYPE_BYPASSES =
  'Three values are declared as "any" where a chart hands them over. The shapes are known and can be written down.'

/**
 * The cells are the number, the place, the kind, the finding, the action, the risk and whether
 * approval is needed. The last two go together: the Medium rows D13, D16, D20, D21 and D24 say
 * Yes, and the Low ones say No. CHECKLIST names those five again under approval, so a changed risk
 * has to be carried over there. A file can occur more than once, as DayStrip does in D9 and D12,
 * which leaves the number as the one unique cell. D27 has no single file and therefore no
 * backticks.
 */
export const INTERVENTIONS = [
  ['D1', '`src/components/OldHero`', 'Dead code', 'Never shown', 'Delete', 'Low', 'No'],
  ['D2', '`src/components/TourBubble`', 'Dead code', 'Never shown', 'Delete', 'Low', 'No'],
  ['D3', '`src/hooks/useSketchMode`', 'Dead code', 'Never called', 'Delete', 'Low', 'No'],
  ['D4', '`src/data/sampleQuotes`', 'Dead code', 'Never read', 'Delete', 'Low', 'No'],
  ['D5', '`src/pages/ColourTest`', 'Dead code', 'No route', 'Delete', 'Low', 'No'],
  ['D6', '`src/components/ui/ghost-card`', 'Dead code', 'Never shown', 'Delete', 'Low', 'No'],
  ['D7', '`src/hooks/useWindowWidth`', 'Redundant', 'Exists twice', 'Delete', 'Low', 'No'],
  ['D8', '`src/pages/Welcome:12`', 'Stale comment', 'Names a removed screen', 'Update comment', 'Low', 'No'],
  ['D9', '`src/components/DayStrip:48`', 'Old note', 'No longer temporary', 'Remove', 'Low', 'No'],
  ['D10', '`src/data/samplePeople:3`', 'Wrong reference', 'Points to another file', 'Fix ref', 'Low', 'No'],
  ['D11', '`src/components/DragBoard`', 'Debug logs', 'Writes while dragging', 'Remove/gate', 'Low', 'No'],
  ['D12', '`src/components/DayStrip`', 'Debug logs', 'Writes while dragging', 'Remove/gate', 'Low', 'No'],
  ['D13', '`src/components/DragBoard:90`', 'Potential bug', 'A drop outside is kept', 'Document why', 'Medium', 'Yes'],
  ['D14', '`src/data/*`', 'Doc gap', 'Not marked as samples', 'Add headers', 'Low', 'No'],
  ['D15', '`src/hooks/useDemoSwitch`', 'Doc gap', 'The switch is unexplained', 'Add header', 'Low', 'No'],
  ['D16', '`src/components/SampleChart`', 'Type bypass', 'Three open types', 'Document decision', 'Medium', 'Yes'],
  ['D17', '`src/components/NestedMenu`', 'Browser warning', 'A menu inside a menu', 'Add comment', 'Low', 'No'],
  ['D18', '`src/pages/PrototypeTour`', 'Missing route', 'Found only by its address', 'Add route or doc', 'Low', 'No'],
  ['D19', '`src/data/samplePeople`', 'Hardcoded ID', 'One person is meant', 'Add comment', 'Low', 'No'],
  ['D20', '`src/hooks/useSampleStore`', 'Potential bug', 'Two tabs drift apart', 'Document flow', 'Medium', 'Yes'],
  ['D21', '`src/hooks/useSampleStore:31`', 'Late write', 'Saved after a pause', 'Add comments', 'Medium', 'Yes'],
  ['D22', '`src/components/ui/round-button`', 'Unused option', 'Nobody asks for it', 'Remove', 'Low', 'No'],
  ['D23', '`src/components/WeekWheel`', 'Odd number', 'Tuned by eye', 'Add comment', 'Low', 'No'],
  [
    'D24',
    '`src/components/PaperCard`',
    'Inconsistency',
    'Other corners than the rest',
    'Align component',
    'Medium',
    'Yes',
  ],
  ['D25', '`src/pages/Welcome`', 'Fixed text', 'Written for one visitor', 'Add comment', 'Low', 'No'],
  ['D26', '`src/data/sampleWeeks`', 'Doc gap', 'Weeks begin on Monday', 'Add header', 'Low', 'No'],
  ['D27', 'Various', 'Naming', 'Two words for one thing', 'Document', 'Low', 'No'],
]

/**
 * The cells are the number, the file, what a comment there should explain and why a reader needs
 * it. Each of these files also occurs in INTERVENTIONS; WeekWheel, for example, is E4 here and D23
 * there. CHECKLIST refers to this list as a whole, as section E, so a row added here needs no new
 * entry there.
 */
export const ANNOTATIONS = [
  ['E1', '`src/hooks/useDemoSwitch`', 'What it switches', 'It changes the whole start'],
  ['E2', '`src/hooks/useSampleStore`', 'When it writes', 'Changes seem lost for a moment'],
  ['E3', '`src/components/DragBoard`', 'Where a drop counts', 'The edges behave otherwise'],
  ['E4', '`src/components/WeekWheel`', 'How its size came about', 'The numbers look random'],
  ['E5', '`src/components/SampleChart`', 'Which shapes it takes', 'The types say nothing'],
  ['E6', '`src/data/samplePeople`', 'Who the first person is', 'Two screens expect them'],
  ['E7', '`src/data/sampleWeeks`', 'On which day weeks begin', 'Countries differ'],
  ['E8', '`src/pages/PrototypeTour`', 'Who opens it', 'No link leads there'],
  ['E9', '`src/pages/Welcome`', 'Whom it greets', 'The name is fixed'],
  ['E10', '`src/components/NestedMenu`', 'Why it is nested', 'The browser warns about it'],
]

/**
 * The references to other lists are plain text: after renumbering INTERVENTIONS, the D numbers
 * here have to be adjusted by hand. One entry can cover several rows, as D20/D21 does, so four
 * entries stand for five interventions. The groups overlap on purpose of their content: removing
 * the debug output of DragBoard needs no approval, its handling of drops (D13) does, and other
 * changes to it call for testing. The symbol in front of each title is part of the string.
 */
export const CHECKLIST = [
  {
    title: '✅ Safe to clean (no approval needed)',
    list: [
      'Delete `src/components/OldHero`',
      'Delete `src/components/TourBubble`',
      'Delete `src/hooks/useSketchMode`',
      'Delete `src/data/sampleQuotes`',
      'Delete `src/pages/ColourTest`',
      'Delete `src/components/ui/ghost-card`',
      'Delete `src/hooks/useWindowWidth`',
      'Remove the old note in `src/components/DayStrip:48`',
      'Remove the debug output of `src/components/DragBoard`',
      'Remove the debug output of `src/components/DayStrip`',
      'Add the comments of section E',
    ],
  },
  {
    title: '⚠️ Needs approval',
    list: [
      '*D13*: what happens to a drop outside the board (medium risk)',
      '*D16*: the open types of the chart (medium risk)',
      '*D20/D21*: how and when the sample store saves (medium risk)',
      '*D24*: the corners of the paper card (medium risk)',
    ],
  },
  {
    title: '🔴 Do NOT change without thorough testing',
    list: [
      '`src/hooks/useDemoSwitch`',
      '`src/hooks/useSampleStore`',
      '`src/components/DragBoard`',
      '`src/components/WeekWheel`',
    ],
  },
  {
    title: '🔒 Functional sensitivity',
    list: [
      'The order in which the sample data is loaded',
      'The addresses of the pages, which visitors have bookmarked',
      'The sign-in screen',
    ],
  },
]
