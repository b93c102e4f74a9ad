/*
 * Serves the user agreement and the privacy policy as small HTML pages that need no session. Each
 * text is a table of documents by language code, and both routes hand their table to one function,
 * which picks the language from the query and builds the page. Nothing is stored and the world is
 * not touched.
 */
import type { Call, Family } from '../family';
import type { Reply } from '../wire';
import type { User } from '../world/people';

/** One document in one language: a title, then headings with their paragraphs. */
type Document = [title: string, ...sections: [heading: string, text: string][]];

/**
 * The en_US and zh_CN entries must stay, since page falls back on them. Languages may differ in
 * their number of sections: English has four here, Japanese three.
 */
const agreement: Record<string, Document> = {
  en_US: [
    'User Agreement',
    [
      '1. The service',
      'This service lets you watch and operate the cleaning robots of your organisation.',
    ],
    [
      '2. Your account',
      'Keep your password to yourself. Whoever signs in with it can move a robot.',
    ],
    ['3. Safety', 'Make sure that nobody stands in the way before you start or steer a robot.'],
    ['4. Liability', 'The robots are operated at the risk of the organisation that owns them.'],
  ],
  zh_CN: [
    '用户协议',
    ['一、服务内容', '您可以通过本服务查看并操作您所在组织的清洁机器人。'],
    ['二、账号', '请妥善保管密码。任何人使用该密码登录后都可以移动机器人。'],
    ['三、安全', '启动或遥控机器人之前，请确认行进路线上没有人。'],
    ['四、责任', '机器人的使用风险由其所属组织承担。'],
  ],
  ja_JP: [
    'ユーザー利用規約',
    ['1. サービス', '本サービスでは、所属組織の清掃ロボットを確認し、操作できます。'],
    ['2. アカウント', 'パスワードは他人に教えないでください。'],
    ['3. 安全', 'ロボットを動かす前に、進路に人がいないことを確認してください。'],
  ],
  ru_RU: [
    'Пользовательское соглашение',
    [
      '1. Услуга',
      'Сервис позволяет наблюдать за роботами-уборщиками вашей организации и управлять ими.',
    ],
    ['2. Учётная запись', 'Никому не сообщайте пароль.'],
    ['3. Безопасность', 'Перед запуском робота убедитесь, что на его пути никого нет.'],
  ],
};

const privacy: Record<string, Document> = {
  en_US: [
    'Privacy Policy',
    [
      '1. What is stored',
      'Your user name, phone number or e-mail address, and what you do with a robot.',
    ],
    ['2. What for', 'To sign you in, to send you notices and to show who operated a robot.'],
    ['3. How long', 'Until you delete your account. You can do that in the app at any time.'],
  ],
  zh_CN: [
    '隐私政策',
    ['一、保存的信息', '您的用户名、手机号或邮箱，以及您对机器人的操作记录。'],
    ['二、用途', '用于登录、发送通知以及显示机器人的操作人员。'],
    ['三、保存期限', '直至您注销账号。您可以随时在应用中注销。'],
  ],
  ja_JP: [
    'プライバシーポリシー',
    ['1. 保存する情報', 'ユーザー名、電話番号またはメールアドレス、ロボットの操作履歴。'],
    ['2. 利用目的', 'ログイン、通知の送信、操作者の表示のために使用します。'],
    ['3. 保存期間', 'アカウントを削除するまで。'],
  ],
  ru_RU: [
    'Политика конфиденциальности',
    [
      '1. Что хранится',
      'Имя пользователя, номер телефона или адрес почты и ваши действия с роботами.',
    ],
    ['2. Зачем', 'Чтобы вы могли войти, получать уведомления и видеть, кто управлял роботом.'],
    ['3. Как долго', 'Пока вы не удалите учётную запись.'],
  ],
};

function page(documents: Record<string, Document>, { query, origin }: Call): Reply {
  // Only a missing lang becomes zh_CN. An empty one is kept and ends in English, as it is no key
  // and does not begin with "zh".
  const lang = query.lang ?? 'zh_CN';
  // An exact key wins, then other codes that begin with "zh" get zh_CN, and the rest get en_US:
  // zh_TW reads Chinese, de_DE English. The first element is the title, the remaining ones are the
  // sections.
  const [title, ...sections] =
    documents[lang] ?? (lang.startsWith('zh') ? documents.zh_CN : documents.en_US)!;
  // The link keeps the lang that was asked for, even after a fallback, so the policy is chosen in
  // the same way as this page. The policy page links to itself too.
  const policy = `${origin}/fleetapi/about/private?lang=${lang}`;
  const body = sections.map(([heading, text]) => `<h2>${heading}</h2>\n<p>${text}</p>`);
  return {
    type: 'text/html; charset=utf-8',
    body: `<html>\n<head><title>${title}</title></head>\n<body>\n<h1>${title}</h1>\n${body.join('\n')}\n<p><a href="${policy}">${policy}</a></p>\n</body>\n</html>`,
  };
}

export const about: Family<User> = {
  open: {
    'GET /about/useragreement': (call) => page(agreement, call),
    'GET /about/private': (call) => page(privacy, call),
  },
};
