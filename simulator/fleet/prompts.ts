/*
 * Lists the voice prompts of a robot by language, and lets recordings replace them or brings the
 * delivered ones back. Nothing of an upload is kept but the fact: world.ownPrompts holds one text
 * per replaced prompt, made of robot id, language and prompt name. The catalog, the upload and the
 * recovery have to agree on that form.
 */
import type { Family } from '../family';
import { ok, refuse } from '../wire';
import type { User } from '../world/people';
import { PROMPT_LANGUAGES, PROMPTS } from '../world/prompts';

const names = Object.keys(PROMPTS);

/** An archive without files: nothing but its end. */
const EMPTY_ZIP = Buffer.concat([Buffer.from('PK\x05\x06'), Buffer.alloc(18)]);

export const prompts: Family<User> = {
  open: {
    // At the server's root, for the phone's browser.
    'GET /resource/file/template/audio.zip': () => ({ type: 'application/zip', body: EMPTY_ZIP }),
  },
  signedIn: {
    'GET /audio/catalog': ({ world, query: { robotId } }) =>
      world.robots.some(({ id }) => id === robotId)
        ? ok(
            Object.fromEntries(
              PROMPT_LANGUAGES.map((language) => [
                language,
                names.map((name) => ({
                  audioFileName: name,
                  description: world.ownPrompts.has(`${robotId} ${language} ${name}`)
                    ? 'Your own recording'
                    : PROMPTS[name],
                })),
              ]),
            ),
          )
        : refuse(400, 'No such robot'),

    // A WAV file replaces the prompt of its name, a ZIP archive all of the language.
    'POST /audio/update': ({ world, form, files }) => {
      const { robotId, audioLanguage = '' } = form;
      const file = files.find(({ field }) => field === 'file');
      if (!world.robots.some(({ id }) => id === robotId)) return refuse(400, 'No such robot');
      if (!PROMPT_LANGUAGES.includes(audioLanguage)) return refuse(400, 'No such language');
      const isArchive = file?.name.endsWith('.zip');
      // An archive counts for all names without being opened. Another file has to match a name
      // exactly, extension included; a missing file matches none and is refused below.
      const replaced = names.filter((name) => isArchive || name === file?.name);
      if (replaced.length === 0) return refuse(400, 'No prompt has the name of this file');
      for (const name of replaced) world.ownPrompts.add(`${robotId} ${audioLanguage} ${name}`);
      return ok();
    },

    'GET /audio/recoverAll': ({ world, query: { robotId } }) => {
      if (!world.robots.some(({ id }) => id === robotId)) return refuse(400, 'No such robot');
      for (const prompt of world.ownPrompts) {
        // The space after the id keeps robot r1 from clearing the prompts of r10. Deleting from a
        // Set while looping over it is allowed and skips no entry.
        if (prompt.startsWith(`${robotId} `)) world.ownPrompts.delete(prompt);
      }
      return ok();
    },
  },
};
