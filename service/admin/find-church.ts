import { ServiceType } from '@app/core/enums/enums';
import { plainText } from '@app/core/utilities/spelling.utility';
import { anyone, Controller, get } from '../framework/method';
import { withDescendants } from './hierarchy';
import { ChurchService, churchServices } from './records';
import { webAddress } from './site';

const MOST_CHURCHES = 20;

export const findChurchMethods: Controller = {
  /** By the name of its address a church is found at once; other texts may be a part of its name, its city or its zip code. */
  FindMyChurch: get(anyone, (call) => {
    const text = call.text('searchText').toLowerCase();
    const { church: site } = call.site;
    const isDiocese = site?.ServiceType === ServiceType.Diocese;
    const churches = isDiocese ? withDescendants(call.store, site).filter((one) => one !== site) : call.store.all(churchServices);
    // On a diocese's own site its churches need no address of their own.
    const isFindable = ({ TenantName, ServiceType: type }: Readonly<ChurchService>) =>
      TenantName || (isDiocese && type === ServiceType.Church);
    const open = churches.filter((church) => isFindable(church) && !church.CancelledOn && !church.IsPrivateService);
    const named = isDiocese ? undefined : open.find((church) => church.TenantName === text);
    if (named) return { IsTenant: true, TenantWebUrl: webAddress(call, named), Churches: [] };
    const found = open.filter(
      (church) =>
        church.ShowInVerezezoApp &&
        [church.Name, church.AreaName, church.ZipCode, church.TenantName].some((own) => plainText(own).includes(plainText(text))),
    );
    return { IsTenant: false, TenantWebUrl: null, Churches: found.slice(0, MOST_CHURCHES).map(shownChurch) };
  }),
};

function shownChurch({ Id, TenantName, Name, PhotoPath, AddressLine, AreaName }: Readonly<ChurchService>) {
  return { Id: TenantName || String(Id), Name, PhotoPath, Address: [AddressLine, AreaName].filter(Boolean).join(', ') };
}
