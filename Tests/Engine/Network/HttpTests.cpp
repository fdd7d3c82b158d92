/*
 * Sends requests to a small test server and checks how forms are written, how failures are told
 * apart, and that neither files nor proxies come into play. WaitFor runs frames until a request is
 * done, and the tests read the outcome after that.
 */
#include <chrono>
#include <thread>

#include "Engine/Network/HostNames.h"
#include "Engine/Network/Http.h"
#include "Tests/Answers.h"
#include "Tests/World.h"

namespace {
    void WaitFor(const Http::Request& request) {
        // Gives up after 500 rounds of 10 ms, about 5 s, so a request that never ends fails
        // instead of hanging the run.
        for (int i = 0; i < 500 && !request->IsDone(); i++) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            Frame::Run(0.01);
        }
        ASSERT_TRUE(request->IsDone());
    }
}

using HttpTests = World;

TEST_F(HttpTests, FormsKeepTheirOrderAndErrorsTellStatusFromTransport) {
    std::string body;
    {
        // The answers are used up in order of the requests; the empty one ends the connection
        // without any status.
        Answers server({Answers::With("hi"), Answers::With("", "404 Not Found"), ""});
        const auto good = Http::Post(server.url + "a", {{"val", "1 + 1"}, {"name", "Ёж"}},
            [&](const HttpRequest& answer) { body = answer.Body(); });
        WaitFor(good);
        EXPECT_TRUE(good->Succeeded());
        EXPECT_EQ(body, "hi");
        // A space becomes +, a real plus %2B, and each Cyrillic letter the two bytes of its UTF-8
        // form.
        EXPECT_TRUE(server.asked[0].ends_with("\r\n\r\nval=1+%2B+1&name=%D0%81%D0%B6")) << server.asked[0];
        EXPECT_NE(server.asked[0].find("Accept-Encoding: gzip, deflate"), std::string::npos);

        const auto missing = Http::Get(server.url + "b");
        WaitFor(missing);
        EXPECT_FALSE(missing->Succeeded());
        EXPECT_NE(missing->Error().find("404"), std::string::npos);

        const auto cut = Http::Get(server.url + "c");
        WaitFor(cut);
        EXPECT_FALSE(cut->Succeeded());
        // No digit may appear, so a failed connection can't be mistaken for a status such as 404.
        EXPECT_EQ(cut->Error().find_first_of("0123456789"), std::string::npos) << cut->Error();
    }
}

TEST_F(HttpTests, NothingButTheNetworkIsRead) {
    const auto file = Http::Get("file:///etc/passwd");
    WaitFor(file);
    EXPECT_FALSE(file->Succeeded());
    EXPECT_TRUE(file->Body().empty());
}

TEST_F(HttpTests, NoProxyStandsBetweenTheGameAndItsHost) {
    const char* const variables[] = {"http_proxy", "https_proxy", "all_proxy"};
    for (const char* const variable : variables) setenv(variable, "http://127.0.0.1:9", 1);
    // The second, empty answer is for IsAnybodyAt, which is content that somebody takes the
    // connection.
    Answers server({Answers::With("hi"), ""});
    const auto asked = Http::Get(server.url);
    WaitFor(asked);
    EXPECT_EQ(asked->Body(), "hi");
    EXPECT_TRUE(Http::IsAnybodyAt(server.url, ""));
    // The environment belongs to the whole process, so later tests would see these too.
    for (const char* const variable : variables) unsetenv(variable);
}

TEST_F(HttpTests, NamesOfHosts) {
    EXPECT_TRUE(HostNames::HaveWayTo("localhost"));
    EXPECT_FALSE(HostNames::HaveWayTo(""));
    EXPECT_FALSE(HostNames::HaveWayTo("255.255.255.255")) << "no network leads there, though it needs no name";
}
