/*
 * Checks the text of requests to the backend, the reading of its answers and the written form of
 * its records, without a network. The fixture puts its own handler into the static settings of
 * DAL; it writes each request into `sent` and replies at once with `answer`. A test therefore sets
 * `answer` first, makes the call, and can look at the result and at `sent` right after it.
 */
#include <gmock/gmock.h>

#include "Dal/DAL/Analytics/LogRecords.h"
#include "Dal/DAL/Api/NewsAPI.h"
#include "Dal/DAL/Api/ProgressAPI.h"
#include "Dal/DAL/Api/QLoginAPI.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Dal/DAL/AuthoriData.h"
#include "Dal/DAL/Transport/WebController.h"
#include "Dal/Marrow/Common/Friends.h"
#include "Dal/Marrow/Common/News.h"
#include "Dal/Marrow/Legacy/Inventory.h"
#include "Dal/Marrow/Legacy/Progress.h"
#include "GameWorld.h"

using namespace Marrow;
using Enums::ErrorCode;
using QLogin = Common::QLogin::QLoginState;

// What the game says to the backend, and what it makes of the answers. A stand-in takes the place of the way there.
struct BackendCalls : GameWorld {
    // Holds only the last request, as its route followed by " name=value" for each parameter.
    std::string sent;
    std::optional<std::string> answer = "";  // none: the way is cut

    BackendCalls() {
        DAL::Settings::Init(Enums::Store::GooglePlay, "1.0.0", nullptr);
        DAL::Settings::SetWebHost("http://localhost/");
        DAL::Settings::Token = "me";
        DAL::Settings::UseCustomTransport = true;
        // Both ways out get the same handler, so a request is caught whichever of them it takes.
        // They are static, and each new fixture replaces the handlers of the one before.
        DAL::Settings::DataTaskToWorker =
            DAL::WebController::ExternalRequestToServer = [this](const auto& task, const auto& take, const auto& fail) {
                sent = task.Route();
                for (const auto& [name, value] : task.Parameters) sent += " " + name + "=" + value;
                // Replies before the call returns, which is why the tests need no waiting. An
                // empty string is still an answer; only a missing one leads to `fail`.
                answer ? take(*answer) : fail("no line");
            };
    }
};

TEST_F(BackendCalls, FormsHaveTheirFieldsInOrder) {
    DAL::Legacy::UserAPI::SetCoins(150);
    EXPECT_EQ(sent, "api/Legacy/UserData/Num/Set val=150 type=2 token=me");
    DAL::Common::NewsAPI::GetNewsForLang(Enums::Language::Russian);
    EXPECT_EQ(sent, "api/News/Get/Alone store=2 lang=2");
    DAL::Legacy::QuestsAPI::End(4, 90, {true, false, true});
    EXPECT_EQ(
        sent, R"(api/Legacy/Quests/End data={"QuestId":4,"Star1":true,"Star2":false,"Star3":true,"End":90} token=me)");

    // Cleared so that the check after the exception proves that nothing was sent before it was
    // thrown.
    sent = "";
    EXPECT_THROW(DAL::Common::UserAPI::GetProfile(), DAL::MissingValue) << "nobody is signed in";
    EXPECT_EQ(sent, "");
}

TEST_F(BackendCalls, EachAnswerEndsTheWait) {
    // Sets the answer before it asks, since the reply comes during the call.
    const auto ask = [&](std::optional<std::string> text) {
        answer = std::move(text);
        return DAL::Common::NewsAPI::GetNewsForLang(Enums::Language::English);
    };
    EXPECT_EQ(ask("  ")->Error(), ErrorCode::EmptyResponse);
    EXPECT_EQ(ask("<html>")->Error(), ErrorCode::NotCorrectData);
    EXPECT_EQ(ask("{}")->Error(), ErrorCode::NotQuery);
    EXPECT_EQ(ask(R"({"Error":0,"Items":[]})")->Error(), ErrorCode::NotError);
    // The braces make an optional without a value, so the handler calls `fail`. The code is the
    // same as for the unreadable answer above, and only the text of the exception tells the two
    // apart.
    const auto cut = ask({});
    EXPECT_EQ(cut->Error(), ErrorCode::NotCorrectData);
    EXPECT_EQ(cut->Exception(), "no line");
    EXPECT_TRUE(cut->IsComplete());
}

TEST_F(BackendCalls, ANameThatCantBeRightIsNotSent) {
    const std::string latin = "juniper", cyrillic = "\u042E\u043D\u043E\u043D\u0430";
    // The first pair has a password that is too short as well, yet the name is what gets reported:
    // its faults come before those of the password.
    const std::tuple<std::string, std::string, QLogin> pairs[] = {
        {std::string(36, 'a'), "", QLogin::NameToLong},
        {" ab ", latin, QLogin::NameToShort},
        {cyrillic, latin, QLogin::NoLatinLogin},
        {latin, std::string(51, 'a'), QLogin::PasswordToLong},
        {latin, "", QLogin::PasswordToShort},
        {latin, cyrillic, QLogin::NoLatinPass},
    };
    for (const auto& [name, password, expected] : pairs)
        EXPECT_EQ(DAL::Common::QLoginAPI::Enter(name, password)->Result()->State, expected) << name;
    EXPECT_EQ(sent, "");
    // A pair that passes does reach the handler, so the empty `sent` above comes from the checks
    // and not from a way that is cut.
    DAL::Common::QLoginAPI::Enter(latin, latin);
    EXPECT_EQ(sent, R"(api/QLogin/Enter data={"Login":"juniper","Password":"juniper"})");
}

TEST_F(BackendCalls, RecordsHaveTheirFixedForm) {
    Legacy::Weapons::UserWeapon weapon;
    weapon.Level = 3;
    weapon.Id = 12;
    Legacy::Weapons::UserWeaponUsed used;
    used.PistolId = 5;
    Legacy::Statistics::BattleRateRequest rates;
    // Gives WinRate a value with zeros, so it is written as an object, while Streak stays unset
    // and becomes null.
    rates.WinRate.emplace();
    Common::News::NewsRequest news;
    news.Store = Enums::Store::GooglePlay;
    AuthoriData::DemandItem demand;
    demand.entity = "guns";
    demand.sender = 4;
    demand.id = 9;
    // The order of the fields is that of the record, not of the assignments: `id` is set last
    // above and still written first. Long records are compared only by their beginning, and each
    // length given to substr is that of the expected text, such as 22 for ChestInfo.
    const std::pair<std::string, std::string> records[] = {
        {Json::Write(demand), R"({"id":9,"entity":"guns","sender":4})"},
        {Json::Write(weapon), R"({"Level":3,"Id":12})"},
        {Json::Write(used),
            R"({"PistolId":5,"KnifeId":null,"AutomaticId":null,"RifleId":null,"HeavyId":null,"GrenadeId":null})"},
        {Json::Write(Legacy::Consumables::UserConsumable()), R"({"consumable":null,"Level":0,"Amount":0,"Id":0})"},
        {Json::Write(Common::Friends::FriendFat()).substr(0, 45), R"({"WeaponUsed":null,"ArmorUsed":null,"Name":"")"},
        {Json::Write(rates),
            R"({"WinRate":{"WinTotal":0,"WinOnLevel":0,"LoseTotal":0,"LoseOnLevel":0},"Streak":null})"},
        {Json::Write(Legacy::Chest::ChestInfo()).substr(0, 22), R"({"History":[],"Keys":0)"},
        {Json::Write(news), R"({"Language":1,"Store":2})"}};
    for (const auto& [written, expected] : records) EXPECT_EQ(written, expected);
    // These numbers are pinned, so a shift of the entries in either enumeration shows up here.
    EXPECT_EQ(int(DAL::Analytics::AdsEventStartType::InterAdv), 262);
    EXPECT_EQ(int(DAL::Analytics::TutorEventType::TutorTakeBodySimple), 119);
}
