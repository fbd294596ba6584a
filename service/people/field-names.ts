import { MemberFieldConfiguration } from '@app/core/state/member-fields';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { SystemField } from './field-parts';

/** The standard fields as headings of an exported table and as choices of a search call them. */
const names: Record<SystemField, Text> = {
  Name: { en: 'Name', ar: 'الاسم' },
  Photo: { en: 'Photo', ar: 'الصورة' },
  BirthDate: { en: 'Birth Date', ar: 'تاريخ الميلاد' },
  Gender: { en: 'Gender', ar: 'النوع' },
  Mobile: { en: 'Mobile', ar: 'الموبايل' },
  Email: { en: 'Email', ar: 'البريد الإلكتروني' },
  Telephone: { en: 'Home Phone', ar: 'هاتف المنزل' },
  Facebook: { en: 'Facebook', ar: 'فيسبوك' },
  Job: { en: 'Job', ar: 'الوظيفة' },
  WorkPlace: { en: 'Workplace', ar: 'مكان العمل' },
  TalentsAndHobbies: { en: 'Talents and Hobbies', ar: 'المواهب والهوايات' },
  EducationType: { en: 'Education Type', ar: 'نوع التعليم' },
  Qualification: { en: 'Qualification', ar: 'المؤهل' },
  Grades: { en: 'Grade', ar: 'الصف' },
  EducationPlace: { en: 'Place of Education', ar: 'مكان الدراسة' },
  CityName: { en: 'State', ar: 'المحافظة / الولاية' },
  AreaName: { en: 'City', ar: 'المدينة' },
  ZipCode: { en: 'Zip Code', ar: 'الرمز البريدي' },
  Address: { en: 'Address on the Map', ar: 'العنوان على الخريطة' },
  AddressLine: { en: 'Address', ar: 'العنوان' },
  Building: { en: 'Building', ar: 'المبنى' },
  Floor: { en: 'Floor', ar: 'الدور' },
  Flat: { en: 'Apartment', ar: 'الشقة' },
  Directions: { en: 'Directions', ar: 'العنوان (سطر ثانٍ)' },
  FatherName: { en: 'Father of Confession', ar: 'أب الاعتراف' },
  Church: { en: 'Church', ar: 'الكنيسة' },
  Deacon: { en: 'Deacon', ar: 'شماس' },
  SocialStatus: { en: 'Marital Status', ar: 'الحالة الاجتماعية' },
  JoinDate: { en: 'Join Date', ar: 'تاريخ الانضمام' },
  MarriageDate: { en: 'Anniversary', ar: 'تاريخ الزواج' },
  EngagementDate: { en: 'Engagement Date', ar: 'تاريخ الخطوبة' },
  GroupName: { en: 'Groups', ar: 'المجموعات' },
  Note: { en: 'Notes', ar: 'الملاحظات' },
  FamilyMember: { en: 'Family', ar: 'الأسرة' },
  SSN: { en: 'National ID Number', ar: 'الرقم القومي' },
  BaptismDate: { en: 'Baptism Date', ar: 'تاريخ المعمودية' },
  BaptismLocation: { en: 'Place of Baptism', ar: 'مكان المعمودية' },
  HideFromMemberDirectory: { en: 'Hidden from the Directory', ar: 'مخفي من الدليل' },
};

export function fieldName(call: Call, field: MemberFieldConfiguration): string {
  return field.IsCustomField ? field.FieldConfigurationDto.Alias : call.say(names[field.ColumnKeyString as SystemField]);
}
