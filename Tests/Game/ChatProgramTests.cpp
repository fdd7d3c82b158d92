/*
 * Runs the chat service as a program of its own and lets players talk to it over the local
 * network. Each player writes what its client reports into a list of short texts, and the tests
 * compare these lists. Since answers come in their own time, a test pumps the clients until the
 * lists are long enough and only then looks at what is in them. The service is also killed, and
 * shares its folder with a second one, to see what outlives a connection or an account.
 */
#include <gmock/gmock.h>

#include <thread>

#include "Engine/Chat/HostChat.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/Json.h"
#include "Engine/Network/Http.h"
#include "Engine/Rooms/RoomLine.h"
#include "GameWorld.h"
#include "Services/Rooms/Tickets.h"
#include "ServicesProgram.h"

using testing::ElementsAre;

// Over the real network, with the real program.
struct ChatProgram : GameWorld {
    ServicesProgram program{"chat"};
    // The program is a member, so it is already there when its folder is asked for.
    ChatProgram() { Files::SetFolder(program.folder); }

    // The list stands before the chat, so it is made first and destroyed last: the client can
    // still report to it while it goes away.
    struct Player final : ChatClient::Listener {
        std::vector<std::string> heard;
        HostChat chat;

        // The ticket is written for `user`, while `claimed` is only what he calls himself on
        // connecting. The two differ where a test lets somebody pose as another.
        Player(int port, int64_t user, const std::string& claimed = "")
            : chat(*this, HostChat::ByNetwork("127.0.0.1", port, [user](const auto& answer) {
                  const Tickets::Ticket ticket = Tickets().Write({user});
                  answer({ticket.text, ticket.key, ""});
              })) {
            chat.Connect("chat", "1", claimed.empty() ? std::to_string(user) : claimed);
        }
        void OnChatConnected() override {
            heard.push_back("in");
            chat.Subscribe({"English"}, 50);
        }
        // The name follows the number directly: "7" and " Ann" give "7 Ann: hello", and without a
        // name it is "7: hello".
        void OnPublicLines(const std::string&, const std::vector<ChatClient::Line>& lines) override {
            for (const ChatClient::Line& line : lines) heard.push_back(line.sender + line.name + ": " + line.text);
        }
        // The channel is the other side of the talk. When 7 writes to 8, she hears "7 with 8" and
        // he hears "7 with 7", so the sender gets a copy too.
        void OnPrivateLine(const ChatClient::Line& line, const std::string& channel) override {
            heard.push_back(line.sender + " with " + channel + ": " + line.text);
        }
        void OnPresence(const std::string& user, ChatClient::Presence presence) override {
            heard.push_back(user + " is " + std::to_string(int(presence)));
        }
        void OnChatDisconnected(const std::string&) override { heard.push_back("out"); }
    };
    // Waits up to about 20 seconds, in steps of 10 milliseconds. Only the players named are
    // pumped, so one who is left out hears nothing meanwhile. The condition is asked once more at
    // the end, to count what the last pump brought.
    static bool Until(const std::vector<Player*>& players, const std::function<bool()>& isSo) {
        for (int i = 0; i < 2000 && !isSo(); i++) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            for (Player* const one : players) one->chat.Pump();
        }
        return isSo();
    }
};

TEST_F(ChatProgram, LinesOutliveTheServiceAndPrivateOnesComeOnce) {
    Player ann(program.Port(), 7), ben(program.Port(), 8, "7");  // whoever he says that he is
    // Each has heard "in" and nothing else. Without this wait a line could be sent before the
    // other is there to hear it.
    ASSERT_TRUE(Until({&ann, &ben}, [&] { return ann.heard.size() == 1 && ben.heard.size() == 1; }));
    ben.chat.Publish("English", "hello");
    ASSERT_TRUE(Until({&ann, &ben}, [&] { return ann.heard.size() == 2 && ben.heard.size() == 2; }));
    ann.chat.SendPrivate("8", "psst");
    ASSERT_TRUE(Until({&ann, &ben}, [&] { return ann.heard.size() == 3 && ben.heard.size() == 3; }));
    std::this_thread::sleep_for(std::chrono::milliseconds(1500));  // until it is on the disk

    // The clients are not told. They have to find the new program by themselves, and the lists
    // below have neither an "out" nor a second "in".
    program.Kill();
    program.Start();
    ann.chat.Publish("English", "again");  // before anybody has noticed
    Player late(program.Port(), 9);
    // Ann and Ben had three entries and get only the new line. The latecomer gets "in" and the two
    // public lines, but not the private one.
    ASSERT_TRUE(Until(
        {&ann, &ben, &late}, [&] { return ann.heard.size() == 4 && ben.heard.size() == 4 && late.heard.size() == 3; }));
    EXPECT_THAT(ann.heard, ElementsAre("in", "8: hello", "7 with 8: psst", "7: again"));
    EXPECT_THAT(ben.heard, ElementsAre("in", "8: hello", "7 with 7: psst", "7: again"));
    EXPECT_THAT(late.heard, ElementsAre("in", "8: hello", "7: again"));
}

TEST_F(ChatProgram, WhoTakesAnotherNameIsCalledSoAtOnceAndWhoDeletesHisAccountLeavesNoLines) {
    // Works on the chat's own folder, so what is done to an account here concerns the chat as
    // well.
    const ServicesProgram accounts("services", {"--data", program.folder});
    Http::TrustCertificates(program.Certificate());
    // Sends a request and gives back the body of the answer, while the game keeps running.
    const auto ask = [&](const std::string& path, const HttpRequest::Fields& fields) {
        const Http::Request request = Http::Post(accounts.root + path, fields);
        EXPECT_TRUE(RunUntil([&] { return request->IsDone(); }));
        return request->Body();
    };
    Json account;
    ASSERT_TRUE(Json::Parse(
        ask("api/Account/Authorization", {{"data", R"({"AccountUid":"ann","DeviceUid":"ann"})"}}), account));
    const std::string id = account["UserId"].Text();
    Player ann(program.Port(), std::stoll(id));
    ASSERT_TRUE(Until({&ann}, [&] { return ann.heard.size() == 1; }));
    // She stays connected throughout, so each new name must show in her very next line. The space
    // in front parts it from her number.
    for (const std::string name : {" Ann", " Hazel"}) {
        ask("api/UserData/Name/Set", {{"val", name}, {"token", account["Token"].Text()}});
        ann.chat.Publish("English", "hello");
        EXPECT_TRUE(Until({&ann}, [&] { return ann.heard.back() == id + name + ": hello"; })) << ann.heard.back();
    }

    Json answer;
    ASSERT_TRUE(
        Json::Parse(ask("api/Account/Authorization", {{"data", R"({"AccountUid":"ben","DeviceUid":"ben"})"}}), answer));
    const std::string bensId = answer["UserId"].Text();
    Player ben(program.Port(), std::stoll(bensId));
    // "in" and at least one of Ann's earlier lines: they are still there before she deletes her
    // account.
    ASSERT_TRUE(Until({&ben}, [&] { return ben.heard.size() >= 2; }));
    ben.chat.Publish("English", "I stay");
    ASSERT_TRUE(Until({&ben}, [&] { return ben.heard.back() == bensId + ": I stay"; }));
    // Deleting takes a second key besides the token, which has to be fetched first.
    ASSERT_TRUE(Json::Parse(ask("api/UserData/DeleteGuid/Get", {{"token", account["Token"].Text()}}), answer));
    ask("api/UserData/Delete", {{"game", "7"}, {"ad", id}, {"guid", answer["Value"]["SystemGuid"].Text()}});
    // Somebody who comes afresh is given the stored lines, so he shows what is left: Ben's line,
    // and neither of Ann's.
    Player late(program.Port(), std::stoll(bensId));
    ASSERT_TRUE(Until({&late}, [&] { return late.heard.size() >= 2; }));
    EXPECT_THAT(late.heard, ElementsAre("in", bensId + ": I stay"));
}

TEST_F(ChatProgram, WhoLeavesTheGameIsAwayAtOnce) {
    Player ann(program.Port(), 7);
    // Held by pointer, so that he can leave in the middle of the test.
    auto ben = std::make_unique<Player>(program.Port(), 8);
    ASSERT_TRUE(Until({&ann, ben.get()}, [&] { return ann.heard.size() == 1 && ben->heard.size() == 1; }));
    ben->chat.SetPresence(ChatClient::Presence::Online);
    ann.chat.Watch({"8"});
    ASSERT_TRUE(Until({&ann}, [&] { return ann.heard.back() == "8 is 2"; }));
    ben.reset();
    RoomLine::LetLeave();  // as the program does before it ends
    const auto left = std::chrono::steady_clock::now();
    EXPECT_TRUE(Until({&ann}, [&] { return ann.heard.back() == "8 is 0"; }));
    // Until would wait far longer, so this is what tells leaving at once from being missed after a
    // while.
    EXPECT_LT(std::chrono::steady_clock::now() - left, std::chrono::seconds(3));
}
