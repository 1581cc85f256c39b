import { encode, pcm, seconds, silence } from '../local-cloud/functions/synthesiser.ts'
import type { Course } from './courses.mts'
import type { Texts } from './lib/groups.mts'
import { store, subtitles } from './lib/output.mts'

interface Lesson {
  title: Texts
  picture: string
  /** The speaker's pitch, and the text. The course's language is spoken, the others can be read along. */
  lines: [pitch: number, texts: Texts | Record<Course['code'], Texts>][]
}

const ANNA = 80
const WAITER = 25
const NURSE = 75
const PATIENT = 20
const SPEED = 130
const PAUSE = 0.7

export const LESSONS: Record<string, Lesson> = {
  cafe: {
    title: {
      en: 'At the café',
      de: 'Im Café',
      es: 'En el café',
      fr: 'Au café',
      tr: 'Kafede',
      ar: 'في المقهى',
      ru: 'В кафе',
      uk: 'У кафе',
    },
    picture: 'hot-beverage',
    lines: [
      [
        WAITER,
        {
          en: 'Good morning! What would you like?',
          de: 'Guten Morgen! Was möchten Sie?',
          es: '¡Buenos días! ¿Qué desea?',
          fr: 'Bonjour ! Que désirez-vous ?',
          tr: 'Günaydın! Ne arzu edersiniz?',
          ar: 'صباح الخير! ماذا تريدين؟',
          ru: 'Доброе утро! Что вы желаете?',
          uk: 'Доброго ранку! Що бажаєте?',
        },
      ],
      [
        ANNA,
        {
          en: 'Hello! A coffee with milk, please.',
          de: 'Hallo! Einen Kaffee mit Milch, bitte.',
          es: '¡Hola! Un café con leche, por favor.',
          fr: 'Bonjour ! Un café au lait, s’il vous plaît.',
          tr: 'Merhaba! Sütlü bir kahve, lütfen.',
          ar: 'مرحبًا! قهوة بالحليب، من فضلك.',
          ru: 'Здравствуйте! Кофе с молоком, пожалуйста.',
          uk: 'Добрий день! Каву з молоком, будь ласка.',
        },
      ],
      [
        WAITER,
        {
          en: 'Would you like something to eat?',
          de: 'Möchten Sie etwas essen?',
          es: '¿Quiere comer algo?',
          fr: 'Voulez-vous manger quelque chose ?',
          tr: 'Bir şey yemek ister misiniz?',
          ar: 'هل تريدين شيئًا للأكل؟',
          ru: 'Хотите что-нибудь поесть?',
          uk: 'Бажаєте щось поїсти?',
        },
      ],
      [
        ANNA,
        {
          en: 'Yes, bread with butter and honey.',
          de: 'Ja, Brot mit Butter und Honig.',
          es: 'Sí, pan con mantequilla y miel.',
          fr: 'Oui, du pain avec du beurre et du miel.',
          tr: 'Evet, tereyağlı ve ballı ekmek.',
          ar: 'نعم، خبزًا بالزبدة والعسل.',
          ru: 'Да, хлеб с маслом и мёдом.',
          uk: 'Так, хліб з маслом і медом.',
        },
      ],
      [
        WAITER,
        {
          en: 'We have apple cake today. It is still warm.',
          de: 'Heute haben wir Apfelkuchen. Er ist noch warm.',
          es: 'Hoy tenemos tarta de manzana. Todavía está caliente.',
          fr: 'Aujourd’hui, nous avons du gâteau aux pommes. Il est encore chaud.',
          tr: 'Bugün elmalı pastamız var. Hâlâ sıcak.',
          ar: 'عندنا اليوم كعكة التفاح. ما زالت ساخنة.',
          ru: 'Сегодня у нас яблочный пирог. Он ещё тёплый.',
          uk: 'Сьогодні в нас яблучний пиріг. Він ще теплий.',
        },
      ],
      [
        ANNA,
        {
          en: 'Then I would like two pieces of cake, for my mother and me.',
          de: 'Dann möchte ich zwei Stück Kuchen, für meine Mutter und mich.',
          es: 'Entonces quiero dos trozos de tarta, para mi madre y para mí.',
          fr: 'Alors je voudrais deux parts de gâteau, pour ma mère et moi.',
          tr: 'O zaman iki dilim pasta istiyorum, annem ve benim için.',
          ar: 'إذن أريد قطعتين من الكعكة، لأمي ولي.',
          ru: 'Тогда мне два кусочка пирога, для мамы и для меня.',
          uk: 'Тоді мені два шматочки пирога, для мами та для мене.',
        },
      ],
      [
        WAITER,
        {
          en: {
            en: 'That is nine pounds, please.',
            de: 'Das macht neun Pfund, bitte.',
            es: 'Son nueve libras, por favor.',
            fr: 'Cela fait neuf livres, s’il vous plaît.',
            tr: 'Dokuz sterlin, lütfen.',
            ar: 'الحساب تسعة جنيهات، من فضلك.',
            ru: 'С вас девять фунтов.',
            uk: 'З вас дев’ять фунтів.',
          },
          de: {
            en: 'That is nine euros, please.',
            de: 'Das macht neun Euro, bitte.',
            es: 'Son nueve euros, por favor.',
            fr: 'Cela fait neuf euros, s’il vous plaît.',
            tr: 'Dokuz avro, lütfen.',
            ar: 'الحساب تسعة يوروهات، من فضلك.',
            ru: 'С вас девять евро.',
            uk: 'З вас дев’ять євро.',
          },
        },
      ],
      [
        ANNA,
        {
          en: 'Thank you! Goodbye!',
          de: 'Danke! Auf Wiedersehen!',
          es: '¡Gracias! ¡Adiós!',
          fr: 'Merci ! Au revoir !',
          tr: 'Teşekkür ederim! Hoşça kalın!',
          ar: 'شكرًا! مع السلامة!',
          ru: 'Спасибо! До свидания!',
          uk: 'Дякую! До побачення!',
        },
      ],
    ],
  },
  bedside: {
    title: {
      en: 'At the bedside',
      de: 'Am Krankenbett',
      es: 'Junto a la cama',
      fr: 'Au chevet du malade',
      tr: 'Hasta başında',
      ar: 'بجانب سرير المريض',
      ru: 'У постели больного',
      uk: 'Біля ліжка хворого',
    },
    picture: 'bed+speech-balloon',
    lines: [
      [
        NURSE,
        {
          en: 'Good morning, Mr Weber! Did you sleep well?',
          de: 'Guten Morgen, Herr Weber! Haben Sie gut geschlafen?',
          es: '¡Buenos días, señor Weber! ¿Ha dormido bien?',
          fr: 'Bonjour, monsieur Weber ! Avez-vous bien dormi ?',
          tr: 'Günaydın, Weber Bey! İyi uyudunuz mu?',
          ar: 'صباح الخير يا سيد فيبر! هل نمت جيدًا؟',
          ru: 'Доброе утро, господин Вебер! Вы хорошо спали?',
          uk: 'Доброго ранку, пане Вебере! Ви добре спали?',
          vi: 'Chào buổi sáng, ông Weber! Ông ngủ có ngon không?',
        },
      ],
      [
        PATIENT,
        {
          en: 'Not so well. My back hurts.',
          de: 'Nicht so gut. Mein Rücken tut weh.',
          es: 'No muy bien. Me duele la espalda.',
          fr: 'Pas très bien. J’ai mal au dos.',
          tr: 'Pek iyi değil. Sırtım ağrıyor.',
          ar: 'ليس جيدًا. ظهري يؤلمني.',
          ru: 'Не очень. У меня болит спина.',
          uk: 'Не дуже. У мене болить спина.',
          vi: 'Không ngon lắm. Tôi bị đau lưng.',
        },
      ],
      [
        NURSE,
        {
          en: 'I’m sorry to hear that. How bad is the pain, from zero to ten?',
          de: 'Das tut mir leid. Wie stark sind die Schmerzen, von null bis zehn?',
          es: 'Lo siento. ¿Cuánto le duele, del cero al diez?',
          fr: 'Je suis désolée. À combien évaluez-vous la douleur, de zéro à dix ?',
          tr: 'Geçmiş olsun. Ağrınız sıfır ile on arasında kaç?',
          ar: 'سلامتك. ما شدة الألم من صفر إلى عشرة؟',
          ru: 'Мне очень жаль. Насколько сильная боль, от нуля до десяти?',
          uk: 'Мені дуже шкода. Наскільки сильний біль, від нуля до десяти?',
          vi: 'Tôi rất tiếc. Ông đau ở mức nào, từ không đến mười?',
        },
      ],
      [
        PATIENT,
        {
          en: 'Five, maybe six.',
          de: 'Fünf, vielleicht sechs.',
          es: 'Cinco, quizá seis.',
          fr: 'Cinq, peut-être six.',
          tr: 'Beş, belki altı.',
          ar: 'خمسة، ربما ستة.',
          ru: 'Пять, может быть, шесть.',
          uk: 'П’ять, може, шість.',
          vi: 'Năm, có thể là sáu.',
        },
      ],
      [
        NURSE,
        {
          en: 'I’ll bring you a pill. Then I’ll turn you onto your side.',
          de: 'Ich bringe Ihnen eine Tablette. Dann drehe ich Sie auf die Seite.',
          es: 'Le traigo una pastilla. Después le giro hacia un lado.',
          fr: 'Je vous apporte un comprimé. Ensuite, je vous tournerai sur le côté.',
          tr: 'Size bir hap getireyim. Sonra sizi yan çeviririm.',
          ar: 'سأحضر لك حبة دواء، ثم أقلبك على جنبك.',
          ru: 'Я принесу вам таблетку. Потом поверну вас на бок.',
          uk: 'Я принесу вам таблетку. Потім поверну вас на бік.',
          vi: 'Tôi mang cho ông một viên thuốc, rồi sẽ xoay người cho ông nằm nghiêng.',
        },
      ],
      [
        PATIENT,
        {
          en: 'Thank you. Could I have some water, too?',
          de: 'Danke. Kann ich auch etwas Wasser haben?',
          es: 'Gracias. ¿Me trae también un poco de agua?',
          fr: 'Merci. Puis-je aussi avoir un peu d’eau ?',
          tr: 'Teşekkür ederim. Biraz su da alabilir miyim?',
          ar: 'شكرًا. هل يمكنني أن أحصل على بعض الماء أيضًا؟',
          ru: 'Спасибо. А можно мне ещё и воды?',
          uk: 'Дякую. А можна мені ще й води?',
          vi: 'Cảm ơn cô. Cho tôi xin thêm chút nước được không?',
        },
      ],
      [
        NURSE,
        {
          en: 'Of course. Here is the call bell if you need help.',
          de: 'Natürlich. Hier ist die Klingel, wenn Sie Hilfe brauchen.',
          es: 'Claro. Aquí tiene el timbre, si necesita ayuda.',
          fr: 'Bien sûr. Voici la sonnette, si vous avez besoin d’aide.',
          tr: 'Tabii. Yardıma ihtiyacınız olursa zil burada.',
          ar: 'طبعًا. هذا هو الجرس إذا احتجت إلى مساعدة.',
          ru: 'Конечно. Вот звонок, если понадобится помощь.',
          uk: 'Звичайно. Ось дзвінок, якщо знадобиться допомога.',
          vi: 'Tất nhiên rồi. Chuông ở đây, ông cần giúp gì thì bấm nhé.',
        },
      ],
      [
        PATIENT,
        {
          en: 'That is very kind of you!',
          de: 'Das ist sehr nett von Ihnen!',
          es: '¡Es usted muy amable!',
          fr: 'C’est très gentil de votre part !',
          tr: 'Çok naziksiniz!',
          ar: 'هذا لطف كبير منك!',
          ru: 'Вы очень добры!',
          uk: 'Ви дуже люб’язні!',
          vi: 'Cô thật tử tế!',
        },
      ],
    ],
  },
}

/** Begins each turn: the app puts it on a line of its own. */
const DASH = '–\u00a0'

/** Speaks a lesson and writes its subtitles. Returns the subtopic's fields. */
export async function recordLesson({ language, title, code, voice }: Course, id: string) {
  const folder = `${language}/${title}`
  const lines = LESSONS[id].lines.map(([pitch, texts]) => ({
    pitch,
    texts: (typeof texts[code] === 'string' ? texts : texts[code]) as Texts,
  }))
  const parts: Float32Array[] = []
  const times: [from: number, to: number][] = []
  let now = 0
  for (const { pitch, texts } of lines) {
    const speech = await pcm(voice, texts[code], SPEED, pitch)
    times.push([now, now + seconds(speech)])
    parts.push(speech, silence(PAUSE))
    now += seconds(speech) + PAUSE
  }
  const storeSubtitles = (each: string) => {
    const cues = lines.map(({ texts }, index) => ({
      from: times[index][0],
      to: times[index][1],
      text: DASH + texts[each],
    }))
    return store(`Lessons/${folder}/${id}-${each}.srt`, new TextEncoder().encode(subtitles(cues)))
  }
  const translations = Object.keys(lines[0].texts).filter((each) => each !== code)
  return {
    seconds: Math.floor(now),
    audio: {
      path: { default: store(`Lessons/${folder}/${id}.mp3`, await encode(join(parts))) },
      subtitlesPath: {
        default: storeSubtitles(code),
        ...Object.fromEntries(translations.map((each) => [each, storeSubtitles(each)])),
      },
    },
  }
}

function join(parts: Float32Array[]): Float32Array {
  const whole = new Float32Array(parts.reduce((length, part) => length + part.length, 0))
  let at = 0
  for (const part of parts) {
    whole.set(part, at)
    at += part.length
  }
  return whole
}
