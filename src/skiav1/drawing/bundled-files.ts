import {
  loadData,
  type SkData,
  type SkImage,
  Skia,
  type SkTypeface,
} from '@shopify/react-native-skia';
import { useEffect } from 'react';
import { create } from 'zustand';

type Files<Name extends string | number> = Readonly<Record<Name, number>>;

/**
 * A hook that gives files which come with the app, each null until it has loaded. The first layer that
 * asks loads them, and they stay: a layer that is built anew draws them at once.
 */
function createFileHook<Name extends string | number, Content>(
  files: Files<Name>,
  decode: (data: SkData) => Content | null,
) {
  type Loaded = Readonly<Record<Name, Content | null>>;
  const names = Object.keys(files) as Name[];
  const useLoaded = create(() => Object.fromEntries(names.map((name) => [name, null])) as Loaded);
  const asked = new Set<Name>();

  async function load(name: Name) {
    if (asked.has(name)) return;
    asked.add(name);
    try {
      const content = await loadData(files[name], decode);
      useLoaded.setState({ [name]: content } as Partial<Loaded>);
    } catch {
      // The next layer that needs it tries again.
      asked.delete(name);
    }
  }

  return (): Loaded => {
    useEffect(() => {
      for (const name of names) load(name);
    }, []);
    return useLoaded();
  };
}

export const createIconHook = <Name extends string | number>(files: Files<Name>) =>
  createFileHook<Name, SkImage>(files, (data) => Skia.Image.MakeImageFromEncoded(data));

export const createTypefaceHook = <Name extends string>(files: Files<Name>) =>
  createFileHook<Name, SkTypeface>(files, (data) => Skia.Typeface.MakeFreeTypeFaceFromData(data));
