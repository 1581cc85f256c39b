import type { Course } from './courses.mts'
import type { Texts } from './lib/groups.mts'

interface Quiz {
  title: Texts
  description: Texts
  picture: string
  /** Exercises with words of the course, by their keys. */
  words: [type: string, key: string][]
  /** Answers by the language that is learnt. The first one is right. */
  questions: { question: Texts; answers: Record<Course['code'], string[]> }[]
}

export const QUIZZES: Record<string, Quiz> = {
  menu: {
    title: {
      en: 'What is on the menu?',
      de: 'Was steht auf der Karte?',
      es: '¿Qué hay en el menú?',
      fr: 'Qu’y a-t-il au menu ?',
      tr: 'Menüde ne var?',
      ar: 'ماذا في القائمة؟',
      ru: 'Что в меню?',
      uk: 'Що в меню?',
    },
    description: { en: 'Coffee, bread, cheese and tea', de: 'Kaffee, Brot, Käse und Tee' },
    picture: 'bread',
    words: [
      ['MC_IMAGE_CHOOSE_WORD', 'coffee'],
      ['MC_AUDIO_CHOOSE_IMAGE', 'bread'],
      ['MC_WORD_CHOOSE_TRANSLATION', 'cheese'],
      ['WRITE_WORD', 'tea'],
    ],
    questions: [
      {
        question: {
          en: 'Anna wants to pay. What does she say?',
          de: 'Anna möchte bezahlen. Was sagt sie?',
          es: 'Anna quiere pagar. ¿Qué dice?',
          fr: 'Anna veut payer. Que dit-elle ?',
          tr: 'Anna ödemek istiyor. Ne der?',
          ar: 'تريد آنا أن تدفع. ماذا تقول؟',
          ru: 'Анна хочет расплатиться. Что она скажет?',
          uk: 'Анна хоче розрахуватися. Що вона скаже?',
          vi: 'Anna muốn trả tiền. Cô ấy nói gì?',
          pl: 'Anna chce zapłacić. Co mówi?',
          ro: 'Anna vrea să plătească. Ce spune?',
          fa: 'آنا می‌خواهد حساب کند. چه می‌گوید؟',
          hi: 'एना पैसे देना चाहती है। वह क्या कहेगी?',
          it: 'Anna vuole pagare. Che cosa dice?',
          pt: 'A Anna quer pagar. O que diz?',
          br: 'Anna quer pagar. O que ela diz?',
          zh: '安娜想付钱。她会说什么？',
        },
        answers: {
          en: ['The bill, please.', 'Good night!', 'How old are you?', 'I live here.'],
          de: ['Die Rechnung, bitte.', 'Gute Nacht!', 'Wie alt bist du?', 'Ich wohne hier.'],
        },
      },
      {
        question: {
          en: 'Which of these can you drink?',
          de: 'Was davon kann man trinken?',
          es: '¿Cuál de estas cosas se puede beber?',
          fr: 'Que peut-on boire ?',
          tr: 'Bunlardan hangisi içilir?',
          ar: 'أي من هذه يمكن شربه؟',
          ru: 'Что из этого можно пить?',
          uk: 'Що з цього можна пити?',
          vi: 'Thứ nào trong số này uống được?',
          pl: 'Co z tego można pić?',
          ro: 'Ce se poate bea dintre acestea?',
          fa: 'کدام‌یک از این‌ها نوشیدنی است؟',
          hi: 'इनमें से क्या पी सकते हैं?',
          it: 'Quale di queste cose si può bere?',
          pt: 'Qual destas coisas se pode beber?',
          br: 'Qual destas coisas se pode beber?',
          zh: '下面哪一样可以喝？',
        },
        answers: {
          en: ['juice', 'butter', 'rice', 'an egg'],
          de: ['Saft', 'Butter', 'Reis', 'ein Ei'],
        },
      },
    ],
  },
  replies: {
    title: {
      en: 'What do you say?',
      de: 'Was sagst du?',
      es: '¿Qué se dice?',
      fr: 'Que dis-tu ?',
      tr: 'Ne dersin?',
      ar: 'ماذا تقول؟',
      ru: 'Что вы скажете?',
      uk: 'Що ви скажете?',
    },
    description: { en: 'Pain, call bell, back and pill', de: 'Schmerzen, Klingel, Rücken und Tablette' },
    picture: 'woman+speech-balloon',
    words: [
      ['MC_IMAGE_CHOOSE_WORD', 'pain-schmerz'],
      ['MC_AUDIO_CHOOSE_IMAGE', 'call-bell'],
      ['MC_WORD_CHOOSE_TRANSLATION', 'back-ruecken'],
      ['WRITE_WORD', 'e-pill'],
    ],
    questions: [
      {
        question: {
          en: 'You want to know whether a patient is in pain. What do you ask?',
          de: 'Du möchtest wissen, ob eine Patientin Schmerzen hat. Was fragst du?',
          es: 'Quieres saber si una paciente tiene dolor. ¿Qué le preguntas?',
          fr: 'Tu veux savoir si une patiente a mal. Que lui demandes-tu ?',
          tr: 'Bir hastanın ağrısı olup olmadığını bilmek istiyorsun. Ona ne sorarsın?',
          ar: 'تريد أن تعرف هل تشعر مريضة بألم. ماذا تسألها؟',
          ru: 'Вы хотите узнать, больно ли пациентке. Что вы спросите?',
          uk: 'Ви хочете дізнатися, чи щось болить у пацієнтки. Що ви запитаєте?',
          vi: 'Bạn muốn biết một bệnh nhân có đau không. Bạn hỏi thế nào?',
          pl: 'Chcesz wiedzieć, czy pacjentkę coś boli. Jak o to zapytasz?',
          ro: 'Vrei să știi dacă o pacientă are dureri. Ce întrebi?',
          fa: 'می‌خواهی بدانی یک بیمار درد دارد یا نه. چه می‌پرسی؟',
          hi: 'आप जानना चाहते हैं कि मरीज़ को दर्द है या नहीं। आप क्या पूछेंगे?',
          it: 'Vuoi sapere se una paziente ha dolore. Che cosa chiedi?',
          pt: 'Queres saber se uma paciente tem dores. O que perguntas?',
          br: 'Você quer saber se uma paciente está com dor. O que você pergunta?',
          zh: '你想知道病人疼不疼。你会怎么问？',
        },
        answers: {
          en: ['Are you in pain?', 'Did you sleep well?', 'Can you get up on your own?', 'Shall I comb your hair?'],
          de: [
            'Haben Sie Schmerzen?',
            'Haben Sie gut geschlafen?',
            'Können Sie allein aufstehen?',
            'Soll ich Ihnen die Haare kämmen?',
          ],
        },
      },
      {
        question: {
          en: 'A patient is cold. What do you say?',
          de: 'Einer Patientin ist kalt. Was sagst du?',
          es: 'Una paciente tiene frío. ¿Qué le dices?',
          fr: 'Une patiente a froid. Que lui dis-tu ?',
          tr: 'Bir hasta üşüyor. Ona ne dersin?',
          ar: 'مريضة تشعر بالبرد. ماذا تقول لها؟',
          ru: 'Пациентке холодно. Что вы ей скажете?',
          uk: 'Пацієнтці холодно. Що ви їй скажете?',
          vi: 'Một bệnh nhân thấy lạnh. Bạn nói gì?',
          pl: 'Pacjentce jest zimno. Co powiesz?',
          ro: 'Unei paciente îi este frig. Ce spui?',
          fa: 'یک بیمار سردش است. چه می‌گویی؟',
          hi: 'एक मरीज़ को ठंड लग रही है। आप क्या कहेंगे?',
          it: 'Una paziente ha freddo. Che cosa dici?',
          pt: 'Uma paciente tem frio. O que lhe dizes?',
          br: 'Uma paciente está com frio. O que você diz?',
          zh: '病人觉得冷。你会怎么说？',
        },
        answers: {
          en: [
            'I’ll bring you a blanket.',
            'You have visitors!',
            'Please open your mouth.',
            'The ward round is at nine o’clock.',
          ],
          de: [
            'Ich bringe Ihnen eine Decke.',
            'Sie haben Besuch!',
            'Bitte öffnen Sie den Mund.',
            'Um neun Uhr kommt die Visite.',
          ],
        },
      },
      {
        question: {
          en: 'You want to wash a patient’s back. What do you say first?',
          de: 'Du möchtest einem Patienten den Rücken waschen. Was sagst du zuerst?',
          es: 'Quieres lavarle la espalda a un paciente. ¿Qué le dices primero?',
          fr: 'Tu veux laver le dos d’un patient. Que lui dis-tu d’abord ?',
          tr: 'Bir hastanın sırtını yıkamak istiyorsun. Önce ne dersin?',
          ar: 'تريد أن تغسل ظهر مريض. ماذا تقول أولًا؟',
          ru: 'Вы хотите помыть пациенту спину. Что вы скажете сначала?',
          uk: 'Ви хочете помити пацієнтові спину. Що ви скажете спочатку?',
          vi: 'Bạn muốn lau rửa lưng cho một bệnh nhân. Trước tiên bạn nói gì?',
          pl: 'Chcesz umyć pacjentowi plecy. Co powiesz najpierw?',
          ro: 'Vrei să speli un pacient pe spate. Ce spui mai întâi?',
          fa: 'می‌خواهی پشت یک بیمار را بشویی. اول چه می‌گویی؟',
          hi: 'आप एक मरीज़ की पीठ धोना चाहते हैं। पहले आप क्या कहेंगे?',
          it: 'Vuoi lavare la schiena a un paziente. Che cosa dici prima?',
          pt: 'Queres lavar as costas a um paciente. O que lhe dizes primeiro?',
          br: 'Você quer lavar as costas de um paciente. O que você diz primeiro?',
          zh: '你想给病人擦背。你先说什么？',
        },
        answers: {
          en: [
            'I’m going to turn you onto your side now.',
            'The ambulance is on its way.',
            'Here is your breakfast.',
            'I’m on the early shift tomorrow.',
          ],
          de: [
            'Ich drehe Sie jetzt auf die Seite.',
            'Der Krankenwagen ist unterwegs.',
            'Hier ist Ihr Frühstück.',
            'Morgen habe ich Frühdienst.',
          ],
        },
      },
    ],
  },
}
