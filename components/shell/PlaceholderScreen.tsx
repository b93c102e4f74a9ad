/*
 * Draws an empty page with a navigation bar, titled by the given text or, without one, by words
 * made from the last part of the current path.
 */
import { usePathname } from 'expo-router';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { resolveI18nText, useAppTranslation } from '@/locales';

/** Stands at every address whose screen is still to come. */
export function PlaceholderScreen({ title }: { title?: string }) {
  const { t } = useAppTranslation();
  const path = usePathname();
  return (
    <CommonPage>
      <NavBar title={title ? resolveI18nText(title, t) : wordsOf(path)} />
    </CommonPage>
  );
}

/** "/map-page/point-edit" gives "Point edit". */
function wordsOf(path: string) {
  const name = path.split('/').pop() ?? '';
  // The split at capitals has to come before the lowercasing: "pointEdit" becomes "point Edit",
  // then "point edit".
  const words = name
    .replace(/([a-z])([A-Z])/g, '$1 $2')
    .replace(/-/g, ' ')
    .toLowerCase();
  return words.charAt(0).toUpperCase() + words.slice(1);
}
