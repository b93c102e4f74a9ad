/** The languages that show English but for a few texts of their own. */
export const PARTIAL = {
  ko_KR: {},
  de_DE: {},
  da_DK: {},
  nl_NL: {},
  fi_FI: {},
  it_IT: {},
  no_NO: {},
  pl_PL: {},
  pt_PT: {},
  es_ES: {},
  sv_SE: {},
  fr_FR: {},
} satisfies Record<string, Record<string, string>>;
