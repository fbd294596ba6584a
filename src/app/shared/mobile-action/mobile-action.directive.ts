/*
 * Describes its host button as an action and hands that to the shared service, which publishes the
 * list. Each content check builds a fresh description and registers it only if something differs,
 * and destruction withdraws it by id. A tap on the published action clicks the real button, so the
 * button's own handlers do the work.
 */
import {
  AfterContentChecked,
  booleanAttribute,
  Directive,
  ElementRef,
  inject,
  Input,
  numberAttribute,
  OnDestroy,
} from '@angular/core';
import { createGuid } from '@app/core/base/values';
import { escapeHtml } from '@app/core/translate/escape-values';
import { ACTION_ICONS, MobileAction } from './mobile-action';
import { MobileActionService } from './mobile-action.service';

/** On phones the button leaves its place and is offered in the title bar of its page or dialog. */
@Directive({
  selector: '[mobileAction]',
  host: { class: 'mobile-action', '[attr.title]': 'title || null', '[attr.disabled]': "disabled ? '' : null" },
})
export class MobileActionDirective implements AfterContentChecked, OnDestroy {
  /** A kind of action that has an icon, or the label itself. */
  @Input('mobileAction') action = '';
  @Input() title = '';
  @Input({ transform: numberAttribute }) order = 0;
  @Input({ transform: booleanAttribute }) disabled = false;
  @Input({ transform: booleanAttribute }) mostUsed = false;
  @Input() cssClass = '';
  /** Set by what watches the button's work. */
  loading = false;

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly service = inject(MobileActionService);
  private readonly id = createGuid();
  private registered?: MobileAction;

  ngAfterContentChecked(): void {
    const action = this.describe();
    // Without this comparison every change detection pass would publish the list again.
    if (isSame(action, this.registered)) return;
    this.registered = action;
    this.service.set(action);
  }

  ngOnDestroy(): void {
    this.service.remove(this.id);
  }

  private describe(): MobileAction {
    const icon = ACTION_ICONS[this.action];
    // The title comes first for the name, then the button's text. With neither, a kind that has an
    // icon stays nameless, while a plain label such as "Print" is used itself.
    return {
      id: this.id,
      key: this.action,
      outlet: this.outlet,
      order: this.order,
      mostUsed: this.mostUsed,
      icon,
      name: escapeHtml(this.title || this.host.textContent?.trim() || (icon ? '' : this.action)),
      disabled: this.disabled,
      cssClass: this.cssClass,
      loading: this.loading,
      clickFn: this.click,
    };
  }

  private get outlet(): string | undefined {
    // A button within a dialog gets an outlet named after its overlay pane: the id "cdk-overlay-3"
    // gives "modal-cdk-overlay-3". Elsewhere it is undefined.
    const pane = this.host.closest('mat-dialog-container')?.closest('.cdk-overlay-pane');
    return pane ? `modal-${pane.id}` : undefined;
  }

  /**
   * A property rather than a method, so that each description carries the same function and isSame
   * can compare it by identity.
   */
  private readonly click = (): void => {
    if (!this.disabled) this.host.click();
  };
}

function isSame(one: MobileAction, other?: MobileAction): boolean {
  return !!other && (Object.keys(one) as (keyof MobileAction)[]).every((name) => one[name] === other[name]);
}
