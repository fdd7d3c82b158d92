/*
 * Run, hooked to the Interface stage of the frame, takes the pointers from Input, and Follow turns
 * each into a press that begins, moves or ends, kept by finger in presses. The object is found
 * through Touches::At, which asks the entered areas first and then sends a ray from the main
 * camera. It hears of the touch through those of its components that are TouchNotices. The last
 * click is remembered, so that a quick second press can't click something that has just come up in
 * its place. Hover and wheel follow once the presses are handled.
 */
#include "Touches.h"

#include <algorithm>
#include <tuple>

#include "Button.h"
#include "ClickSound.h"
#include "Engine/Drawing/Camera.h"
#include "Engine/Input/Cursor.h"
#include "Engine/Input/Input.h"
#include "Engine/Log/Log.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Program/Screen.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/RunState.h"
#include "Engine/Time/Time.h"
#include "InterfaceRoot.h"
#include "Panel.h"
#include "PlaceInList.h"
#include "TextInput.h"
#include "TouchArea.h"
#include "TouchNotices.h"
#include "WidgetTree.h"

namespace {
    struct Press {
        Touch touch;
        Ref<SceneObject> object;
        bool isClick = true;
    };
    // On the heap and never freed, so that areas that leave while the program's statics are
    // destroyed still find the list.
    auto& areas = *new std::vector<TouchArea*>;
    std::vector<Press> presses;
    // Points into presses or at the copy that End holds, so it holds good only while one touch is
    // followed. Run clears it after each.
    Press* current = nullptr;
    Ref<SceneObject> hovered, selected;
    Touches::Scheme scheme = Touches::Scheme::Mouse;
    // The last one: the second press of a double click is meant for the same panel, not for what has
    // come up or come free there since. Nobody can have read that yet, and it may cost money.
    struct {
        Ref<const SceneObject> panel;
        Vector2 place;
        double seen = -1;  // when what it has done was on the screen
        bool isNew = false;
        bool hasChangedPanel = false;
    } click;
    BEGINS_ANEW(presses, current, scheme, click)

    Ref<const SceneObject> PanelOf(const SceneObject& object) {
        const Ref<Panel> panel = object.GetAbove<Panel>();
        return panel ? panel->Object() : nullptr;
    }
    // A press shortly after the last click and close to it counts as its second half. It is then
    // meant only for the same panel, and only if that panel hasn't been shown anew; a press on
    // nothing is let through.
    bool IsMeant(const Ref<SceneObject>& object, Vector2 place) {
        if (const Ref<PlaceInList> own = object ? object->Get<PlaceInList>() : nullptr; own && !own->IsSettled())
            return false;
        constexpr double quick = 0.25;  // seconds
        constexpr float slips = 0.03f;  // of the height
        // On a screen 1000 pixels high, a press 20 pixels away and 0.1 seconds later is a second
        // one; 40 pixels away it is a press of its own, as the limit is 30.
        const bool isSecond =
            Time::Real() < click.seen + quick && (place - click.place).Length() < slips * float(Screen::Height());
        return !isSecond || !object || (PanelOf(*object) == click.panel && !click.hasChangedPanel);
    }

    template <class... A>
    void TellAll(const std::vector<Ref<TouchNotices>>& all, const std::string& name, void (TouchNotices::*notice)(A...),
        A... arguments) {
        // Each Ref is tested just before its own call, since a notice told earlier may have
        // destroyed a component further down the list.
        for (const Ref<TouchNotices>& one : all)
            if (one) Guard([&] { return name + ", touched"; }, [&] { ((*one).*notice)(arguments...); });
    }
    template <class... A>
    void Tell(const Ref<SceneObject>& object, void (TouchNotices::*notice)(A...), A... arguments) {
        if (object) TellAll(object->GetAll<TouchNotices>(), object->Name(), notice, arguments...);
    }
    // Its sound comes first: what the click does may hide the object.
    void TellClick(const Ref<SceneObject>& object) {
        if (!object) return;
        std::vector<Ref<TouchNotices>> all = object->GetAll<TouchNotices>();
        const auto isSound = [](const auto& one) { return dynamic_cast<const ClickSound*>(one.Get()) != nullptr; };
        // Stable, so that apart from the sounds going first the components keep their order.
        std::ranges::stable_partition(all, isSound);
        TellAll(all, object->Name(), &TouchNotices::OnClick);
    }

    void Hover(const Ref<SceneObject>& object) {
        if (object == hovered) return;
        // The new object is stored before anyone is told, so a notice that asks for Hovered() gets
        // the new one. The old object hears its false before the new one hears true.
        const Ref<SceneObject> before = std::exchange(hovered, object);
        Tell(before, &TouchNotices::OnHover, false);
        Tell(object, &TouchNotices::OnHover, true);
    }

    // Such as the button that waits for a text: whoever presses it too early writes on.
    bool LeavesFocus(const Ref<SceneObject>& object) {
        const Ref<Button> button = object ? object->Get<Button>() : nullptr;
        return button && !button->IsEnabled() && TextInput::IsTyping();
    }

    void Begin(const Touch& touch) {
        presses.push_back({touch, Touches::At(touch.position)});
        // Taken after push_back, which may move the elements of the vector.
        current = &presses.back();
        const Ref<SceneObject> object = current->object;
        // Settled before any notice goes out, so that a handler of OnSelect or OnPress can still
        // call CancelClick. A press that isn't meant is told of like any other but ends without a
        // click.
        current->isClick = IsMeant(object, touch.position);
        if (!LeavesFocus(object)) Touches::Select(object);
        Tell(object, &TouchNotices::OnPress, true);
    }

    // The one that got the press is told of its end, even when the finger is elsewhere by then.
    void End(Press press) {
        // The press has already left presses, so current points at this copy while the notices
        // run.
        current = &press;
        const bool mayClick = press.isClick && press.touch.phase == TouchPhase::Ended && press.object;
        // Decided before OnPress(false) is told: a handler that hides the object there doesn't
        // lose the click, and a CancelClick from there comes too late.
        const bool isClick = mayClick && Touches::At(press.touch.position) == press.object;
        Tell(press.object, &TouchNotices::OnPress, false);
        if (!isClick) return;
        // Written before the click is told, so that a handler that calls ShowsAnew marks this
        // click and not the one before. The assignment also sets hasChangedPanel back to false.
        click = {PanelOf(*press.object), press.touch.position, Time::Real(), true};
        TellClick(press.object);
    }

    void Follow(const Touch& touch) {
        const auto press = std::ranges::find(presses, touch.finger, [](const Press& one) { return one.touch.finger; });
        // A finger without a press can only begin one; its moves and its end are dropped.
        if (press == presses.end()) {
            if (touch.phase == TouchPhase::Began) Begin(touch);
            return;
        }
        press->touch = touch;
        if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) {
            // Copied and erased before End tells anyone, so the handlers run with this finger
            // already gone from the list.
            const Press ended = *press;
            presses.erase(press);
            return End(ended);
        }
        current = &*press;
        if (press->object && !(touch.movement == Vector2())) {
            // Movement comes in pixels, while the notice promises units of the interface: at 0.5
            // units per pixel, a move of 10 pixels is told as 5.
            const float units = InterfaceRoot::Above(*press->object).UnitsPerPixel();
            Tell(press->object, &TouchNotices::OnDrag, touch.movement * units);
        }
    }

    void Run() {
        // The quarter second of IsMeant counts from the first Run after the click, not from the
        // click itself. Otherwise a handler that takes half a second to open a window would use it
        // up before the player sees anything.
        if (std::exchange(click.isNew, false)) click.seen = Time::Real();  // a window may take its time
        const std::vector<Touch> pointers = Input::Pointers();
        for (const Touch& touch : pointers) {
            scheme = Input::Touches().empty() ? Touches::Scheme::Mouse : Touches::Scheme::Touch;
            Follow(touch);
            current = nullptr;
        }
        // Null ends the hover that was. It asks OnPanelsAt and not At, so things that have only a
        // collider are never hovered by the mouse.
        Hover(Input::IsPhoneLike() || Cursor::IsLocked() ? nullptr : Touches::OnPanelsAt(Input::MousePosition()));
        if (const float notches = Input::Wheel(); notches != 0) Tell(hovered, &TouchNotices::OnWheel, notches);
    }
    const Frame::Work touches(Stage::Interface, &Run);
}

void Touches::Enter(TouchArea& area) { areas.push_back(&area); }
void Touches::Leave(TouchArea& area) { std::erase(areas, &area); }

Ref<SceneObject> Touches::At(Vector2 pixels) {
    if (const Ref<SceneObject> found = OnPanelsAt(pixels)) return found;
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return {};
    const Ray ray = camera->ScreenRay(pixels);
    const std::optional<Hit> hit = Physics::Ray(ray.origin, ray.direction);
    return hit ? hit->object : nullptr;
}

// Whether it isn't only the margin that makes small things easier to touch.
static bool IsInPicture(const TouchArea& area, const Vector3& world) {
    const Ref<Widget> widget = area.covers ? area.covers : area.Object()->Get<Widget>();
    // Without a widget to follow, or with a size of its own, the area has no margin and all of it
    // counts.
    if (!area.fits || !widget) return true;
    const Vector3 place = widget->Object()->ToLocal(world);
    const Vector2 half = widget->LocalSize() / 2;
    // A widget 20 wide has an area 64 wide: a point 15 from its middle is in the area but outside
    // the picture, which ends at 10.
    return std::abs(place.x) <= half.x && std::abs(place.y) <= half.y;
}

Ref<SceneObject> Touches::OnPanelsAt(Vector2 pixels) {
    // An area without a widget lies below all widgets of its panel.
    using Height = std::tuple<int, int, bool, int, int>;
    // Tuples compare from the left: order of the root, depth of the panel, widget or not, depth of
    // the widget, place in the tree. So anything on a panel of depth 5 beats a widget of depth 900
    // on a panel of depth 4 in the same root. INT_MIN lets the first area that is hit win.
    Height highest{INT_MIN, 0, false, 0, 0}, highestButton = highest;
    Ref<SceneObject> found, button;
    bool isInPicture = false;
    WidgetTree::Arranged();
    for (const TouchArea* area : areas) {
        const SceneObject& object = *area->Object();
        const Ref<Widget> widget = object.Get<Widget>();
        const InterfaceRoot& root = widget ? widget->ItsRoot() : InterfaceRoot::Above(object);
        if (!area->Contains(root.ToWorld(pixels))) continue;
        const Panel* panel = widget ? widget->ItsPanel() : object.GetAbove<Panel>().Get();
        // A panel is a widget too, but its own area counts as background, below the widgets on it.
        const bool isWidget = widget && widget != panel;
        const Height height{root.order, panel ? panel->Depth() : 0, isWidget, isWidget ? widget->Depth() : 0,
            widget ? WidgetTree::PlaceOf(*widget) : 0};
        const bool isIn = IsInPicture(*area, root.ToWorld(pixels));
        // At equal height, the area that was entered later wins.
        if (height >= highest) {
            highest = height;
            found = area->Object();
            isInPicture = isIn;
        }
        // The uppermost button is kept apart, and only when its picture is hit, not just its
        // margin.
        if (isIn && object.Get<Button>() && height >= highestButton) {
            highestButton = height;
            button = area->Object();
        }
    }
    // The margin of one thing, such as a thin scroll bar, takes nothing from the button beside it.
    const auto layer = [](const Height& height) { return std::pair(std::get<0>(height), std::get<1>(height)); };
    // The button takes over only when the touch hits no more than the margin of the uppermost
    // thing, both share root order and panel depth, and that thing isn't part of the button.
    // Touched 20 units from the middle of a bar 10 wide, the button beside the bar gets it.
    const bool isBeside = button && !isInPicture && layer(highest) == layer(highestButton) && !found->IsBelow(*button);
    return isBeside ? button : found;
}

// Outside of a touch being followed this is an empty Touch. Copy what is needed later: the
// reference goes stale once the notice is over.
const Touch& Touches::Current() {
    static const Touch none;
    return current ? current->touch : none;
}
Touches::Scheme Touches::CurrentScheme() { return scheme; }
void Touches::CancelClick() {
    if (!current) return;
    current->isClick = false;
}

bool Touches::MayClick(Vector2 pixels) { return IsMeant(At(pixels), pixels); }
void Touches::ShowsAnew(const SceneObject& panel) {
    // Added with |= so that it stays set until the next click. It also counts when the panel that
    // was clicked lies within the one shown anew.
    click.hasChangedPanel |= click.panel == &panel || (click.panel && click.panel->IsBelow(panel));
}

// Only the notices go out: nothing is selected, no press is kept and the last click stays as it
// was.
void Touches::Press(SceneObject& object, bool pressed) { Tell(&object, &TouchNotices::OnPress, pressed); }
void Touches::Click(SceneObject& object) { TellClick(&object); }

void Touches::Select(const Ref<SceneObject>& object) {
    if (object == selected) return;
    // Null is allowed and leaves nothing selected. As with hovering, the new one is stored before
    // the old one is told.
    const Ref<SceneObject> before = std::exchange(selected, object);
    Tell(before, &TouchNotices::OnSelect, false);
    Tell(object, &TouchNotices::OnSelect, true);
}
Ref<SceneObject> Touches::Selected() { return selected; }
Ref<SceneObject> Touches::Hovered() { return hovered; }
