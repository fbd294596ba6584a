import { RunningService } from './service';
import { accounts } from './sign-in';

/** Asks the service as a user does, to prepare what a walk needs; gives `ResultData`, or the whole of an answer without it. */
export async function serviceClient({ url }: RunningService, who: keyof typeof accounts = 'administrator') {
  let token = '';
  async function ask(method: string, body?: unknown): Promise<any> {
    const answer = await fetch(`${url}/api/${method}`, {
      method: body === undefined ? 'GET' : 'POST',
      headers: { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) },
      body: body === undefined ? undefined : JSON.stringify(body),
    });
    const result = await answer.json();
    return result?.ResultData ?? result;
  }
  const { name, password } = accounts[who];
  token = JSON.parse((await ask('Account/Login', { UserName: name, Password: password })).Token).access_token;
  return ask;
}

/** A person that the walk adds. A late name leaves the first rows of lists as they were. */
export async function newPerson(
  ask: Awaited<ReturnType<typeof serviceClient>>,
  FirstName: string,
  more: object = {},
): Promise<any> {
  const { Model } = await ask('Core/Member/New');
  const { Key } = await ask('Core/Member/Create', {
    ...Model,
    Name: { ...Model.Name, FirstName, SecondName: 'Whitfield' },
    ...more,
  });
  return (await ask(`Core/Member/Edit?id=${Key}`)).Model;
}
