/*
 * Starts the real services as a program, plays games and strangers against them over HTTPS and a
 * web socket, and checks their answers, their files and what a restart leaves. ServicesTests holds
 * the running program and the helpers that sign in and ask; FriendshipTests adds players who deal
 * with each other. Requests come from different loopback addresses, because many limits count by
 * address. Tests that tamper with files mostly kill the services first and start them again on the
 * same folder and port. The tests of the key and of the log of calls use the code directly.
 */
#include <curl/curl.h>
#include <gmock/gmock.h>
#include <netinet/in.h>
#include <openssl/pem.h>
#include <sqlite3.h>
#include <sys/socket.h>

#include <future>

#include "Dal/DAL/InnerLogger.h"
#include "Dal/DAL/ServerKey.h"
#include "Dal/DAL/Transport/DataTransportTask.h"
#include "Dal/DAL/Transport/OwnWords.h"
#include "DeviceWebsocket.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/Json.h"
#include "Engine/Text/Text.h"
#include "GameWorld.h"
#include "Lumo.Client.Mediator/Protocol.h"
#include "ServersDisk.h"
#include "ServicesProgram.h"

namespace fs = std::filesystem;

struct ServicesTests : GameWorld {
    ServicesProgram services;
    // The member services is built before this body runs, and its constructor returns after the
    // program has said that it is ready.
    ServicesTests() { Http::TrustCertificates(services.Certificate()); }

    static std::string Wait(const Http::Request& request) {
        EXPECT_TRUE(RunUntil([&] { return request->IsDone(); }));
        // The error stands before the body, so a refusal reads like "HTTP status 404" followed by
        // its JSON, and a success is the body alone.
        return request->Error() + request->Body();
    }
    // As the game does while there is no room for him.
    static constexpr const char* NoRoom = "HTTP status 429";
    // Asks up to 20 times, a second apart, as long as the answer is exactly NoRoom; anything else
    // is returned at once. It takes a function because each try has to send a new request.
    static std::string AskAgain(const std::function<std::string()>& ask) {
        std::string answer = ask();
        for (int tries = 1; answer == NoRoom && tries < 20; tries++) {
            std::this_thread::sleep_for(std::chrono::seconds(1));
            answer = ask();
        }
        return answer;
    }
    std::string Ask(
        const std::string& path, const HttpRequest::Fields& fields = {}, const DAL::Notes::All& notes = {}) const {
        return AskAgain([&] { return Wait(Http::Post(services.root + path, fields, {}, notes)); });
    }

    static HttpRequest::Fields Login(const std::string& account) {
        // The device bears the name of the account, so one word stands for one player on one
        // device.
        return {{"data", R"({"AccountUid":")" + account + R"(","DeviceUid":")" + account + "\"}"}};
    }
    // To be shared with others.
    static HttpRequest::Fields Map(
        const std::string& content, const std::string& token, const std::string& name = "Shed") {
        // The content is pasted into the JSON as it is, so it must not contain quotes or
        // backslashes.
        return {{"data", R"({"MapName":")" + name + R"(","Value":")" + content + "\"}"}, {"token", token}};
    }
    Json SignIn(const std::string& account, const DAL::Notes::All& notes = {}) const {
        Json answer;
        EXPECT_TRUE(Json::Parse(Ask("api/Account/Authorization", Login(account), notes), answer));
        return answer;
    }
    // What a game of the services' own machine says besides.
    DAL::Notes::All AtHome(const std::string& account) const {
        // The proof is made with the key that lies in the services' own folder, which a game on
        // another machine can't read.
        return {{DAL::Notes::AtHome, DAL::ServerKey::Beside(services.Certificate())->Prove(account)}};
    }
    std::string SetCoins(
        const std::string& token, const std::string& coins = "7", const DAL::Notes::All& notes = {}) const {
        // Type 2 is the number that the profile shows as "Coins".
        return Ask("api/Legacy/UserData/Num/Set", {{"val", coins}, {"type", "2"}, {"token", token}}, notes);
    }
    std::string SessionServer() const { return "wss" + services.root.substr(services.root.find(':')) + "Common/"; }
    static std::string Register(DeviceWebsocket& session, const std::string& token) {
        session.Send(*Lumo::Protocol::WriteRegistration({token}));
        return Hear(session);
    }
    static std::string Hear(DeviceWebsocket& session) {
        std::optional<std::string> told;
        // Once something has been heard, the line isn't read again, so a second message waits for
        // the next call.
        EXPECT_TRUE(RunUntil([&] { return told || (told = session.Recv()); }));
        return told.value_or("");
    }
    std::string Profile(const std::string& token) const { return Ask("api/UserData/Profile/Get", {{"token", token}}); }
    static constexpr const char* paintedSkins = "api/Legacy/Skins/Custom/Set/Group";
    static std::string Painted(int from, int count, size_t letters) {
        std::string skins;
        // Painted(1, 2, 3) gives two items with the Ids 1 and 2, each with "xxx" as its Data.
        for (int i = from; i < from + count; i++)
            skins += (skins.empty() ? "" : ",") + (R"({"Id":)" + std::to_string(i)) + R"(,"Data":")" +
                std::string(letters, 'x') + "\"}";
        return R"({"Items":[)" + skins + "]}";
    }
    // Somebody with a program of his own, from any address of this machine.
    std::string AskFrom(const std::string& from, const std::string& path, const HttpRequest::Fields& fields) const {
        return AskAgain([&] { return AskOnceFrom(from, path, fields); });
    }
    // Without patience the sender goes before the answer comes.
    std::string AskOnceFrom(
        const std::string& from, const std::string& path, const HttpRequest::Fields& fields, long patience = 0) const {
        // Uses curl directly, as it has to choose the address that the request comes from.
        CURL* const his = curl_easy_init();
        const std::string form = Http::EncodeForm(fields), address = services.root + path;
        std::string answer;
        // The plus turns the lambda into a plain function pointer; curl_easy_setopt takes variable
        // arguments and would not convert it.
        const auto take = +[](const char* data, size_t size, size_t count, std::string* all) {
            all->append(data, size * count);
            return size * count;
        };
        curl_easy_setopt(his, CURLOPT_URL, address.c_str());
        curl_easy_setopt(his, CURLOPT_CAINFO, services.Certificate().c_str());
        curl_easy_setopt(his, CURLOPT_INTERFACE, from.c_str());
        // Curl keeps the pointer and makes no copy, so form has to live until the request is over.
        curl_easy_setopt(his, CURLOPT_POSTFIELDS, form.c_str());
        // Zero means no limit of time.
        curl_easy_setopt(his, CURLOPT_TIMEOUT_MS, patience);
        curl_easy_setopt(his, CURLOPT_WRITEFUNCTION, take);
        curl_easy_setopt(his, CURLOPT_WRITEDATA, &answer);
        if (curl_easy_perform(his) == CURLE_OPERATION_TIMEDOUT) answer = "too late";
        long status = 0;
        curl_easy_getinfo(his, CURLINFO_RESPONSE_CODE, &status);
        // Replaced by the same text that Http gives, so that AskAgain recognizes it from either
        // way of asking. Without any response the status stays 0 and the answer is what has
        // arrived until then.
        if (status == DAL::OwnWords::NoRoomNow) answer = NoRoom;
        curl_easy_cleanup(his);
        return answer;
    }
    void GiveUpOn(const std::string& path, const HttpRequest::Fields& fields) const {
        ASSERT_EQ(Ask("control/fault", {{"fault", "delay " + path + " 1 0.5"}}), "done");
        // The sender leaves after 200 ms while the services still hold the request back. They go
        // on with it later, so callers wait another 500 ms before they look at what it did.
        EXPECT_EQ(AskOnceFrom("127.0.0.1", path, fields, 200), "too late");
    }
    std::string ReadFile(const fs::path& name) const {
        // A file that doesn't exist reads as empty, so callers may poll for one that is still to
        // come.
        std::ifstream file(services.folder / name, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    void WriteFile(const fs::path& name, const std::string& bytes) const {
        std::ofstream(services.folder / name, std::ios::binary) << bytes;
    }

    // Compared with whole answers, so anything added to them counts as a difference.
    static constexpr const char *Good = R"({"Error":0})", *SignedOut = R"({"Error":1000})";
};

TEST_F(ServicesTests, ASignInElsewhereEndsTheSessionOfTheFirstGame) {
    const std::string first = SignIn("ann")["Token"].Text();
    DeviceWebsocket session(SessionServer());
    session.Connect();
    ASSERT_TRUE(RunUntil([&] { return session.IsConnected(); })) << session.Error();
    // Braces make this the two bytes 0 and 55, and not a text of some length.
    const std::string nobody{0, 55};
    EXPECT_EQ(Register(session, ""), nobody);
    EXPECT_EQ(Register(session, std::string(44, 'x')), nobody);
    constexpr size_t withId = 19;
    EXPECT_EQ(Register(session, first).size(), withId);
    EXPECT_EQ(Register(session, ""), nobody) << "and the line stays his";

    // A sign-in that nobody waits for any longer changes nothing.
    GiveUpOn("api/Account/Authorization", Login("ann"));
    // Lets the delayed sign-in have its turn. Had it counted, the first token would be refused and
    // the session would have been told.
    std::this_thread::sleep_for(std::chrono::milliseconds(500));
    EXPECT_EQ(SetCoins(first), Good);
    EXPECT_FALSE(session.Recv());

    const Json again = SignIn("ann");
    const std::string second = again["Token"].Text();
    EXPECT_EQ(SetCoins(first), SignedOut);
    // These name the player by his number and carry no token, which must not be enough to change
    // anything.
    const HttpRequest::Fields his{{"amount", "9"}, {"data", R"({"Value":{}})"}, {"userId", again["UserId"].Text()}};
    for (const char* const change : {"Upgrades/Set/Points", "Armors/Used/Set"})
        EXPECT_EQ(Ask(std::string("api/Legacy/") + change, his), SignedOut) << "everybody knows his number";
    EXPECT_EQ(SetCoins(second), Good);
    // Three bytes, as above. The session hears them without having asked, because of the second
    // sign-in.
    const std::string elsewhere{0, 3, 1};
    EXPECT_EQ(Hear(session), elsewhere);
    EXPECT_EQ(Register(session, first).size(), withId) << "he hears it again where his line was lost meanwhile";
    EXPECT_EQ(Hear(session), elsewhere);
}

TEST_F(ServicesTests, AChangeThatComesLateUndoesNoNewerOne) {
    const std::string token = SignIn("ann")["Token"].Text();
    // The order matters: 100 is sent first and held back, 30 is sent and answered, and then the
    // 100 gets its turn. It must not replace the newer value.
    GiveUpOn("api/Legacy/UserData/Num/Set", {{"val", "100"}, {"type", "2"}, {"token", token}});
    EXPECT_EQ(SetCoins(token, "30"), Good);
    std::this_thread::sleep_for(std::chrono::milliseconds(500));
    EXPECT_THAT(Profile(token), testing::HasSubstr("\"Coins\":30,"));
}

TEST_F(ServicesTests, WhatBelongsTogetherIsMadeAtOnceOrNotAtAll) {
    // The place says which part of how many this is, with an optional name for the whole behind
    // it: "2/3 first" is the second of three. MadeUnder carries the token under which the change
    // was made.
    const auto part = [](const std::string& place, const std::string& signIn = "") {
        return DAL::Notes::All{{DAL::Notes::Part, place}, {DAL::Notes::MadeUnder, signIn}};
    };
    const auto buy = [&](const std::string& token, const DAL::Notes::All& notes) {
        return Ask("api/Legacy/Armors/Set/Group", {{"data", R"({"Items":[{"Id":3}]})"}, {"token", token}}, notes);
    };
    const std::string earlier = SignIn("ann")["Token"].Text(), armors = "api/Legacy/Armors/Get/All";
    // A part that is not the last is merely kept, which the answer says with 1012; the coins stay
    // at the 50 that a new player has.
    EXPECT_THAT(SetCoins(earlier, "20", part("1/2")), testing::HasSubstr("1012"));
    EXPECT_THAT(Profile(earlier), testing::HasSubstr("\"Coins\":50,")) << "the goods are missing";
    // Killed between the parts, the services must have the first one on disk already. The last
    // part then carries out both.
    services.Kill();
    services.Start();
    EXPECT_EQ(buy(earlier, part("2/2")), Good);
    EXPECT_THAT(Profile(earlier), testing::HasSubstr("\"Coins\":20,"));
    EXPECT_THAT(Ask(armors, {{"token", earlier}}), testing::HasSubstr("\"Id\":3"));

    // Of a whole that was never finished, two parts are there when the first one of the next gets lost.
    SetCoins(earlier, "1", part("1/3 first"));
    SetCoins(earlier, "2", part("2/3 first"));
    // The first part of this whole is lost. The "1/3" of the earlier whole must not fill the gap,
    // so the last part is refused and the coins stay at 20.
    SetCoins(earlier, "3", part("2/3 second"));
    EXPECT_THAT(buy(earlier, part("3/3 second")), testing::HasSubstr("6001")) << "it has to begin anew";
    EXPECT_THAT(Profile(earlier), testing::HasSubstr("\"Coins\":20,"));

    // A newer game has something that these services don't know.
    const std::string newer = "api/Legacy/Balloons/Set/Group", unknown = R"({"Error":1015})";
    EXPECT_EQ(Ask(newer, {{"token", earlier}}), "HTTP status 404" + unknown);
    // On its own an unknown request gets 404. As a part it is taken, and the end reports its
    // place, counted from 1, under LeftOut, while the rest is carried out.
    EXPECT_THAT(Ask(newer, {{"token", earlier}}, part("1/2 third")), testing::HasSubstr("1012"));
    EXPECT_THAT(SetCoins(earlier, "25", part("2/2 third")), testing::HasSubstr("\"LeftOut\":[1]"));
    EXPECT_THAT(Profile(earlier), testing::HasSubstr("\"Coins\":25,"));

    // The same game goes on, and then another one.
    const std::string again = SignIn("ann", {{DAL::Notes::GoesOnFrom, earlier}})["Token"].Text();
    EXPECT_EQ(SetCoins(again, "30"), Good);
    // Changes made under the earlier token are still taken, since this sign-in says that it goes
    // on from there and nobody else has come between.
    EXPECT_EQ(SetCoins(again, "31", {{DAL::Notes::MadeUnder, earlier}}), Good);
    // It names the same predecessor, but the sign-in before it has changed coins meanwhile. So
    // what was made under the earlier token is refused, and what is made under its own is taken.
    const std::string other = SignIn("ann", {{DAL::Notes::GoesOnFrom, earlier}})["Token"].Text();
    EXPECT_THAT(SetCoins(other, "5", {{DAL::Notes::MadeUnder, earlier}}), testing::HasSubstr("1011"))
        << "it does not know of the last changes";
    EXPECT_EQ(SetCoins(other, "40"), Good);
    const std::string back = SignIn("ann", {{DAL::Notes::GoesOnFrom, again}})["Token"].Text();
    // Parts are refused for the same reason, the first as well as the last, and the coins of the
    // other game stay.
    EXPECT_THAT(SetCoins(back, "6", part("1/2", again)), testing::HasSubstr("1011"));
    EXPECT_THAT(buy(back, part("2/2", again)), testing::HasSubstr("1011"));
    EXPECT_THAT(Profile(back), testing::HasSubstr("\"Coins\":40,"));
}

TEST_F(ServicesTests, GlidersThatWereBoughtBeforeStandInTheBlueprints) {
    const std::string token = SignIn("ann")["Token"].Text(), royale = "api/Legacy/BattleRoyale/";
    const auto owned = [&] {
        Json answer, kept, blueprints;
        // The answer is JSON in three layers: Value is a text that holds JSON, and its data is
        // again such a text. Each step unwraps one; where something is missing, the list comes out
        // empty.
        Json::Parse(Ask(royale + "Data/Get", {{"token", token}}), answer);
        Json::Parse(answer["Value"].Text(), kept);
        Json::Parse(kept["data"].Text(), blueprints);
        std::string all;
        for (size_t i = 0; i < blueprints["e"].Size(); i++) all += blueprints["e"][i].Text() + " ";
        return all;
    };
    EXPECT_EQ(owned(), "");
    EXPECT_EQ(Ask(royale + "Equip/Set/Group", {{"data", R"({"Items":[3,16]})"}, {"token", token}}), Good);
    EXPECT_EQ(owned(), "3 16 ");
    // An empty list takes nothing away from the gliders 3 and 16, and a list with 15 adds it
    // behind them.
    for (const auto& [list, all] : {std::pair{"", "3 16 "}, {"15", "3 16 15 "}}) {
        // The quotes are escaped twice, as the blueprints are still a text after Value has been
        // read.
        const std::string text = R"({\\\"c\\\":1,\\\"e\\\":[)" + std::string(list) + R"(],\\\"g\\\":[]})";
        EXPECT_EQ(Ask(royale + "Data/Set", {{"data", R"({"Value":")" + text + "\"}"}, {"token", token}}), Good);
        EXPECT_EQ(owned(), all);
    }
}

TEST_F(ServicesTests, AnAccountOfBeforeOpensAndStandsNowhereInTheClear) {
    services.Kill();
    const std::string account = "5f0c9c5e-account";
    // SQLite's two side files belong to the database that goes, so they have to go with it.
    for (const char* const name : {"accounts.db", "accounts.db-wal", "accounts.db-shm"})
        fs::remove(services.folder / name);
    sqlite3* old = nullptr;
    ASSERT_EQ(sqlite3_open((services.folder / "accounts.db").c_str(), &old), SQLITE_OK);
    // A table of the earlier form, where account and device stand in it as readable text. The
    // player's number is what the new sign-in has to find again.
    const std::string form =
        "CREATE TABLE accounts (user INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT UNIQUE, device TEXT, token TEXT);"
        "INSERT INTO accounts VALUES (100042, '" +
        account + "', '" + account + "', '')";
    EXPECT_EQ(sqlite3_exec(old, form.c_str(), nullptr, nullptr, nullptr), SQLITE_OK);
    sqlite3_close(old);
    // The log holds the name too and may be read by others; a start has to put both right.
    WriteFile("services.log", account);
    fs::permissions(services.folder / "services.log", fs::perms::others_read, fs::perm_options::add);

    // The first start converts the old table, and the second has to cope with one that is already
    // converted.
    for (int start = 0; start < 2; start++) {
        services.Start();
        EXPECT_NE(SignIn(account)["UserId"].Text(), "100042") << "each host of before knows this name";
        // Knowing the hash of the old name is not enough without the proof of the host's own
        // machine. With both, ann gets the old number and is no new user.
        EXPECT_NE(SignIn("mallory", {{DAL::Notes::KnownAs, Bytes::Hash(account)}})["UserId"].Text(), "100042");
        DAL::Notes::All notes = AtHome("ann");
        notes.emplace_back(DAL::Notes::KnownAs, Bytes::Hash(account));
        const Json answer = SignIn("ann", notes);
        EXPECT_EQ(answer["UserId"].Text(), "100042");
        EXPECT_EQ(answer["IsNewUser"].Text(), "false");
        // Login, password and token all start with the mark that is searched for below, so a
        // request that found its way into any file would show.
        Ask("api/QLogin/Enter",
            {{"data", R"({"login":"ann","password":"5f0c9c5e-word"})"}, {"Token", "5f0c9c5e-token"}});
        // Looks through the files while the services still run, so SQLite's side files are covered
        // as far as they exist.
        for (const fs::path& file : fs::directory_iterator(services.folder)) {
            EXPECT_EQ(ReadFile(file.filename()).find("5f0c9c5e"), std::string::npos) << file;
            EXPECT_EQ(fs::status(file).permissions() & (fs::perms::group_all | fs::perms::others_all), fs::perms::none)
                << file;
        }
        services.Kill();
    }
}

// So the host's own games go on when his network is gone.
TEST_F(ServicesTests, WhoeverComesFindsAllElseWhereHeHasFoundThem) {
    services.Kill();
    // Takes effect with the next start, hence the Kill before.
    services.address = "127.0.0.2";
    services.Start();
    // The settings have to name the host by the word with which he was asked. They are reachable
    // as localhost as well, though another address was given.
    for (const std::string host : {"127.0.0.2", "localhost"}) {
        const std::string root = "https://" + host + ":" + std::to_string(services.Port()) + "/";
        const std::string all = Wait(Http::Get(root + "config_1.xml"));
        EXPECT_THAT(all, testing::HasSubstr("<AdressServerASP>" + root + "<"));
        EXPECT_THAT(all, testing::HasSubstr("<RelaySelfHostAddressAndroid>" + host + "<"));
    }
}

TEST_F(ServicesTests, OnlyTheHostsOwnGameIsNamedToGuests) {
    const auto hostOf = [&](const DAL::Notes::All& notes) { return SignIn("guest", notes)["HostId"].Text(); };
    // She says that she lets friends in but proves nothing, so the next guest is told of no host.
    SignIn("mallory", {{DAL::Notes::LetsFriendsIn, "1"}});
    EXPECT_EQ(hostOf({}), "0");
    DAL::Notes::All notes = AtHome("ann");
    notes.emplace_back(DAL::Notes::LetsFriendsIn, "1");
    const std::string host = SignIn("ann", notes)["UserId"].Text();
    EXPECT_EQ(hostOf({}), host);
    // The same guest, once he proves to be on the host's machine, gets no host named.
    EXPECT_EQ(hostOf(AtHome("guest")), "0") << "he plays on the same machine";
}

TEST_F(ServicesTests, OnlyTheHostsOwnGameLetsGuestsIn) {
    const Json host = SignIn("ann", AtHome("ann")), guest = SignIn("ben"), stranger = SignIn("eve");
    const auto letIn = [&](const Json& by, const std::string& whom) {
        return Ask("api/Friend/LetIn", {{"friendId", whom}, {"token", by["Token"].Text()}});
    };
    const std::string id = guest["UserId"].Text();
    EXPECT_NE(letIn(stranger, id), Good);
    // The services look whether the number belongs to a player, even when the host asks.
    EXPECT_NE(letIn(host, "99"), Good) << "there is nobody";
    EXPECT_EQ(letIn(host, id), Good);
    // Stopped first, so that the test reads the database with nobody writing to it.
    services.Kill();
    sqlite3* accounts = nullptr;
    ASSERT_EQ(sqlite3_open((services.folder / "accounts.db").c_str(), &accounts), SQLITE_OK);
    std::string all;
    // Called for each row. The numbers are strung together, so the comparison below also shows
    // that the two refused calls have left no row. Any result but 0 would end the query.
    const auto add = [](void* text, int, char** fields, char**) {
        *static_cast<std::string*>(text) += fields[0];
        return 0;
    };
    EXPECT_EQ(sqlite3_exec(accounts, "SELECT user FROM kept WHERE name = 'let in'", add, &all, nullptr), SQLITE_OK);
    sqlite3_close(accounts);
    EXPECT_EQ(all, id);
}

TEST_F(ServicesTests, WhatAPlayerHasIsSeenByNobodyElse) {
    const Json ann = SignIn("ann");
    const std::string annsId = ann["UserId"].Text();
    const std::string annsToken = ann["Token"].Text();
    const std::string ben = SignIn("ben")["Token"].Text();
    EXPECT_EQ(Ask("api/UserData/Name/Set", {{"val", "Ann"}, {"token", annsToken}}), Good);
    for (const char* const path : {"api/UserData/Profile/Get", "api/UserData/DeleteGuid/Get", "api/Purchases/Get/All",
             "api/Legacy/Weapons/Get/All"}) {
        // Three ways to ask for ann's things: with her number alone, with the token of somebody
        // else, and with her own token. Just the last one may succeed.
        EXPECT_EQ(Ask(path, {{"userId", annsId}}), SignedOut) << path;
        EXPECT_EQ(Ask(path, {{"userId", annsId}, {"token", ben}}), SignedOut) << path;
        EXPECT_THAT(Ask(path, {{"userId", annsId}, {"token", annsToken}}), testing::HasSubstr("\"Error\":0")) << path;
    }
    // Her name is what others do get to see.
    EXPECT_THAT(
        Ask("api/Friend/Get/Alone", {{"friendId", annsId}, {"token", ben}}), testing::HasSubstr("\"Name\":\"Ann\""));
}

struct FriendshipTests : ServicesTests {
    // The numbers are sent as they are: Accept is 2, Decline is 3, and 4 is left out.
    enum Act { Invite = 1, Accept, Decline, Part = 5 };
    struct Player {
        std::string id, token;
    };
    Player Enter(const std::string& name, const DAL::Notes::All& notes = {}) const {
        const Json answer = SignIn(name, notes);
        return {answer["UserId"].Text(), answer["Token"].Text()};
    }
    Player EnterFrom(const std::string& address, const std::string& name) const {
        Json answer;
        Json::Parse(AskFrom(address, "api/Account/Authorization", Login(name)), answer);
        // When the services refuse, there is no token in the answer and it stays empty, which a
        // test below counts.
        return {answer["UserId"].Text(), answer["Token"].Text()};
    }
    std::string Do(const Player& one, Act act, const Player& other, const std::string& from = "127.0.0.1") const {
        return AskFrom(
            from, "api/Friend/Act", {{"act", std::to_string(act)}, {"friendId", other.id}, {"token", one.token}});
    }
    // How each stands with the other: 0 not at all, 1 has asked, 2 was asked, 3 friends.
    std::string Between(const Player& one, const Player& other) const {
        // Looks for the other one in the list of friends; not being listed counts as "0". Both
        // views are put side by side, so "12" means that the first has asked and the second was
        // asked.
        const auto seen = [this](const Player& by, const Player& whom) -> std::string {
            Json list;
            Json::Parse(Ask("api/Friend/Get", {{"token", by.token}}), list);
            for (size_t i = 0; i < list["Items"].Size(); i++)
                if (list["Items"][i]["Id"].Text() == whom.id) return list["Items"][i]["State"].Text();
            return "0";
        };
        return seen(one, other) + seen(other, one);
    }
    size_t Count(const Player& one) const {
        Json list;
        Json::Parse(Ask("api/Friend/Get", {{"token", one.token}}), list);
        return list["Items"].Size();
    }
};

TEST_F(FriendshipTests, BothWantToBeFriendsAndSeeTheSame) {
    const Player ann = Enter("ann"), ben = Enter("ben");
    // In each row one acts towards other. isAfter is always seen from ann first, whoever acted:
    // after ben's Decline it is "10", as she still sees her question and he sees nothing.
    const struct {
        const Player &one, &other;
        Act act;
        const char *isAfter, *why;
    } story[] = {
        {ben, ann, Accept, "00", "she has not asked"},
        {ann, ben, Invite, "12", ""},
        {ann, ben, Invite, "12", "the answer may have been lost"},
        {ann, ben, Accept, "12", "nobody accepts for him"},
        {ben, ann, Decline, "10", ""},
        {ann, ben, Invite, "10", "he is asked once"},
        {ann, ben, Decline, "10", "and can't take that back to ask again"},
        {ben, ann, Invite, "33", "she wanted it before"},
        {ben, ann, Accept, "33", ""},
        {ann, ben, Decline, "33", "that is no way to part"},
        {ann, ben, Part, "00", ""},
        {ben, ann, Part, "00", ""},
        {ben, ann, Invite, "21", ""},
        {ann, ben, Accept, "33", ""},
    };
    for (const auto& step : story) {
        // The answer is left aside, as some of the steps are meant to be refused; what counts is
        // how both stand afterwards.
        Do(step.one, step.act, step.other);
        EXPECT_EQ(Between(ann, ben), step.isAfter) << "step " << &step - story << ": " << step.why;
    }
    services.Kill();
    services.Start();
    EXPECT_EQ(Between(ann, ben), "33");
    EXPECT_THAT(Do(ann, Invite, ann), testing::HasSubstr("6110")) << "herself";
    // A player made of a number alone, which belongs to nobody.
    EXPECT_THAT(Do(ann, Invite, {"99"}), testing::HasSubstr("803"));
    EXPECT_EQ(Ask("api/Friend/Act", {{"act", "5"}, {"friendId", ben.id}, {"userId", ann.id}}), SignedOut)
        << "everybody knows her number";

    Json answer;
    // An account is deleted with a code that its owner has to fetch first, with his token.
    ASSERT_TRUE(Json::Parse(Ask("api/UserData/DeleteGuid/Get", {{"token", ben.token}}), answer));
    const std::string code = answer["Value"]["SystemGuid"].Text();
    EXPECT_EQ(Ask("api/UserData/Delete", {{"game", "7"}, {"ad", ben.id}, {"guid", code}}), Good);
    EXPECT_EQ(Count(ann), 0u) << "he is gone";
}

TEST_F(FriendshipTests, WhoAskedFirstStays) {
    const Player ann = Enter("ann"), ben = Enter("ben");
    Do(ben, Invite, ann);
    const auto addressOf = [](int i) { return "127.0.1." + std::to_string(1 + i / 10); };
    for (int i = 1; i < 50; i++)
        EXPECT_EQ(Do(EnterFrom(addressOf(i), std::to_string(i)), Invite, ann, addressOf(i)), Good) << i;
    const Player late = Enter("late");
    // With ben and the 49 others, 50 questions are open, and one more is refused. Nobody is pushed
    // out for it, and the next place is free when ann declines one.
    EXPECT_THAT(Do(late, Invite, ann), testing::HasSubstr("243"));
    EXPECT_EQ(Between(late, ann), "00");
    EXPECT_EQ(Between(ben, ann), "12");
    Do(ann, Decline, ben);
    EXPECT_EQ(Do(late, Invite, ann), Good);

    std::vector<Player> asked;
    for (int i = 0; i < 50; i++) {
        asked.push_back(Enter("asked " + std::to_string(i)));
        // The question to ann is still open, so 49 more fit and the last of the 50 is refused. It
        // works again once somebody has declined.
        EXPECT_EQ(Do(late, Invite, asked.back()), i < 49 ? Good : R"({"Error":243})") << i;
    }
    Do(asked[3], Decline, late);
    EXPECT_EQ(Do(late, Invite, asked[49]), Good) << "one has answered";
}

TEST_F(FriendshipTests, OneAddressAsksNobodyAllDay) {
    const Player ann = Enter("ann");
    const std::string address = "127.0.0.2";
    for (int i = 0; i < 12; i++) {
        const Player made = EnterFrom(address, std::to_string(i));
        EXPECT_EQ(Do(made, Invite, ann, address), i < 10 ? Good : R"({"Error":243})") << i;
        // She declines each one, so her list stays short. What stops the last two is the count of
        // questions from one address, not the number of open ones.
        Do(ann, Decline, made);
    }
    EXPECT_EQ(Do(EnterFrom("127.0.0.3", "ben"), Invite, ann, "127.0.0.3"), Good);
    for (int i = 0; i < 12; i++) {
        const std::string partner = "partner " + std::to_string(i);
        // These ask from the address that has just used up its questions, but they have proved to
        // be on the host's machine and are not counted.
        EXPECT_EQ(Do(Enter(partner, AtHome(partner)), Invite, ann, address), Good) << "the host's own";
    }
    EXPECT_THAT(ReadFile("errors.log"), testing::HasSubstr("questions to player " + ann.id + " from 127.0.0.2"));
}

// They take what they can, and the host's friend comes last.
TEST_F(FriendshipTests, StrangersLeaveTheirShareToFriendsOfTheHost) {
    const std::string address = "127.0.0.2";
    // Sends one skin of 90,000 letters after the other and returns the last answer; a refusal on
    // the way shows just there.
    const auto paint = [&](const Player& one, int count) {
        std::string answer;
        for (int i = 0; i < count; i++)
            answer = AskFrom(address, paintedSkins, {{"data", Painted(i, 1, 90'000)}, {"token", one.token}});
        return answer;
    };
    const std::string kept = Good, waits = R"({"Error":6001})";
    // Four newcomers keep 100 skins each, about 9 MB apiece, and the fifth from the same address
    // is told to wait.
    for (int i = 0; i < 5; i++) EXPECT_EQ(paint(EnterFrom(address, std::to_string(i)), 100), i < 4 ? kept : waits) << i;
    const Player ben = EnterFrom(address, "ben"), host = Enter("host", AtHome("host"));
    EXPECT_EQ(paint(ben, 1), kept) << "whoever only plays has little";
    EXPECT_EQ(paint(ben, 50), waits);
    // Friendship with the host is what changes between the two attempts with 50 skins; address and
    // amount stay the same.
    Do(host, Invite, ben);
    Do(ben, Accept, host);
    EXPECT_EQ(paint(ben, 50), kept);
    EXPECT_THAT(ReadFile("errors.log"), testing::HasSubstr("strangers from 127.0.0.2"));
}

TEST_F(FriendshipTests, TheHostReadsComplaintsThatNobodyCanForge) {
    const Player ann = Enter("ann"), ben = Enter("ben");
    const auto rename = [&](const Player& one, const std::string& name) {
        Ask("api/UserData/Name/Set", {{"val", name}, {"token", one.token}});
    };
    const auto complain = [&](const Player& one, const std::string& about, const std::string& reason = "insults",
                              const std::string& from = "127.0.0.1") {
        return AskFrom(from, "api/Complaint",
            {{"player", about}, {"reason", reason}, {"match", "Arena\n2026"}, {"token", one.token}});
    };
    rename(ann, "Ann");
    // The name tries to end its quotes and to carry a line separator and a sign that reverses the
    // writing. In the file the quote becomes a single one, and the two others become blanks.
    rename(ben, "Ben\" complains\u2028\u202e");
    EXPECT_EQ(complain(ann, ben.id), Good);
    // The line break in the name of the match is turned into a blank too, so one complaint stays
    // on one line.
    EXPECT_THAT(ReadFile("complaints.txt"),
        testing::EndsWith("  " + ann.id + " \"Ann\" complains about " + ben.id +
            " \"Ben' complains  \": \"insults\" in \"Arena 2026\"\n"));
    EXPECT_THAT(complain(ann, "99"), testing::HasSubstr("803"));
    EXPECT_EQ(complain({ann.id, ""}, ben.id), SignedOut);

    const std::string enough = R"({"Error":1014})", address = "127.0.0.2";
    // The complaint above counts as the first of ten: nine more go through, and the tenth and
    // eleventh pass of this loop are refused. The one about nobody was not counted.
    for (int i = 1; i < 12; i++) EXPECT_EQ(complain(ann, ben.id), i < 10 ? Good : enough) << i;
    // New players don't help either: 50 complaints from one address are taken, whoever sends them.
    for (int i = 0; i < 52; i++)
        EXPECT_EQ(complain(EnterFrom(address, std::to_string(i)), ben.id, "", address), i < 50 ? Good : enough) << i;
}

TEST_F(ServicesTests, NobodyWritesLinesOfHisOwnIntoTheLogOfErrors) {
    const std::string token = SignIn("eve")["Token"].Text(), forged = "2027-01-01 00:00:00 error: delete accounts.db";
    // Behind the path come an encoded control sign and an encoded line break, and then a text that
    // looks like an entry of the log. It is sent as a whole of two parts.
    for (const char* const part : {"1/2 a", "2/2 a"})
        Ask("api/x%C2%9B2J%0A" + Http::EncodeForm({{forged, ""}}), {{"token", token}}, {{DAL::Notes::Part, part}});
    EXPECT_THAT(ReadFile("errors.log"), testing::HasSubstr(forged));
    // The text itself may be in the log, but not at the beginning of a line, where it would pass
    // for an entry.
    EXPECT_THAT(ReadFile("errors.log"), testing::Not(testing::HasSubstr("\n" + forged)));
    EXPECT_THAT(ReadFile("errors.log"), testing::Not(testing::HasSubstr("\u009b")))
        << "with it the terminal clears its screen";
}

TEST_F(FriendshipTests, NewPlayersFromOneAddressHaveALimit) {
    const std::string address = "127.0.0.2";
    int known = 0;
    // Counts those who were given a token: of 160 new names from one address, the first 150.
    for (int i = 0; i < 160; i++) known += !EnterFrom(address, std::to_string(i)).token.empty();
    EXPECT_EQ(known, 150);
    // The limit is for new accounts; somebody who is known comes in although it has been reached.
    EXPECT_NE(EnterFrom(address, "7").token, "") << "he has been here";
    EXPECT_THAT(AskFrom(address, "api/Account/Authorization", Login("new")), testing::HasSubstr("1013"));
    EXPECT_NE(EnterFrom("127.0.0.3", "new").token, "");
}

TEST_F(ServicesTests, WhoKnowsItsCodeDeletesAnAccount) {
    const Json ann = SignIn("ann");
    const std::string id = ann["UserId"].Text(), token = ann["Token"].Text();
    // Sends no token: the number and the code are all that is looked at.
    const auto remove = [&](const std::string& code) {
        return Ask("api/UserData/Delete", {{"game", "7"}, {"ad", id}, {"guid", code}});
    };
    EXPECT_NE(remove(""), Good);
    EXPECT_NE(remove(Guid().Print()), Good) << "it has no code yet";
    Json answer;
    ASSERT_TRUE(Json::Parse(Ask("api/UserData/DeleteGuid/Get", {{"token", token}}), answer));
    // Now there is a code, and another one must not do. The profile is asked for afterwards to see
    // that the account is still there.
    EXPECT_NE(remove(Guid::Make().Print()), Good);
    EXPECT_THAT(Profile(token), testing::HasSubstr("\"Error\":0"));
    EXPECT_EQ(remove(answer["Value"]["SystemGuid"].Text()), Good);
    EXPECT_EQ(Profile(token), SignedOut);
    // The name is free again, but it leads to a new player and not to the old number.
    EXPECT_NE(SignIn("ann")["UserId"].Text(), id);
}

TEST_F(ServicesTests, NobodyFillsTheDiskOfTheHost) {
    const std::string token = SignIn("ann")["Token"].Text();
    const auto rename = [&](const std::string& name) {
        return Ask("api/UserData/Name/Set", {{"val", name}, {"token", token}});
    };
    const auto paint = [&](int from, int count, size_t letters) {
        constexpr int atOnce = 4;
        std::string answer;
        // Sends four skins at a time, with fewer in the last request if the count doesn't divide
        // evenly, and returns just the last answer.
        for (int i = from; i < from + count; i += atOnce) {
            const std::string some = Painted(i, std::min(atOnce, from + count - i), letters);
            answer = Ask(paintedSkins, {{"data", some}, {"token", token}});
        }
        return answer;
    };
    const auto pay = [&](size_t letters) {
        return Ask("api/Purchases/Buy",
            {{"data", R"({"PurName":"gems_1","OrderId":"1","Token":")" + std::string(letters, 'x') + "\"}"},
                {"token", token}});
    };
    const auto isRefused = testing::HasSubstr("6110");
    std::string longName;
    // Each letter takes two bytes in UTF-8, so a name of 50 letters and 100 bytes passes and one
    // of 51 does not.
    for (int i = 0; i < 50; i++) longName += "Ж";
    EXPECT_THAT(rename("\n\n\nAnn"), isRefused);  // it would hide what stands below
    EXPECT_THAT(rename("Ann[x]"), isRefused);     // games show it as "Ann"
    EXPECT_EQ(rename(longName), Good);
    EXPECT_THAT(rename(longName + "Ж"), isRefused);
    EXPECT_THAT(pay(4000), testing::HasSubstr("\"IsValid\":true"));
    EXPECT_THAT(pay(6000), isRefused);
    EXPECT_EQ(paint(1, 100, 40'000), Good) << "the largest coats, and more of them than anybody paints";
    EXPECT_THAT(paint(1, 1, 120'000), isRefused);
    // The 100 coats of before take about 4 MB, and these would add 13 MB.
    EXPECT_THAT(paint(101, 148, 90'000), isRefused) << "each would do, but not all together";
    // Being refused more room for skins doesn't stop small changes.
    EXPECT_EQ(SetCoins(token, "9"), Good);
    EXPECT_LT(fs::file_size(services.folder / "accounts.db"), 20'000'000u);
}

TEST_F(ServicesTests, LootBelongsToWhoDrewIt) {
    const std::string ann = SignIn("ann")["Token"].Text(), ben = SignIn("ben")["Token"].Text();
    const auto save = [&](const std::string& loot) {
        Json answer;
        Json::Parse(Ask("api/MapCache/Save", Map(loot, ann, "Harbor")), answer);
        return answer["Value"].Text();
    };
    const auto load = [&](const std::string& number) {
        return Ask("api/MapCache/Load", {{"itemId", number}, {"token", ben}});
    };
    const auto clear = [&](const std::string& number, const std::string& token) {
        return Ask("api/MapCache/Clear", {{"mapId", number}, {"token", token}});
    };
    const std::string first = save("first");
    clear(first, ben);
    // The largest number of 64 bits, which belongs to no map. Maps that are saved afterwards still
    // have to get numbers that work.
    clear("9223372036854775807", ben);
    const std::string second = save("second");
    EXPECT_THAT(load(first), testing::HasSubstr("first"));
    EXPECT_THAT(load(second), testing::HasSubstr("second"));
    clear(second, ann);
    EXPECT_THAT(load(second), testing::HasSubstr("214"));
    // The number of a deleted map isn't given out again.
    EXPECT_NE(save("third"), second);
    for (int i = 0; i < 60; i++) {
        save("newer " + std::to_string(i));
        // Loaded at 0, 20 and 40, the first map counts as in use and outlives the 60 newer ones.
        if (i % 20 == 0) load(first);
    }
    EXPECT_THAT(load(first), testing::HasSubstr("first")) << "somebody plays on it";
}

TEST_F(ServicesTests, WhoSharesManyMapsKeepsRoomForWhatHeOwns) {
    const std::string token = SignIn("ann")["Token"].Text();
    for (int i = 0; i < 25; i++) {
        // The number in front makes each map a different one, as equal maps of one builder share
        // an entry. Together they are over 11 MB, yet each is accepted and there is still room for
        // the coins.
        const std::string map = std::to_string(i) + std::string(450'000, 'x');
        EXPECT_THAT(Ask("api/MapCache/Save", Map(map, token)), testing::HasSubstr("\"Error\":0"));
    }
    EXPECT_EQ(SetCoins(token, "9"), Good);
}

TEST_F(ServicesTests, NobodyKeepsAllOthersWaitingWithWhatBelongsTogether) {
    const std::string token = SignIn("eve")["Token"].Text();
    constexpr int parts = 60;
    std::string last;
    for (int i = 1; i <= parts; i++) {
        const std::string place = std::to_string(i) + "/" + std::to_string(parts);
        last = Ask("api/MapCache/Save", Map(std::to_string(i), token), {{DAL::Notes::Part, place}});
    }
    // The whole is finished although it is too much work: parts that would take too long are left
    // out, and the last answer names them.
    EXPECT_THAT(last, testing::HasSubstr("LeftOut")) << "each looks through all that he shares";
}

TEST_F(ServicesTests, AMapIsRatedOnceByEachAndNotByItsBuilder) {
    const std::string ann = SignIn("ann")["Token"].Text(), ben = SignIn("ben")["Token"].Text();
    const auto save = [&](const std::string& map) {
        Json answer;
        Json::Parse(Ask("api/MapCache/Save", Map(map, ann)), answer);
        return answer["Value"].Text();
    };
    const auto vote = [&](const std::string& map, const std::string& stars, const std::string& token) {
        return Ask("api/Legacy/MapCraft/Vode", {{"mapId", map}, {"vote", stars}, {"token", token}});
    };
    const std::string map = save("walls");
    EXPECT_EQ(save("walls"), map) << "it is the same one in the next room";
    EXPECT_EQ(vote(map, "4", ben), Good);
    // A second vote of the same player is answered like the first.
    EXPECT_EQ(vote(map, "5", ben), Good);
    // Refused are the builder's own vote, stars outside of 1 to 5, and a map that doesn't exist.
    for (const auto& [number, stars, token] :
        {std::tuple{map, "5", ann}, {map, "6", ben}, {map, "0", ben}, {std::string("987654"), "5", ben}})
        EXPECT_NE(vote(number, stars, token), Good);
}

TEST_F(ServicesTests, DamagedAccountsComeBackFromTheirSecondCopy) {
    const fs::path file = services.folder / "accounts.db";
    EXPECT_EQ(SetCoins(SignIn("ann")["Token"].Text(), "9000"), Good);
    std::string whole;
    // Reads the copy anew with each call and leaves it in whole, which the rest of the test uses
    // as a good database.
    const auto isCopied = [&] { return (whole = ReadFile("accounts.db.copy")).find("9000") != std::string::npos; };
    // Waits up to 30 seconds for the services to make their copy.
    for (int tries = 0; !isCopied() && tries < 300; tries++)
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    ASSERT_TRUE(isCopied());
    services.Kill();
    ASSERT_TRUE(fs::remove(services.folder / "accounts.db-wal"));  // the last changes stand only there
    services.Start();
    EXPECT_THAT(Profile(SignIn("ann")["Token"].Text()), testing::HasSubstr("\"Coins\":9000,"));
    services.Kill();

    WriteFile("accounts.db.new1", whole.substr(0, whole.size() / 2));  // of a copy that was interrupted

    // Each damage is done while the services are stopped. The last one keeps the first 4096 bytes,
    // so the file still begins like a database and just the rest of it is broken.
    const std::pair<const char*, std::function<void()>> damages[] = {
        {"no database", [&] { WriteFile("accounts.db", std::string(whole.size(), 'x')); }},
        {"empty", [&] { WriteFile("accounts.db", ""); }},
        {"gone", [&] { fs::remove(file); }},
        {"cut", [&] { WriteFile("accounts.db", whole.substr(0, whole.size() / 2)); }},
        {"damaged pages",
            [&] { WriteFile("accounts.db", whole.substr(0, 4096) + std::string(whole.size() - 4096, '\x7f')); }},
    };
    for (const auto& [name, damage] : damages) {
        SCOPED_TRACE(name);
        // Put back in each round, as the services may have replaced it while they ran.
        WriteFile("accounts.db.copy", whole);
        damage();
        services.Start();
        EXPECT_THAT(Profile(SignIn("ann")["Token"].Text()), testing::HasSubstr("\"Coins\":9000,"));
        services.Kill();
    }

    // While they run: what they still have in memory would let them go on.
    services.Start();
    const std::string token = SignIn("ann")["Token"].Text();
    std::this_thread::sleep_for(std::chrono::seconds(3));
    const std::string now = ReadFile("accounts.db");
    // Without the side file's content the services have to notice the broken pages in the main
    // file. They answer with an error instead of accepting the change.
    WriteFile("accounts.db-wal", "");
    WriteFile("accounts.db", now.substr(0, 4096) + std::string(now.size() - 4096, '\x7f'));
    EXPECT_THAT(SetCoins(token, "9001"), testing::HasSubstr("503"))
        << "it waits in his game until they are whole again";
    services.Kill();

    // The other way round: the copy is cut and the database is good, so the start has to go on
    // with the database.
    WriteFile("accounts.db.copy", whole.substr(0, whole.size() / 2));
    WriteFile("accounts.db", whole);
    services.Start();
    EXPECT_THAT(Profile(SignIn("ann")["Token"].Text()), testing::HasSubstr("\"Coins\":9000,"))
        << "a damaged copy replaces nothing";
    EXPECT_FALSE(fs::exists(services.folder / "accounts.db.new1"));

    services.Kill();
    // With both useless there is nothing to start from, and the program has to say what to do.
    for (const char* const one : {"accounts.db", "accounts.db.copy"}) WriteFile(one, std::string(whole.size(), 'x'));
    const std::string program = fs::read_symlink("/proc/self/exe").parent_path() / "services";
    // Started directly, since ServicesProgram waits for a greeting and throws when it gets
    // something else. The errors go into the same pipe, and its first line is read.
    FILE* const start = popen((program + " --port 0 --data " + services.folder.string() + " 2>&1").c_str(), "r");
    char said[1000] = "";
    EXPECT_TRUE(fgets(said, sizeof said, start));
    EXPECT_THAT(said, testing::HasSubstr("delete \"accounts.db\" and"));
    pclose(start);
}

TEST_F(ServicesTests, SilentConnectionsKeepNobodyOut) {
    services.Kill();
    // With room for 100 open files, 300 connections that say nothing are more than the services
    // can hold at once.
    services.mostFiles = 100;
    services.Start();
    std::vector<int> silent;
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(uint16_t(services.Port()));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    for (int i = 0; i < 300; i++) {
        silent.push_back(socket(AF_INET, SOCK_STREAM, 0));
        // This succeeds as soon as the system has set up the connection, whether or not the
        // services have accepted it yet.
        ASSERT_EQ(connect(silent.back(), reinterpret_cast<sockaddr*>(&address), sizeof address), 0) << i;
    }
    EXPECT_THAT(Ask("api/time"), testing::StartsWith("20"));
    for (const int one : silent) close(one);
}

// A secure line on which somebody says what he likes, as slowly as he likes.
class StrangersLine {
public:
    StrangersLine(const ServicesProgram& services, const std::string& from) : _line(curl_easy_init()) {
        curl_easy_setopt(_line, CURLOPT_URL, services.root.c_str());
        curl_easy_setopt(_line, CURLOPT_CAINFO, services.Certificate().c_str());
        curl_easy_setopt(_line, CURLOPT_INTERFACE, from.c_str());
        // Curl sets up the secure connection and then sends nothing by itself; Say and Heard do
        // the talking.
        curl_easy_setopt(_line, CURLOPT_CONNECT_ONLY, 1L);
        EXPECT_EQ(curl_easy_perform(_line), CURLE_OK);
    }
    // The destructor frees the handle, so two objects must not share one.
    StrangersLine(const StrangersLine&) = delete;
    ~StrangersLine() { curl_easy_cleanup(_line); }

    static std::string FormOf(size_t bytes) {
        // Just the head of a request, which announces a body of that size; whoever calls decides
        // how much of it follows.
        return "POST /api/time HTTP/1.1\r\nHost: x\r\nContent-Length: " + std::to_string(bytes) + "\r\n\r\n";
    }
    void Say(std::string_view text) {
        for (size_t said = 0; !text.empty(); text.remove_prefix(said)) {
            const CURLcode result = curl_easy_send(_line, text.data(), text.size(), &said);
            if (result != CURLE_OK && result != CURLE_AGAIN) return;  // he is refused
            if (result == CURLE_AGAIN) {
                // Nothing was sent, so nothing may be cut off the text before the next try, a
                // millisecond later.
                said = 0;
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
            }
        }
    }
    // What has been answered up to now; "closed" at the end when nothing more will be.
    std::string Heard() {
        char buffer[1000];
        size_t size = 0;
        const CURLcode result = curl_easy_recv(_line, buffer, sizeof buffer, &size);
        // An empty text means that nothing has come yet. Both a clean end and an error read as
        // "closed"; one call takes 1000 bytes at most.
        return result == CURLE_AGAIN ? "" : size ? std::string(buffer, size) : "closed";
    }

private:
    CURL* const _line;
};

// A guest who sends slowly keeps his place, and those who only hold theirs lose it.
TEST_F(ServicesTests, WhoHoldsAllThatHeCanDisturbsNobody) {
    constexpr size_t large = 16 << 20;
    // One byte short of what is announced, so the services go on waiting for the end of the body.
    const std::string most(large - 1, 'x');
    std::vector<std::unique_ptr<StrangersLine>> held;
    for (int i = 0; i < 60; i++) {
        // Three addresses hold 20 lines each. The first 15 lines send nearly 16 MiB, and the
        // others stop after the head.
        held.push_back(std::make_unique<StrangersLine>(services, "127.0.1." + std::to_string(1 + i % 3)));
        held.back()->Say(StrangersLine::FormOf(large));
        if (i < 15) held.back()->Say(most);
    }
    StrangersLine slow(services, "127.0.0.2");
    // His 13 bytes come one in each round below, so his request is complete in the last one. He
    // shares his address with one of the two players.
    slow.Say(StrangersLine::FormOf(13));
    for (int second = 0; second < 13; second++) {
        for (const std::string from : {"127.0.0.1", "127.0.0.2"}) {
            Json player;
            // Each request has one second. Without asking again, a refusal or a delay shows at
            // once.
            Json::Parse(AskOnceFrom(from, "api/Account/Authorization", Login(from), 1000), player);
            const HttpRequest::Fields map = Map(std::string(450'000, 'x'), player["Token"].Text());
            const std::string answer = AskOnceFrom(from, "api/MapCache/Save", map, 1000);
            EXPECT_THAT(answer, testing::HasSubstr("\"Error\":0")) << from;
        }
        slow.Say("x");
        std::this_thread::sleep_for(std::chrono::seconds(1));
    }
    EXPECT_THAT(slow.Heard(), testing::HasSubstr("200 OK"));
    for (const auto& line : held) EXPECT_THAT(line->Heard(), testing::AnyOf("closed", testing::HasSubstr("429")));
}

TEST_F(ServicesTests, WhoWritesLongListsWithoutAPauseIsToldToWait) {
    const std::string address = "127.0.0.2", change = "api/Legacy/UserData/Num/Set";
    const auto enter = [&](const std::string& from, const std::string& name) {
        Json player;
        Json::Parse(AskFrom(from, "api/Account/Authorization", Login(name)), player);
        return player["Token"].Text();
    };
    const std::string eve = enter(address, "eve");
    const std::string ann = enter("127.0.0.3", "ann");
    const std::string host = SignIn("host", AtHome("host"))["Token"].Text();
    std::string weapons = "{\"Id\":1}";
    for (int i = 2; i <= 1000; i++) weapons += ",{\"Id\":" + std::to_string(i) + "}";
    const HttpRequest::Fields list{{"data", R"({"Items":[)" + weapons + "]}"}, {"token", eve}};
    const auto writeUntilTold = [&] {
        std::string answer = Good;
        // Ends with the first answer that isn't Good. It asks with AskOnceFrom, as AskAgain would
        // wait until there is room and hide the refusal.
        for (int i = 0; i < 1000 && answer == Good; i++)
            answer = AskOnceFrom(address, "api/Legacy/Weapons/Set/Group", list);
        return answer;
    };
    // One alone would spend most of his time on greeting them, above all where much else runs.
    std::vector<std::future<std::string>> answers;
    // Eight at the same time, so that the writing really goes on without a pause.
    for (int i = 0; i < 8; i++) answers.push_back(std::async(std::launch::async, writeUntilTold));
    for (std::future<std::string>& his : answers) EXPECT_EQ(his.get(), NoRoom);
    EXPECT_THAT(ReadFile("errors.log"), testing::HasSubstr("from 127.0.0.2"));
    // Ann comes from another address. The host comes from the very one that is held back, but has
    // proved himself, and neither has to wait.
    for (const auto& [from, token] : {std::pair{std::string("127.0.0.3"), ann}, {address, host}})
        EXPECT_EQ(AskOnceFrom(from, change, {{"val", "7"}, {"type", "2"}, {"token", token}}), Good) << from;
}

TEST_F(ServicesTests, WhatNoGameSendsIsDroppedUnread) {
    const std::string address = "127.0.0.2", emotes = "api/Legacy/Emotions/Set/Group";
    Json eve;
    Json::Parse(AskFrom(address, "api/Account/Authorization", Login("eve")), eve);
    std::string list = "1";
    // Three million more items, about 6 MB of text.
    for (int i = 0; i < 3'000'000; i++) list += ",1";
    const HttpRequest::Fields all{{"data", R"({"Items":[)" + list + "]}"}, {"token", eve["Token"].Text()}};
    // The second field of the long request is the token, taken over here.
    const HttpRequest::Fields one{{"data", R"({"Items":[1]})"}, all[1]};
    // The refusal has to be 6110 and not NoRoom, which would make a game send it again. The short
    // list right after them is taken at once.
    for (int i = 0; i < 5; i++)
        EXPECT_EQ(AskOnceFrom(address, emotes, all), R"({"Error":6110})") << "the game never sends it again";
    EXPECT_EQ(AskOnceFrom(address, emotes, one), Good) << "nobody had to wait for her";
}

TEST_F(ServicesTests, TheirClockCanBeSet) {
    EXPECT_EQ(Ask("control/time", {{"time", "2031-02-28 23:58:00"}}), "done");
    // The clock goes on from the time that was set, so the last digit of the minute is left open.
    EXPECT_THAT(Ask("api/time"), testing::StartsWith("2031-02-28 23:5"));
    EXPECT_THAT(Ask("control/time", {{"time", "tomorrow"}}), testing::HasSubstr("a time is"));
    // Without a time they go back to the real one, which is compared with today's date in
    // universal time.
    EXPECT_EQ(Ask("control/time"), "done");
    EXPECT_THAT(Ask("api/time"), testing::StartsWith(DateTime::Universal().Print("yyyy-MM-dd")));
}

TEST_F(ServicesTests, TwoOnOneFolderTakeAllWrites) {
    // Its folder is made of the same name and process number, so it is the folder of the first
    // program; the port is its own.
    const ServicesProgram others;
    constexpr int atOnce = 10;  // of each; more would only wait for this test to greet them
    for (int i = 0; i < 100; i += atOnce) {
        std::vector<Http::Request> requests;
        for (int j = i; j < i + atOnce; j++)
            for (const std::string& root : {services.root, others.root})
                requests.push_back(Http::Post(root + "api/Account/Authorization", Login(std::to_string(j))));
        for (const Http::Request& request : requests) EXPECT_THAT(Wait(request), testing::HasSubstr("\"Error\":0"));
    }
}

TEST_F(ServicesTests, ACertificateThatIsOfNoUseIsMadeAnew) {
    const std::string pem = ReadFile("services.pem"), key = ReadFile("host.key");
    // The key has a second copy that would restore it, so both have to be overwritten.
    const auto writeKey = [&](const std::string& bytes) {
        WriteFile("host.key", bytes);
        WriteFile("host.key.copy", bytes);
    };
    services.Kill();
    // An empty key makes the services create another one. It is a good key, but it doesn't belong
    // to the first certificate, which the last case below needs.
    writeKey("");
    services.Start();
    const std::string otherKey = ReadFile("host.key");
    // Both empty, one of the two empty, a certificate cut in half, and a key that doesn't fit.
    // After each the services have to come up and be trusted.
    const std::pair<std::string, std::string> useless[] = {
        {"", ""}, {pem, ""}, {"", key}, {pem.substr(0, pem.size() / 2), key}, {pem, otherKey}};
    for (const auto& [badPem, badKey] : useless) {
        services.Kill();
        WriteFile("services.pem", badPem);
        writeKey(badKey);
        services.Start();
        EXPECT_THAT(Ask("api/time"), testing::StartsWith("20")) << badPem << badKey;
    }

    // The clock of a machine may be wrong today and right tomorrow.
    const std::unique_ptr<FILE, int (*)(FILE*)> file(fopen(services.Certificate().c_str(), "r"), &fclose);
    const std::unique_ptr<X509, void (*)(X509*)> certificate(
        PEM_read_X509(file.get(), nullptr, nullptr, nullptr), &X509_free);
    // One second after the beginning of 1970, and a moment in the year 2286. The certificate has
    // to be valid before the one and after the other.
    time_t early = 1, late = 10'000'000'000;
    EXPECT_LT(X509_cmp_time(X509_get0_notBefore(certificate.get()), &early), 0);
    EXPECT_GT(X509_cmp_time(X509_get0_notAfter(certificate.get()), &late), 0);
}

TEST_F(ServicesTests, OthersReachThemAtTheAddressThatTheyAreGiven) {
    services.Kill();
    services.address = "127.0.0.2";
    services.Start();
    EXPECT_THAT(services.root, testing::StartsWith("https://127.0.0.2:"));
    EXPECT_THAT(Ask("config_1.xml"), testing::HasSubstr("<RelaySelfHostAddressAndroid>127.0.0.2<"));
}

// Needs no services: the key is kept by code that the tests call directly.
struct ServerKeyTests : World {};

TEST_F(ServerKeyTests, StaysTheSameWhicheverBitIsWrong) {
    const DAL::ServerKey first = DAL::ServerKey::Keep();
    const std::string file = DAL::ServerKey::File, whole = first.Text();
    for (size_t i = 0; i < whole.size(); i++) {
        std::string damaged = whole;
        // Wrongs one bit in each byte, moving on by one bit from byte to byte.
        damaged[i] ^= char(1 << i % 8);
        // The file and its copy take turns. As Keep repairs the damaged one, each round begins
        // with two good ones.
        Files::Write(file + (i % 2 ? "" : ".copy"), damaged);
        ASSERT_EQ(DAL::ServerKey::Keep().Public(), first.Public()) << i;
        ASSERT_EQ(Files::Read(file), Files::Read(file + ".copy")) << i;
    }
}

TEST_F(ServerKeyTests, ForgetsOnlyTheOldestWhenItsFolderIsCopiedAgainAndAgain) {
    std::vector<std::string> all;
    for (int copies = 0; copies < 30; copies++) {
        const DAL::ServerKey key = DAL::ServerKey::Keep();
        std::string known = key.Public();
        const std::vector<std::string> vouchers = Text::Split(key.Vouchers(), ' ');
        // The vouchers come in pairs, and the first of each pair is the public part of an earlier
        // key.
        for (size_t i = 0; i + 1 < vouchers.size(); i += 2) known += " " + vouchers[i];
        all.insert(all.begin(), key.Public());
        // The list begins with the newest key and holds 20 at most, its own included. From the
        // 21st round on the oldest one drops out.
        all.resize(std::min<size_t>(all.size(), 20));
        ASSERT_EQ(known, Text::Join(all, " ")) << copies;
        // Replaces the first line, which says what folder the key was made for. The next Keep
        // takes the folder for a copy and makes a new key.
        Files::WriteTwice(DAL::ServerKey::File, "Made for another folder" + key.Text().substr(key.Text().find('\n')));
    }
}

TEST_F(ServicesTests, GamesKnowThemAgainAtAnotherAddressAndNotInACopy) {
    const auto shown = [&] { return DAL::ServerKey::PublicIn(services.Certificate()); };
    const std::vector<std::string> first = shown();
    const std::string pem = ReadFile("services.pem");
    services.Kill();
    services.address = "127.0.0.2";
    services.Start();
    // The certificate names the address, so it has to be made anew, while the keys shown in it
    // stay.
    EXPECT_NE(ReadFile("services.pem"), pem);
    EXPECT_EQ(shown(), first);

    services.Kill();
    const fs::path copy = services.folder.string() + "-copy";
    fs::copy(services.folder, copy, fs::copy_options::recursive);
    // The key fits the folder where it was made and is refused in the copy, although the files are
    // the same.
    EXPECT_TRUE(DAL::ServerKey::Beside(services.Certificate()));
    EXPECT_FALSE(DAL::ServerKey::Beside(copy / "services.pem"));
    fs::remove_all(services.folder);
    // The folder has its old path again, but its files are copies. The next start therefore makes
    // a new key and keeps the old one as the second.
    fs::copy(copy, services.folder, fs::copy_options::recursive);
    fs::remove_all(copy);
    services.Start();
    ASSERT_EQ(shown().size(), 2u);
    EXPECT_NE(shown()[0], first[0]);
    EXPECT_EQ(shown()[1], first[0]) << "the old key vouches for the new one";
}

TEST_F(ServicesTests, WhoseDiskIsPulledOutReadsThatAndNotThatAccountsAreDamaged) {
    const auto notice = [] { return std::string(ServersDisk::NoticeOf("HTTP status 503, error 1016")); };
    const fs::path elsewhere = services.folder.string() + "-elsewhere";
    EXPECT_EQ(notice(), "notice.damaged");
    // The services still run while their folder is away; the same error then has to lead to a
    // different notice.
    fs::rename(services.folder, elsewhere);
    EXPECT_EQ(notice(), "notice.disk.gone");
    // Moved back, so that the folder is where the fixture removes it.
    fs::rename(elsewhere, services.folder);
}

TEST_F(ServicesTests, AFullLogMakesRoom) {
    Ask("api/time");
    // Makes the log 11 MiB large without writing that much. The next request finds it too long,
    // moves it aside and begins a new one.
    fs::resize_file(services.folder / "services.log", 11 << 20);
    Ask("api/time");
    EXPECT_EQ(services.Asked(), std::vector<std::string>{"api/time"});
    EXPECT_TRUE(fs::exists(services.folder / "services.log.old"));
}

TEST(LogOfCalls, TellsNoSecrets) {
    // Each line stands with what is to be left of it. There are escaped quotes, JSON inside of a
    // text, lists, forms, and lines that were cut off in the middle of a secret. "Name" is hidden,
    // but "ItemName", which merely ends with it, is not.
    const std::pair<const char*, const char*> lines[] = {
        {R"({"Error":0,"token" : "a\"b\\","x":1})", R"({"Error":0,"token" : "***","x":1})"},
        {R"({"data":"{\"PassWord\":\"ab\\\"c\",\"Login\":\"Ann\"}","n":2})",
            R"({"data":"{\"PassWord\":\"***\",\"Login\":\"Ann\"}","n":2})"},
        {R"({"InnerSign":["a","b"],"UserId":5,"SystemGuid":"ab)", R"({"InnerSign":***],"UserId":5,"SystemGuid":"***)"},
        {R"({"data":"{\"Password\":\"half","status":200})", R"({"data":"{\"Password\":\"***","status":200})"},
        {"userId=5&TOKEN=abc&val=1", "userId=5&TOKEN=***&val=1"},
        {R"({"Id":7,"Name":"Ann","ItemName":"Weapon_1"})", R"({"Id":7,"Name":"***","ItemName":"Weapon_1"})"},
    };
    for (const auto& [line, shown] : lines) EXPECT_EQ(DAL::InnerLogger::WithoutSecrets(line), shown);
}

TEST_F(ServicesTests, ATableShowsTheBestAndWhoeverAsks) {
    constexpr int players = 10;
    std::vector<std::string> tokens;
    const auto send = [&](int player, int points, const std::string& table = "Arena") {
        return Ask("api/GameService/Score",
            {{"table", table}, {"points", std::to_string(points)}, {"token", tokens[size_t(player)]}});
    };
    const auto shown = [&](int player) {
        Json answer;
        Json::Parse(Ask("api/GameService/Scores", {{"table", "Arena"}, {"token", tokens[size_t(player)]}}), answer);
        std::string all;
        for (size_t i = 0; i < answer["Items"].Size(); i++) {
            const Json one = answer["Items"][i];
            bool isOwn = false;
            one["IsOwn"].ToFlag(isOwn);
            // One row is the place and the points, with a mark behind the asker's own: "3.980 " or
            // "10.910! ".
            all += one["Place"].Text() + "." + one["Points"].Text() + (isOwn ? "! " : " ");
        }
        return all;
    };
    for (int i = 0; i < players; i++) {
        const std::string name = "player " + std::to_string(i);
        tokens.push_back(SignIn(name, AtHome(name))["Token"].Text());
        // Sent before he has a name, the 2000 is accepted but doesn't count later either: his row
        // below shows 1000.
        if (!i) EXPECT_EQ(send(i, 2000), Good) << "nobody sees it without a name";
        Ask("api/UserData/Name/Set", {{"val", "Ann"}, {"token", tokens.back()}});
        EXPECT_EQ(send(i, 1000 - 10 * i), Good);
    }
    EXPECT_EQ(send(9, 5), Good) << "it counts only when it is better";
    // From 990 to 1000, which ties with player 0. Both are first, and the next one is third.
    EXPECT_EQ(send(1, 1000), Good);
    EXPECT_EQ(shown(0), "1.1000! 1.1000 3.980 4.970 5.960 6.950 7.940 8.930 ");
    // Eight rows are shown. Whoever isn't among the best gets the last row for himself, with his
    // real place.
    EXPECT_EQ(shown(9), "1.1000 1.1000 3.980 4.970 5.960 6.950 7.940 10.910! ");
    for (const int wrong : {0, -5, 1'000'001}) EXPECT_NE(send(0, wrong), Good) << wrong;
    EXPECT_NE(send(0, 5, "Nowhere"), Good);
    // These have no proof of the host's machine and share an address, so others see just the best
    // two of them, however many there are.
    for (int i = 0; i < 4; i++) {
        tokens.push_back(SignIn("made up " + std::to_string(i))["Token"].Text());
        Ask("api/UserData/Name/Set", {{"val", "Eve"}, {"token", tokens.back()}});
        EXPECT_EQ(send(players + i, 1'000'000 - i), Good);
    }
    EXPECT_EQ(shown(0), "1.1000000 2.999999 3.1000! 3.1000 5.980 6.970 7.960 8.950 ") << "the best two of one address";
    // With 999,997 he is fourth by points, but the third of his address is left out, so his own
    // row says third.
    EXPECT_EQ(shown(players + 3), "1.1000000 2.999999 3.1000 3.1000 5.980 6.970 7.960 3.999997! ")
        << "he finds himself";
    EXPECT_EQ(Ask("api/GameService/Scores", {{"table", "Arena"}}), SignedOut);
    EXPECT_NE(
        Ask("api/GameService/Unlock", {{"data", R"({"Items":[{"Id":"idEverything"}]})"}, {"token", tokens[0]}}), Good);
}
