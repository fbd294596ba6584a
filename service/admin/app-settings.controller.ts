import { VerezezoPackageName } from '@app/core/constants/product';
import { anyone, Controller, get } from '../framework/method';

const ownPackages: readonly string[] = Object.values(VerezezoPackageName);

export const appSettingsController: Controller = {
  /** The phone app asks whose it is; there are no apps of single churches here. */
  Configuration: get(anyone, (call) => {
    const name = call.text('pkgName');
    return {
      PackageName: ownPackages.includes(name) ? name : ownPackages[0],
      TenantName: '',
      CanEnforceAndroidUser: false,
      CanEnforceIOSUser: false,
    };
  }),
};
