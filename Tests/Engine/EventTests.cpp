/*
 * Checks how calls reach components through handler lists, action lists, callbacks, names and
 * delays. A Listener writes down what it hears, Wake as 0 and Hear as its number, so one
 * comparison shows which calls came and in what order. The fixture makes a fresh object with a
 * listener for each test.
 */
#include <gmock/gmock.h>

#include "Tests/World.h"

using testing::ElementsAre;

namespace {
    class Listener : public Component {
    public:
        std::vector<int> heard;
        void Hear(int what) { heard.push_back(what); }
        void Wake() { heard.push_back(0); }

    private:
        DESCRIBE(Listener, (Component), (heard, Hear, Wake))
    };
}

struct EventTests : World {
    // Must stand before listener: members are initialised in this order, and the listener is added
    // to the object.
    Ref<SceneObject> object = Make("Ears");
    Ref<Listener> listener = object->Add<Listener>();
};

TEST_F(EventTests, AHandlerListTellsInOrderAndForgetsTheDestroyed) {
    HandlerList<int> list;
    const Handler<int> hear(listener.Get(), &Listener::Hear);
    list.Add(hear);
    // This one clears the list while it is being told; the handler after it is still reached,
    // which gives 1, -1, 1.
    list.Add(Handler<int>(listener.Get(), [&](int what) {
        listener->Hear(-what);
        list.Clear();
    }));
    list.Add(hear);
    // The same method of another listener is another handler, so nothing is removed.
    list.Remove(Handler<int>(Make()->Add<Listener>().Get(), &Listener::Hear));
    list(1);
    EXPECT_THAT(listener->heard, ElementsAre(1, -1, 1));

    list.Add(hear);
    list.Add([](int) { throw std::runtime_error("reaches whoever told"); });
    EXPECT_THROW(list(2), std::runtime_error);
    list.Remove(hear);
    EXPECT_EQ(list.Count(), 1);
    list.Clear();
    list.Add(hear);
    object->DestroyNow();
    EXPECT_EQ(list.Count(), 0);
    list(3);
}

TEST_F(EventTests, AnActionListKeepsEqualHandlersOnce) {
    ActionList list;
    const Handler<> wake(listener.Get(), &Listener::Wake);
    // Unlike in a HandlerList, the exception stays inside, and the handler after it still runs.
    list.Add([] { throw std::runtime_error("the border holds"); });
    list.Add(wake);
    list.Add(wake);
    list();
    EXPECT_THAT(listener->heard, ElementsAre(0));
    EXPECT_FALSE(list.HasDataActions());
}

TEST_F(EventTests, ACallbackRunsAfterItsOwnerWasDestroyed) {
    Listener& own = *listener;
    Callback<int> answer(&own, &Listener::Hear);
    object->DestroyNow();
    RunFrames(2);
    answer(5);
    EXPECT_THAT(own.heard, ElementsAre(5));
}

TEST_F(EventTests, CallsByNameReachAllWhoHaveTheOperation) {
    const auto below = Make("Below", object);
    const Ref<Listener> other = object->Add<Listener>(), lower = below->Add<Listener>();
    object->SetActive(false);
    EXPECT_TRUE(object->Call("Hear", {"12"}));
    // From the object below, the call also reaches both listeners above it, while Call stays on
    // its own object: hence 12 and 0 above, but only 0 below.
    EXPECT_TRUE(below->CallUpwards("Wake", {1}));
    EXPECT_FALSE(object->Call("Dance", {}, Receiver::Optional));
    EXPECT_EQ(TakeErrors().size(), 0);
    EXPECT_FALSE(object->Call("Dance"));
    EXPECT_EQ(TakeErrors().size(), 1);
    for (const auto& [one, heard] : {std::pair(listener, std::vector{12, 0}), {other, {12, 0}}, {lower, {0}}})
        EXPECT_EQ(one->heard, heard);
}

TEST_F(EventTests, ADelayedCallFiresOnInactiveObjects) {
    listener->CallLater("Wake", 0);
    listener->CallLater("Wake", 1);
    listener->CallLater("Hear", 1);  // lacks its argument: an error in the log
    object->SetActive(false);
    Run(0.9);
    EXPECT_EQ(listener->heard.size(), 1);
    Run(0.2);
    EXPECT_EQ(listener->heard.size(), 2);
    listener->CallLater("Wake", 1);
    listener->CancelCalls("Wake");
    Run(2);
    EXPECT_EQ(listener->heard.size(), 2);
}

TEST_F(EventTests, HandlersWithOtherValuesAreOthers) {
    ActionList list;
    // Both lambdas have the same type and owner and differ only in item; the list must not take
    // the second for a repetition.
    for (const int item : {1, 2}) list.Add({listener.Get(), [this, item] { listener->Hear(item); }});
    list();
    EXPECT_THAT(listener->heard, ElementsAre(1, 2));
}

TEST_F(EventTests, ACallbackMayBeReplacedWhileItRuns) {
    Callback<> answer;
    const std::string item = "a name too long to stand in the string itself";
    std::string bought;
    answer = [&answer, &bought, item] {
        // This replaces the closure that is running; its item must live on until the call returns,
        // as the next line reads it.
        answer = {};
        bought = item;
    };
    answer();
    EXPECT_EQ(bought, item);
}
