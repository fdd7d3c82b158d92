/*
 * Clicks on an object as a person would, with the mouse. Find turns the object into a place on the
 * screen and the object that should answer there, and CheckReach tests that a touch at this place
 * gets to it. Only then does Click feed the mouse. Whatever stands in the way is thrown as a
 * sentence and ends the line.
 */
#include "DriverLine.h"
#include "Engine/Drawing/Camera.h"
#include "Engine/Input/Cursor.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/InterfaceRoot.h"
#include "Engine/Interface/TouchArea.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Program/Screen.h"
#include "FindObject.h"

namespace {
    std::string PathOf(const SceneObject& object) {
        return object.Parent() ? PathOf(*object.Parent()) + "/" + object.Name() : object.Name();
    }

    struct Target {
        Ref<SceneObject> answers;  // when the place is touched
        Vector2 place;
    };

    // A widget, or the button that it stands on; or else a thing in the world, by its collider.
    Target Find(const SceneObject& object) {
        const Ref<TouchArea> area = object.GetAbove<TouchArea>();
        if (const Ref<Widget> widget = object.Get<Widget>(); widget && area) {
            const std::array<Vector3, 4> corners = widget->WorldCorners();
            // Corners 0 and 2 are taken as opposite ones, so half their sum is the middle.
            return {area->Object(), InterfaceRoot::Above(object).ToPixels((corners[0] + corners[2]) / 2)};
        }
        const Ref<Collider> collider = object.GetBelow<Collider>(Switched::LeftOut);
        const Ref<Camera> camera = Camera::Main();
        if (!collider || !camera) throw BadValue(object.Name() + " is nothing that can be clicked");
        const Vector3 seen = camera->ToScreen(collider->WorldBounds().Middle());
        if (seen.z <= 0) throw BadValue("it is behind the camera");
        return {collider->Object(), {seen.x, seen.y}};
    }

    void CheckReach(const SceneObject& object, const Target& target) {
        if (Cursor::IsLocked()) throw BadValue("the mouse has no cursor here, it only turns the view");
        const auto [x, y] = target.place;
        // Width and height themselves lie outside: at a width of 800, x must stay below 800.
        if (x < 0 || y < 0 || x >= float(Screen::Width()) || y >= float(Screen::Height()))
            throw BadValue("it is off the screen");
        const Ref<SceneObject> touched = Touches::At(target.place);
        if (!touched) throw BadValue("it is hidden");
        // A touch may also land on something below the named object, such as a child with a
        // collider of its own.
        if (touched != target.answers && !touched->IsBelow(object)) throw BadValue(PathOf(*touched) + " covers it");
    }

    DriverTask Click(Words words) {
        const std::string path = words.Next();
        while (!Touches::MayClick(Find(*NeedObject(path)).place)) co_await NextFrame();  // it has only just come up
        // Looked up again, since frames may have passed in the loop and the object may have moved
        // or gone.
        const Ref<SceneObject> object = NeedObject(path);
        const Target target = Find(*object);
        CheckReach(*object, target);
        InputFeed::MoveMouseTo(target.place);
        InputFeed::Press(Key::Mouse0);
        // Parts the press from the release, so that the game has a frame in which the button is
        // down.
        co_await NextFrame();
        InputFeed::Release(Key::Mouse0);
        co_await NextFrame();
        co_return "";
    }
    const DriverLine click("click", "PATH", &Click);
}
