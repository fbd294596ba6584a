import { ChurchService } from '../admin/records';

const plain = new Intl.NumberFormat('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 });
const continental = new Intl.NumberFormat('de-DE', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/** An amount with the church's currency, whose symbol stands where the client puts it. */
export function moneyText(amount: number, { CurrencySymbol: symbol }: Pick<ChurchService, 'CurrencySymbol'>): string {
  if (symbol.includes('€')) return `${continental.format(amount)}\u00A0${symbol}`;
  if (symbol.includes('ج.م')) return `\u200F${plain.format(amount)}\u00A0${symbol}\u200F`;
  return `${symbol}${plain.format(amount)}`;
}
