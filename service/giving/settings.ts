import { fundsOf } from '../contributions/books';
import { Fund } from '../contributions/records';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { GivingSettings, givingSettings } from './records';

const THANKS: Text = { en: '<h2>Thank you for your gift!</h2>', ar: '<h2>شكرًا على عطائك!</h2>' };
const RECEIPT: Text = {
  en: '<p>Dear [Name],</p><p>Thank you for giving [Amount] to [Funds] on [Date].</p><p>[Church]</p>',
  ar: '<p>عزيزنا [Name]،</p><p>شكرًا على عطائك [Amount] إلى [Funds] بتاريخ [Date].</p><p>[Church]</p>',
};

export function firstSettings(
  ChurchServiceId: number,
  funds: readonly Fund[],
  say: (text: Text) => string,
): Omit<GivingSettings, 'Id'> {
  return {
    ChurchServiceId,
    IsEnabled: false,
    FundIds: funds.map(({ Id }) => Id),
    DefaultFundId: funds[0]?.Id ?? null,
    SenderEmail: '',
    AskToCoverFees: false,
    IsCoverFeesCheckedByDefault: false,
    IsAchGivingEnabled: false,
    GivingPercentageFee: 2.9,
    GivingFeeAmount: 0.3,
    GivingAchPercentageFee: 0.8,
    ThanksMsg: say(THANKS),
    EmailTemplate: say(RECEIPT),
  };
}

export function settingsOf(call: Call): Omit<GivingSettings, 'Id'> {
  const { Id } = call.churchService;
  return call.records(givingSettings)[0] ?? firstSettings(Id, fundsOf(call.store, Id), (text) => call.say(text));
}

export function changeSettings(call: Call, change: Partial<GivingSettings>): void {
  const [stored] = call.records(givingSettings);
  if (stored) call.store.save(givingSettings, { ...stored, ...change });
  else call.store.add(givingSettings, { ...settingsOf(call), ...change });
}

/** The default fund first. */
export function openFunds(call: Call): Readonly<Fund>[] {
  const { FundIds, DefaultFundId } = settingsOf(call);
  return fundsOf(call.store, call.churchService.Id)
    .filter(({ Id }) => FundIds.includes(Id))
    .sort((a, b) => Number(b.Id === DefaultFundId) - Number(a.Id === DefaultFundId));
}
