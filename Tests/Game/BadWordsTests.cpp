/*
 * Checks the word filter of a started game in both directions, with disguised words that it must
 * find and harmless ones that merely look or sound alike.
 */
#include "BadWordsHandler.h"
#include "StartedGame.h"

// With the list that the services hand out.
TEST_F(StartedGame, NobodyGetsAroundTheListOfBadWordsAndNoHarmlessOneIsRefused) {
    EnterGarage();
    // The list arrives some time after the garage has opened. Without it the first loop would have
    // nothing to match against, so the test stops here if it stays empty.
    ASSERT_TRUE(RunUntil([] { return !BadWordsHandler::Words().empty(); }));
    for (const char* const bad : {"fuck", "oh SHIT!", "'fuck'", "f-u-c-k", "f.u.c.k you", "f u c k", "fuuuuck",
             "sh\"it", "you-idiot", "f\u200bu\u200bck", "Сука", "с-у-к-а", "«сука»", "f😀u😀c😀k", "ну ты и дебииил",
             "долбоеб", "долбоёб", "б л я д ь", "пиз'дец"})
        EXPECT_TRUE(BadWordsHandler::CheckForBadWords(bad)) << bad;
    for (const char* const harmless :
        {"", "hello", "Scunthorpe", "class", "a shitake, please", "Niger", "Нигер", "it's hit", "I am at the dock",
            "пострахуй меня", "страховка", "оскорблять", "рубля", "употреблять", "я и ты у них", "команда",
            "команда, вперёд!", "хлебать", "gg wp", "a b c", "12:30 - 13:00", "Дик и Пушкин", "себастьян"})
        EXPECT_FALSE(BadWordsHandler::CheckForBadWords(harmless)) << harmless;
}
