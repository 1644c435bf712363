/** Name, w for a woman or m for a man, year and place of birth, and the name in other letters. */
type PersonRow = [
  name: string,
  gender: 'w' | 'm',
  born: number | null,
  place: string,
  original?: string,
];

/** What a person is known for, by number; everybody else acts. */
export const departments: Record<string, number[]> = {
  Directing: [2, 4, 11, 15, 19, 23, 27, 31, 35, 39, 43, 47, 51, 55],
  Writing: [13, 25, 37, 49, 59, 66],
  Production: [21],
  Camera: [41],
  Sound: [57],
  Editing: [68],
};

/** The 70 people of the popular list: P01, P02 and so on. */
export const peopleRows: PersonRow[] = [
  ['Ines Marlow', 'w', 1986, 'Porto, Portugal'],
  ['Tobias Renn', 'm', 1974, 'Graz, Austria'],
  ['Hana Okabe', 'w', 1992, 'Sapporo, Japan', '岡部花'],
  ['Dorian Vale', 'm', null, 'Cork, Ireland'],
  ['Milo Castellan', 'm', 1981, 'Trieste, Italy'],
  ['August Brandvold', 'm', 1936, 'Bergen, Norway'],
  ['Saoirse Whitlock', 'w', 1990, 'Galway, Ireland'],
  ['Idris Fontaine', 'm', 1979, 'Lyon, France'],
  ['Marta Quintanar', 'w', 1968, 'Oaxaca, Mexico'],
  ['Jonas Thackeray', 'm', 1957, 'York, England'],
  ['Noor Adeyemi', 'w', null, 'Ibadan, Nigeria'],
  ['Petra Lindholm', 'w', 1983, 'Turku, Finland'],
  ['Caspar Iwu', 'm', null, 'Bristol, England'],
  ['Yuna Baek', 'w', 1995, 'Busan, South Korea', '백유나'],
  ['Rafael Montoro', 'm', null, 'Seville, Spain'],
  ['Elspeth Crane', 'w', 1944, 'Inverness, Scotland'],
  ['Kwame Osei-Hart', 'm', 1988, 'Accra, Ghana'],
  ['Livia Santangelo', 'w', 1976, 'Naples, Italy'],
  ['Anneke Visser', 'w', null, 'Utrecht, Netherlands'],
  ['Daichi Moriyama', 'm', 1984, 'Kobe, Japan', '森山大地'],
  ['Ruth Abernathy', 'w', null, 'Halifax, Canada'],
  ['Soren Halloway', 'm', 1991, 'Aarhus, Denmark'],
  ['Mirela Dragan', 'w', null, 'Cluj, Romania'],
  ['Theo Bellamy', 'm', 1996, 'Melbourne, Australia'],
  ['Priya Raman', 'w', null, 'Chennai, India'],
  ['Leon Achterberg', 'm', 1962, 'Ghent, Belgium'],
  ['Samir Haddad', 'm', null, 'Beirut, Lebanon'],
  ['Beatriz Alencar', 'w', 1987, 'Recife, Brazil'],
  ['Otis Granger', 'm', 1949, 'Memphis, United States'],
  ['Freya Nordin', 'w', 1998, 'Malmo, Sweden'],
  ['Grace Okonkwo-Lind', 'w', null, 'London, England'],
  ['Hugo Valdecasas', 'm', 1973, 'Bilbao, Spain'],
  ['Clementine Roux', 'w', 1982, 'Nantes, France'],
  ['Arash Daneshvar', 'm', 1978, 'Shiraz, Iran', 'آرش دانشور'],
  ['Jiwoo Han', 'm', null, 'Seoul, South Korea', '한지우'],
  ['Nadia Petrosyan', 'w', 1993, 'Yerevan, Armenia'],
  ['Wendell Pryce', 'm', null, 'Cardiff, Wales'],
  ['Tamsin Oyelaran', 'w', 1985, 'Leeds, England'],
  ['Emil Kowalczyk', 'm', null, 'Gdansk, Poland'],
  ['Marguerite Stone', 'w', 1939, 'Boston, United States'],
  ['Ingrid Solheim', 'w', null, 'Tromso, Norway'],
  ['Felix Amara', 'm', 1994, 'Toronto, Canada'],
  ['Lucia Ferrante', 'w', null, 'Bologna, Italy'],
  ['Desmond Rook', 'm', 1953, 'Glasgow, Scotland'],
  ['Aiko Tanemura', 'w', 1989, 'Nagoya, Japan', '種村愛子'],
  ['Bram Devries', 'm', 1971, 'Rotterdam, Netherlands'],
  ['Oona Kilpatrick', 'w', null, 'Belfast, Northern Ireland'],
  ['Shirin Kaveh', 'w', 1990, 'Isfahan, Iran', 'شیرین کاوه'],
  ['Gideon Marsh', 'm', null, 'Dunedin, New Zealand'],
  ['Valentina Cruz', 'w', 1980, 'Bogota, Colombia'],
  ['Kenji Asakura', 'm', null, 'Kyoto, Japan', '朝倉健二'],
  ['Harriet Pemberley', 'w', 1966, 'Bath, England'],
  ['Matteo Corsini', 'm', 1999, 'Genoa, Italy'],
  ['Zadie Monroe', 'w', 2001, 'Atlanta, United States'],
  ['Amara Diallo', 'w', null, 'Dakar, Senegal'],
  ['Viktor Sandell', 'm', 1960, 'Uppsala, Sweden'],
  ['Perrin Locke', 'm', null, 'Portland, United States'],
  ['Dilnoza Karim', 'w', 1997, 'Samarkand, Uzbekistan'],
  ['Judith Farrow', 'w', null, 'Norwich, England'],
  ['Cyrus Ellery', 'm', 1942, 'Chicago, United States'],
  ['Minjun Seo', 'm', 1993, 'Daegu, South Korea', '서민준'],
  ['Rosalind Achebe', 'w', 1972, 'Manchester, England'],
  ['Nils Ekberg', 'm', 1986, 'Oslo, Norway'],
  ['Carmen Ibarra', 'w', 1951, 'Valencia, Spain'],
  ['Reza Tolouei', 'm', 1969, 'Tabriz, Iran', 'رضا طلوعی'],
  ['Orla Fenwick', 'w', null, 'Dublin, Ireland'],
  ['Tristan Beaumont', 'm', 1977, 'Montreal, Canada'],
  ['Sunniva Dahl', 'w', null, 'Stavanger, Norway'],
  ['Ezra Lindqvist', 'm', 2000, 'Gothenburg, Sweden'],
  ['Delphine Arnaud', 'w', 1964, 'Marseille, France'],
];

/** The rest of every cast gets its names from these. */
export const firstNames = {
  w: (
    'Alma Brielle Corinne Dagny Edda Fiona Greta Hedda Isolde Juno Katya Leonie Maren Nell Odette ' +
    'Pilar Quinn Romy Selma Thea'
  ).split(' '),
  m: (
    'Anders Bastian Cormac Dov Ewan Florian Gareth Henrik Ivo Jasper Kit Lorcan Magnus Nico Oskar ' +
    'Piers Rafe Silas Tomas Wim'
  ).split(' '),
};
export const lastNames = (
  'Abbott Barlow Corvin Dunmore Eastgate Falk Grieve Hartnell Ingram Jessop Kestner Lorimer ' +
  'Mandel Northway Orchard Pellew Quayle Rusk Stratton Tolliver Underhill Vance Wexford Yarrow ' +
  'Zeller Ashdown Brisco Calloway Dray Elstow Farraday Gantry'
).split(' ');
