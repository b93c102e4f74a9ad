/** Signs in on a fleet server; gives what the app keeps of that in its secure storage. */
export async function storedSession(fleet: string, account: string) {
  const answer = await fetch(`${fleet}/account/login`, {
    method: 'POST',
    body: new URLSearchParams({ username: account, password: btoa(account) }).toString(),
    headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
  });
  const { data, message } = await answer.json();
  if (!data) throw new Error(`${account} can't sign in: ${message}`);
  return { userInfo: JSON.stringify(data), 'nubheqi-bqqnl': data.token as string };
}
