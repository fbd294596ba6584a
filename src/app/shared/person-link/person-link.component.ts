import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { memberDashboardUrl } from '@app/core/base/base-component';
import { PermissionService } from '@app/core/permissions/permission.service';
import { withoutDirectionOverrides } from '@app/core/utilities/direction-overrides';
import { PnModalService } from '../dialogs/pn-modal.service';

/**
 * A person's name that opens their dashboard; plain text for somebody without an id, such as a guest, and for whoever
 * may not open people.
 * A long name is cut, and a name in another script doesn't turn the text around it.
 */
@Component({
  selector: 'pn-person-link',
  template: `@if ((memberId() ?? 0) > 0 && people.read) {
      <button type="button" class="btn-link name" dir="auto" [title]="name()" (click)="open($event)">{{ name() }}</button>
    } @else {
      <span class="name" dir="auto" [title]="name()">{{ name() }}</span>
    }`,
  styles: `
    :host {
      display: inline-flex;
      min-width: 0;
      max-width: 100%;
    }
    .name {
      min-width: 0;
      max-width: 20rem;
      /* Arabic letters reach below the line. */
      overflow-x: clip;
      text-align: -webkit-match-parent;
      text-align: match-parent;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PersonLinkComponent {
  readonly memberId = input<number | null>();
  readonly name = input('', { transform: withoutDirectionOverrides });
  readonly opened = output<void>();
  protected readonly people = inject(PermissionService).holders.members;
  private readonly modals = inject(PnModalService);

  protected open(click: Event): void {
    // The row or card around the name may open something else.
    click.stopPropagation();
    this.modals.openModal(memberDashboardUrl(this.memberId()!));
    this.opened.emit();
  }
}
