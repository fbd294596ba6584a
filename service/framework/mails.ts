import { Hono } from 'hono';
import { html } from 'hono/html';
import { kind, Store, Stored } from './store';

/** A message that a hosted service would send; here it is kept to be read by the developer. */
export interface Mail extends Stored {
  To: string;
  Subject: string;
  Text: string;
  Link: string;
  SentOn: string;
}

export const mails = kind<Mail>('mail');

export function sendMail(store: Store, mail: Omit<Mail, 'Id' | 'SentOn'>): void {
  store.add(mails, { ...mail, SentOn: new Date().toISOString() });
}

export function serveMails(app: Hono, store: Store): void {
  app.get('/service/mails', (context) => {
    const newestFirst = store.all(mails).toReversed();
    return context.html(
      html`<!doctype html>
        <title>Mails</title>
        <h1>Mails that the service would have sent</h1>
        ${newestFirst.map(
          (mail) =>
            html`<h2>${mail.Subject}</h2>
              <p>To ${mail.To} on ${mail.SentOn}</p>
              <p>${mail.Text}</p>
              <p><a href="${mail.Link}">${mail.Link}</a></p>`,
        )}`,
    );
  });
}
