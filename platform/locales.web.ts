export const preferredLanguageTags = (): readonly string[] => globalThis.navigator?.languages ?? [];
