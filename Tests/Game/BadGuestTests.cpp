/*
 * Plays games against one lobby and checks what its rules let through. Most tests let a guest say
 * packed bytes directly, past her client, and then ask how much Ben heard of it. Heard() hands
 * over that count and empties it, so it has to be called before a deed as well as after it
 * wherever other noise came between. The lobby takes its time from a plain number that Pass()
 * moves, so the seconds in these tests cost no waiting. The last two tests need no room and look
 * at the table of rules itself.
 */
#include <gmock/gmock.h>

#include <regex>

#include "Engine/Rooms/Arguments.h"
#include "Tests/Code.h"
#include "Tests/RoomGame.h"
#include "Tests/World.h"

using testing::IsEmpty;
using Bytes = std::string;

// Anna and Ben wait on the island for their match, and with them Eve, who speaks as a game does but is none. She says
// one thing after the other, and they must not hear of it.
struct BadGuest : World {
    // Declared before the lobby because members are made in this order, and the lobby's clock
    // reads it.
    double time = 1000;
    Lobby lobby{[this] { return time; }};
    RoomGame anna{lobby, "1"}, ben{lobby, "2"}, eve{lobby, "3"};
    // The upper bits of a view's number name the actor: 1 << 16 is 65536 for the first who came
    // in, 3 << 16 is 196608 for the third. The numbers from eves + 1 on are further views of hers.
    static constexpr int annas = 1 << 16, eves = 3 << 16;

    // The order matters: Anna makes the room and so is its master, and Ben and Eve become actors 2
    // and 3 by joining in turn. StartTime becomes 1025, which Begin() and several tests count on.
    BadGuest() {
        anna.client->CreateRoom({
            .name = "island",
            .maxPlayers = 4,
            .properties = {{"Mode", 7}, {"Map", "BattleRoyale1"}, {"Invis", false}},
            .listedKeys = {"Mode"},
        });
        ben.client->JoinRoom("island");
        eve.client->JoinRoom("island");
        int actor = 0;
        for (RoomGame* const game : {&anna, &ben, &eve}) {
            // The increment comes before the shift, so the figures get 65536, 131072 and 196608.
            game->Say(Making(++actor << 16, "Player"));
            game->client->SetMyProperties({{"InBattle", true}, {"Defeated", false}});
        }
        anna.client->SetRoomProperties({{"RoomCreateTime", int64_t(time)}});
        anna.client->SetRoomProperties({{"MinPlayers", 2}});
        anna.client->SetRoomProperties({{"StartTime", int64_t(time) + 25}});
        // The noise of the setting up is thrown away, so that a test starts from zero.
        Heard();
    }
    // Ben, since the last time.
    int Heard() { return std::exchange(ben.heard, 0); }
    // The honest games are there all the time.
    void Pass(double seconds) {
        // Time goes in steps of at most five seconds, so Pass(23) makes four of five and one of
        // three, and Anna and Ben speak after each. Eve is left out: a test in which she must keep
        // speaking has to do that itself.
        for (; seconds > 0; seconds -= 5) {
            time += std::min(seconds, 5.);
            anna.SayItIsThere();
            ben.SayItIsThere();
        }
    }
    // Brings the clock from 1000 to the start at 1025, and then has the master announce the plan
    // of the zone. It fits only a test that has not moved the time or the start before.
    void Begin() {
        Pass(25);
        anna.client->SetRoomProperties({{"PlannedZoneReducing", "circles"}});
        Heard();
    }

    static Bytes Room(const RelayProperties& changes) { return Packed(ToRooms::ChangeRoom, changes); }
    static Bytes Me(const RelayProperties& changes) { return Packed(ToRooms::ChangeMe, changes); }
    static Bytes Making(int view, const char* path, bool forRoom = false) {
        // The path is packed by itself and then put into the outer packet as one string. The view
        // points into a temporary, which lives until this statement ends.
        return Packed(ToRooms::Create, view, forRoom, std::string_view(Packed(path)));
    }
    static Bytes Calling(const char* operation, int view = 1, CallFor target = CallFor::Others) {
        // The arguments are packed apart as well, and are one list with the number 1 whatever the
        // operation is.
        return Packed(ToRooms::Call, target, 0, view, std::string_view(Packed(operation, std::vector<Value>{1})));
    }
};

TEST_F(BadGuest, ChangesNothingThatIsNotHers) {
    // It is 1000 and the match starts at 1025, so 1060 would put it off by 35 seconds and 1003
    // would leave three. All deeds are done in the same room, so one that got through could also
    // change what the later ones meet.
    const std::vector<std::pair<const char*, Bytes>> deeds{
        {"the storm closes at once", Room({{"RoomCreateTime", int64_t(4'000'000'000'000)}})},
        {"the same with a time that could be", Room({{"RoomCreateTime", int64_t(1000)}})},
        {"nobody ever starts", Room({{"MinPlayers", 1000}})},
        {"all wait once more", Room({{"StartTime", int64_t(1060)}})},
        {"it starts before all are there", Room({{"StartTime", int64_t(1003)}})},
        {"a plan of her own", Room({{"PlannedZoneReducing", "mine"}})},
        {"nobody finds the room", Room({{"Invis", true}})},
        {"nor in the list", Packed(ToRooms::ShowRoom, false)},
        {"it leads elsewhere", Room({{"Map", "Nowhere"}})},
        {"what nobody knows", Room({{"Anything", 1}})},
        {"she decides for all", Packed(ToRooms::MakeMaster, 3)},
        {"or he does, who doesn't want to", Packed(ToRooms::MakeMaster, 2)},
        {"a second figure", Making(eves + 1, "Player")},
        {"a figure that nobody owns", Making(eves + 1, "Player", true)},
        {"a thing of the room", Making(eves + 1, "Pickups/Pickups", true)},
        {"a thing of Anna's", Making(annas + 1, "Whizzbangs/Rocket")},
        {"Anna is gone", Packed(ToRooms::Destroy, annas)},
        {"she herself is gone, and can't be beaten", Packed(ToRooms::Destroy, eves)},
        {"Anna is elsewhere", Packed(ToRooms::State, 1., std::vector<StateOfView>{{annas, "far"}})},
        {"the match is over for those who look on", Calling("BRDisconected")},
        {"a suit that can't be", Me({{"Suits", -1}})},
        {"a death that is no flag", Me({{"Defeated", "never"}})},
        {"a picture without end", Me({{"Skin", std::string(RoomLimits::text + 1, 'x')}})},
        {"a squad of all whom she lets in without a password", Me({{"Squad", "5,6,8"}})},
        {"a call for nobody", Calling("GetDamage", annas, CallFor(9))},
        {"the way in, once more", Packed(ToRooms::JoinRoom, "island", std::vector<std::string>(), "")},
    };
    for (const auto& [deed, packet] : deeds) {
        eve.Say(packet);
        // Heard() empties the count too, so the next deed is judged by itself.
        EXPECT_FALSE(Heard()) << deed;
    }
    EXPECT_TRUE(anna.client->IsMaster());
    // The count is Ben's alone; comparing both copies of the properties also finds a change that
    // reached just one of the two.
    EXPECT_EQ(ben.client->Room()->properties.Values(), anna.client->Room()->properties.Values());

    // The counterpart to the refusals: a later start is passed on when Anna says it. Of the two
    // things of the room that she makes next under the same number, the pickups alone get through.
    anna.client->SetRoomProperties({{"StartTime", int64_t(1050)}});
    EXPECT_TRUE(Heard()) << "the master may put it off";
    anna.Say(Making(annas + 1, "BattleRoyale/FallingPlayer", true));
    EXPECT_FALSE(Heard()) << "whoever is master next would fly";
    anna.Say(Making(annas + 1, "Pickups/Pickups", true));
    EXPECT_TRUE(Heard());
}

TEST_F(BadGuest, FloodsNobody) {
    struct Flood {
        const char* what;
        // Gets the number of the packet, so that things can have a view of their own each and the
        // health a new value each time.
        std::function<Bytes(int)> say;
        int heardAtMost;  // of a thousand in one second
    };
    for (const Flood& flood : std::vector<Flood>{
             {"things", [](int i) { return Making(eves + 1 + i, "Whizzbangs/Rocket"); }, 59},
             {"everything is taken", [](int) { return Calling("DestroyOnOthers", 2); }, 100},
             {"blocks", [](int) { return Calling("CreateOnOthers", 2); }, 100},
             {"messages", [](int) { return Calling("IncomingMessage", 998); }, 10},
             {"pictures", [](int) { return Calling("ChangeSkinRemote", eves); }, 5},
             {"her health",
                 [](int i) {
                     return Me({{"HP", i}});
                 },
                 300},
         }) {
        Heard();
        // Gives the limits time to recover from the flood before. As the count was emptied
        // earlier, whatever Ben is told in these seconds counts as well.
        Pass(100);
        // The clock stands still here, so for the lobby all thousand come at the same moment.
        for (int i = 0; i < 1000; i++) eve.Say(flood.say(i));
        EXPECT_LE(Heard(), flood.heardAtMost) << flood.what;
    }
}

// The flag goes one way while a match runs: Ben is told of the defeat, but not of its taking back.
TEST_F(BadGuest, DoesNotRiseFromTheDead) {
    Begin();
    Pass(100);
    eve.Say(Me({{"Defeated", true}}));
    EXPECT_TRUE(Heard());
    eve.Say(Me({{"Defeated", false}}));
    EXPECT_FALSE(Heard());
}

TEST_F(BadGuest, HidesNowhereWithoutAFigure) {
    // He says that he is in the battle but makes no figure, unlike the three of the fixture. He is
    // not out 100 seconds after the start and is out after 130, so the limit lies between. Eve has
    // a figure and stays.
    RoomGame shadow(lobby, "4");
    shadow.client->JoinRoom("island");
    shadow.client->SetMyProperties({{"InBattle", true}});
    Begin();
    Pass(100);
    EXPECT_THAT(shadow.TakeTold(), testing::Not(testing::Contains("out"))) << "his map may still be loading";
    Pass(30);
    EXPECT_THAT(shadow.TakeTold(), testing::Contains("out"));
    EXPECT_THAT(eve.TakeTold(), testing::Not(testing::Contains("out")));
}

TEST_F(BadGuest, DoesNotComeAndGoManyTimesASecond) {
    for (int i = 0; i < 500; i++) {
        eve.client->LeaveRoom();
        // With the clock standing still, five hundred rounds of leaving and joining may give Ben
        // fewer than 25 messages.
        eve.Say(Packed(ToRooms::JoinRoom, "island", std::vector<std::string>(), ""));
    }
    EXPECT_LT(Heard(), 25);
    // Two seconds later she gets in again, so the limit slows her down and does not shut her out.
    Pass(2);
    eve.client->JoinRoom("island");
    EXPECT_TRUE(eve.client->Room());
}

TEST_F(BadGuest, ComesIntoNoMatchThatHasBegun) {
    eve.client->LeaveRoom();
    Begin();
    lobby.TellOfRooms();
    EXPECT_THAT(eve.client->Rooms(), IsEmpty());
    // Empties what she was told so far, as ElementsAre below wants the refusal and nothing beside
    // it.
    eve.TakeTold();
    eve.client->JoinRoom("island");
    EXPECT_THAT(eve.TakeTold(), testing::ElementsAre("refused 2"));
    EXPECT_FALSE(Heard());
}

// As the master of her own room she could hold up whoever comes in.
TEST_F(BadGuest, HoldsNobodyUpForEver) {
    RoomGame cleo(lobby, "4");
    cleo.client->JoinRoom("island");
    // Eve is actor 3. From here on she is the rightful master, so what is refused below is refused
    // for its content and not for who says it.
    anna.client->MakeMaster(*anna.client->Find(3));
    // Tells whether a new start, so many seconds from now, reached Ben.
    const auto putOff = [&](double seconds) {
        Heard();
        eve.Say(Room({{"StartTime", int64_t(time + seconds)}}));
        return Heard() > 0;
    };
    EXPECT_FALSE(putOff(100'000));
    EXPECT_FALSE(putOff(10)) << "Cleo is on her way, and would be too late";
    int times = 0;
    // Each round moves the start to 30 seconds from now and lets 20 pass, until one is refused.
    // Six to nine may succeed, which holds the match up for 120 to 180 seconds.
    for (; putOff(30); times++)
        for (int i = 0; i < 4; i++) {
            Pass(5);
            // Pass() does not speak for her, and she has to stay for the whole loop.
            eve.SayItIsThere();
        }
    EXPECT_THAT(times, testing::AllOf(testing::Gt(5), testing::Lt(10)));
    // The last accepted start was still ten seconds ahead, so now it is forty seconds past. By
    // then the plan is taken from Ben too, who is not the master.
    Pass(50);
    ben.Say(Room({{"PlannedZoneReducing", "circles"}}));
    EXPECT_TRUE(Heard()) << "if she doesn't begin, others do";
}

// Also what no test writes in a room. Names that stand in a variable are found when a test does.
TEST_F(BadGuest, HasNoSayInAMatchThatSheOnlyLooksAt) {
    anna.client->LeaveRoom();
    eve.client->SetMyProperties({{"InBattle", false}});
    // It is now 1023, two seconds before the start, and she has said that she is not in the
    // battle.
    Pass(23);
    Heard();
    eve.Say(Room({{"StartTime", int64_t(time + 100)}}));
    EXPECT_FALSE(Heard()) << "Ben, who waits alone, would wait for ever";
}

TEST(RoomRulesTests, EachPropertyThatTheGameWritesHasARow) {
    // The first group is the name of the function, the second everything after its bracket up to
    // the end of the statement.
    const std::regex writes(
        R"(\b(SetRoomProperties|SetProperties|SetRoom(?:Int|Long|Double|String|Bool)|SetPlayer(?:Int|Bool|String))\((.*))");
    // Takes a quoted word that opens a pair or the arguments and has a comma behind it. In
    // {{"Mode", 7}, {"Map", "X"}} it finds Mode and Map, but not X, which a brace follows.
    const std::regex names(R"re((?:\{|^|, )"(\w+)", )re");
    const RoomRules& rules = RoomRules::OfThisGame();
    int found = 0;
    for (const CodeFile& file : ReadCode({"Scripts"}))
        for (const std::string& statement : file.statements) {
            std::smatch write;
            if (!std::regex_search(statement, write, writes)) continue;
            // Names without "Room" in them, such as SetProperties and SetPlayerInt, write to the
            // player and are looked up in his rows.
            const bool isOfRoom = write[1].str().find("Room") != std::string::npos;
            const auto& rows = isOfRoom ? rules.ofRoom : rules.ofPlayer;
            const std::string what = write[2];
            for (std::sregex_iterator name(what.begin(), what.end(), names), end; name != end; ++name, found++)
                EXPECT_TRUE(RoomRules::Find(rows, (*name)[1].str(), &RoomRules::Property::name))
                    << file.path << ": who may change " << (*name)[1]
                    << ", and to what? It needs a row in Services/Rooms/RoomRules.cpp.";
        }
    // If the patterns matched nothing, the loop would check nothing and pass; this keeps it
    // honest.
    EXPECT_GT(found, 15);
}

TEST(RoomRulesTests, TheNameOfAMapHasAsManyLettersInEachLanguage) {
    const auto* const name =
        RoomRules::Find(RoomRules::OfThisGame().ofRoom, "BuildedMapName", &RoomRules::Property::name);
    // These letters take one, two, three and four bytes in UTF-8. A hundred are allowed of each
    // and 101 are not, so 400 bytes can pass where 101 bytes of x fail.
    for (const std::string letter : {"x", "ж", "字", "😀"}) {
        std::string text;
        for (int i = 0; i < 100; i++) text += letter;
        EXPECT_TRUE(name->isValue(text)) << letter;
        EXPECT_FALSE(name->isValue(text + letter)) << letter;
    }
    // 0x80 can only continue a letter in UTF-8. Whoever counted just the beginnings of letters
    // would find none in a thousand of them.
    EXPECT_FALSE(name->isValue(std::string(1000, '\x80'))) << "bytes that are no letters count too";
}
