import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, inject, Input, OnInit } from '@angular/core';
import { BaseComponent } from '@app/core/base/base-component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { DrawnPageService, type DrawnPath } from './drawn-page.service';

/** Shows a page that the service draws. It is asked of the service's own API and nowhere else. */
@Component({ selector: 'pn-drawn-page', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class DrawnPageComponent extends BaseComponent implements OnInit {
  @Input({ required: true }) path!: DrawnPath;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly service = new DrawnPageService('DrawnPageService', '');
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.requests.load(this.service.markupOf(this.path), (markup) =>
      this.element.replaceChildren(this.element.ownerDocument.createRange().createContextualFragment(markup ?? '')),
    );
  }
}
