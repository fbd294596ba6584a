import { Constants } from '@app/core/constants/constants';
import { may } from '../framework/method';

const { Constructs, Permissions } = Constants.Security;

export const mayRead = may(Constructs.Contributions, Permissions.Read);
export const mayAdd = may(Constructs.Contributions, Permissions.Add);
export const mayEdit = may(Constructs.Contributions, Permissions.Edit);
export const mayDelete = may(Constructs.Contributions, Permissions.Delete);
export const mayWrite = may(Constructs.Contributions, Permissions.Add, Permissions.Edit);
export const mayUse = may(Constructs.Contributions, Permissions.Read, Permissions.Add, Permissions.Edit);
export const mayKeepEnvelopes = may(Constructs.Contributions, Permissions.Envelopes);
export const mayFollowOnlineGiving = may(Constructs.Contributions, Permissions.OnlineGiving);
