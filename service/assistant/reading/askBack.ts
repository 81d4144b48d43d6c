/** Why a question cannot be answered. */
export type Doubt = 'subject' | 'words' | 'period' | 'date' | 'change';

/**
 * What the assistant asks instead of answering. The app shows these texts as they are, so they are not in its own
 * catalogue of texts.
 */
const questions: Record<'en' | 'hi', Record<Doubt, string>> = {
  en: {
    subject: 'What would you like to know? Ask one thing at a time, for example “sales this month”.',
    words: 'I did not understand all of that. Could you say it like “unpaid sales for Asha Stores this month”?',
    period:
      'Which period do you mean? Say up to three, like “today”, “last month”, “this year” or “01/04/2026 to 15/04/2026”.',
    date: 'Those dates cannot be right. Which do you mean? Give day, month and year, like “01/04/2026 to 15/04/2026”.',
    change: 'I can look things up, but not change them. What would you like to see? For example “open bill 42”.',
  },
  hi: {
    subject: 'आप क्या जानना चाहते हैं? एक बार में एक बात पूछें, जैसे “इस महीने की बिक्री”।',
    words: 'पूरी बात समझ नहीं आई। क्या आप ऐसे पूछ सकते हैं: “Asha Stores का कितना बाकी है”?',
    period: 'कौन सी अवधि? ज़्यादा से ज़्यादा तीन बताएँ, जैसे “आज”, “पिछले महीने”, “इस साल” या “01/04/2026 से 15/04/2026 तक”।',
    date: 'ये तारीखें सही नहीं लगतीं। कौन सी तारीखें? दिन, महीना और साल लिखें, जैसे “01/04/2026 से 15/04/2026 तक”।',
    change: 'मैं जानकारी दिखा सकता हूँ, बदल नहीं सकता। आप क्या देखना चाहते हैं? जैसे “बिल 42 खोलो”।',
  },
};

export const askBack = (doubt: Doubt, lang: string): string => questions[lang === 'hi' ? 'hi' : 'en'][doubt];
