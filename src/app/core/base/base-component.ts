import { ElementRef } from '@angular/core';
import { Actions } from '../constants/actions';
import { LocationUtility } from '../navigation/location.utility';
import { BaseUtility } from './base-utility';

/** The area of the signed-in layout that shows a placeholder while it is empty. */
const BODY_CONTENT = 'dvBodyContent';

/** For screens that ask about the page or the window they stand on; others need no base. */
export class BaseComponent extends BaseUtility {
  /** A page that draws its own template shows neither older content nor the placeholder. */
  clearBodyContentWithoutSkeleton(): void {
    const body = document.getElementById(BODY_CONTENT);
    body?.replaceChildren();
    body?.classList.remove('skeleton');
  }

  GetMemberDashboardUrl(memberId: number | string): string {
    return memberDashboardUrl(memberId);
  }

  /** The path and query of the page, without the church service id. */
  getCurrentPageUrl(): string {
    const location = new LocationUtility();
    return location.getUrlWithoutServiceId(location.currentUrl);
  }

  convertlistToMatrix<T>(list: readonly T[], size: number): T[][] {
    const rows: T[][] = [];
    for (let start = 0; start < list.length; start += size) rows.push(list.slice(start, start + size));
    return rows;
  }

  getFirstValidationError(elementRef: ElementRef<HTMLElement>): string | undefined {
    return firstValidationError(elementRef.nativeElement);
  }
}

export function firstValidationError(form: HTMLElement): string | undefined {
  const shown = form.querySelectorAll('pn-error, mat-error, .validation-error');
  return Array.from(shown, (message) => message.textContent?.trim()).find(Boolean);
}

export function memberDashboardUrl(memberId: number | string): string {
  return `${Actions.Core.Member.getMemberDashboardUrl}/${memberId}`;
}
