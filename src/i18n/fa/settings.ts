import type { StringDictionary } from '@/i18n/textKeys';

export const settings: StringDictionary['settings'] = {
  language: {
    title: 'زبان',
    label: 'زبان برنامه',
    fa: 'فارسی',
    en: 'English',
    hint: 'فارسی راست‌به‌چپ چیده می‌شود و انگلیسی چپ‌به‌راست.',
    restartTitle: 'نیاز به راه‌اندازی دوباره',
    restartBody: 'برای اینکه چیدمان عوض شود، Vondrel را ببندید و دوباره باز کنید.',
  },
  notifications: {
    title: 'اعلان‌ها',
    loading: 'در حال بارگذاری تنظیمات…',
    backToProfile: 'بازگشت به پروفایل',
    masterSubtitle: 'انتخاب کنید Vondrel کِی و چطور خبرتان کند.',
    sections: {
      delivery: 'روش دریافت',
      deliverySubtitle: 'برای هر نوع اعلان بگویید کجا به دستتان برسد.',
      quietHours: 'ساعت‌های سکوت',
      quietHoursSubtitle: 'در این ساعت‌ها اعلانی به گوشی فرستاده نمی‌شود.',
      app: 'برنامه',
    },
    matrix: {
      inApp: 'داخل برنامه',
      inAppHint: '(Vondrel)',
      push: 'Push',
      pushHint: '(گوشی)',
    },
    quietHours: {
      enable: 'فعال کردن ساعت‌های سکوت',
      enableHint: 'اعلان‌های گوشی بی‌صدا می‌مانند.',
      from: 'از',
      to: 'تا',
      sheetFrom: 'ساعت‌های سکوت — از',
      sheetTo: 'ساعت‌های سکوت — تا',
    },
    badge: {
      title: 'نمایش شمارنده',
      subtitle: 'تعداد اعلان‌های خوانده‌نشده روی آیکون برنامه نشان داده شود.',
    },
    errors: {
      loadTitle: 'تنظیمات بارگذاری نشد',
      saveTitle: 'ذخیره نشد',
    },
    types: {
      tv_new_episodes: {
        title: 'قسمت‌های تازه',
        subtitle: 'وقتی قسمت تازه‌ای از سریال‌هایی که دنبال می‌کنید بیاید.',
      },
      tv_new_series: {
        title: 'سریال‌های تازه',
        subtitle: 'وقتی پخش سریال تازه‌ای شروع شود.',
      },
      movie_theater_releases: {
        title: 'اکران سینما',
        subtitle: 'وقتی فیلمی از فهرست تماشایتان روی پرده برود.',
      },
      movie_digital_releases: {
        title: 'انتشار دیجیتال',
        subtitle: 'وقتی نسخهٔ دیجیتال فیلمی از فهرست تماشایتان منتشر شود.',
      },
      new_trailers: {
        title: 'تریلرهای تازه',
        subtitle: 'وقتی برای عنوان‌هایی که دنبال می‌کنید تریلر تازه بیاید.',
      },
      cinemascore_grade: {
        title: 'نمره‌های CinemaScore',
        subtitle: 'وقتی تماشاگران CinemaScore به فیلمی نمره بدهند.',
      },
      badge_unlocked: {
        title: 'نشان‌های تازه',
        subtitle: 'وقتی نشان تازه‌ای بگیرید.',
      },
      xp_activity: {
        title: 'فعالیت XP',
        subtitle: 'وقتی XP می‌گیرید.',
      },
      level_up: {
        title: 'سطح بالاتر',
        subtitle: 'وقتی در Vondrel به سطح تازه‌ای برسید.',
      },
      new_follower: {
        title: 'دنبال‌کننده‌های تازه',
        subtitle: 'وقتی کسی شما را دنبال کند.',
      },
      followed_updates: {
        title: 'خبر از دنبال‌شده‌ها',
        subtitle:
          'تریلر، شروع پخش، اکران، انتشار دیجیتال و استریم تازه از آدم‌ها، استودیوها، شبکه‌ها و سرویس‌هایی که دنبال می‌کنید.',
      },
      feed_like: {
        title: 'پسندهای فید',
        subtitle: 'وقتی کسی پست شما را در فید بپسندد.',
      },
      feed_comment: {
        title: 'نظرهای فید',
        subtitle: 'وقتی کسی زیر پست شما در فید نظر بنویسد.',
      },
      together: {
        title: 'اعلان‌های «با هم»',
        subtitle: 'نظرسنجی، انتخاب عنوان، قرار شب تماشا و شروع و پایان تماشا در گروه‌هایتان.',
      },
      monthly_recap: {
        title: 'مرور ماهانه',
        subtitle: 'وقتی مرور تماشای این ماهتان آماده شود.',
      },
      yearly_recap: {
        title: 'مرور سالانه',
        subtitle: 'وقتی مرور تماشای امسالتان آماده شود.',
      },
      on_this_day: {
        title: 'در چنین روزی',
        subtitle: 'یادآوری فیلمی که سال پیش در همین روز دیدید یا سریالی که تمام کردید.',
      },
      admin_broadcast: {
        title: 'اطلاعیه‌ها',
        subtitle: 'خبرها و تازه‌های Vondrel از طرف تیم ما.',
      },
      watch_feedback: {
        title: 'امتیاز به آنچه دیدید',
        subtitle: 'وقتی زمان‌سنج تماشا تمام شد، نظرتان را دربارهٔ آن قسمت یا فیلم می‌پرسیم.',
      },
    },
  },
};
