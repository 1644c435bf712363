/** Pairs of English and Persian; a synopsis joins one of each list. */
type Pair = readonly [english: string, persian: string];

export const people: Pair[] = [
  ['A retired harbour pilot', 'یک راهنمای بازنشستهٔ بندر'],
  ['A young archivist', 'یک بایگان جوان'],
  ['A nurse on the night shift', 'پرستاری در شیفت شب'],
  ['The elder of two sisters', 'خواهر بزرگ‌تر'],
  ['A piano tuner', 'یک کوک‌کنندهٔ پیانو'],
  ['The last employee of a ferry company', 'آخرین کارمند یک شرکت کشتیرانی'],
  ['A village schoolteacher', 'یک آموزگار روستا'],
  ['A radio host with few listeners', 'یک مجری رادیو با شنوندگان اندک'],
  ['A widowed clockmaker', 'یک ساعت‌ساز تنها'],
  ['An apprentice mapmaker', 'شاگرد یک نقشه‌کش'],
  ['A family of beekeepers', 'خانواده‌ای زنبوردار'],
  ['A translator between jobs', 'مترجمی که تازه بیکار شده'],
  ['A former weather forecaster', 'یک هواشناس پیشین'],
  ['A lighthouse keeper on leave', 'فانوس‌بانی در مرخصی'],
];

export const events: Pair[] = [
  ['returns to a town that has been waiting', 'به شهری برمی‌گردد که چشم‌به‌راه بوده است'],
  ['finds a box of letters in the wrong house', 'در خانه‌ای اشتباهی جعبه‌ای نامه پیدا می‌کند'],
  ['takes over a shop nobody else wanted', 'مغازه‌ای را می‌گیرد که هیچ‌کس نمی‌خواست'],
  ['follows a signal to the far shore', 'رد یک علامت را تا ساحل دوردست می‌گیرد'],
  ['gets one winter to put things right', 'تنها یک زمستان برای جبران فرصت دارد'],
  ['shares a train compartment with a stranger', 'با غریبه‌ای هم‌کوپه می‌شود'],
  ['inherits a debt and a very old boat', 'یک بدهی و قایقی بسیار کهنه به ارث می‌برد'],
  ['agrees to keep a secret for a week', 'می‌پذیرد رازی را یک هفته نگه دارد'],
  ['opens a door that was painted shut', 'دری را باز می‌کند که سال‌ها بسته بود'],
  ['is asked to draw a map of a missing street', 'باید نقشهٔ خیابانی گمشده را بکشد'],
  ['misses the last bus and decides to walk', 'آخرین اتوبوس را از دست می‌دهد و پیاده راه می‌افتد'],
  ['hears a familiar voice on the wrong channel', 'صدایی آشنا را از موجی دیگر می‌شنود'],
];

type Tone = 'light' | 'dark' | 'warm';

export const endings: Record<Tone, Pair[]> = {
  light: [
    [
      'By Friday the whole street has an opinion about it.',
      'تا جمعه همهٔ محله درباره‌اش نظری دارند.',
    ],
    [
      'The plan is simple, and that is the trouble with it.',
      'نقشه ساده است و دردسر هم از همین است.',
    ],
    [
      'What follows involves a goat, a choir and a very small car.',
      'پای یک بز و گروه کر هم در میان است.',
    ],
    [
      'Nobody means any harm, which makes it worse.',
      'هیچ‌کس قصد بدی ندارد و همین کار را سخت‌تر می‌کند.',
    ],
    ['It was only meant to last an afternoon.', 'قرار بود فقط یک بعدازظهر طول بکشد.'],
  ],
  dark: [
    [
      'Someone has been there before, and left the light on.',
      'کسی پیش‌تر آن‌جا بوده و چراغ را روشن گذاشته است.',
    ],
    [
      'Every answer costs a little more than the last.',
      'هر پاسخ کمی گران‌تر از پاسخ پیشین تمام می‌شود.',
    ],
    ['The tide gives back only what it chooses.', 'دریا تنها آنچه را خود می‌خواهد پس می‌دهد.'],
    [
      'By morning, three people tell three different stories.',
      'تا صبح سه نفر سه داستان متفاوت می‌گویند.',
    ],
    ['The clock in the square has stopped for a reason.', 'ساعت میدان بی‌دلیل از کار نیفتاده است.'],
  ],
  warm: [
    [
      'What remains is a question nobody dared to ask.',
      'پرسشی می‌ماند که هیچ‌کس جرئت طرحش را نداشت.',
    ],
    [
      'Slowly, the days begin to belong to them again.',
      'روزها آرام‌آرام دوباره رنگ زندگی می‌گیرند.',
    ],
    [
      'Some things can be mended, and some only kept.',
      'بعضی چیزها را می‌شود درست کرد و بعضی را فقط نگه داشت.',
    ],
    ['The sea, as always, has the longer memory.', 'دریا مثل همیشه حافظهٔ بلندتری دارد.'],
    ['It takes a full year to say one sentence.', 'گفتن یک جمله یک سال تمام طول می‌کشد.'],
  ],
};

export const episodeNames = [
  'Low Water',
  'The Second Key',
  'What the Gulls Saw',
  'Salt',
  'A Room with the Light On',
  'Borrowed Time',
  'The Long Table',
  'North by Nothing',
  'Half a Confession',
  'Paper Boats',
  'The Quiet Hour',
  'Everything but the Rain',
  'Old Debts',
  'Undertow',
  'The Wrong Platform',
  'Small Print',
  'Signal Lost',
  'The Visitor',
  'Ash and Honey',
  'Twelve Steps Down',
  'The Loudest Silence',
  'Open Windows',
  'A Matter of Inches',
  'The Last Dry Match',
  'Homecoming',
  'Cold Tea',
  'The Map Is Wrong',
  'Tuesday, Again',
  'Glass Houses',
  'The Other Brother',
  'Lights Out',
  'One for the Road',
  'The Weight of Water',
  'Fair Warning',
  'Unsent',
  'The Far Shore',
  'Knots',
  'A Good Night for It',
  'The Third Option',
  'Thaw',
];

export const characters = {
  w: (
    'Ada Bridget Celia Dina Esme Flora Gwen Helen Iris Josie Kate Lena Mabel Nina Olive Pearl ' +
    'Rhea Stella Tess Vera'
  ).split(' '),
  m: (
    'Abel Bruno Colin Dexter Edgar Frank Gil Harvey Ike Joel Karl Lewis Max Ned Oliver Paul Ray ' +
    'Stan Tom Victor'
  ).split(' '),
  last: (
    'Ames Birch Cole Drake Ellis Frost Gale Hale Irwin Judd Knox Lark March North Odell Pike ' +
    'Reed Shaw Thorne Ward'
  ).split(' '),
};
