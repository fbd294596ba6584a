import { Actions } from '@app/core/constants/actions';
import { PnNavigation } from '@app/core/navigation/pn-navigation';

/** Opens the contributions page for one batch, fund or method. */
export function showContributionsOf(navigation: PnNavigation, key: 'batchId' | 'fundId' | 'methodId', id: number): void {
  void navigation.navigateByUrl(`${Actions.Core.Contributions.pageUrl}?${key}=${id}`);
}
