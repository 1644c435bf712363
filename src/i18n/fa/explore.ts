import type { StringDictionary } from '@/i18n/textKeys';

export const explore: StringDictionary['explore'] = {
title:'جستجو',searchPlaceholder:'جستجوی فیلم، سریال، بازیگر، کاربر…',searchAria:'جستجو',clearSearch:'پاک کردن جستجو',categoryTabsAria:'دسته‌های جستجو',backToSearch:'بازگشت به جستجو',
tabs:{
top:'برترین',movie:'فیلم',tv:'سریال',actor:'بازیگر',users:'کاربران',lists:'فهرست‌ها'},
advanced:{
button:'جستجوی پیشرفته',title:'جستجوی پیشرفته',subtitle:'دقیقاً همان چیزی را که می‌خواهید پیدا کنید.',release:'انتشار',ratings:'امتیازها',year:'سال',type:'نوع',genre:'ژانر',imdb:'امتیاز IMDb',rottenTomatoes:'راتن تومیتوز',metacritic:'متاکریتیک',letterboxd:'لترباکسد',imdbVotes:'تعداد رأی IMDb',any:'همه',resetAll:'بازنشانی همه',showResults:'نمایش نتایج',closePicker:'بستن گزینه‌ها'},
sections:{
movies:'فیلم‌ها',tvShows:'سریال‌ها',actors:'بازیگران',users:'کاربران',myLists:'فهرست‌های من',publicLists:'فهرست‌های عمومی کاربران',officialLists:'فهرست‌های رسمی',collections:'مجموعه‌ها',streaming:'سرویس‌های پخش آنلاین',networks:'شبکه‌ها',studios:'استودیوها',trending:'پرطرفدار'},
hubs:{
popularOfficial:'فهرست‌های رسمی محبوب',communityTitle:'فهرست‌های عمومی کاربران',communityDesc:'فهرست‌هایی که کاربران به اشتراک گذاشته‌اند',browseCommunity:'دیدن فهرست‌های کاربران',list_one:'فهرست',list_other:'فهرست'},
recent:{
title:'جستجوهای اخیر',showAll:'نمایش همه ({{count}})',showLess:'نمایش کمتر',clear:'پاک کردن'},
results:{
searching:'در حال جستجو…',noResults:'نتیجه‌ای پیدا نشد.',title:'نتایج',clearFilters:'حذف فیلترها',noMatch:'هنوز عنوانی با این فیلترها نیست.',loading:'در حال بارگذاری…'},
rails:{
loadingCatalogs:'در حال بارگذاری کاتالوگ‌ها…',loadError:'کاتالوگ‌ها بارگذاری نشد.'},
errors:{
searchFailed:'جستجو انجام نشد',searchFailedAlert:'جستجو انجام نشد. اتصال اینترنت را بررسی کنید.',browseFailed:'نتایج بارگذاری نشد',title:'خطا'},
subtitles:{
movie:'فیلم',tvShow:'سریال',actor:'بازیگر',myList:'فهرست من',officialList:'فهرست رسمی',collection:'مجموعه',streaming:'پخش آنلاین',network:'شبکه',studio:'استودیو'},
};
