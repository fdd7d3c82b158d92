#include "DriverLine.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/InterfaceRoot.h"
#include "Engine/Interface/TouchArea.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Program/Screen.h"
#include "FindObject.h"

namespace {
    std::string PathOf(const SceneObject& object) { return object.Parent() ? PathOf(*object.Parent()) + "/" + object.Name() : object.Name(); }

    Vector2 MiddleOnScreen(const SceneObject& object) {
        const Ref<Widget> widget = object.Get<Widget>();
        if (!widget) throw BadValue(object.Name() + " is nothing that can be clicked");
        const std::array<Vector3, 4> corners = widget->WorldCorners();
        return InterfaceRoot::Above(object).ToPixels((corners[0] + corners[2]) / 2);
    }

    // What answers when the object is touched: itself, or the button that it stands on.
    void CheckReach(const SceneObject& object, Vector2 place) {
        if (place.x < 0 || place.y < 0 || place.x >= float(Screen::Width()) || place.y >= float(Screen::Height())) throw BadValue("it is off the screen");
        const Ref<TouchArea> area = object.GetAbove<TouchArea>();
        if (!area) throw BadValue(object.Name() + " is nothing that can be clicked");
        const Ref<SceneObject> touched = Touches::At(place);
        if (!touched) throw BadValue("it is hidden");
        if (touched != area->Object() && !touched->IsBelow(object)) throw BadValue(PathOf(*touched) + " covers it");
    }

    DriverTask Click(Words words) {
        const Ref<SceneObject> object = NeedObject(words.Next());
        const Vector2 place = MiddleOnScreen(*object);
        CheckReach(*object, place);
        InputFeed::MoveMouseTo(place);
        InputFeed::Press(Key::Mouse0);
        co_await NextFrame();
        InputFeed::Release(Key::Mouse0);
        co_await NextFrame();
        co_return "";
    }
    const DriverLine click("click", "PATH", &Click);
}
