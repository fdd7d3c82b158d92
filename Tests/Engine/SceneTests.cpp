/*
 * Checks how scenes are loaded, replaced and unloaded, and what components are told when the
 * program pauses or quits. Path writes a small scene with a lamp named after it, so finding the
 * lamp shows that the scene is there. Loading is only requested by the call; the change comes with
 * the frames run afterwards.
 */
#include "Tests/World.h"

struct SceneTests : World {
    static std::string Path(const std::string& name) {
        Write(
            "Scenes/" + name + ".xml", "<scene><object name='" + name + "Lamp'><object name='Bulb'/></object></scene>");
        return "Scenes/" + name;
    }
};

TEST_F(SceneTests, ASceneReplacesAllButWhatSurvives) {
    const auto gone = Make("Gone"), kept = Make("Kept"), below = Make("Below", kept);
    kept->SurviveSceneLoads();
    below->SurviveSceneLoads();
    std::string told;
    // The handler looks for the lamp itself, which shows that the new objects exist by the time it
    // is told.
    Scenes::onLoaded.Add(Handler<std::string, Loading>(kept.Get(),
        [&](std::string name, Loading) { told = name + (Scenes::Find("FirstLamp") ? " with its lamp" : ""); }));

    const auto load = Scenes::Load(Path("First"));
    EXPECT_EQ(load->Progress(), 0);
    RunFrames(1);
    EXPECT_TRUE(load->IsDone());
    EXPECT_EQ(Scenes::Active().Name(), "First");
    EXPECT_EQ(told, "First with its lamp");
    EXPECT_FALSE(gone);
    EXPECT_TRUE(kept && below);
}

TEST_F(SceneTests, ScenesComeUpInOrderOfRequest) {
    const auto first = Scenes::Load(Path("Held"));
    const auto second = Scenes::Load(Path("Second"));
    const auto added = Scenes::Load(Path("Added"), Loading::Additive);
    // The held scene stops at 0.9, and the later requests wait behind it instead of overtaking it.
    first->HoldActivation(true);
    RunFrames(5);
    EXPECT_EQ(first->Progress(), 0.9f);
    EXPECT_EQ(second->Progress(), 0);

    first->HoldActivation(false);
    RunFrames(3);
    EXPECT_TRUE(first->IsDone() && second->IsDone() && added->IsDone());
    EXPECT_EQ(Scenes::Active().Name(), "Second");
    // Second replaces Held, while Added joins it, being additive.
    EXPECT_TRUE(Scenes::Find("SecondLamp") && Scenes::Find("AddedLamp"));
    EXPECT_FALSE(Scenes::Find("HeldLamp"));

    Scenes::Unload("Added");
    RunFrames(1);
    EXPECT_FALSE(Scenes::Find("AddedLamp"));
}

TEST_F(SceneTests, AnUnknownSceneChangesNothing) {
    const auto here = Make();
    const auto load = Scenes::Load("../Nowhere");
    RunFrames(2);
    EXPECT_TRUE(here);
    // The caller still gets a load to ask, but it doesn't become done.
    EXPECT_FALSE(load->IsDone());
}

namespace {
    class Player : public Component, public AppNotices {
    public:
        // Static, since the components are already destroyed when the list is compared.
        static inline std::vector<std::string> told;

    private:
        void OnPause(bool paused) override { told.push_back(paused ? "paused" : "goes on"); }
        void OnQuit() override { told.push_back("quits"); }
        void OnDestroyed() override {
            told.push_back(Object()->Name() +
                (Destruction::Cause() == DestructionCause::Quitting ? " ends with the program" : " ends"));
        }
        DESCRIBE(Player, (Component), ())
    };
}

TEST_F(SceneTests, TheProgramTellsActiveComponentsAndDestroysAllWhenItQuits) {
    const auto kept = Make("Kept"), other = Make("Other"), off = Make("Off");
    kept->SurviveSceneLoads();
    for (const auto& object : {kept, other, off}) object->Add<Player>();
    // Disabled, it hears of neither pause nor quitting, but it is still told of its destruction.
    off->Get<Player>()->SetEnabled(false);
    App::Pause(true);
    App::Quit();
    // Kept was made first but ends last, because what survives scene loads is destroyed after the
    // rest.
    EXPECT_EQ(Player::told,
        (std::vector<std::string>{"paused", "paused", "quits", "quits", "Other ends with the program",
            "Off ends with the program", "Kept ends with the program"}));
}
