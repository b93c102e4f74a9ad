/** The user agreement, or the privacy policy. */
export type AgreementType = 'user' | 'privacy';

interface DescriptionPiece {
  text: string;
  /** The document that a tap on the piece opens. */
  opens?: AgreementType;
}

const MARK = '::';

/** Cuts the description at the titles of the two documents, which become links. */
export function splitDescription(
  description: string,
  titles: Record<AgreementType, string>,
): DescriptionPiece[] {
  const mark = (text: string, title: string) => text.replace(title, () => MARK + title + MARK);
  return mark(mark(description, titles.user), titles.privacy)
    .split(MARK)
    .filter(Boolean)
    .map((text) => {
      if (text === titles.user) return { text, opens: 'user' };
      return text === titles.privacy ? { text, opens: 'privacy' } : { text };
    });
}
