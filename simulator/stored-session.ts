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

/** Signs "demo" in on a robot; gives what the app keeps of that in its secure storage. */
export async function storedRobotSession(port: number) {
  const answer = await fetch(`http://127.0.0.1:${port}/user/login`, {
    method: 'POST',
    body: JSON.stringify({ account: 'demo', password: 'demo' }),
    headers: { 'Content-Type': 'application/json' },
  });
  const user = { account: 'demo', token: answer.headers.get('x-token') };
  return { 'locale-user-auth-storage': JSON.stringify(user) };
}
