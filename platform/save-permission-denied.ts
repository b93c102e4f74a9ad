/**
 * Lets callers tell a refused permission from other failures.
 */
export class SavePermissionDeniedError extends Error {
  constructor() {
    super('WRITE_EXTERNAL_STORAGE permission denied');
    this.name = 'SavePermissionDeniedError';
  }
}
