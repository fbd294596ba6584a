/// <reference lib="dom" />
import type {
  BankAccountData,
  CardNumberField,
  ProviderError,
  StripeClient,
  StripeConstructor,
  TokenAnswer,
} from '@app/giving/payment-methods/stripe-library';

/** Runs in the browser in place of the card provider's script. It is sent as its own text, so it uses nothing around it. */
function playedStripe(confirmUrl: string): StripeConstructor {
  const behaviours: Record<string, string> = {
    '4000000000000002': 'declines',
    '4000002500003155': 'asks',
    '000111111116': 'refuses',
  };
  const kinds = {
    cardNumber: { label: 'Card number', placeholder: '1234 1234 1234 1234', digits: 16, group: 4, gap: ' ' },
    cardExpiry: { label: 'Expiry date', placeholder: 'MM / YY', digits: 4, group: 2, gap: ' / ' },
    cardCvc: { label: 'Security code', placeholder: 'CVC', digits: 4, group: 4, gap: '' },
  };
  type Kind = keyof typeof kinds;

  const token = (parts: string[]) => ['tok', ...parts, crypto.getRandomValues(new Uint32Array(3)).join('')].join('_');
  const refused = (message: string) => ({ error: { message } });

  function numberError(digits: string): ProviderError | undefined {
    if (digits.length < 15) return { message: 'Your card number is incomplete.' };
    const doubled = [...digits].reverse().map((digit, at) => Number(digit) * (at % 2 ? 2 : 1));
    const checkSum = doubled.reduce((sum, value) => sum + (value > 9 ? value - 9 : value), 0);
    return checkSum % 10 ? { message: 'Your card number is invalid.' } : undefined;
  }

  function field(kind: Kind, typed: Record<Kind, string>): CardNumberField {
    const { label, placeholder, digits, group, gap } = kinds[kind];
    const input = Object.assign(document.createElement('input'), { placeholder, ariaLabel: label, inputMode: 'numeric' });
    input.style.cssText = 'width:100%;padding:0;border:0;outline:0;background:none;color:#32325d;font-size:16px';
    let changed: (change: { error?: ProviderError }) => void = () => {};
    const mark = (state: string, isOn: boolean) => input.parentElement?.classList.toggle(`StripeElement--${state}`, isOn);
    input.oninput = () => {
      typed[kind] = input.value.replace(/\D/g, '').slice(0, digits);
      input.value = typed[kind].match(new RegExp(`.{1,${group}}`, 'g'))?.join(gap) ?? '';
      const error = kind === 'cardNumber' && typed[kind].length === digits ? numberError(typed[kind]) : undefined;
      mark('invalid', !!error);
      changed({ error });
    };
    input.onfocus = () => mark('focus', true);
    input.onblur = () => mark('focus', false);
    return {
      mount: (selector) => document.querySelector(selector)!.append(input),
      destroy: () => input.remove(),
      on: (_event, heard) => (changed = heard),
    };
  }

  function cardToken({ cardNumber, cardExpiry, cardCvc }: Record<Kind, string>): TokenAnswer {
    const error = numberError(cardNumber);
    if (error) return { error };
    if (!/^(0[1-9]|1[0-2])\d\d$/.test(cardExpiry)) return refused("Your card's expiration date is incomplete.");
    const [month, year, last4] = [cardExpiry.slice(0, 2), cardExpiry.slice(2), cardNumber.slice(-4)];
    if (new Date(2000 + Number(year), Number(month)).getTime() < performance.timeOrigin) return refused('Your card has expired.');
    if (cardCvc.length < 3) return refused("Your card's security code is incomplete.");
    return { token: { id: token(['card', behaviours[cardNumber] ?? 'pays', last4, `${month}/${year}`]), card: { last4 } } };
  }

  function bankToken({ routing_number, account_number }: BankAccountData): TokenAnswer {
    if (!/^\d{9}$/.test(routing_number)) return refused('Routing number must have 9 digits.');
    if (!/^\d{4,}$/.test(account_number)) return refused('The bank account number is invalid.');
    return { token: { id: token(['bank', behaviours[account_number] ?? 'pays', account_number.slice(-4), '']) } };
  }

  function askHolder(): Promise<boolean> {
    const dialog = Object.assign(document.createElement('dialog'), { ariaLabel: 'Confirm the payment', dir: 'ltr' });
    dialog.style.cssText = 'padding:24px;border:0;border-radius:12px';
    dialog.innerHTML = `<form method="dialog"><h2>Confirm the payment</h2><p>This stands for your bank. No money moves.</p>
      <button class="btn btn-primary" value="yes">Confirm</button> <button class="btn btn-link" value="no">Refuse</button></form>`;
    document.body.append(dialog);
    dialog.showModal();
    return new Promise((answered) => {
      dialog.onclose = () => {
        dialog.remove();
        answered(dialog.returnValue === 'yes');
      };
    });
  }

  return (): StripeClient => {
    const typed = { cardNumber: '', cardExpiry: '', cardCvc: '' };
    return {
      elements: () => ({ create: (kind: Kind) => field(kind, typed) }),
      createToken: async (_source: unknown, bank?: BankAccountData) => (bank ? bankToken(bank) : cardToken(typed)),
      async confirmCardPayment(secret) {
        const tell = () => fetch(confirmUrl, { method: 'POST', body: secret });
        // A lost answer is asked for again, or a payment that went through would read as refused.
        const isPaid = (await askHolder()) && (await tell().catch(tell)).ok;
        return isPaid ? { paymentIntent: { status: 'succeeded' } } : refused('The payment was not confirmed.');
      },
    };
  };
}

/** The compiler of the service wraps functions in a helper that keeps their names; the browser lacks it. */
export function cardScript(confirmUrl: string): string {
  return `{ const __name = (named) => named; window.Stripe = (${playedStripe})(${JSON.stringify(confirmUrl)}); }`;
}
