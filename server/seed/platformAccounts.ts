/** The other coaches of the platform, the newest last. Invented, like their addresses. */
export interface SeededAccount {
  /**
   * Shown as written, so it may hold any script and length: the rows include Greek names, an
   * ampersand and one name of more than fifty characters. Shortening or simplifying them would
   * lose those cases for whatever displays the list.
   */
  business: string
  /**
   * A full name in one string, with accents, Greek letters and a hyphenated surname among the
   * rows. Nothing here splits it into first and last name.
   */
  owner: string
  /**
   * The two-letter ISO 3166 code in capitals, so the United Kingdom is GB and Switzerland is CH,
   * not a written-out name.
   */
  country: string
  /** How long ago it was opened. */
  daysAgo: number
  /**
   * A plain count, not a list of clients. It may be 0, as in the newest row, so an average per
   * client has to allow for that.
   */
  clients: number
  /** In euros a month; 0 for a free one. */
  monthly: number
  /** When it stopped paying. */
  cancelledDaysAgo?: number
}

/**
 * Sorted by hand: daysAgo falls from 425 in the first row to 3 in the last, and a new row belongs
 * where that fall continues. All ages count back from one day, so cancelledDaysAgo has to be
 * smaller than daysAgo: the row opened 371 days ago and cancelled 180 days ago was open for 191
 * days. Cancelled rows keep their monthly price, so a sum of current income has to leave them out
 * by cancelledDaysAgo, not by looking for 0. The two free rows are the newest ones and have no
 * cancellation.
 */
export const PLATFORM_ACCOUNTS: SeededAccount[] = [
  { business: 'Harbour Strength', owner: 'Owen Pryce', country: 'GB', daysAgo: 425, clients: 7, monthly: 99 },
  { business: 'Kraftwerkstatt Lindau', owner: 'Jonas Amrein', country: 'DE', daysAgo: 411, clients: 5, monthly: 59 },
  {
    business: 'Κέντρο Δύναμης Παπαδημητρίου',
    owner: 'Αικατερίνη Παπαδημητρίου',
    country: 'GR',
    daysAgo: 398,
    clients: 6,
    monthly: 59,
  },
  { business: 'Blue Ridge Coaching', owner: 'Callie Morrow', country: 'US', daysAgo: 390, clients: 9, monthly: 149 },
  {
    business: 'Atelier Forme',
    owner: 'Solène Garnier',
    country: 'FR',
    daysAgo: 371,
    clients: 4,
    monthly: 59,
    cancelledDaysAgo: 180,
  },
  { business: 'North Sea Runners', owner: 'Femke Hoekstra', country: 'NL', daysAgo: 352, clients: 5, monthly: 29 },
  { business: 'Granite State Barbell', owner: 'Wyatt Colburn', country: 'US', daysAgo: 340, clients: 8, monthly: 99 },
  {
    business: 'Fit mit Frieda',
    owner: 'Frieda Oster',
    country: 'AT',
    daysAgo: 322,
    clients: 3,
    monthly: 29,
    cancelledDaysAgo: 95,
  },
  { business: 'Tramontana Move', owner: 'Aina Ferrer', country: 'ES', daysAgo: 305, clients: 6, monthly: 59 },
  {
    business: 'Δύναμη & Ισορροπία',
    owner: 'Σταύρος Κωνσταντόπουλος',
    country: 'GR',
    daysAgo: 296,
    clients: 5,
    monthly: 59,
  },
  {
    business: 'The Second Wind Company for Endurance and Everyday Health',
    owner: 'Maximiliana von Hohenfels-Brandt',
    country: 'DE',
    daysAgo: 281,
    clients: 4,
    monthly: 99,
  },
  { business: 'Prairie Lifters', owner: 'June Halvorsen', country: 'US', daysAgo: 266, clients: 6, monthly: 59 },
  { business: 'Steady Pace', owner: 'Niamh Kearney', country: 'IE', daysAgo: 251, clients: 5, monthly: 59 },
  {
    business: 'Polar Mobility',
    owner: 'Eino Rautio',
    country: 'FI',
    daysAgo: 240,
    clients: 3,
    monthly: 29,
    cancelledDaysAgo: 22,
  },
  { business: 'Cala Coaching', owner: 'Giada Serra', country: 'IT', daysAgo: 222, clients: 4, monthly: 59 },
  { business: 'Quiet Power', owner: 'Ilse Vandamme', country: 'BE', daysAgo: 210, clients: 4, monthly: 59 },
  { business: 'Upper Lakes Training', owner: 'Marcus Tolliver', country: 'US', daysAgo: 195, clients: 5, monthly: 99 },
  { business: 'Αιγαίο Fitness', owner: 'Ελένη Βασιλείου', country: 'GR', daysAgo: 181, clients: 6, monthly: 59 },
  { business: 'Haus der Bewegung', owner: 'Tobias Kern', country: 'CH', daysAgo: 166, clients: 4, monthly: 99 },
  { business: 'Two Rivers Performance', owner: 'Dana Whitlock', country: 'CA', daysAgo: 150, clients: 5, monthly: 59 },
  { business: 'Morning Club', owner: 'Rafael Pinto', country: 'PT', daysAgo: 133, clients: 3, monthly: 29 },
  { business: 'Stark & Still', owner: 'Liv Enger', country: 'NO', daysAgo: 118, clients: 4, monthly: 59 },
  {
    business: 'Ringside Conditioning',
    owner: 'Declan Moss',
    country: 'GB',
    daysAgo: 101,
    clients: 5,
    monthly: 59,
    cancelledDaysAgo: 12,
  },
  { business: 'Sole e Ferro', owner: 'Pietro Galli', country: 'IT', daysAgo: 84, clients: 4, monthly: 59 },
  { business: 'Alpenblick Coaching', owner: 'Verena Moser', country: 'AT', daysAgo: 66, clients: 3, monthly: 29 },
  { business: 'Ocean Lane', owner: 'Kiri Walsh', country: 'IE', daysAgo: 49, clients: 3, monthly: 59 },
  { business: 'Lift Libre', owner: 'Noé Marchal', country: 'FR', daysAgo: 27, clients: 2, monthly: 59 },
  { business: 'First Light Pilates', owner: 'Hanna Lund', country: 'SE', daysAgo: 16, clients: 2, monthly: 29 },
  { business: 'Cobalt Coaching', owner: 'Amir Sadek', country: 'DE', daysAgo: 9, clients: 1, monthly: 0 },
  { business: 'Halcyon Movement', owner: 'Rose Tierney', country: 'GB', daysAgo: 3, clients: 0, monthly: 0 },
]
