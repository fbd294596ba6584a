import { Constants } from '@app/core/constants/constants';
import { accountOf } from '../admin/hierarchy';
import { Call } from '../framework/call';
import { anyone, Controller, get } from '../framework/method';
import * as is from '../framework/schema';
import { areaList, countryList, stateList } from '../people/places';
import { downloadFile, keepUpload, postFile, uploadPicture } from '../shared/attachments';
import { builderMethods } from './builder.methods';
import { bulkOperations } from './bulk';
import { fillMethods, formByLink } from './fill.methods';
import { managesForms, seesForms } from './rights';
import { submissionMethods } from './submission.methods';

const { egyptCountryId } = Constants.Address;

/** All churches share the address of a form's page, so its requests say which form they are for. */
function inChurchOfForm(call: Call): Call {
  const form = formByLink(call, call.read(is.record({ scrambledFormId: is.key })).scrambledFormId);
  return form ? call.inChurchService(form.ChurchServiceId) : call;
}

export const formController: Controller = {
  ...builderMethods,
  ...fillMethods,
  ...submissionMethods,
  BulkOperationsFromUserEntries: bulkOperations,

  // Visitors fill in public forms, too.
  UploadFieldFile: postFile('file', anyone, (call) => keepUpload(inChurchOfForm(call))),
  UploadFile: uploadPicture(managesForms),
  GetFile: downloadFile(seesForms),

  /** The parts of an address that a form asks for: the ones that the church keeps of its people. */
  GetFormAddressConfigurations: get(anyone, (anyCall) => {
    const call = inChurchOfForm(anyCall);
    const { churchService: service } = call;
    const isShown = (field: string) => !accountOf(call.store, service).HiddenMemberFields.includes(field);
    return {
      CountryList: countryList(call.language, service.CountryId),
      CityList: stateList(call.number('countryId') || service.CountryId),
      AreaList: areaList(call.store, call.number('cityId')),
      IsAddressLine1Enabled: isShown('AddressLine'),
      IsAddressLine2Enabled: isShown('Directions'),
      IsCityEnabled: isShown('CityName'),
      IsAreaEnabled: isShown('AreaName'),
      IsZipCodeEnabled: isShown('ZipCode'),
      IsBuildingEnabled: isShown('Building'),
      IsFloorEnabled: isShown('Floor'),
      IsFlatEnabled: isShown('Flat'),
      IsInsideEgypt: service.CountryId === egyptCountryId,
    };
  }),
};
