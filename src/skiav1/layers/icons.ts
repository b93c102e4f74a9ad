import { loadData, type SkImage, Skia } from '@shopify/react-native-skia';
import { useEffect } from 'react';
import { create } from 'zustand';

/**
 * A hook that gives pictures which come with the app, each null until it has loaded. The first layer
 * that asks loads them, and they stay: a layer that is built anew draws them at once.
 */
export function createIconHook<Name extends string | number>(
  files: Readonly<Record<Name, number>>,
) {
  type Icons = Readonly<Record<Name, SkImage | null>>;
  const names = Object.keys(files) as Name[];
  const useIcons = create(() => Object.fromEntries(names.map((name) => [name, null])) as Icons);
  const asked = new Set<Name>();

  async function load(name: Name) {
    if (asked.has(name)) return;
    asked.add(name);
    try {
      const icon = await loadData(files[name], (data) => Skia.Image.MakeImageFromEncoded(data));
      useIcons.setState({ [name]: icon } as Partial<Icons>);
    } catch {
      // The next layer that needs it tries again.
      asked.delete(name);
    }
  }

  return (): Icons => {
    useEffect(() => {
      for (const name of names) load(name);
    }, []);
    return useIcons();
  };
}
