/*
 * These tests end a player's account behind the game's back and check what his machine keeps. The
 * account is deleted by requests as from the page, lost by removing the services' database, or
 * signed in from another machine. The first fixture works between two games: it leaves something
 * unsent, changes the account and enters the garage again. The second one stays connected and
 * waits for the scene that tells the player why his game has ended.
 */
#include <gtest/gtest.h>

#include "AddToPlayer.h"
#include "Engine/Interface/Label.h"
#include "Lumo.Client.Mediator/SessionApi.h"
#include "PostponeController.h"
#include "StartedGame.h"

// A player who has something on his machine that the services don't know yet.
struct EndedAccount : StartedGame {
    EndedAccount() {
        Options::Read({"--set", "ReachabilityHost=localhost"});
        EnterGarage();
        // The stored 5 is the trace that the tests look for: it must be gone after a real end and
        // still be there when the account lives.
        StoredSettings::Account().Set(his, 5);
    }
    ~EndedAccount() override { Options::Read({"--set", "ReachabilityHost="}); }

    static constexpr const char* his = "KillCounter";
    static bool IsHisThere() { return StoredSettings::Account().Has(his); }

    // Posts the fields and runs the game until the answer has come. A failed request or unreadable
    // body fails the test but still returns, so callers check the "Error" field, where "0" means
    // success.
    Json Ask(const std::string& path, const HttpRequest::Fields& fields, const DAL::Notes::All& notes = {}) const {
        const Http::Request request = Http::Post(services.root + path, fields, {}, notes);
        EXPECT_TRUE(RunUntil([&] { return request->IsDone(); }));
        Json answer;
        EXPECT_TRUE(Json::Parse(request->Body(), answer)) << path;
        return answer;
    }
    // As the page does.
    void Delete() const {
        const Json code = Ask("api/UserData/DeleteGuid/Get", {{"token", DAL::Settings::Token}})["Value"]["SystemGuid"];
        const std::string id = std::to_string(DAL::Settings::UserId());
        EXPECT_EQ(Ask("api/UserData/Delete", {{"ad", id}, {"guid", code.Text()}})["Error"].Text(), "0");
    }
    // Another machine of his.
    void SignInElsewhere() const {
        const std::string id = DAL::Settings::AccountId();
        const std::string login = R"({"DeviceUid":")" + id + R"(","AccountUid":")" + id + R"("})";
        EXPECT_EQ(Ask("api/Account/Authorization", {{"data", login}}, DAL::Settings::SignInNotes)["Error"].Text(), "0");
    }
    // The services are stopped before their files are changed, since a running process would hold
    // the database open and could write old pages back. They start again on whatever the change
    // has left.
    void ChangeAccounts(const std::function<void(const std::filesystem::path& folder)>& change) {
        services.Kill();
        change(services.folder);
        services.Start();
    }
    // The log and index files go together with the database. A log left behind could bring old
    // rows back, and so could the copy.
    static void Remove(const std::filesystem::path& folder) {
        for (const char* const file : {"accounts.db", "accounts.db-wal", "accounts.db-shm", "accounts.db.copy"})
            std::filesystem::remove(folder / file);
    }
    // After a kill the latest writes may be only in the write-ahead log, so it is copied too where
    // it exists. The shared index isn't needed, because SQLite rebuilds it. copy_file fails if the
    // target exists, so the folder must be cleared first.
    static void Copy(const std::filesystem::path& from, const std::filesystem::path& to) {
        for (const char* const file : {"accounts.db", "accounts.db-wal"})
            if (std::filesystem::exists(from / file)) std::filesystem::copy_file(from / file, to / file);
    }
    // Leaves 7 coins that the services haven't taken: they answer 500 while the game tries to send
    // them, and the game is then killed. The fault is cleared only afterwards, because a living
    // game could still deliver them.
    void EarnUnheard() const {
        Fault("500 api/Legacy/UserData/Num/Set 1000");
        AddToPlayer::AddCoins(7);
        Run(1);
        KillGame();
        const Http::Request clear = Http::Post(services.root + "control/clear", {});
        EXPECT_TRUE(RunUntil([&] { return clear->IsDone(); }));
    }
};

TEST_F(EndedAccount, LeavesNothingToTheNextOne) {
    const struct {
        bool isDeleted;    // else the services have lost it
        bool isElsewhere;  // so this machine isn't told that the account is new
    } ends[] = {{true, false}, {true, true}, {false, false}, {false, true}};
    for (const auto& [isDeleted, isElsewhere] : ends) {
        SCOPED_TRACE(std::string(isDeleted ? "deleted" : "lost") + (isElsewhere ? ", signed in elsewhere" : ""));
        // Each round wipes what is stored, so the counter and the partner's file are written anew
        // before the next end.
        StoredSettings::Account().Set(his, 5);
        Files::Write("partners/1/player-id", "of somebody who has grown with him");
        EarnUnheard();
        if (isDeleted) Delete();
        else ChangeAccounts(&Remove);
        if (isElsewhere) SignInElsewhere();
        EnterGarage();
        EXPECT_FALSE(IsHisThere());
        EXPECT_FALSE(Files::Exists("partners/1/player-id")) << "he would meet veterans";
        // 50 is what the new account has. The 7 unsent coins of the old one must not be added, nor
        // still wait to be sent.
        EXPECT_EQ(UserData::Coins, 50);
        EXPECT_TRUE(PostponeController::IsAllSent() && PostponeController::Refused().empty());
        // With the account's own file deleted, a reload has to fall back on the other copy, which
        // must have forgotten the counter too.
        Files::Delete("accounts/" + StoredSettings::OpenedAccount());
        StoredSettings::Reload();
        EXPECT_FALSE(IsHisThere()) << "the second copy has it";
    }
}

TEST_F(EndedAccount, OfAGuestLeavesHisPartnersAtHome) {
    const std::string partner = "partners/1/player-id";
    Files::Write(partner, "of somebody who has grown with him");
    const std::filesystem::path sent = services.folder / "sent";  // the host's key isn't there
    std::filesystem::create_directory(sent);
    std::filesystem::copy_file(services.Certificate(), sent / "services.pem");
    // Trusting a certificate with no key beside it makes this machine a guest. His own data still
    // goes with the account, but the partners' files stay.
    Http::TrustCertificates(sent / "services.pem");
    EnterGarage();
    StoredSettings::Account().Set(his, 5);
    Delete();
    EnterGarage();
    EXPECT_FALSE(IsHisThere());
    EXPECT_TRUE(Files::Exists(partner));
}

TEST_F(EndedAccount, IsNoneThatTheServicesStillKnow) {
    const std::filesystem::path older = services.folder / "older";
    // The accounts are saved before the coins are earned and put back afterwards. The services
    // then know him in an older state, which must not be taken for a new account, even after a
    // sign-in elsewhere.
    ChangeAccounts([&](const std::filesystem::path& folder) {
        std::filesystem::create_directory(older);
        Copy(folder, older);
    });
    EarnUnheard();
    ChangeAccounts([&](const std::filesystem::path& folder) {
        Remove(folder);
        Copy(older, folder);
    });
    EnterGarage();
    EXPECT_TRUE(IsHisThere());
    SignInElsewhere();
    EnterGarage();
    EXPECT_TRUE(IsHisThere());
}

// While the player is in the game.
struct LostAccount : EndedAccount {
    // The base has already entered the garage. Waiting for the connection matters because an
    // account that ends earlier would be noticed at sign-in instead of during the game.
    LostAccount() {
        using namespace Lumo::Client::Mediator;
        EXPECT_TRUE(RunUntil([] { return SessionApi::CurrentConnectStatus() == ConnectStatus::ReceivingMessages; }));
        std::this_thread::sleep_for(std::chrono::milliseconds(1500));  // the session server looks each second
    }
    // ASSERT_TRUE leaves only this function, and needs it to return void. It keeps the next line
    // from looking for a label in a scene that never came.
    static void ExpectEnd(const std::string& reason) {
        ASSERT_TRUE(Arrives("KickScene"));
        EXPECT_EQ(Scenes::Find("text")->Get<Label>()->Text(), Localization::Text(reason));
    }
};

TEST_F(LostAccount, IsToldAsDeleted) {
    Delete();
    ExpectEnd("kick.deleted");
}
// The session server has never heard of him, so his game has to find out.
TEST_F(LostAccount, IsFoundOutWhereTheHostHasBegunAnew) {
    ChangeAccounts(&Remove);
    AddToPlayer::AddCoins(5);
    ExpectEnd("kick.deleted");
    TakeErrors();
}

TEST_F(LostAccount, IsToldAsPlayedElsewhere) {
    SignInElsewhere();
    ExpectEnd("kick.elsewhere");
}

TEST_F(LostAccount, IsToldAsOpenedAgainWhereTheOtherGameSharesItsFolder) {
    SignInElsewhere();
    // The sign-in is the same as in the test before. Only the changed entry in the shared settings
    // turns "elsewhere" into "again".
    StoredSettings::Account().Set("SignIn", "of the other game");
    ExpectEnd("kick.again");
}
