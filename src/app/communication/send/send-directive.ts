import {
  booleanAttribute,
  Directive,
  EventEmitter,
  inject,
  Input,
  OnDestroy,
  OnInit,
  Output,
  TemplateRef,
  ViewContainerRef,
} from '@angular/core';
import { Subject } from 'rxjs';
import { objectDeepCopy } from '@app/core/base/values';
import { Actions } from '@app/core/constants/actions';
import { PermissionService } from '@app/core/permissions/permission.service';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { type Channel, mayWriteBy, openMessageDialog } from '@app/shared/dialogs/message-channels';

/** Where a page puts its filter when a send directive asks for it. */
export type FilterChannel = Pick<Subject<object>, 'next'>;

/**
 * The base of the directives that make a page's control write to the people of its list:
 *
 *     <ng-template sendSms (getFilter)="$event.next(filter)" (afterSend)="clearSelection()"><button>…</button></ng-template>
 *
 * The control is drawn only for who may use it.
 */
@Directive()
export abstract class SendDirective implements OnInit, OnDestroy {
  /** The method that answers the recipients of a filter; that of the people list unless named. */
  @Input() actionUrl?: string | null;
  @Input({ transform: booleanAttribute }) hideCommunicateWithFilter = false;
  @Output() readonly getFilter = new EventEmitter<FilterChannel>();
  @Output() readonly afterSend = new EventEmitter<void>();

  protected abstract readonly channel: Channel;
  protected readonly rights = inject(PermissionService).holders.members;
  private readonly dialogs = inject(DialogService);
  private readonly control = inject(TemplateRef);
  private readonly place = inject(ViewContainerRef);
  private readonly filters = new Subject<object>();

  ngOnInit(): void {
    if (!mayWriteBy(this.channel, this.rights)) return;
    const { rootNodes } = this.place.createEmbeddedView(this.control);
    rootNodes.find((node): node is Element => node instanceof Element)?.addEventListener('click', () => this.clicked());
    this.filters.subscribe((filter) => this.openDialog(objectDeepCopy(filter)));
  }

  ngOnDestroy(): void {
    this.filters.complete();
  }

  protected clicked(): void {
    this.getFilter.emit(this.filters);
  }

  private openDialog(filter: object): void {
    const { actionUrl, channel, hideCommunicateWithFilter } = this;
    const data = {
      url: actionUrl || Actions.Core.Member.listMemberUrl,
      // For an e-mail the page's filter names the operation itself, where its method needs one.
      filter: channel.name === 'email' ? filter : { ...filter, OperationType: channel.operation },
      hideCommunicateWithFilter,
    };
    openMessageDialog(this.dialogs, channel, data, () => this.afterSend.emit());
  }
}
