export interface LocalFile {
  uri: string;
  name: string;
  /** MIME type. */
  type: string;
}

/** A file as `FormData.append` takes it. */
export async function buildFilePart(file: LocalFile): Promise<Blob> {
  // React Native reads the file itself while it sends the form.
  return file as unknown as Blob;
}
