import { addBackHandler, pressBack } from './back-stack';

export { addBackHandler as pushBackHandler, pressBack };

// An open modal window takes the key at the document, as on a phone, and then calls pressBack.
globalThis.window?.addEventListener('keyup', (event) => {
  if (event.key === 'Escape' && !event.isComposing) pressBack();
});
