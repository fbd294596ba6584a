import { fundsOf } from '../contributions/books';
import { Fund } from '../contributions/records';
import { Call } from '../framework/call';
import { ownWords } from '../framework/own-words';
import { Text } from '../framework/text';
import { GivingSettings, givingSettings } from './records';

const THANKS: Text = { en: '<h2>Thank you for your gift!</h2>', ar: '<h2>شكرًا على عطائك!</h2>' };
const RECEIPT: Text = {
  en: '<p>Dear [Name],</p><p>Thank you for giving [Amount] to [Funds] on [Date].</p><p>[Church]</p>',
  ar: '<p>مرحبًا [Name]،</p><p>شكرًا على عطائك بمبلغ [Amount] لصالح [Funds] بتاريخ [Date].</p><p>[Church]</p>',
};

export function firstSettings(ChurchServiceId: number, funds: readonly Fund[]): Omit<GivingSettings, 'Id'> {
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
    ThanksMsg: '',
    EmailTemplate: '',
  };
}

export function settingsOf(call: Call): Omit<GivingSettings, 'Id'> {
  const { Id } = call.churchService;
  const stored = call.records(givingSettings)[0] ?? firstSettings(Id, fundsOf(call.store, Id));
  const { ThanksMsg, EmailTemplate } = ownTexts(stored);
  return { ...stored, ThanksMsg: ThanksMsg || call.say(THANKS), EmailTemplate: EmailTemplate || call.say(RECEIPT) };
}

/** Empty where the church left our words, which everybody reads in their own language. */
function ownTexts(written: Pick<GivingSettings, 'ThanksMsg' | 'EmailTemplate'>) {
  return {
    ThanksMsg: ownWords(written.ThanksMsg, (say) => say(THANKS)),
    EmailTemplate: ownWords(written.EmailTemplate, (say) => say(RECEIPT)),
  };
}

export function changeSettings(call: Call, change: Partial<GivingSettings>): void {
  const [stored] = call.records(givingSettings);
  const changed = { ...settingsOf(call), ...change };
  const settings = { ...changed, ...ownTexts(changed) };
  if (stored) call.store.save(givingSettings, { ...settings, Id: stored.Id });
  else call.store.add(givingSettings, settings);
}

/** The default fund first. */
export function openFunds(call: Call): Readonly<Fund>[] {
  const { FundIds, DefaultFundId } = settingsOf(call);
  return fundsOf(call.store, call.churchService.Id)
    .filter(({ Id }) => FundIds.includes(Id))
    .sort((a, b) => Number(b.Id === DefaultFundId) - Number(a.Id === DefaultFundId));
}
