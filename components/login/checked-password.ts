import type { Target } from '@/api/account';

// What one page has checked, for the next one: a route parameter would show it in the browser's
// address bar and history.

let password = '';

/** Base64 of the new account's password; "" while there is none. */
export const keepPassword = (encoded: string) => {
  password = encoded;
};
export const checkedPassword = () => password;

interface Proof {
  code: string;
  target: Target;
}
let proof: Proof | null = null;

/** The code that proves whose the forgotten password is. */
export const keepProof = (checked: Proof | null) => {
  proof = checked;
};
export const checkedProof = () => proof;
