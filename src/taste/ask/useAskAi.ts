import { useState } from 'react';

import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { selectionTick } from '@/platform/haptics';

import { askEpisodeQuestion, rateAiAnswer, type Vote } from './askClient';
import { isMomentQuestion, normalizeMomentMinute, type RecapQuestion } from './recapQuestions';

export type ShownAnswer = { question: RecapQuestion; text: string; cacheKey: string; vote?: Vote };

/** The state of the ask-AI sheet. It outlives a closing, so a late answer shows at the next opening. */
export function useAskAi(watchlistId: string, atMinute: number) {
  const { t, language } = useTranslation();
  const [asked, setAsked] = useState<RecapQuestion | null>(null);
  const [answer, setAnswer] = useState<ShownAnswer | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [minute, setMinute] = useState({ start: atMinute, text: String(atMinute) });
  if (minute.start !== atMinute) setMinute({ start: atMinute, text: String(atMinute) });

  function clear() {
    setAnswer(null);
    setError(null);
  }

  const asking = useAction(
    (question: RecapQuestion) => {
      clear();
      setAsked(question);
      selectionTick();
      const at = isMomentQuestion(question.id) ? Number(minute.text) : undefined;
      return askEpisodeQuestion(watchlistId, question.id, language, at);
    },
    {
      onSuccess(result, question) {
        if ('answer' in result)
          setAnswer({ question, text: result.answer, cacheKey: result.cacheKey });
        else setError(t(`askAi.errors.${result.code}`, { defaultValue: result.error }));
      },
      onError: () => setError(t('askAi.error')),
    },
  );

  return {
    answer,
    error,
    clear,
    ask: asking.run,
    askingId: asking.isBusy ? asked?.id : undefined,
    minuteText: minute.text,
    typeMinute(text: string) {
      const digits = text.replace(/\D/g, '').slice(0, 3);
      setMinute({ start: atMinute, text: digits && String(normalizeMomentMinute(digits)) });
    },
    vote(vote: Vote) {
      if (!answer || answer.vote === vote) return;
      setAnswer({ ...answer, vote });
      void rateAiAnswer(answer.cacheKey, answer.question.id, vote);
    },
  };
}
