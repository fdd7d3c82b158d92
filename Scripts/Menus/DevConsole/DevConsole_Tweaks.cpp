/*
 * Lets developers overwrite the balances, level, rating and date of the running game. Show fills
 * the inputs with the present values; a setter reads its input through NumberIn, applies it and
 * ends in Answer, which tells the outcome and calls Show again. So after a refusal the inputs hold
 * the real values and not what was typed. StartTraining stands apart: it reads no input, and
 * instead of answering it loads the garage.
 */
#include "DevConsole_Tweaks.h"

#include <charconv>

#include "Currency.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Events.h"
#include "GetServerDateTime.h"
#include "KorBaff.h"
#include "LevelController.h"
#include "LevelLoader.h"
#include "Messages.h"
#include "RatingController.h"
#include "SoftTaskController.h"
#include "TestParams.h"
#include "UserData.h"

// None for players, wherever they have found this.
static std::optional<int> NumberIn(const Ref<TextInput>& input) {
    if (!TestParams::IsDevelopment) return {};
    const std::string& text = input->Value();
    int number = 0;
    // The whole text has to be the number. "12a" stops at the a, so end isn't the end of the text
    // and nothing is returned; an empty text, a leading space or a number too large for an int
    // fail as well.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}
static bool Set(const Currency::Pointer& currency, const Ref<TextInput>& input) {
    const std::optional<int> balance = NumberIn(input);
    // Without a number the balance isn't touched; with one, the currency itself decides whether it
    // was done.
    return balance && currency->SetUserBalance(*balance);
}

void DevConsole_Tweaks::Show() {
    // The date shown is the game's clock and not the machine's, so a test date set before appears
    // here too.
    const DateTime& now = GetServerDateTime::dtm;
    const std::pair<Ref<TextInput>, int> numbers[] = {
        {inputKeys, Currency::Key->GetUserBalance()},
        {inputCoins, Currency::Coins->GetUserBalance()},
        {inputGems, Currency::Energy->GetUserBalance()},
        {inputExp, Currency::Experience->GetUserBalance()},
        {inputLevel, int(UserData::Level)},
        {inputRating, RatingController::Instance().PlayerRating()},
        {timeBlock.inputDay, now.Day()},
        {timeBlock.inputMonth, now.Month()},
        {timeBlock.inputYear, now.Year()},
    };
    for (const auto& [input, number] : numbers) input->SetValue(std::to_string(number));
}
void DevConsole_Tweaks::Answer(bool isDone) {
    Messages::Show(Localization::Text(isDone ? "console.done" : "console.refused"), 2);
    Events::RefreshCurrency();
    // Comes last, so that the inputs show what is true after the change.
    Show();
}

void DevConsole_Tweaks::SetKeys() { Answer(Set(Currency::Key, inputKeys)); }
void DevConsole_Tweaks::SetCoins() { Answer(Set(Currency::Coins, inputCoins)); }
// The gems of this console are Currency::Energy, here as in Show.
void DevConsole_Tweaks::SetGems() { Answer(Set(Currency::Energy, inputGems)); }
void DevConsole_Tweaks::SetExp() { Answer(Set(Currency::Experience, inputExp)); }

void DevConsole_Tweaks::SetLevel() {
    const std::optional<int> level = NumberIn(inputLevel);
    // The order matters: a text without a number or a level that isn't found stops before the
    // experience is touched, and if the experience can't be set to zero the level stays as it was.
    // Only after all three is the level written.
    if (!level || !LevelController::Find(*level) || !Currency::Experience->SetUserBalance(0)) return Answer(false);
    UserData::Level = uint8_t(*level);
    DAL::Legacy::UserAPI::SetLevel(UserData::Level);
    Answer(true);
}
void DevConsole_Tweaks::SetPlayerRating() {
    const std::optional<int> rating = NumberIn(inputRating);
    if (rating) RatingController::Instance().SetRatingDebug(*rating);
    Answer(bool(rating));
}

void DevConsole_Tweaks::SetTestTime() {
    const std::optional<int> day = NumberIn(timeBlock.inputDay);
    const std::optional<int> month = NumberIn(timeBlock.inputMonth);
    const std::optional<int> year = NumberIn(timeBlock.inputYear);
    if (!day || !month || !year) return Answer(false);
    // Only the day is typed, so the hour is taken from the present clock. A date that doesn't
    // exist, such as 31 February, gives none and is refused below.
    const std::optional<DateTime> date = DateTime::Of(*year, *month, *day, GetServerDateTime::dtm.Hour());
    if (!date) return Answer(false);
    // The flag and the text are set before the clock is forced, and the tasks are loaded again
    // after it, since they are to follow the new date.
    GetServerDateTime::test = true;
    GetServerDateTime::testTime = date->Print("dd.MM.yyyy HH:mm:ss");
    GetServerDateTime::Instance()->ForceServerTime();
    SoftTasks::SoftTaskController::ReloadAll();
    Answer(true);
}
void DevConsole_Tweaks::StartBooster() {
    if (TestParams::IsDevelopment) BoosterOfKorness::KorBaff::Instance().ActivateBooster(30);
    Answer(TestParams::IsDevelopment);
}

void DevConsole_Tweaks::StartTraining() {
    // All three stores are emptied before the scene loads, so that it starts without the old
    // values. Being static, this also serves UI_Console as the answer to its question.
    StoredSettings::Protected().DeleteAll();
    StoredSettings::Plain().DeleteAll();
    StoredSettings::Account().DeleteAll();
    LevelLoader::LoadLevel("GaragePlayer");
}
