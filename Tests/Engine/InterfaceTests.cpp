#include <gmock/gmock.h>

#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Button.h"
#include "Engine/Interface/InterfaceRoot.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/ScrollView.h"
#include "Engine/Interface/Slider.h"
#include "Engine/Program/Screen.h"
#include "Tests/World.h"

using testing::ElementsAre;

struct Interface : World {
    Interface() { Screen::SetSize(1280, 720); }

    static Ref<SceneObject> Open(const std::string& name, const std::string& text) {
        Write(name + ".xml", text);
        const Ref<SceneObject> panel = Copy(name);
        RunFrames(1);
        return panel;
    }
    static Ref<SceneObject> Find(const std::string& name) { return Scenes::Find(name); }

    static Vector2 MiddleOf(const Ref<SceneObject>& object) { return InterfaceRoot::Above(*object).ToPixels(object->Position()); }
    static void Press(Vector2 place) {
        InputFeed::MoveMouseTo(place);
        InputFeed::Press(Key::Mouse0);
        RunFrames(1);
    }
    static void Release(Vector2 place) {
        InputFeed::MoveMouseTo(place);
        InputFeed::Release(Key::Mouse0);
        RunFrames(1);
    }
    static void Click(const Ref<SceneObject>& object) {
        Press(MiddleOf(object));
        Release(MiddleOf(object));
    }
};

TEST_F(Interface, WidgetsStandWhereTheirPanelSaysOnEveryScreen) {
    Open("Tests/places", R"(<panel>
        <box name="corner" right="24" bottom="24" width="100" height="50"/>
        <row name="line" left="0" top="0" width="300" height="60" gap="10">
            <box name="fixed" width="90" height="20"/>
            <box name="rest" grow="1" height="20"/>
        </row>
        <box name="shape" when="narrow" width="10" height="10"/>
        <box name="size" width="200" narrow-width="100" height="10"/>
    </panel>)");
    EXPECT_EQ(Find("corner")->Position(), Vector3(566, -311, 0));
    EXPECT_EQ(Find("rest")->Get<Widget>()->Width(), 200);
    EXPECT_EQ(Find("rest")->Position(), Vector3(-640 + 200, 330, 0));
    EXPECT_FALSE(Find("shape"));

    Screen::SetSize(960, 720);
    RunFrames(2);
    EXPECT_EQ(Find("corner")->Position(), Vector3(406, -311, 0));
    EXPECT_TRUE(Find("shape"));
    EXPECT_EQ(Find("size")->Get<Widget>()->Width(), 100);
}
