import moment from 'moment';
import 'moment/locale/da';
import 'moment/locale/de';
import 'moment/locale/en-au';
import 'moment/locale/en-ca';
import 'moment/locale/en-gb';
import 'moment/locale/en-nz';
import 'moment/locale/es';
import 'moment/locale/fi';
import 'moment/locale/fr';
import 'moment/locale/it';
import 'moment/locale/nb';
import 'moment/locale/nl';
import 'moment/locale/nn';
import 'moment/locale/ru';
import 'moment/locale/sv';

// Each import above made its own locale the global one.
moment.locale('en');

// Texts in a form that moment does not know are read by the platform, which is wanted here.
moment.suppressDeprecationWarnings = true;
