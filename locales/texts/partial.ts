/**
 * Supplies the few texts that some languages have in their own words. `createCatalogue` lays an
 * entry over a copy of the English catalogue, so a key that is absent here shows in English. Each
 * entry passes four sentences to `startTips`, which joins them into the tips, and adds its other
 * texts beside them. The entries' order is also the order in which the languages are registered,
 * after the five full ones. A code that is also in `FULL` would have its entry here ignored, since
 * its texts come from the rows.
 */
interface Tips {
  /**
   * Must hold {value}: it stays in the text as a placeholder, and the lookup of `t_reach_tip`
   * fills it with the mode.
   */
  cleaningMode: string;
  /**
   * Used three times: with {value} left open in `t_reach_tip_vacuum`, and with an English mode
   * name already put in for the two longer tips. The placeholder must be spelt exactly so in each
   * language, as a sentence without it would come out unchanged and name no mode.
   */
  taskMode: string;
  /** Keep an eye on the water tank. */
  tank: string;
  /** Remove standing water before vacuuming. */
  floor: string;
}

/** Modes are named in English here, as these languages show them on the buttons. */
function startTips({ cleaningMode, taskMode, tank, floor }: Tips) {
  // Fills {value} now rather than at the lookup. For German, `mode('Vacuuming')` gives "Aktueller
  // Aufgabenmodus: Vacuuming." A string pattern replaces the first match only, so a sentence may
  // hold the placeholder once. The name is used as a replacement string, in which "$" can have a
  // special meaning; the "&" in "Scrub & Vacuum" has none without a "$" before it.
  const mode = (name: string) => taskMode.replace('{value}', name);
  // The sentences are joined by one blank, so each must bring its own full stop. The first two
  // tips still need a `value` at the lookup; the last two are complete and need none. The advice
  // about standing water goes into the three tips that involve vacuuming, while `t_reach_tip` has
  // just the one about the tank. In Korean, too, the last two name the mode in English, within a
  // Korean sentence. The entries spread this record first, so a text of their own under the same
  // key would replace the one built here.
  return {
    t_reach_tip: `${cleaningMode} ${tank}`,
    t_reach_tip_vacuum: `${taskMode} ${floor}`,
    t_reach_tip_q7_vacuum: `${mode('Vacuuming')} ${tank} ${floor}`,
    t_reach_tip_r9arov_scrub_vacuum: `${mode('Scrub & Vacuum')} ${tank} ${floor}`,
  };
}

/** The languages that show English but for a few texts of their own. */
export const PARTIAL = {
  ko_KR: {
    ...startTips({
      cleaningMode: '현재 청소 모드는 {value}입니다.',
      taskMode: '현재 작업 모드는 {value}입니다.',
      tank: '물탱크의 수위를 확인하고 제때 물을 보충하거나 배출하세요.',
      floor: '바닥에 고인 물이 있으면 흡입 청소를 시작하기 전에 먼저 닦아 주세요.',
    }),
    t_use_device_title: '[{value}] 님이 기기를 사용하고 있습니다',
    t_russia_server: '러시아 서버',
    t_russia_test_server: '러시아 테스트 서버',
  },
  de_DE: {
    ...startTips({
      cleaningMode: 'Aktueller Reinigungsmodus: {value}.',
      taskMode: 'Aktueller Aufgabenmodus: {value}.',
      tank: 'Achten Sie auf den Wasserstand im Tank und füllen Sie Wasser rechtzeitig nach oder lassen Sie es ab.',
      floor: 'Steht Wasser auf dem Boden, entfernen Sie es bitte vor dem Saugen.',
    }),
    t_use_device_title: '[{value}] verwendet das Gerät',
    t_russia_server: 'Server Russland',
    t_russia_test_server: 'Testserver Russland',
  },
  da_DK: {
    ...startTips({
      cleaningMode: 'Aktuel rengøringstilstand: {value}.',
      taskMode: 'Aktuel opgavetilstand: {value}.',
      tank: 'Hold øje med vandstanden i tanken, og fyld vand på eller tøm den i tide.',
      floor: 'Hvis der står vand på gulvet, skal det fjernes, før du støvsuger.',
    }),
    t_use_device_title: '[{value}] bruger enheden',
    t_russia_server: 'Server i Rusland',
    t_russia_test_server: 'Testserver i Rusland',
    t_welcome_title: 'Velkommen til appen',
    // The English titles: the dialog finds its links by them.
    t_welcome_agreement_desc:
      'Appen respekterer og beskytter alle brugeres privatliv. For at give dig mere præcise og personlige tjenester bruger og videregiver appen dine personoplysninger i overensstemmelse med privatlivspolitikken. Læs venligst 《User Service Agreement》 og 《Privacy Policy》.',
    t_disagree_and_exit: 'Jeg accepterer ikke og logger ud',
  },
  nl_NL: {
    ...startTips({
      cleaningMode: 'Huidige reinigingsmodus: {value}.',
      taskMode: 'Huidige taakmodus: {value}.',
      tank: 'Let op het waterpeil in de tank en vul water op tijd bij of tap het af.',
      floor: 'Staat er water op de vloer, verwijder dit dan voordat u gaat stofzuigen.',
    }),
    t_use_device_title: '[{value}] gebruikt het apparaat',
    t_russia_server: 'Server Rusland',
    t_russia_test_server: 'Testserver Rusland',
  },
  fi_FI: {
    ...startTips({
      cleaningMode: 'Nykyinen puhdistustila: {value}.',
      taskMode: 'Nykyinen tehtävätila: {value}.',
      tank: 'Seuraa vesisäiliön vedenpintaa ja lisää vettä tai tyhjennä säiliö ajoissa.',
      floor: 'Jos lattialla on seisovaa vettä, poista se ennen imurointia.',
    }),
    t_use_device_title: '[{value}] käyttää laitetta',
    t_russia_server: 'Venäjän palvelin',
    t_russia_test_server: 'Venäjän testipalvelin',
  },
  it_IT: {
    ...startTips({
      cleaningMode: 'Modalità di pulizia attuale: {value}.',
      taskMode: "Modalità dell'attività attuale: {value}.",
      tank: "Controllare il livello del serbatoio e rabboccare o scaricare l'acqua per tempo.",
      floor: "Se c'è acqua stagnante sul pavimento, rimuoverla prima di aspirare.",
    }),
    t_use_device_title: '[{value}] sta usando il dispositivo',
    t_russia_server: 'Server Russia',
    t_russia_test_server: 'Server di prova Russia',
  },
  no_NO: {
    ...startTips({
      cleaningMode: 'Gjeldende rengjøringsmodus: {value}.',
      taskMode: 'Gjeldende oppgavemodus: {value}.',
      tank: 'Følg med på vannstanden i tanken, og fyll på eller tapp ut vann i tide.',
      floor: 'Hvis det står vann på gulvet, må det fjernes før du støvsuger.',
    }),
    t_use_device_title: '[{value}] bruker enheten',
    t_russia_server: 'Server i Russland',
    t_russia_test_server: 'Testserver i Russland',
  },
  pl_PL: {
    ...startTips({
      cleaningMode: 'Bieżący tryb czyszczenia: {value}.',
      taskMode: 'Bieżący tryb zadania: {value}.',
      tank: 'Zwracaj uwagę na poziom wody w zbiorniku i w porę ją uzupełniaj lub spuszczaj.',
      floor: 'Jeśli na podłodze stoi woda, usuń ją przed odkurzaniem.',
    }),
    t_use_device_title: '[{value}] używa urządzenia',
    t_russia_server: 'Serwer w Rosji',
    t_russia_test_server: 'Serwer testowy w Rosji',
  },
  pt_PT: {
    ...startTips({
      cleaningMode: 'Modo de limpeza atual: {value}.',
      taskMode: 'Modo da tarefa atual: {value}.',
      tank: 'Preste atenção ao nível da água no depósito e reabasteça ou descarregue a água a tempo.',
      floor: 'Se houver água parada no chão, remova-a antes de aspirar.',
    }),
    t_use_device_title: '[{value}] está a usar o dispositivo',
    t_russia_server: 'Servidor da Rússia',
    t_russia_test_server: 'Servidor de teste da Rússia',
  },
  es_ES: {
    ...startTips({
      cleaningMode: 'Modo de limpieza actual: {value}.',
      taskMode: 'Modo de la tarea actual: {value}.',
      tank: 'Preste atención al nivel del depósito y rellene o vacíe el agua a tiempo.',
      floor: 'Si hay agua estancada en el suelo, retírela antes de aspirar.',
    }),
    t_use_device_title: '[{value}] está usando el dispositivo',
    t_russia_server: 'Servidor de Rusia',
    t_russia_test_server: 'Servidor de pruebas de Rusia',
  },
  sv_SE: {
    ...startTips({
      cleaningMode: 'Aktuellt rengöringsläge: {value}.',
      taskMode: 'Aktuellt uppgiftsläge: {value}.',
      tank: 'Håll koll på vattennivån i tanken och fyll på eller töm ut vatten i tid.',
      floor: 'Om det står vatten på golvet ska det tas bort innan du dammsuger.',
    }),
    t_use_device_title: '[{value}] använder enheten',
    t_russia_server: 'Server i Ryssland',
    t_russia_test_server: 'Testserver i Ryssland',
  },
  fr_FR: {
    ...startTips({
      cleaningMode: 'Mode de nettoyage actuel : {value}.',
      taskMode: 'Mode de la tâche actuelle : {value}.',
      tank: "Surveillez le niveau du réservoir et ajoutez ou videz l'eau à temps.",
      floor: "S'il y a de l'eau stagnante au sol, retirez-la avant d'aspirer.",
    }),
    t_use_device_title: "[{value}] utilise l'appareil",
    t_russia_server: 'Serveur Russie',
    t_russia_test_server: 'Serveur de test Russie',
  },
} satisfies Record<string, Record<string, string>>;
