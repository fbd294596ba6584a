import { AsyncPipe, NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, ElementRef, inject, Input } from '@angular/core';
import { MatMenu, MatMenuItem, MatMenuTrigger } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { pressCount } from '@app/core/layers/press-count';
import { IconComponent } from '../icon/icon.component';
import { MobileAction, MobileActionKey } from './mobile-action';
import { MobileActionService } from './mobile-action.service';

interface ActionGroups {
  search?: MobileAction;
  mostUsed: MobileAction[];
  others: MobileAction[];
}

/** The buttons of a page or of a dialog in its title bar, where a phone shows them. */
@Component({
  selector: 'mobile-actions-view',
  imports: [AsyncPipe, IconComponent, MatMenu, MatMenuItem, MatMenuTrigger, NgTemplateOutlet, TranslatePipe],
  templateUrl: './mobile-actions-view.component.html',
  styleUrl: './mobile-actions-view.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MobileActionsViewComponent {
  /** Named inside a dialog, whose own actions it shows; without it the page's actions show. */
  @Input() outlet?: string;

  /** The action's own button hears a click without a count, so the second half of a double press is dropped here. */
  protected readonly pressCount = pressCount;
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly groups$ = inject(MobileActionService).actions.pipe(map((actions) => this.group(actions)));

  private group(actions: MobileAction[]): ActionGroups {
    const outletId = this.outlet && `${this.outlet}-${this.host.closest('.cdk-overlay-pane')?.id}`;
    const own = actions.filter(({ outlet }) => outlet === outletId).sort((a, b) => a.order - b.order);
    const isSearch = ({ key }: MobileAction) => key === MobileActionKey.Search;
    return {
      search: own.find(isSearch),
      mostUsed: own.filter((action) => !isSearch(action) && action.mostUsed),
      others: own.filter((action) => !isSearch(action) && !action.mostUsed),
    };
  }
}
