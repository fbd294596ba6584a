import { ChangeDetectionStrategy, Component, DestroyRef, ElementRef, inject, Input, OnInit } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { BaseApiService } from '@app/core/data/base-api.service';
import { ScreenRequests } from '@app/shared/requests/screen-requests';

/** The only pages whose markup is taken as it comes, with its scripts. */
export type DrawnPath = 'Admin/Index' | 'Admin/ChurchServices' | 'Core/Import';

class DrawnPageService extends BaseApiService {
  markupOf(path: DrawnPath): Observable<string | null> {
    return this.getResultData(path);
  }
}

/** Shows a page that the service draws. It is asked of the service's own API and nowhere else. */
@Component({ selector: 'pn-drawn-page', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class DrawnPageComponent extends BaseComponent implements OnInit {
  @Input({ required: true }) path!: DrawnPath;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  constructor() {
    super('DrawnPageComponent');
  }

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.requests.load(new DrawnPageService('DrawnPageService', '').markupOf(this.path), (markup) =>
      this.element.replaceChildren(this.element.ownerDocument.createRange().createContextualFragment(markup ?? '')),
    );
  }
}
