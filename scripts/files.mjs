import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

/** A command that one of the packages brings. */
export const tool = (name) => join(root, 'node_modules/.bin', name);

const made = /^(node_modules|dist|android|ios|\..*)$/;

/** Paths of the project's own files, from its root. */
export const projectFiles = (folder = '') =>
  readdirSync(join(root, folder), { withFileTypes: true }).flatMap((entry) => {
    const path = join(folder, entry.name);
    if (made.test(path)) return [];
    return entry.isDirectory() ? projectFiles(path) : [path];
  });
