import { Location } from '@angular/common';
import { DestroyRef, Directive, inject, OnInit } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { BaseComponent } from '@app/core/base/base-component';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PreviousRouteService } from '@app/core/navigation/previous-route.service';
import { Globals } from '@app/core/state/globals';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { MemberElectionService } from '../member-election.service';

/** The base of the pages on which a member takes part in one election. */
@Directive()
export abstract class MemberElectionPage extends BaseComponent implements OnInit {
  protected readonly electionChurchId = Number(inject(ActivatedRoute).snapshot.params['id']);
  protected readonly service = inject(MemberElectionService);
  protected readonly requests = new ScreenRequests(inject(DestroyRef));

  private readonly previousRoute = inject(PreviousRouteService);
  private readonly history = inject(Location);
  private readonly navigation = inject(PnNavigation);
  private readonly globals = inject(Globals);

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.load();
  }

  protected abstract load(): void;

  protected leaveForHome(): void {
    if (this.previousRoute.getPreviousUrl()) this.history.back();
    else void this.navigation.navigateByUrl(this.globals.currentUserSettingsVm?.Menu.DashboardUrl ?? '/');
  }
}
