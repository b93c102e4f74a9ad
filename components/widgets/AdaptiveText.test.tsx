/*
 * Checks which scaling props reach the drawn text, what counts as missing content, and how
 * language tags are matched.
 */
import { render, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { i18n } from '@/locales';
import { AdaptiveText } from './AdaptiveText';
import { isLongTextLanguage } from './adaptive-text-rules';

// The last column is the pair adjustsFontSizeToFit and minimumFontScale. Russian lowers the scale
// to 0.86 for actionLabel, unless localeAware is false; bodyText gets no such scale even with
// localeAware on. In the last row the component's own props decide.
test.each([
  ['ru_RU', { preset: 'actionLabel' }, [false, 0.86]],
  ['en_US', { preset: 'actionLabel' }, [false, undefined]],
  ['ru_RU', { preset: 'actionLabel', localeAware: false }, [false, undefined]],
  ['ru_RU', { preset: 'bodyText', localeAware: true }, [false, undefined]],
  [
    'ru_RU',
    { preset: 'headerTitle', minimumFontScale: 0.5, allowFontScaleDown: true },
    [true, 0.5],
  ],
] as const)('in %s, %j scales as %j', async (language, props, scale) => {
  await i18n.changeLanguage(language);
  render(<AdaptiveText text="Text" style={{ color: 'red' }} {...props} />);
  const { adjustsFontSizeToFit, minimumFontScale, style } = screen.getByText('Text').props;
  expect([adjustsFontSizeToFit, minimumFontScale]).toEqual(scale);
  expect(StyleSheet.flatten(style)).toMatchObject({ flexShrink: 1, color: 'red' });
});

// Null falls back to the child, '' draws an element without children, 0 is drawn as '0', and false
// draws nothing, not even the child.
test('a missing text gives way to the children; an empty one is drawn', () => {
  const drawn = [null, '', 0, false].map((text) => {
    const { toJSON, unmount } = render(<AdaptiveText text={text}>child</AdaptiveText>);
    const node = toJSON();
    unmount();
    return node && 'children' in node ? (node.children ?? []) : node;
  });
  expect(drawn).toEqual([['child'], [], ['0'], null]);
});

test('languages with long words, however their tag is written', () => {
  const tags = ['pt-BR', 'PT_pt', ' de ', 'en_US', 'ja_JP', '', undefined];
  expect(tags.map(isLongTextLanguage)).toEqual([true, true, true, false, false, false, false]);
});
