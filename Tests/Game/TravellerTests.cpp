/*
 * Plays the whole game against two running hosts, services and friends, and checks that coins,
 * weapons and waiting changes stay with the account they belong to. Each test moves the player
 * with Visit or Enter, and most of what he does there goes through Earn and BuyGun. A host is
 * often killed before a purchase, so that the purchase has to wait on the player's disk. CoinsAt
 * and UserOf ask the host itself, while UserData and UserWeapons tell what the game believes. A
 * new account has 50 coins and the gun costs 40; the sums in the tests follow from that.
 */
#include <gmock/gmock.h>
#include <sqlite3.h>

#include "AddToPlayer.h"
#include "Dal/DAL/Api/ProgressAPI.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Engine/Interface/Label.h"
#include "Engine/Text/Guid.h"
#include "MenuController.h"
#include "MessagePopupHandler.h"
#include "PopupWindowsController.h"
#include "PropManager.h"
#include "ShopPurchaseManager.h"
#include "StartedGame.h"
#include "TransferController.h"
#include "UserWeapons.h"

namespace fs = std::filesystem;

// Somebody who plays at home, and at the machines of friends. His game ends wherever it happens to be.
struct Traveller : StartedGame {
    static constexpr const char* gun = "Weapon_3";
    ServicesProgram friends{"services", {}, "-of-a-friend"};

    // At a friend's machine the game has only a copy of his certificate.
    static void Visit(const ServicesProgram& host) {
        const fs::path certificate = Files::Folder() / "friend.pem";
        fs::create_directories(Files::Folder());
        fs::copy_file(host.Certificate(), certificate, fs::copy_options::overwrite_existing);
        Enter(host, certificate);
    }
    // A game that still runs is ended first, and the certificate and the root are set before the
    // next one begins, since it signs in with them. It returns void because the ASSERT macros need
    // that.
    static void Enter(const ServicesProgram& host, const std::string& certificate) {
        if (PostponeController::Instantiated()) KillGame();
        Http::TrustCertificates(certificate);
        Options::Read({"--set", "ConfigurationRoot=" + host.root});
        EnterGarage();
        ASSERT_TRUE(RunUntil([] { return !ServerCopy::IsAnyMissing(); }));
        // An account that the host already knows by name is left as it is. Only a new one gets its
        // name and today's gift entered, so that neither asks for attention or changes the sums
        // later.
        if (!QBRgarageManager::IsNameMissing()) return;
        DAL::Legacy::UserAPI::SetName(UserData::Name = "Juniper");
        QBRgarageManager::SetNameEntered(true);
        DAL::Legacy::PromoDailyGiftsAPI::Set({1, GetServerDateTime::dtm});  // he has had the gift of the day
        ASSERT_TRUE(RunUntil(&IsAllSent));
    }
    static bool IsAllSent() { return PostponeController::IsAllSent(); }
    static void Earn(int coins) {
        AddToPlayer::AddCoins(coins);
        ASSERT_TRUE(RunUntil(&IsAllSent));
        RunFrames(2);  // the disk knows it, too
    }
    static bool BuyGun() {
        return ShopPurchaseManager::Buy(
            Price::GetPrice(40, Currency::Coins), CurrencyLogCategory::BUY_GOODS, Prize{PrizeType::GUN, gun});
    }
    // What the host says that he has.
    static std::string CoinsAt(const ServicesProgram& host) {
        // The token is that of the latest sign-in, so the host asked here must be the one he
        // entered last.
        const Http::Request profile =
            Http::Post(host.root + "api/UserData/Profile/Get", {{"token", DAL::Settings::Token}});
        RunUntil([&] { return profile->IsDone(); });
        Json answer;
        Json::Parse(profile->Body(), answer);
        return answer["Value"]["Coins"].Text();
    }
    // Who signs in with what somebody else's game says about him.
    static std::string UserOf(const ServicesProgram& host, const std::string& heard) {
        // What was heard is used twice, as the account in the data and as the note KnownAs, just
        // as a host could repeat it elsewhere.
        const std::string login = R"({"AccountUid":")" + heard + R"(","DeviceUid":""})";
        const Http::Request signIn =
            Http::Post(host.root + "api/Account/Authorization", {{"data", login}}, {}, {{DAL::Notes::KnownAs, heard}});
        RunUntil([&] { return signIn->IsDone(); });
        Json answer;
        Json::Parse(signIn->Body(), answer);
        return answer["UserId"].Text();
    }
    // What the window says that comes by itself. The news may have been quicker.
    static std::string Told() {
        // An open menu is closed at each look, not just once, because it may open while the wait
        // goes on.
        const auto isThere = [] {
            if (MenuController::IsAnyOpened()) MenuController::Instance->CloseAll();
            return PopupWindowsController::AnyPopupOpened() && Scenes::FindFirst<MessagePopupHandler>();
        };
        // A word instead of an empty text makes the failed comparison in a test readable.
        if (!RunUntil(isThere)) return "nothing";
        const Ref<SceneObject> window = Scenes::FindFirst<MessagePopupHandler>()->Object();
        return PropManager::FindTransform(window, "text")->Get<Label>()->Text();
    }
};

TEST_F(Traveller, HasAtEachHostWhatIsHisThere) {
    Visit(services);
    // 50 from the beginning and 8950 earned make the 9000 that must still be here after the visit
    // to the friend.
    Earn(8950);
    const std::string name = DAL::Settings::AccountId();
    const int64_t number = DAL::Settings::UserId();

    Visit(friends);
    EXPECT_EQ(DAL::Settings::UserId(), number) << "each host counts for himself";
    EXPECT_NE(DAL::Settings::AccountId(), name) << "nobody may sign in for him elsewhere";
    EXPECT_EQ(UserData::Coins, 50);
    // With the host gone the purchase can't be sent, so it waits while he goes elsewhere.
    friends.Kill();
    ASSERT_TRUE(BuyGun());
    RunFrames(3);

    Visit(services);
    EXPECT_EQ(UserData::Coins, 9000);
    EXPECT_FALSE(UserWeapons::Has(gun));
    // A minute is time enough for the waiting purchase to go to the wrong host, if it were not
    // kept apart. It would leave 8960 here.
    Run(60);
    EXPECT_EQ(CoinsAt(services), "9000");

    friends.Start();
    Visit(friends);
    EXPECT_TRUE(UserWeapons::Has(gun));
    // Only now does the purchase reach the host it was made at: 50 - 40 = 10.
    ASSERT_TRUE(RunUntil(&IsAllSent));
    EXPECT_EQ(CoinsAt(friends), "10");
}

// One friend has got the game from the other, with all that lay in its folder.
TEST_F(Traveller, FindsTwoHostsWhereOneIsACopy) {
    Visit(services);
    Earn(450);
    // Both are stopped before the copy, so that no database is written to while its files are read
    // or replaced.
    services.Kill();
    friends.Kill();
    fs::remove_all(friends.folder);
    fs::copy(services.folder, friends.folder, fs::copy_options::recursive);
    services.Start();
    friends.Start();

    Visit(services);
    // The purchase is made after the copy and waits for services alone; friends knows of 500 coins
    // and no gun.
    services.Kill();
    ASSERT_TRUE(BuyGun());
    RunFrames(3);
    Visit(friends);
    ASSERT_TRUE(RunUntil([] { return IsAllSent() && !ServerCopy::IsAnyMissing(); }));
    EXPECT_EQ(UserData::Coins, 500) << "what he had when it was copied";
    EXPECT_FALSE(UserWeapons::Has(gun));
    Earn(100);
    EXPECT_EQ(CoinsAt(friends), "600");
    // Kept as a copy, because the second loop needs what friends was told after the next Visit has
    // signed in anew.
    const DAL::Notes::All told = DAL::Settings::SignInNotes;
    for (const auto& [note, heard] : told)
        if (note == DAL::Notes::KnownAs)
            EXPECT_NE(UserOf(friends, heard), std::to_string(DAL::Settings::UserId())) << "he has used up his old name";

    services.Start();
    Visit(services);
    for (const auto& [note, heard] : told)
        if (note == DAL::Notes::KnownAs)
            EXPECT_GT(UserOf(services, heard), std::to_string(DAL::Settings::UserId()))
                << "the friend is somebody else there";
    // The gun arrives where it was bought, 500 - 40 = 460, and the 100 coins earned at the copy
    // don't count here.
    EXPECT_TRUE(UserWeapons::Has(gun));
    ASSERT_TRUE(RunUntil(&IsAllSent));
    EXPECT_EQ(CoinsAt(services), "460");
}

// The player has last played beside a game of another folder. Then his own one moves to another disk.
TEST_F(Traveller, FindsInACopyWhatIsHisThere) {
    Enter(services, services.Certificate());
    Earn(450);
    services.Kill();
    ASSERT_TRUE(BuyGun());
    RunFrames(3);
    Enter(friends, friends.Certificate());

    // Copied away and back, the folder has its old path and content but consists of new files, as
    // after a move to another disk. The host must still be known as the same one, or the waiting
    // purchase would be lost.
    const fs::path copy = services.folder.string() + "-copy";
    fs::copy(services.folder, copy, fs::copy_options::recursive);
    fs::remove_all(services.folder);
    fs::copy(copy, services.folder, fs::copy_options::recursive);
    fs::remove_all(copy);
    services.Start();
    Enter(services, services.Certificate());
    EXPECT_TRUE(UserWeapons::Has(gun));
    ASSERT_TRUE(RunUntil(&IsAllSent));
    EXPECT_EQ(CoinsAt(services), "460");
}

TEST_F(Traveller, WithACopyOfHisHostsGameBeginsWithAnAccountOfHisOwn) {
    Enter(services, services.Certificate());
    Earn(450);
    const int64_t host = DAL::Settings::UserId();
    const std::string token = DAL::Settings::Token;
    const fs::path own = Files::Folder(), copy = own.string() + " of a friend";
    // The game has to end before its folder is copied, so that the copy holds a finished state.
    KillGame();
    fs::copy(own, copy, fs::copy_options::recursive);

    Files::SetFolder(copy);
    // The settings are read again after the folder has changed; otherwise the ones of the folder
    // before would go on in this one.
    StoredSettings::Reload();
    Visit(services);
    EXPECT_NE(DAL::Settings::UserId(), host);
    EXPECT_EQ(UserData::Coins, 50);
    EXPECT_EQ(Told(), Localization::Text("account.copy"));
    // The token from before the copy must still be good, so the newcomer hasn't pushed out the
    // first account. The 501 set here is found again at the end, when the game is back in its own
    // folder.
    const Http::Request change =
        Http::Post(services.root + "api/Legacy/UserData/Num/Set", {{"val", "501"}, {"type", "2"}, {"token", token}});
    ASSERT_TRUE(RunUntil([&] { return change->IsDone(); }));
    EXPECT_EQ(change->Body(), R"({"Error":0})") << "the host plays on";

    KillGame();
    Files::SetFolder(own);
    StoredSettings::Reload();
    Enter(services, services.Certificate());
    EXPECT_EQ(DAL::Settings::UserId(), host);
    EXPECT_EQ(UserData::Coins, 501);
}

// The second machine has a copy of his folder.
TEST_F(Traveller, IsToldWhatDidNotArriveWhenHePlayedOnElsewhere) {
    Visit(services);
    Earn(50);
    // Earn has waited for the disk, so this state has 100 coins and nothing that waits. The state
    // called first is taken later and has the unsent purchase as well.
    const std::string second = Disk();
    services.Kill();
    ASSERT_TRUE(BuyGun());
    RunFrames(3);
    KillGame();
    const std::string first = Disk();
    services.Start();

    SetDisk(second);
    Visit(services);
    EXPECT_EQ(UserData::Coins, 100);
    // The account moves on to 8000 while the other disk still holds a purchase made at 100 coins.
    // When that disk comes back, the host's state wins and the gun is gone.
    Earn(7900);
    KillGame();

    SetDisk(first);
    Visit(services);
    ASSERT_TRUE(RunUntil([] { return IsAllSent() && !ServerCopy::IsAnyMissing(); }));
    EXPECT_EQ(UserData::Coins, 8000);
    EXPECT_FALSE(UserWeapons::Has(gun));
    // Only the end is compared, since the window may say something else before it.
    EXPECT_TRUE(
        Told().ends_with(Localization::Text("account.refused.lost", Localization::Text(std::string(gun) + "Title"))));
    // One more coin shows that the refused purchase doesn't block the changes after it.
    Earn(1);
    EXPECT_EQ(CoinsAt(services), "8001");
}

// The folder of a game from before: its id, the account, a change that waits, and settings that all accounts shared.
TEST_F(Traveller, FindsAllThatAnOldFolderHas) {
    const std::string id = PrintText(Guid::Make()), user = "100042";
    services.Kill();
    // The two side files go with the database: SQLite would take a leftover -wal for part of the
    // new file.
    for (const char* const name : {"accounts.db", "accounts.db-wal", "accounts.db-shm"})
        fs::remove(services.folder / name);
    sqlite3* old = nullptr;
    ASSERT_EQ(sqlite3_open((services.folder / "accounts.db").c_str(), &old), SQLITE_OK);
    const std::string profile = R"({"Coins":700,"Energy":30,"Name":"Hazel","Level":3})";
    const std::string giftOfToday = Json::Write(Marrow::Legacy::PromoGifts::PromoGiftsInfo{1, DateTime::Universal()});
    const std::string lines[] = {
        "CREATE TABLE accounts (user INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT UNIQUE, device TEXT, token TEXT)",
        "CREATE TABLE kept (place INTEGER PRIMARY KEY AUTOINCREMENT, user INTEGER, name TEXT, number INTEGER, text TEXT, UNIQUE (user, name, number))",
        "INSERT INTO accounts VALUES (" + user + ", '" + id + "', '', '')",
        "INSERT INTO kept VALUES (1, " + user + ", 'profile', 0, '" + profile + "')",
        "INSERT INTO kept VALUES (2, " + user + ", 'gifts', 0, '" + giftOfToday + "')",
    };
    for (const std::string& line : lines)
        EXPECT_EQ(sqlite3_exec(old, line.c_str(), nullptr, nullptr, nullptr), SQLITE_OK) << line;
    sqlite3_close(old);
    services.Start();
    // The same id stands in the account's row and in the player's folder; it is what joins the
    // two.
    Files::WriteTwice("device-id", id);
    // The change carries the address and the token of its own time. It must reach the host as it
    // runs now, and turn the 700 of the profile into 650.
    const std::string change =
        R"({"Parameters":{"val":"650","type":"2","token":"old"},"Address":"https://localhost:1/api/Legacy/UserData/Num/Set"})";
    StoredSettings::Protected().Change(
        {{"TaskList", "[" + change + "]"}, {"TaskListUser", user}, {"IsNameEntered", true}});
    StoredSettings::Plain().Set("BRtimes", 3);

    // He goes to the friend first, to show that neither the old id nor the waiting change is spent
    // on a host that they don't belong to.
    Visit(friends);
    EXPECT_EQ(UserData::Coins, 50) << "it belongs to his own machine";
    Enter(services, services.Certificate());
    EXPECT_EQ(std::to_string(DAL::Settings::UserId()), user);
    EXPECT_EQ(UserData::Name, "Hazel");
    EXPECT_EQ(UserData::Coins, 650);
    EXPECT_TRUE(QBRgarageManager::IsNameEntered());
    // What was set for everybody is now found among the settings of this account.
    EXPECT_EQ(StoredSettings::Account().Get("BRtimes", 0), 3);
    ASSERT_TRUE(RunUntil(&IsAllSent));
    EXPECT_EQ(CoinsAt(services), "650");

    Enter(services, services.Certificate());
    EXPECT_EQ(std::to_string(DAL::Settings::UserId()), user) << "by his new name";
}
