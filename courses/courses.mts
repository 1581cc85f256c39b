import type { Texts } from './lib/groups.mts'
import { INTERFACE_LANGUAGES } from './lib/languages.mts'

export interface Topic {
  id: string
  title: Texts
  picture: string
  /** Groups of words/, each a subtopic. Their order is that of the word ids: add new ones at the end. */
  groups: string[]
  /** Films, articles and the like, by their names in courseLessons.mts. They stand after the words. */
  lessons?: string[]
  /** Those that stand between the words, after a group. */
  lessonsAfter?: Record<string, string[]>
  /** Groups that stay closed until the learner has a share of another one's points. */
  locks?: Record<string, { until: string; needs: number }>
  /** The share of the topic before it that a learner needs first. */
  needs?: number
}

export interface Course {
  language: 'Deutsch' | 'English'
  title: string
  /** Column of the word tables, and the synthesiser's voice. */
  code: 'de' | 'en'
  voice: string
  /** These two are what the sample data begin with: an upload raises them by itself. */
  version: number
  lastModified: number
  category: 'beginner' | 'advanced' | 'topics' | 'business'
  ordering: number
  available: string[]
  /** What the catalogue shows; without it the real one. */
  size?: string
  picture: string
  colour: string
  /** What the logo of the course's publisher shows. */
  publisher?: string
  feldor: boolean
  /** Without topics, all subtopics stand in one list. */
  inTopics: boolean
  /** Definitions in place of translations. */
  monoLingual: boolean
  /** Learners tick the words that they want to learn next. */
  choosesWords?: boolean
  /** The sample film shows what it is like. */
  preview?: boolean
  /** Pictures and sounds come in this many archives beside the complete one. */
  packages?: number
  description: Texts
  topics: Topic[]
}

export const courseKey = ({ language, title }: Pick<Course, 'language' | 'title'>) => language + title

export const COURSES: Course[] = [
  {
    language: 'Deutsch',
    title: 'Beginner',
    code: 'de',
    voice: 'de',
    version: 3.7,
    lastModified: 1613129850486,
    category: 'beginner',
    ordering: 1,
    available: INTERFACE_LANGUAGES.filter((code) => code !== 'de'),
    size: '18.0 MB',
    picture: 'pretzel',
    colour: '#ffd35c',
    feldor: false,
    inTopics: false,
    monoLingual: false,
    packages: 12,
    description: {
      default: 'Your first 372 words of German, with pictures, sentences and sounds.',
      ar: 'أول 372 كلمة ألمانية لك، مع صور وجمل وأصوات.',
      cz: 'Prvních 372 německých slov s obrázky, větami a zvukem.',
      en: 'Your first 372 words of German, with pictures, sentences and sounds.',
      es: 'Tus primeras 372 palabras en alemán, con imágenes, frases y audio.',
      fa: 'نخستین ۳۷۲ واژهٔ آلمانی شما، با تصویر، جمله و صدا.',
      fr: 'Tes 372 premiers mots d’allemand, avec images, phrases et sons.',
      hu: 'Az első 372 német szavad képekkel, mondatokkal és hanggal.',
      it: 'Le tue prime 372 parole di tedesco, con immagini, frasi e audio.',
      nl: 'Je eerste 372 Duitse woorden, met plaatjes, zinnen en geluid.',
      pl: 'Pierwsze 372 słowa po niemiecku z obrazkami, zdaniami i dźwiękiem.',
      pt: 'As suas primeiras 372 palavras em alemão, com imagens, frases e áudio.',
      ro: 'Primele tale 372 de cuvinte în germană, cu imagini, propoziții și sunet.',
      ru: 'Ваши первые 372 немецких слова с картинками, предложениями и звуком.',
      tr: 'Resimler, cümleler ve seslerle ilk 372 Almanca kelimen.',
      uk: 'Ваші перші 372 німецькі слова з малюнками, реченнями та звуком.',
      zh: '你的第一批 372 个德语单词，配有图片、句子和发音。',
      ja: '最初のドイツ語372語を、絵と例文と音声で学びます。',
      vi: '372 từ tiếng Đức đầu tiên của bạn, kèm hình ảnh, câu và âm thanh.',
      hi: 'जर्मन के आपके पहले 372 शब्द, चित्रों, वाक्यों और आवाज़ के साथ।',
      br: 'Suas primeiras 372 palavras em alemão, com imagens, frases e áudio.',
    },
    topics: [
      {
        id: 'words',
        title: { en: 'First words', de: 'Erste Wörter' },
        picture: 'pretzel',
        groups: [
          'greetings',
          'people',
          'numbers',
          'drinks',
          'food',
          'fruit',
          'colours',
          'pets',
          'house',
          'clothes',
          'body',
          'moving',
          'days',
          'city',
          'transport',
          'things',
          'vegetables',
          'nature',
          'weather',
          'feelings',
          'learning',
          'household',
          'wild',
          'opposites',
          'doing',
          'jobs',
          'travel',
          'leisure',
          'months',
          'countries',
          'school',
        ],
        lessonsAfter: { people: ['family'], food: ['cafe'], fruit: ['breakfast'], colours: ['menu'] },
      },
    ],
  },
  {
    language: 'English',
    title: 'Beginner',
    code: 'en',
    voice: 'en-gb',
    version: 1.2,
    lastModified: 1613129850500,
    preview: true,
    category: 'beginner',
    ordering: 2,
    available: INTERFACE_LANGUAGES.filter((code) => code !== 'en'),
    picture: 'teapot',
    colour: '#7cc7f2',
    publisher: 'owl',
    feldor: true,
    inTopics: true,
    monoLingual: false,
    packages: 3,
    description: {
      default: 'English for your first days: people, food and home, with a visit to a café.',
      de: 'Englisch für die ersten Tage: Menschen, Essen und Zuhause, mit einem Besuch im Café.',
      es: 'Inglés para tus primeros días: personas, comida y casa, con una visita a un café.',
      fr: 'L’anglais des premiers jours : les gens, la nourriture, la maison, et une visite au café.',
      tr: 'İlk günler için İngilizce: insanlar, yemek ve ev, bir de kafe ziyareti.',
      ar: 'الإنجليزية لأيامك الأولى: الناس والطعام والبيت، مع زيارة إلى مقهى.',
      ru: 'Английский для первых дней: люди, еда и дом, а ещё поход в кафе.',
      uk: 'Англійська для перших днів: люди, їжа та дім, а ще відвідини кафе.',
      cz: 'Angličtina pro první dny: lidé, jídlo a domov, s návštěvou kavárny.',
      fa: 'انگلیسی برای روزهای نخست: مردم، غذا و خانه، همراه با سری به کافه.',
      hu: 'Angol az első napokra: emberek, ételek és otthon, egy kávézó meglátogatásával.',
      it: 'L’inglese dei primi giorni: persone, cibo e casa, con una visita al caffè.',
      ja: 'はじめての英語。人、食べ物、家の言葉を学び、カフェにも行きます。',
      nl: 'Engels voor je eerste dagen: mensen, eten en thuis, met een bezoek aan een café.',
      pl: 'Angielski na pierwsze dni: ludzie, jedzenie i dom, z wizytą w kawiarni.',
      pt: 'Inglês para os primeiros dias: pessoas, comida e casa, com uma visita a um café.',
      ro: 'Engleza pentru primele zile: oameni, mâncare și casă, cu o vizită la cafenea.',
      th: 'ภาษาอังกฤษสำหรับวันแรก ๆ: ผู้คน อาหาร และบ้าน พร้อมแวะคาเฟ่',
      zh: '入门英语：人、食物和家，还会去一次咖啡馆。',
      vi: 'Tiếng Anh cho những ngày đầu: con người, món ăn và nhà cửa, kèm một lần ghé quán cà phê.',
      hi: 'शुरुआती दिनों की अंग्रेज़ी: लोग, खाना और घर, साथ में कैफ़े की एक सैर।',
      br: 'Inglês para os primeiros dias: pessoas, comida e casa, com uma visita a um café.',
    },
    topics: [
      {
        id: 'start',
        title: {
          en: 'Getting to know each other',
          de: 'Kennenlernen',
          es: 'Conocerse',
          fr: 'Faire connaissance',
          tr: 'Tanışma',
          ar: 'التعارف',
          ru: 'Знакомство',
          uk: 'Знайомство',
        },
        picture: 'waving-hand',
        groups: ['greetings', 'people', 'numbers'],
        lessons: ['family'],
      },
      {
        id: 'eating',
        title: {
          en: 'Eating and drinking',
          de: 'Essen und Trinken',
          es: 'Comer y beber',
          fr: 'Manger et boire',
          tr: 'Yemek ve içmek',
          ar: 'الأكل والشرب',
          ru: 'Еда и напитки',
          uk: 'Їжа та напої',
        },
        picture: 'fork-and-knife-with-plate',
        groups: ['drinks', 'food', 'fruit'],
        lessons: ['cafe', 'breakfast', 'menu'],
        locks: { fruit: { until: 'food', needs: 0.05 } },
      },
      {
        id: 'home',
        title: {
          en: 'Everyday life',
          de: 'Alltag',
          es: 'La vida cotidiana',
          fr: 'La vie quotidienne',
          tr: 'Günlük yaşam',
          ar: 'الحياة اليومية',
          ru: 'Повседневная жизнь',
          uk: 'Щоденне життя',
        },
        picture: 'house',
        groups: ['house', 'clothes', 'moving'],
        needs: 0.05,
      },
    ],
  },
  {
    language: 'English',
    title: 'Pictures',
    code: 'en',
    voice: 'en-gb',
    version: 2,
    lastModified: 1613129850489,
    category: 'beginner',
    ordering: 3,
    available: INTERFACE_LANGUAGES,
    picture: 'framed-picture',
    colour: '#f7a8b8',
    feldor: true,
    inTopics: true,
    monoLingual: true,
    choosesWords: true,
    description: {
      default: 'English without translations: pictures and easy explanations show what a word means.',
      de: 'Englisch ohne Übersetzungen: Bilder und einfache Erklärungen zeigen, was ein Wort bedeutet.',
      es: 'Inglés sin traducciones: las imágenes y explicaciones fáciles muestran qué significa una palabra.',
      fr: 'L’anglais sans traduction : des images et des explications simples montrent le sens des mots.',
      tr: 'Çevirisiz İngilizce: resimler ve kolay açıklamalar kelimelerin anlamını gösterir.',
      ar: 'إنجليزية بلا ترجمة: الصور والشروح السهلة تبين معنى الكلمة.',
      ru: 'Английский без перевода: картинки и простые объяснения показывают, что значит слово.',
      uk: 'Англійська без перекладу: малюнки та прості пояснення показують, що означає слово.',
      cz: 'Angličtina bez překladů: obrázky a jednoduchá vysvětlení ukazují, co slovo znamená.',
      fa: 'انگلیسی بدون ترجمه: تصویرها و توضیح های ساده نشان می دهند هر واژه چه معنایی دارد.',
      hu: 'Angol fordítás nélkül: képek és egyszerű magyarázatok mutatják meg a szavak jelentését.',
      it: 'L’inglese senza traduzioni: immagini e spiegazioni facili mostrano che cosa significa una parola.',
      ja: '訳のない英語。絵とやさしい説明で、単語の意味がわかります。',
      nl: 'Engels zonder vertalingen: plaatjes en makkelijke uitleg laten zien wat een woord betekent.',
      pl: 'Angielski bez tłumaczeń: obrazki i proste objaśnienia pokazują, co znaczy słowo.',
      pt: 'Inglês sem traduções: imagens e explicações fáceis mostram o que significa uma palavra.',
      ro: 'Engleza fără traduceri: imagini și explicații simple arată ce înseamnă un cuvânt.',
      th: 'ภาษาอังกฤษแบบไม่มีคำแปล: รูปภาพและคำอธิบายง่าย ๆ บอกความหมายของคำ',
      zh: '没有翻译的英语：用图片和简单的解释说明单词的意思。',
      vi: 'Tiếng Anh không cần dịch: hình ảnh và lời giải thích đơn giản cho thấy nghĩa của từ.',
      hi: 'बिना अनुवाद की अंग्रेज़ी: चित्र और आसान व्याख्याएँ शब्द का मतलब बताती हैं।',
      br: 'Inglês sem traduções: imagens e explicações fáceis mostram o que uma palavra significa.',
    },
    topics: [
      {
        id: 'outside',
        title: {
          en: 'Animals and plants',
          de: 'Tiere und Pflanzen',
          es: 'Animales y plantas',
          fr: 'Animaux et plantes',
          tr: 'Hayvanlar ve bitkiler',
          ar: 'الحيوانات والنباتات',
          ru: 'Животные и растения',
          uk: 'Тварини та рослини',
        },
        picture: 'fox',
        groups: ['wild', 'vegetables', 'nature'],
      },
      {
        id: 'town',
        title: {
          en: 'Out and about',
          de: 'Unterwegs',
          es: 'Por la ciudad',
          fr: 'En ville',
          tr: 'Şehirde',
          ar: 'في المدينة',
          ru: 'В городе',
          uk: 'У місті',
        },
        picture: 'bus',
        groups: ['city', 'transport', 'jobs'],
      },
      {
        id: 'you',
        title: {
          en: 'You and your things',
          de: 'Du und deine Sachen',
          es: 'Tú y tus cosas',
          fr: 'Toi et tes affaires',
          tr: 'Sen ve eşyaların',
          ar: 'أنت وأشياؤك',
          ru: 'Ты и твои вещи',
          uk: 'Ти та твої речі',
        },
        picture: 'backpack',
        groups: ['body', 'things'],
      },
    ],
  },
  {
    language: 'Deutsch',
    title: 'Tourism',
    code: 'de',
    voice: 'de',
    version: 1.1,
    lastModified: 1613129850510,
    category: 'topics',
    ordering: 4,
    available: INTERFACE_LANGUAGES.filter((code) => code !== 'de'),
    picture: 'luggage',
    colour: '#b6e3a1',
    feldor: true,
    inTopics: true,
    monoLingual: false,
    description: {
      default: 'German for a journey, topic by topic: find your way, order a meal, talk about the weather.',
      de: 'Deutsch für die Reise, Thema für Thema: den Weg finden, Essen bestellen, über das Wetter reden.',
      es: 'Alemán para viajar, tema por tema: encontrar el camino, pedir comida, hablar del tiempo.',
      fr: 'L’allemand du voyage, thème par thème : trouver son chemin, commander un repas, parler du temps.',
      tr: 'Seyahat için Almanca, konu konu: yolu bulmak, yemek sipariş etmek, havadan konuşmak.',
      ar: 'الألمانية للسفر، موضوعًا بعد موضوع: إيجاد الطريق وطلب الطعام والحديث عن الطقس.',
      ru: 'Немецкий для поездки, тема за темой: найти дорогу, заказать еду, поговорить о погоде.',
      uk: 'Німецька для подорожі, тема за темою: знайти дорогу, замовити їжу, поговорити про погоду.',
      cz: 'Němčina na cesty, téma po tématu: najít cestu, objednat jídlo, mluvit o počasí.',
      fa: 'آلمانی برای سفر، موضوع به موضوع: پیدا کردن راه، سفارش غذا، صحبت درباره هوا.',
      hu: 'Német utazáshoz, témáról témára: eligazodni, ételt rendelni, az időjárásról beszélgetni.',
      it: 'Il tedesco per viaggiare, tema per tema: trovare la strada, ordinare da mangiare, parlare del tempo.',
      ja: '旅行のためのドイツ語。道を見つける、食事を注文する、天気の話をするなど、テーマ別に学びます。',
      nl: 'Duits voor op reis, thema voor thema: de weg vinden, eten bestellen, over het weer praten.',
      pl: 'Niemiecki w podróży, temat po temacie: znaleźć drogę, zamówić jedzenie, porozmawiać o pogodzie.',
      pt: 'Alemão para viajar, tema a tema: encontrar o caminho, pedir comida, falar do tempo.',
      ro: 'Germana pentru călătorie, temă cu temă: să găsești drumul, să comanzi mâncare, să vorbești despre vreme.',
      zh: '旅行德语，按主题学习：问路、点餐、聊天气。',
      vi: 'Tiếng Đức cho chuyến đi, theo từng chủ đề: tìm đường, gọi món, nói về thời tiết.',
      hi: 'यात्रा के लिए जर्मन, एक-एक विषय करके: रास्ता ढूँढना, खाना मँगाना, मौसम की बात करना।',
      br: 'Alemão para viajar, tema por tema: encontrar o caminho, pedir comida, falar do tempo.',
    },
    topics: [
      {
        id: 'town',
        title: {
          en: 'Out and about',
          de: 'Unterwegs',
          es: 'Por la ciudad',
          fr: 'En ville',
          tr: 'Şehirde',
          ar: 'في المدينة',
          ru: 'В городе',
          uk: 'У місті',
        },
        picture: 'bus',
        groups: ['city', 'transport', 'travel'],
      },
      {
        id: 'eating',
        title: {
          en: 'Eating and drinking',
          de: 'Essen und Trinken',
          es: 'Comer y beber',
          fr: 'Manger et boire',
          tr: 'Yemek ve içmek',
          ar: 'الأكل والشرب',
          ru: 'Еда и напитки',
          uk: 'Їжа та напої',
        },
        picture: 'fork-and-knife-with-plate',
        groups: ['drinks', 'food'],
      },
      {
        id: 'weather',
        title: {
          en: 'Sun and rain',
          de: 'Sonne und Regen',
          es: 'Sol y lluvia',
          fr: 'Soleil et pluie',
          tr: 'Güneş ve yağmur',
          ar: 'الشمس والمطر',
          ru: 'Солнце и дождь',
          uk: 'Сонце і дощ',
        },
        picture: 'sun',
        groups: ['weather'],
      },
    ],
  },
  {
    language: 'Deutsch',
    title: 'Health',
    code: 'de',
    voice: 'de',
    version: 1,
    lastModified: 1613129850520,
    category: 'business',
    ordering: 5,
    available: INTERFACE_LANGUAGES.filter((code) => code !== 'de'),
    picture: 'stethoscope',
    colour: '#a8dfd8',
    feldor: true,
    inTopics: false,
    monoLingual: false,
    description: {
      default: 'German for your first weeks in nursing: 72 words with sentences that people really say on a ward.',
      ar: 'الألمانية لأسابيعك الأولى في التمريض: 72 كلمة مع جمل تُقال فعلًا في القسم.',
      cz: 'Němčina pro první týdny v péči: 72 slov s větami, které na oddělení opravdu zazní.',
      es: 'Alemán para tus primeras semanas como cuidador: 72 palabras con frases que de verdad se dicen en planta.',
      fa: 'آلمانی برای نخستین هفته‌های کار پرستاری: ۷۲ واژه با جمله‌هایی که واقعاً در بخش گفته می‌شوند.',
      fr: 'L’allemand de tes premières semaines dans les soins : 72 mots et des phrases que l’on dit vraiment dans un service.',
      hu: 'Német az ápolásban töltött első hetekre: 72 szó olyan mondatokkal, amelyek az osztályon tényleg elhangzanak.',
      id: 'Bahasa Jerman untuk minggu-minggu pertamamu sebagai perawat: 72 kata dengan kalimat yang benar-benar dipakai di bangsal.',
      it: 'Il tedesco per le prime settimane di lavoro nell’assistenza: 72 parole con frasi che in reparto si dicono davvero.',
      ja: '介護・看護の最初の数週間のためのドイツ語。病棟で実際に使う例文つきの72語です。',
      nl: 'Duits voor je eerste weken in de zorg: 72 woorden met zinnen die je op de afdeling echt hoort.',
      pl: 'Niemiecki na pierwsze tygodnie w opiece: 72 słowa ze zdaniami, które naprawdę padają na oddziale.',
      pt: 'Alemão para as suas primeiras semanas na enfermagem: 72 palavras com frases que se dizem mesmo na enfermaria.',
      ro: 'Germana pentru primele săptămâni de lucru în îngrijire: 72 de cuvinte cu propoziții care se spun cu adevărat în secție.',
      ru: 'Немецкий для первых недель в уходе за больными: 72 слова и фразы, которые действительно звучат в отделении.',
      th: 'ภาษาเยอรมันสำหรับสัปดาห์แรก ๆ ของงานดูแลผู้ป่วย: 72 คำพร้อมประโยคที่ใช้จริงในหอผู้ป่วย',
      tr: 'Hasta bakımında ilk haftalar için Almanca: serviste gerçekten söylenen cümlelerle 72 kelime.',
      uk: 'Німецька для перших тижнів у догляді за хворими: 72 слова та фрази, які справді звучать у відділенні.',
      vi: 'Tiếng Đức cho những tuần đầu làm điều dưỡng: 72 từ kèm những câu thật sự dùng trong khoa.',
      zh: '护理工作头几周的德语：72 个单词，配有病区里真正会说的句子。',
      hi: 'नर्सिंग के आपके पहले हफ़्तों के लिए जर्मन: 72 शब्द और वे वाक्य जो वार्ड में सचमुच बोले जाते हैं।',
      br: 'Alemão para as suas primeiras semanas na enfermagem: 72 palavras com frases que se dizem mesmo na enfermaria.',
    },
    topics: [
      {
        id: 'words',
        title: { en: 'Health', de: 'Gesundheit' },
        picture: 'stethoscope',
        groups: ['bodyParts', 'symptoms', 'medicine', 'ward', 'care', 'accidents'],
        lessonsAfter: { care: ['bedside', 'replies'] },
      },
    ],
  },
]
