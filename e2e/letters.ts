import type { BrowserContext } from 'playwright-core';
import type { TextProps, TextStyle } from 'react-native';

/** What React keeps of a part of the page: here, of a text. */
interface Drawn {
  type: { displayName?: string };
  memoizedProps: TextProps;
  return?: Drawn;
}

/** Browsers tell the app of no larger letters: its texts grow here by the rules of a phone. */
export async function growLetters(tab: BrowserContext, scale: number) {
  await tab.route('**/*.js', async (route) => {
    const response = await route.fetch();
    const body = (await response.text()).replaceAll('fontScale:1', `fontScale:${scale}`);
    await route.fulfill({ response, body });
  });
  await tab.addInitScript((phoneScale) => {
    new MutationObserver(() => {
      for (const text of document.querySelectorAll<HTMLElement>(
        '[dir]:not(div:empty), [dir] span',
      )) {
        const key = Object.keys(text).find((own) => own.startsWith('__reactFiber'));
        let part = text[key as never] as Drawn | undefined;
        while (part && !/^Text/.test(part.type?.displayName ?? '')) part = part.return;
        if (!part) continue;
        const { style, allowFontScaling = true, maxFontSizeMultiplier } = part.memoizedProps;
        const times = allowFontScaling
          ? Math.min(phoneScale, maxFontSizeMultiplier || phoneScale)
          : 1;
        const own: TextStyle = Object.assign({}, ...[style].flat(9));
        // A text within another one may leave its size to that.
        const size = own.fontSize ?? (text.tagName === 'SPAN' ? undefined : 14);
        if (size) text.style.fontSize = `${size * times}px`;
        if (own.lineHeight) text.style.lineHeight = `${own.lineHeight * times}px`;
      }
    }).observe(document, { subtree: true, childList: true, attributeFilter: ['class'] });
  }, scale);
}
