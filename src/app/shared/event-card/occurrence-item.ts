import { Directive, inject, OnChanges, TemplateRef, ViewContainerRef } from '@angular/core';
import { Security } from '@app/core/constants/security';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';

type Permission = (typeof Security.Permissions)[keyof typeof Security.Permissions];

/** An entry of a card's menu that decides itself whether it stands there and what a click on it does. */
@Directive()
export abstract class OccurrenceItem implements OnChanges {
  isVisible = false;
  private readonly template = inject(TemplateRef);
  private readonly container = inject(ViewContainerRef);
  private readonly rights = inject(MemberSecurityService);

  ngOnChanges(): void {
    this.container.clear();
    this.isVisible = this.isAllowed();
    if (!this.isVisible) return;
    const { rootNodes } = this.container.createEmbeddedView(this.template);
    rootNodes.find((node) => node instanceof HTMLElement)?.addEventListener('click', () => this.run());
  }

  protected abstract isAllowed(): boolean;

  protected run(): void {}

  protected holds(permission: Permission): boolean {
    return this.rights.isAllowedConstruct(Security.Constructs.ScheduleDates, permission);
  }
}
