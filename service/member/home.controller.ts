import { WelcomeNameType } from '@app/core/enums/enums';
import type { MemberAccessHomeVm } from '@app/member/home/home-records';
import { accountOf } from '../admin/hierarchy';
import { Controller, get, signedIn } from '../framework/method';
import { takesGifts } from '../giving/payment-account';
import { people } from '../people/records';
import { churchInfoOf } from './church-info';

export const homeMethods: Controller = {
  MemberAccessHome: get(signedIn, ({ store, churchService, user }): MemberAccessHomeVm => {
    const name = store.get(people, user.MemberId)?.Name;
    const { WelcomeName } = churchInfoOf(store, accountOf(store, churchService).Id);
    const isNative = churchService.EnableNativeName && WelcomeName === WelcomeNameType.NativeName;
    return {
      Model: { ChurchInfoDto: churchInfoOf(store, churchService.Id) },
      CanDonate: takesGifts(store, churchService.Id),
      ScrambledGivingChurchServiceId: String(churchService.Id),
      MemberName: (isNative && name?.FourthName) || name?.FirstName,
    };
  }),
};
