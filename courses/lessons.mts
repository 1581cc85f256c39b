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
          vi: 'Chào buổi sáng! Chị dùng gì ạ?',
          pl: 'Dzień dobry! Co podać?',
          ro: 'Bună dimineața! Ce doriți?',
          fa: 'صبح بخیر! چه میل دارید؟',
          hi: 'सुप्रभात! आप क्या लेंगी?',
          it: 'Buongiorno! Che cosa desidera?',
          pt: 'Bom dia! O que deseja?',
          br: 'Bom dia! O que a senhora deseja?',
          zh: '早上好！您想要点什么？',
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
          vi: 'Xin chào! Cho tôi một ly cà phê sữa.',
          pl: 'Dzień dobry! Poproszę kawę z mlekiem.',
          ro: 'Bună ziua! O cafea cu lapte, vă rog.',
          fa: 'سلام! لطفاً یک قهوه با شیر.',
          hi: 'नमस्ते! कृपया दूध वाली एक कॉफ़ी दीजिए।',
          it: 'Salve! Un caffellatte, per favore.',
          pt: 'Olá! Um café com leite, por favor.',
          br: 'Olá! Um café com leite, por favor.',
          zh: '你好！请来一杯加牛奶的咖啡。',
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
          vi: 'Chị có muốn ăn gì không ạ?',
          pl: 'Czy chce pani coś zjeść?',
          ro: 'Doriți să mâncați ceva?',
          fa: 'چیزی برای خوردن میل دارید؟',
          hi: 'क्या आप कुछ खाना चाहेंगी?',
          it: 'Desidera qualcosa da mangiare?',
          pt: 'Quer comer alguma coisa?',
          br: 'Quer comer alguma coisa?',
          zh: '您想吃点什么吗？',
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
          vi: 'Vâng, cho tôi bánh mì với bơ và mật ong.',
          pl: 'Tak, chleb z masłem i miodem.',
          ro: 'Da, pâine cu unt și miere.',
          fa: 'بله، نان با کره و عسل.',
          hi: 'जी हाँ, मक्खन और शहद के साथ ब्रेड।',
          it: 'Sì, pane con burro e miele.',
          pt: 'Sim, pão com manteiga e mel.',
          br: 'Sim, pão com manteiga e mel.',
          zh: '好的，来一份面包，配黄油和蜂蜜。',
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
          vi: 'Hôm nay chúng tôi có bánh táo. Bánh vẫn còn nóng.',
          pl: 'Dzisiaj mamy ciasto z jabłkami. Jest jeszcze ciepłe.',
          ro: 'Astăzi avem prăjitură cu mere. Este încă caldă.',
          fa: 'امروز کیک سیب داریم. هنوز گرم است.',
          hi: 'आज हमारे पास सेब का केक है। वह अभी भी गर्म है।',
          it: 'Oggi abbiamo la torta di mele. È ancora calda.',
          pt: 'Hoje temos bolo de maçã. Ainda está quente.',
          br: 'Hoje temos bolo de maçã. Ainda está quente.',
          zh: '我们今天有苹果蛋糕，还是热的。',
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
          vi: 'Vậy cho tôi hai miếng bánh, cho mẹ tôi và tôi.',
          pl: 'W takim razie poproszę dwa kawałki ciasta, dla mamy i dla mnie.',
          ro: 'Atunci aș dori două felii de prăjitură, pentru mama și pentru mine.',
          fa: 'پس دو تکه کیک می‌خواهم، برای مادرم و خودم.',
          hi: 'तो केक के दो टुकड़े दीजिए, मेरी माँ के लिए और मेरे लिए।',
          it: 'Allora vorrei due fette di torta, per mia madre e per me.',
          pt: 'Então queria duas fatias de bolo, para a minha mãe e para mim.',
          br: 'Então eu queria duas fatias de bolo, para a minha mãe e para mim.',
          zh: '那我要两块蛋糕，我妈妈一块，我一块。',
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
            vi: 'Của chị hết chín bảng ạ.',
            pl: 'Dziewięć funtów, proszę.',
            ro: 'Nouă lire, vă rog.',
            fa: 'نُه پوند می‌شود.',
            hi: 'नौ पाउंड हुए।',
            it: 'Sono nove sterline, per favore.',
            pt: 'São nove libras, por favor.',
            br: 'São nove libras, por favor.',
            zh: '一共九英镑。',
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
            vi: 'Của chị hết chín euro ạ.',
            pl: 'Dziewięć euro, proszę.',
            ro: 'Nouă euro, vă rog.',
            fa: 'نُه یورو می‌شود.',
            hi: 'नौ यूरो हुए।',
            it: 'Sono nove euro, per favore.',
            pt: 'São nove euros, por favor.',
            br: 'São nove euros, por favor.',
            zh: '一共九欧元。',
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
          vi: 'Cảm ơn anh! Tạm biệt!',
          pl: 'Dziękuję! Do widzenia!',
          ro: 'Mulțumesc! La revedere!',
          fa: 'متشکرم! خداحافظ!',
          hi: 'धन्यवाद! फिर मिलेंगे!',
          it: 'Grazie! Arrivederci!',
          pt: 'Obrigada! Adeus!',
          br: 'Obrigada! Tchau!',
          zh: '谢谢！再见！',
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
          pl: 'Dzień dobry, panie Weber! Dobrze pan spał?',
          ro: 'Bună dimineața, domnule Weber! Ați dormit bine?',
          fa: 'صبح بخیر، آقای وبر! خوب خوابیدید؟',
          hi: 'सुप्रभात, वेबर जी! क्या आपको अच्छी नींद आई?',
          it: 'Buongiorno, signor Weber! Ha dormito bene?',
          pt: 'Bom dia, senhor Weber! Dormiu bem?',
          br: 'Bom dia, senhor Weber! O senhor dormiu bem?',
          zh: '早上好，韦伯先生！您睡得好吗？',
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
          pl: 'Nie za dobrze. Bolą mnie plecy.',
          ro: 'Nu prea bine. Mă doare spatele.',
          fa: 'نه خیلی خوب. کمرم درد می‌کند.',
          hi: 'ज़्यादा अच्छी नहीं। मेरी पीठ में दर्द है।',
          it: 'Non molto bene. Mi fa male la schiena.',
          pt: 'Não muito bem. Doem-me as costas.',
          br: 'Não muito bem. Estou com dor nas costas.',
          zh: '不太好。我背疼。',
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
          pl: 'Przykro mi. Jak silny jest ból w skali od zera do dziesięciu?',
          ro: 'Îmi pare rău. Cât de tare vă doare, de la zero la zece?',
          fa: 'متأسفم. شدت دردتان از صفر تا ده چقدر است؟',
          hi: 'यह सुनकर अफ़सोस हुआ। शून्य से दस तक, दर्द कितना तेज़ है?',
          it: 'Mi dispiace. Quanto è forte il dolore, da zero a dieci?',
          pt: 'Lamento. De zero a dez, qual é a intensidade da dor?',
          br: 'Sinto muito. De zero a dez, qual é a intensidade da dor?',
          zh: '您受苦了。从零分到十分，您疼几分？',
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
          pl: 'Pięć, może sześć.',
          ro: 'Cinci, poate șase.',
          fa: 'پنج، شاید شش.',
          hi: 'पाँच, शायद छह।',
          it: 'Cinque, forse sei.',
          pt: 'Cinco, talvez seis.',
          br: 'Cinco, talvez seis.',
          zh: '五分，也许六分。',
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
          pl: 'Przyniosę panu tabletkę. Potem obrócę pana na bok.',
          ro: 'Vă aduc o pastilă. Apoi vă întorc pe o parte.',
          fa: 'برایتان یک قرص می‌آورم. بعد شما را به پهلو می‌چرخانم.',
          hi: 'मैं आपके लिए एक गोली लाती हूँ। फिर आपको करवट दिलाती हूँ।',
          it: 'Le porto una compressa. Poi la giro su un fianco.',
          pt: 'Vou trazer-lhe um comprimido. Depois viro-o de lado.',
          br: 'Vou trazer um comprimido. Depois viro o senhor de lado.',
          zh: '我给您拿一片药，然后帮您翻身侧躺。',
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
          pl: 'Dziękuję. Czy mogę dostać też trochę wody?',
          ro: 'Mulțumesc. Pot să primesc și puțină apă?',
          fa: 'متشکرم. می‌شود کمی آب هم به من بدهید؟',
          hi: 'धन्यवाद। क्या मुझे थोड़ा पानी भी मिल सकता है?',
          it: 'Grazie. Posso avere anche un po’ d’acqua?',
          pt: 'Obrigado. Pode trazer-me também um pouco de água?',
          br: 'Obrigado. Pode me trazer também um pouco de água?',
          zh: '谢谢。能再给我一点水吗？',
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
          pl: 'Oczywiście. Tu jest dzwonek, gdyby potrzebował pan pomocy.',
          ro: 'Desigur. Aici este soneria, dacă aveți nevoie de ajutor.',
          fa: 'البته. اگر کمک لازم داشتید، زنگ این‌جاست.',
          hi: 'ज़रूर। मदद चाहिए हो तो घंटी यहाँ है।',
          it: 'Certo. Qui c’è il campanello, se ha bisogno di aiuto.',
          pt: 'Claro. Aqui está a campainha, se precisar de ajuda.',
          br: 'Claro. Aqui está a campainha, se precisar de ajuda.',
          zh: '当然。需要帮助的话，呼叫铃在这儿。',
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
          pl: 'To bardzo miło z pani strony!',
          ro: 'Sunteți foarte amabilă!',
          fa: 'خیلی لطف دارید!',
          hi: 'आपकी बड़ी मेहरबानी!',
          it: 'È molto gentile da parte sua!',
          pt: 'É muito amável da sua parte!',
          br: 'É muita gentileza sua!',
          zh: '您真好！',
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
