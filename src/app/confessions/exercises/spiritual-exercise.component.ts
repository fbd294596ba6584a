/*
 * Keeps a paged, searchable list of spiritual exercises and removes entries from it. Reads go
 * through one service and writes through another. A ListPage holds the filter and asks for rows
 * through the callback it is given, and ngOnInit starts the first load.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { Grid } from '@app/core/constants/limits';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import type { SpiritualExerciseDto, SpiritualExerciseFilterDto } from '../records/confession-records';
import { AddExerciseComponent } from './add-exercise.component';
import { AddExerciseService } from './add-exercise.service';
import { SpiritualExerciseService } from './spiritual-exercise.service';

/** A row's editor stays open until the list is loaded anew. */
type Row = SpiritualExerciseDto & { showEdit?: boolean };

/** The dialog in which the church service's spiritual exercises are kept. */
@Component({
  imports: [
    AddExerciseComponent,
    IconComponent,
    MatFormFieldModule,
    MatInput,
    MobileActionDirective,
    ModalTemplateComponent,
    NoDataResultComponent,
    SkeletonComponent,
    TranslatePipe,
  ],
  templateUrl: './spiritual-exercise.component.html',
  styleUrl: './spiritual-exercise.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SpiritualExerciseComponent implements OnInit {
  protected readonly service = inject(SpiritualExerciseService);
  /**
   * DestroyRef is injected while the field is initialised, because inject() throws outside an
   * injection context, for instance in a click handler. The callback receives the filter at each
   * load, starting from page 1 with no search text.
   */
  protected readonly list = new ListPage<SpiritualExerciseFilterDto, Row>(
    inject(DestroyRef),
    { Page: 1, PageSize: Grid.defaultPageSizeGridDesktop, SearchText: '' },
    (filter) => this.service.getSpiritualExerciseList(filter),
  );
  private readonly changes = inject(AddExerciseService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  ngOnInit(): void {
    this.list.load();
  }

  /**
   * Takes only the Id from the row. The request is built inside a callback, so confirmAndSave
   * decides when it is made. Afterwards the whole list is loaded again rather than one row being
   * cut out, and that also closes any row editor still open.
   */
  protected deleteExercise({ Id }: Row): void {
    this.requests.confirmAndSave(
      { msgKey: 'common.DeleteConfirmation' },
      () => this.changes.removeSpiritualExercise(Id),
      () => this.list.load(),
    );
  }
}
