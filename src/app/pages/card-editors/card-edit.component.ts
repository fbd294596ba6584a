import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { MatRadioModule } from '@angular/material/radio';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, Subscription, take } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { TranslateService } from '@app/core/translate/translate.service';
import { SELECT } from '@app/shared/controls/option-list/choose-by-typing.directive';
import { ImageUploaderComponent } from '@app/shared/custom-fields/files/image-uploader.component';
import { EditorComponent } from '@app/shared/editor/editor.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SURROUNDING_BUILDER } from '../builder/builder-tokens';
import { CardType, CardVisibility, TextAlignment, VideoType } from '../cards/card-enums';
import type { CardChoice } from '../cards/card-records';
import type { CardValue } from '../cards/card-value';
import { DashboardBuilderService } from '../cards/dashboard-builder.service';
import { withoutVideoPrefix } from '../cards/media-addresses';
import { editedCardsOf } from '../cards/page-card-mapper';
import { ControlChange, EditControlBase } from '../editors/edit-control-base';
import { MatchesDirective } from '../editors/matches.directive';
import { CardCalendarsComponent } from './card-calendars.component';
import { CARD_FORMS, CardForm, ChoiceField, LOOSE_ADDRESS } from './card-forms';

const VIDEO_BOXES = [
  {
    type: VideoType.youTube,
    name: 'videoTypes.youtube',
    label: 'staticControls.videoCard.youtubeVideoIdLbl',
    examples: 'AbCdEfGhIjk, 1a2B3c4D5e6',
  },
  {
    type: VideoType.vimeo,
    name: 'videoTypes.vimeo',
    label: 'staticControls.videoCard.vimeoVideoIdLbl',
    examples: '100000001, 100000002',
  },
  { type: VideoType.link, name: 'videoTypes.other', label: 'common.link', examples: '' },
];

/** The editor of every kind of card; `CARD_FORMS` says what each shows. Its boxes write into the card as they change. */
@Component({
  selector: 'pn-card-edit',
  imports: [
    CardCalendarsComponent,
    EditorComponent,
    FormsModule,
    ImageUploaderComponent,
    MatInputModule,
    MatRadioModule,
    SELECT,
    MatSlideToggle,
    MatchesDirective,
    TranslatePipe,
  ],
  templateUrl: './card-edit.component.html',
  styles: `
    form {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-3);
    }

    small {
      color: var(--text-soft);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CardEditComponent extends EditControlBase<CardValue> implements OnInit {
  private readonly service = inject(DashboardBuilderService);
  private readonly builder = inject(SURROUNDING_BUILDER);
  private readonly navigation = inject(PnNavigation);
  private readonly translate = inject(TranslateService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private waitForId?: Subscription;

  protected cardForm!: CardForm;
  protected choices: CardChoice[] | null = null;
  protected readonly videoBoxes = VIDEO_BOXES;
  protected readonly looseAddress = LOOSE_ADDRESS;
  protected readonly audiences = [
    { value: CardVisibility.Guest, label: 'dashboardBuilder.toggleGuest' },
    { value: CardVisibility.Member, label: 'dashboardBuilder.toggleMember' },
    { value: CardVisibility.Both, label: 'dashboardBuilder.bothView' },
  ];
  protected readonly alignments = [
    { value: TextAlignment.Left, label: this.translate.isRtl ? 'common.textAlignment.right' : 'common.textAlignment.left' },
    { value: TextAlignment.Center, label: 'common.textAlignment.center' },
    { value: TextAlignment.Right, label: this.translate.isRtl ? 'common.textAlignment.left' : 'common.textAlignment.right' },
  ];

  override get state(): ControlChange {
    return { value: this.value };
  }

  protected get videoBox(): (typeof VIDEO_BOXES)[number] {
    return VIDEO_BOXES.find(({ type }) => type === this.value.videoType) ?? VIDEO_BOXES[0];
  }

  /** A list of events shows what its card will be called without a title. */
  protected get textPlaceholder(): string {
    return this.controlType === CardType.UpcomingEvents
      ? this.translate.instant('dashboardPage.eventsWidgetTitle', { daysCount: this.value.days ?? 0 })
      : this.translate.instant('staticControls.startTyping');
  }

  ngOnInit(): void {
    this.cardForm = CARD_FORMS[this.controlType]!;
    const field = this.cardForm.fields.find((one) => one.kind === 'choice');
    if (field) this.requests.load(field.load(this.service), (choices) => (this.choices = choices ?? []));
  }

  protected choose(field: ChoiceField, id: number): void {
    const choice = this.choices?.find(({ Key }) => Key === id);
    if (choice) Object.assign(this.value, { [field.name]: id }, field.copy(choice));
  }

  protected typeVideo(box: HTMLInputElement): void {
    const isLink = this.value.videoType === VideoType.link;
    this.value.videoId = isLink ? box.value : withoutVideoPrefix(box.value);
    if (box.value !== this.value.videoId) box.value = this.value.videoId;
  }

  protected openSettings(): void {
    void this.navigation.navigateByUrl(Actions.Core.MemberAccess.pageUrl);
  }

  /** A new page card is stored first: its content needs its id. */
  protected manageContent(): void {
    if (this.value.id) return this.openContent(this.value.id);
    this.waitForId?.unsubscribe();
    const ownId$ = this.builder.afterSaveControl.pipe(
      filter((id) => id === this.value.id),
      take(1),
    );
    this.waitForId = this.requests.listen(ownId$, (id) => this.openContent(id));
    this.saveControl.next({ closeEditMode: false });
  }

  private openContent(id: number): void {
    this.requests.ask(this.service.getAccountCards(id), (page) => {
      if (page) this.builder.addTemporarySection(id, this.value.title ?? '', editedCardsOf(page.Cards ?? []));
    });
  }
}
