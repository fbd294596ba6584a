import '../base/install-helpers';
