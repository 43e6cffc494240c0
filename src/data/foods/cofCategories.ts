import type { FoodCategory } from './categories'

/** The library has no shelf of its own for spices and herbs; the server files them with the condiments. */
export type CofCategory = FoodCategory | 'spices_herbs'

/** By the first two digits of a food's code in the UK composition of foods. */
export const COF_CODE_PREFIX_CATEGORY: Record<string, CofCategory> = {
  11: 'carbs',
  12: 'dairy',
  13: 'vegetable',
  14: 'fruit',
  15: 'other',
  16: 'fish_seafood',
  17: 'other',
  18: 'protein',
  19: 'protein',
  50: 'other',
}

const GROUPS: Partial<Record<CofCategory, string>> = {
  carbs: 'AA AB AC AD AE AF AG AH AI AJ AK AL AM',
  dairy: 'BA BB BC BD BE BF BG BH BI BJ BK',
  protein:
    'EA EB EC MA MAA MAB MAC MAD MAE MB MBA MBB MBC MC MCA MCB MCC MD MDA MDB MDC MDD MDE MDF ME MEA MEB MEC MF MFA MFB MFC MG MGA MGB MGC MGD MGE MGF MH MI',
  oils: 'FA FB FC OI OA OB OC',
  vegetable: 'DA DC DD DE DF DG DH DI DJ DK DM DN DO DQ DS DT DU DV DW DX DY DZ',
  legumes: 'DB DL DP BP LG LA LB LC LD LE',
  fruit: 'FRU FD FE FF FG FH FI FJ FK FL',
  nuts_seeds: 'GA GB GC GD GE NA NB NC SED SEB',
  spices_herbs: 'HB HS HA HC',
  fish_seafood: 'JA JB JC JD JE JF JG JH JI JK JL JM',
  beverages: 'QA QB QC QD QE QF QJ QK QL QM QS QT',
  condiments: 'SAU CON SCO MAY DIP GRV STK PI PJ PK SP',
  supplements: 'SU SV SW SX',
  other: 'DR TA TB TC TD TE TF TG WA WB WC WD WE WF WG WH WI WJ WK WY XA XB XC XD MR BR VR FR',
}

/** By its food group there. */
export const COF_GROUP_CATEGORY: ReadonlyMap<string, CofCategory> = new Map(
  Object.entries(GROUPS).flatMap(([category, codes]) =>
    codes.split(' ').map((code) => [code, category as CofCategory] as const),
  ),
)
