import { NgModule } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInputModule } from '@angular/material/input';
import { MatMenuModule } from '@angular/material/menu';
import { RouterModule } from '@angular/router';
import { PermissionDirective } from '@app/core/permissions/permission.directive';
import { AltImageComponent } from './alt-image/alt-image.component';
import { AutocompleteMultiselectComponent } from './autocomplete-multiselect/autocomplete-multiselect.component';
import { CardLayoutComponent } from './card-layout/card-layout.component';
import { ChartToolbarComponent } from './chart-toolbar/chart-toolbar.component';
import { ColorPaletteComponent } from './color-palette/color-palette.component';
import { MultipleColorPaletteComponent } from './color-palette/multiple-color-palette.component';
import { ColorPickerComponent } from './color-picker/color-picker.component';
import { FORM_CONTROLS } from './controls/form-controls';
import { CustomFieldsModule } from './custom-fields/custom-fields.module';
import { ImageUploaderComponent } from './custom-fields/files/image-uploader.component';
import { DashboardCardComponent } from './dashboard-card/dashboard-card.component';
import { ConfirmTemplateComponent } from './dialogs/confirm-template.component';
import { ModalTemplateComponent } from './dialogs/modal-template.component';
import { ClickStopPropagationDirective } from './directives/click-stop-propagation.directive';
import { EnglishNumberDirective } from './directives/english-number.directive';
import { HelpIconDirective, InternalIdHelpDirective } from './directives/help.directives';
import { NoScrollDirective } from './directives/no-scroll.directive';
import { EditorComponent } from './editor/editor.component';
import { FieldErrorComponent } from './error/field-error.component';
import { BookingDirective } from './event-card/booking.directive';
import { EditInstanceDirective } from './event-card/edit-instance.directive';
import { OpenEventShareLinkDialogDirective } from './event-card/open-event-share-link-dialog.directive';
import { ToggleBookingDirective } from './event-card/toggle-booking.directive';
import { ToggleRestrictionDirective } from './event-card/toggle-restriction.directive';
import { FilesViewerComponent } from './files-viewer/files-viewer.component';
import { FabBtnDirective } from './floating-action/fab-btn.directive';
import { FabButtonComponent } from './floating-action/fab-button.component';
import { FabChildDirective } from './floating-action/fab-child.directive';
import { DisableButtonFormSubmitDirective } from './form-directives/disable-button-form-submit.directive';
import { ElementPosDirective } from './form-directives/element-pos.directive';
import { MarkAsteriskHiddenDirective } from './form-directives/mark-asterisk-hidden.directive';
import { PhoneNumberDirective } from './form-directives/phone-number.directive';
import { ScrollToInvalidControlDirective } from './form-directives/scroll-to-invalid-control.directive';
import { TabIndexDirective } from './form-directives/tab-index.directive';
import { IconComponent } from './icon/icon.component';
import { IconAsImageComponent } from './icon-as-image/icon-as-image.component';
import { SrcDirective } from './images/src.directive';
import { LabelValuePairComponent } from './label-value-pair/label-value-pair.component';
import { ContentHeightDirective } from './layout/content-height.directive';
import { DirDirective } from './layout/dir.directive';
import { ElementDataDirective } from './layout/element-data.directive';
import { FabPositionDirective } from './layout/fab-position.directive';
import { TrackAnchorLinksDirective } from './layout/track-anchor-links.directive';
import { MapComponent } from './map/map.component';
import { MapEmbedComponent } from './map/map-embed.component';
import { EmptyValueDirective } from './member-fields/empty-value.directive';
import { HideElementWhenNoChildDirective } from './member-fields/hide-element-when-no-child.directive';
import { MemberFieldDirective } from './member-fields/member-field.directive';
import { MemberFieldHostDirective } from './member-fields/member-field-host.directive';
import { ParentEmptyValueDirective } from './member-fields/parent-empty-value.directive';
import { MemberInfoComponent } from './member-info/member-info.component';
import { MobileActionDirective } from './mobile-action/mobile-action.directive';
import { NavCharsListComponent } from './nav-chars/nav-chars-list.component';
import { NoDataResultComponent } from './no-data/no-data-result.component';
import { PageHeaderComponent } from './page-header/page-header.component';
import { PasswordStrengthComponent } from './password-strength/password-strength.component';
import * as pipes from './pipes';
import { RecordInfoComponent } from './record-info/record-info.component';
import { InputMobileSearchDirective } from './search/input-mobile-search.directive';
import { SearchComponent } from './search/search.component';
import { SegmentComponent } from './segment/segment.component';
import { SkeletonComponent } from './skeleton/skeleton.component';
import { SocialShareComponent } from './social-share/social-share.component';
import { TABLE } from './table/table';
import { AccordionToggleComponent } from './toggles/accordion-toggle.component';
import { SinglePluralTextComponent } from './toggles/single-plural-text.component';
import { SlideToggleComponent } from './toggles/slide-toggle.component';
import { ToggleCheckMarkComponent } from './toggles/toggle-check-mark.component';
import { ToolbarComponent } from './toolbar/toolbar.component';
import { TranslateChildModule } from './translate-child.module';
import { UploaderComponent } from './upload/uploader.component';
import { UploaderWzCropComponent } from './upload/uploader-wz-crop.component';

const DISPLAY = [
  CardLayoutComponent,
  ChartToolbarComponent,
  DashboardCardComponent,
  FabButtonComponent,
  FilesViewerComponent,
  IconAsImageComponent,
  IconComponent,
  LabelValuePairComponent,
  MemberInfoComponent,
  NoDataResultComponent,
  PageHeaderComponent,
  RecordInfoComponent,
  SinglePluralTextComponent,
  SkeletonComponent,
  SocialShareComponent,
  ToggleCheckMarkComponent,
  ToolbarComponent,
];

const CONTROLS = [
  AccordionToggleComponent,
  AltImageComponent,
  AutocompleteMultiselectComponent,
  ColorPaletteComponent,
  ColorPickerComponent,
  EditorComponent,
  FieldErrorComponent,
  ImageUploaderComponent,
  InputMobileSearchDirective,
  MapComponent,
  MapEmbedComponent,
  MultipleColorPaletteComponent,
  NavCharsListComponent,
  PasswordStrengthComponent,
  SearchComponent,
  SegmentComponent,
  SlideToggleComponent,
  UploaderComponent,
  UploaderWzCropComponent,
];

const DIALOGS = [ConfirmTemplateComponent, ModalTemplateComponent];

const DIRECTIVES = [
  BookingDirective,
  ClickStopPropagationDirective,
  ContentHeightDirective,
  DirDirective,
  DisableButtonFormSubmitDirective,
  EditInstanceDirective,
  ElementDataDirective,
  ElementPosDirective,
  EmptyValueDirective,
  EnglishNumberDirective,
  FabBtnDirective,
  FabChildDirective,
  FabPositionDirective,
  HelpIconDirective,
  HideElementWhenNoChildDirective,
  InternalIdHelpDirective,
  MarkAsteriskHiddenDirective,
  MemberFieldDirective,
  MemberFieldHostDirective,
  MobileActionDirective,
  NoScrollDirective,
  OpenEventShareLinkDialogDirective,
  ParentEmptyValueDirective,
  PhoneNumberDirective,
  ScrollToInvalidControlDirective,
  SrcDirective,
  TabIndexDirective,
  ToggleBookingDirective,
  ToggleRestrictionDirective,
  TrackAnchorLinksDirective,
];

const PIPES = [
  pipes.PnCurrencyPipe,
  pipes.PnDatePipe,
  pipes.PnDateTimePipe,
  pipes.PnFilterPipe,
  pipes.PnGroupByPipe,
  pipes.PnHighlightPipe,
  pipes.PnSortPipe,
  pipes.PnTimePipe,
  pipes.PnTrimStringPipe,
  pipes.SafePipe,
];

const MODULES = [
  CustomFieldsModule,
  MatFormFieldModule,
  MatInputModule,
  MatMenuModule,
  ReactiveFormsModule,
  RouterModule,
  TranslateChildModule,
];

const SHARED = [
  ...DISPLAY,
  ...CONTROLS,
  ...FORM_CONTROLS,
  ...DIALOGS,
  ...DIRECTIVES,
  ...PIPES,
  ...TABLE,
  PermissionDirective,
  ...MODULES,
];

/** Everything shared at once: agreed, and used nowhere. A component imports only what its template names. */
@NgModule({ imports: SHARED, exports: SHARED })
export class SharedModule {}
