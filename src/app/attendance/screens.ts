export { QrScanSelfCheckinComponent } from './self-check-in/qr-scan-self-checkin.component';
