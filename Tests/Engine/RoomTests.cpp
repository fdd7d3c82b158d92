/*
 * Checks what the networked side refuses: calls, templates and properties that don't fit.
 * Everything runs offline, and each refusal has to leave one error and no other trace. TakeErrors
 * also empties the list, so each count covers only what came since the last one.
 */
#include <gmock/gmock.h>

#include "Engine/Rooms/NetworkView.h"
#include "Engine/Rooms/Relay.h"
#include "Tests/World.h"

namespace {
    class Beacon : public Component {
    public:
        float height = 0;
        void Raise(float meters) { height += meters; }

        DESCRIBE(Beacon, (Component), (height, Raise))
    };
    constexpr float NotANumber = std::numeric_limits<float>::quiet_NaN();
}

struct RoomTests : World {
    RoomTests() {
        Relay::SetOffline(true);
        Write("Test/Beacon.xml", "<object><NetworkView calls=\"Raise\"/><Beacon/></object>");
        Write("Test/Stone.xml", "<object><Beacon/></object>");
    }
    // The offline mode is static and would otherwise last into later tests.
    ~RoomTests() override { Relay::SetOffline(false); }
};

TEST_F(RoomTests, CallsThatDontFitAreDropped) {
    const Ref<SceneObject> beacon = Relay::Create("Test/Beacon", {});
    const auto call = [&](const std::vector<Value>& arguments) {
        beacon->Get<NetworkView>()->Call("Raise", NetworkView::Target::All, arguments);
    };
    // A whole number is accepted for the float parameter.
    call({2});
    EXPECT_TRUE(TakeErrors().empty());
    // Wrong in count, in type or by holding something that is not a number, even inside a list or
    // a vector.
    for (const std::vector<Value>& wrong : std::vector<std::vector<Value>>{
             {}, {2, 3}, {NotANumber}, {"high"}, {Value::List{NotANumber}}, {Vector3(0, NotANumber, 0)}}) {
        call(wrong);
        EXPECT_EQ(TakeErrors().size(), 1u);
    }
    EXPECT_EQ(beacon->Get<Beacon>()->height, 2);
}

TEST_F(RoomTests, OnlyNetworkedTemplatesAreMadeForAll) {
    EXPECT_FALSE(Relay::Create("Test/Stone", {}));
    EXPECT_FALSE(Relay::Create("Test/Nothing", {}));
    EXPECT_FALSE(Relay::Create("Test/Beacon", {{0, NotANumber, 0}}));
    EXPECT_FALSE(Relay::Create("Test/Beacon", {{}, {}, {1, NotANumber}}));
    EXPECT_EQ(TakeErrors().size(), 4u);
    // Refused templates must not leave a half-made object behind.
    EXPECT_EQ(Scenes::FindAll<Beacon>().size(), 0u);
}

TEST_F(RoomTests, PropertiesAreFiniteNumbers) {
    const auto player = std::make_shared<RelayPlayer>(1, true);
    // Values are judged one by one: speed is taken although height beside it is refused. The later
    // infinity then leaves the 2 in place.
    player->SetProperties({{"speed", 2.0}, {"height", double(NotANumber)}});
    player->SetProperties({{"speed", std::numeric_limits<double>::infinity()}});
    EXPECT_EQ(player->Properties().Get<double>("speed"), 2);
    EXPECT_EQ(player->Properties().Get<double>("height"), std::nullopt);
    EXPECT_EQ(TakeErrors().size(), 2u);
}
