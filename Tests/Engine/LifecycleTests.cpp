/*
 * Checks in which order components are told of their life, from created to destroyed, and what
 * happens when a step itself switches, moves or destroys objects. A test component writes its
 * object's name and the step into one shared list, then runs the deed that the test has hung on
 * that step. Actors made with the fixture's helper wait below a switched-off top until the test
 * switches it on. Reading the list through the fixture empties it, so an expectation covers only
 * what came since the last reading.
 */
#include <gmock/gmock.h>

#include "Tests/World.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
    std::vector<std::string> told;

    // Tells each of its steps, then does what the test wants in it.
    class Actor : public Component {
    public:
        // The key is the step's text as given to Tell. Asking for a step without a deed adds an
        // empty function, which counts as false and isn't called.
        std::map<std::string, std::function<void()>> deeds;
        int number = 0;
        Ref<SceneObject> friendly;

    private:
        void OnCreated() override { Tell("created"); }
        void OnActivated() override { Tell("activated"); }
        void OnFirstRun() override { Tell("first run"); }
        void OnFrame() override { Tell("frame"); }
        void OnAfterUpdates() override { Tell("after updates"); }
        void OnDeactivated() override { Tell("deactivated"); }
        void OnDestroyed() override { Tell("destroyed"); }
        void Tell(const std::string& step) {
            // Written before the deed runs, so a step whose deed throws or destroys its own object
            // is in the list all the same.
            told.push_back(Object()->Name() + " " + step);
            if (deeds[step]) deeds[step]();
        }
        DESCRIBE(Actor, (Component), (number, friendly))
    };
}

struct Lifecycle : World {
    Lifecycle() { told.clear(); }

    // What was told since the last time.
    static std::vector<std::string> Told() { return std::exchange(told, {}); }
    // Takes no step before its top is switched on.
    static Ref<Actor> MakeActor(const std::string& name, Ref<SceneObject> parent = {}) {
        const auto object = Make(name, parent);
        // Switched off before the component is added, or its first steps would come too early. A
        // child stays on by itself and is held back by its top, so one switch starts the whole
        // tree.
        if (!parent) object->SetActive(false);
        return object->Add<Actor>();
    }
};

TEST_F(Lifecycle, AllAreCreatedBeforeAnyIsActivated) {
    const auto a = MakeActor("a"), b = MakeActor("b", a->Object()), c = MakeActor("c", b->Object());
    // Switched off itself, c is still created with the others but not activated, so at the end it
    // is destroyed without being deactivated.
    c->SetEnabled(false);
    EXPECT_THAT(Told(), IsEmpty());
    a->Object()->SetActive(true);
    EXPECT_THAT(Told(), ElementsAre("a created", "b created", "c created", "a activated", "b activated"));
    RunFrames(1);
    EXPECT_THAT(
        Told(), ElementsAre("a first run", "b first run", "a frame", "b frame", "a after updates", "b after updates"));
    a->Object()->DestroyNow();
    EXPECT_THAT(Told(), ElementsAre("a deactivated", "b deactivated", "a destroyed", "b destroyed", "c destroyed"));
}

TEST_F(Lifecycle, WhatIsSwitchedOffWhileCreatedWaits) {
    const auto a = MakeActor("a"), b = MakeActor("b", a->Object());
    // Runs before b's turn: b isn't even created, and a stops between created and activated. Only
    // a's component is off, not its object, so b can later wake below it.
    a->deeds["created"] = [&] {
        b->Object()->SetActive(false);
        a->SetEnabled(false);
    };
    a->Object()->SetActive(true);
    RunFrames(1);
    EXPECT_THAT(Told(), ElementsAre("a created"));
    b->Object()->SetActive(true);
    EXPECT_THAT(Told(), ElementsAre("b created", "b activated"));
}

TEST_F(Lifecycle, TheFirstRunComesInTheSameFrame) {
    const auto a = MakeActor("a"), b = MakeActor("b");
    // b wakes in the middle of the frame steps. It still gets its first run and after updates in
    // this frame, but no frame step.
    a->deeds["frame"] = [&] { b->Object()->SetActive(true); };
    a->Object()->SetActive(true);
    RunFrames(1);
    EXPECT_THAT(Told(),
        ElementsAre("a created", "a activated", "a first run", "a frame", "b created", "b activated", "b first run",
            "a after updates", "b after updates"));
}

TEST_F(Lifecycle, NothingChangesForTheDestroyedBeforeTheFrameIsDrawn) {
    const auto a = MakeActor("a");
    const Ref<SceneObject> object = a->Object();
    object->SetActive(true);
    // Destroy only marks the object: the other steps of this frame still come and it can still be
    // found. The second call changes nothing.
    a->deeds["first run"] = [&] {
        object->Destroy();
        object->Destroy();
    };
    a->deeds["after updates"] = [&] { EXPECT_TRUE(object && object->IsLeaving() && Scenes::Find("a")); };
    RunFrames(1);
    EXPECT_THAT(Told(),
        ElementsAre(
            "a created", "a activated", "a first run", "a frame", "a after updates", "a deactivated", "a destroyed"));
    EXPECT_FALSE(object || a);
    EXPECT_THROW(object->Name(), std::runtime_error);
}

TEST_F(Lifecycle, AStepCanEndWhatItRunsIn) {
    const auto a = MakeActor("a"), b = MakeActor("b", a->Object()), c = MakeActor("c");
    // After DestroyNow a Ref would throw on access, so the write to number goes through a plain
    // reference. It needs the component's memory to last until its step has ended.
    Actor& own = *b;
    b->deeds["frame"] = [&] {
        a->Object()->DestroyNow();
        own.number = 7;
        throw std::runtime_error("the border holds");
    };
    b->deeds["destroyed"] = [&] {
        a->Object()->DestroyNow();
        b->DestroyNow();
        b->Object()->DestroyNow();
    };
    a->Object()->SetActive(true);
    c->Object()->SetActive(true);
    Told();
    RunFrames(2);
    EXPECT_THAT(TakeErrors(), ElementsAre("Actor, frame step: the border holds"));
    // Counts in the list itself, as Told would empty it before the second count. c has both its
    // frames, so b's exception stopped nobody else.
    EXPECT_EQ(std::ranges::count(told, "b destroyed"), 1);
    EXPECT_EQ(std::ranges::count(told, "c frame"), 2);
}

TEST_F(Lifecycle, AChildThatLeavesInTimeLivesOn) {
    const auto a = MakeActor("a"), b = MakeActor("b", a->Object());
    a->deeds["destroyed"] = [&] { b->Object()->SetParent({}); };
    a->Object()->SetActive(true);
    a->Object()->Destroy();
    RunFrames(1);
    EXPECT_TRUE(b && b->IsActive());

    Write("Scenes/Other.xml", "<scene/>");
    DestructionCause cause{};
    Ref<SceneObject> made;
    // What is made while the scene goes belongs to it and goes too, so made is empty in the end.
    b->deeds["destroyed"] = [&] {
        cause = Destruction::Cause();
        made = Make("made");
    };
    Scenes::Load("Other");
    RunFrames(1);
    EXPECT_EQ(cause, DestructionCause::SceneUnload);
    EXPECT_FALSE(b || made);
}

TEST_F(Lifecycle, CopiesStandInPlaceBeforeTheyAreCreated) {
    const auto parent = Make("parent");
    const auto holder = Make("holder");
    const auto source = Make("source", holder);
    const auto tool = Make("tool", source);
    holder->SetPosition({1, 0, 0});
    parent->SetPosition({0, 5, 0});
    source->SetLocalPose({{0, 0, 1}, {}, {2, 2, 2}});
    source->Add<Actor>()->friendly = tool;
    Told();

    // The source stands at (1, 0, 0) + (0, 0, 1) = (1, 0, 1) with scale 2. Without a place the
    // copy keeps that; with a parent alone it takes the parent's pose; the local pose gives (0, 5,
    // 0) + (0, 0, 1) = (0, 5, 1); a given position counts in the world, and the scale stays 2.
    const struct {
        At at;
        Vector3 position, scale;
    } cases[] = {
        {{}, {1, 0, 1}, {2, 2, 2}},
        {parent, {0, 5, 0}, {1, 1, 1}},
        {{parent, Keep::LocalPose}, {0, 5, 1}, {2, 2, 2}},
        {{parent, Keep::WorldPose}, {1, 0, 1}, {2, 2, 2}},
        {{Vector3(3, 3, 3), {}, parent}, {3, 3, 3}, {2, 2, 2}},
    };
    for (const auto& [at, position, scale] : cases) {
        const auto copy = Copy(source, at);
        EXPECT_EQ(copy->Position(), position);
        EXPECT_EQ(copy->Scale(), scale);
        EXPECT_EQ(copy->Parent(), at.parent);
        EXPECT_EQ(copy->Get<Actor>()->friendly, copy->Child("tool"));
        EXPECT_THAT(Told(), ElementsAre("source(Clone) created", "source(Clone) activated"));
    }
    source->SetActive(false);
    Told();
    EXPECT_FALSE(Copy(source)->IsActive());
    EXPECT_FALSE(Copy(Ref<SceneObject>()));
    EXPECT_EQ(TakeErrors().size(), 1);
    EXPECT_THAT(Told(), IsEmpty());
}

TEST_F(Lifecycle, ObjectsAreFoundByNameAndClass) {
    const auto a = MakeActor("a"), b = MakeActor("b", a->Object()), off = MakeActor("off", a->Object());
    off->Object()->SetActive(false);
    b->SetEnabled(false);
    a->Object()->SetActive(true);
    EXPECT_EQ(Scenes::Find("b"), b->Object());
    EXPECT_FALSE(Scenes::Find("/b") || Scenes::Find("off"));
    EXPECT_THAT(Scenes::FindAll<Actor>(), ElementsAre(a, b));
    EXPECT_THAT(a->Object()->GetAllBelow<Actor>(), ElementsAre(a, b, off));
    // off has an Actor too, but its object is switched off and left out, so the search goes on to
    // a.
    EXPECT_EQ(off->Object()->GetAbove<Actor>(Switched::LeftOut), a);
    EXPECT_EQ(a->Object()->Child("off/../b"), b->Object());
}

TEST_F(Lifecycle, AStepOfTheEndMayDetachOrDestroyWhatEndsWithIt) {
    const auto bullet = MakeActor("bullet");
    const auto trail = MakeActor("trail", bullet->Object());
    const auto shell = MakeActor("shell", bullet->Object());
    // Both children are due to be deactivated after their parent. trail has left by then and stays
    // active without a word; shell gets both its steps here and isn't told again.
    bullet->deeds["deactivated"] = [&] {
        trail->Object()->SetParent({});
        shell->Object()->DestroyNow();
    };
    bullet->Object()->SetActive(true);
    Told();
    bullet->Object()->SetActive(false);
    EXPECT_THAT(Told(), ElementsAre("bullet deactivated", "shell deactivated", "shell destroyed"));
    EXPECT_TRUE(trail->IsActive());
}

TEST_F(Lifecycle, WhatAnObjectAndItsComponentsCanIsMeantOfTheObject) {
    const auto a = MakeActor("a");
    const Ref<SceneObject> object = a->Object();
    // Had the call gone to the component alone, the object would still be there after the frame.
    object->CallOne("Destroy");
    RunFrames(1);
    EXPECT_FALSE(object);
}
