#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Widget.h"

// Lets parts of a panel blink until the player has done what they are for:
//     BlinkWhileAction::Blink(buildButton, [] { return IsBuilding(); }, 0.2f, BlinkWhileAction::ArrowType::TopRight);
// Then all is as it was before. What is switched off is there while it blinks.
// An object blinks for one caller at a time.
class BlinkWhileAction : public Component {
public:
    enum class ArrowType { None, BottomLeft, TopLeft, TopRight, BottomRight };
    using BlinkWhile = std::function<bool()>;  // answers whether it is over
    using Objects = std::vector<Ref<SceneObject>>;

    // An arrow points at that corner of `arrowRect`, or else of the first of the objects that is a widget.
    static void Blink(const Objects& objects, const BlinkWhile& blinkWhile, float duration = 0.2f,
        ArrowType arrow = ArrowType::None, Ref<SceneObject> arrowRect = {});
    static void Blink(const Ref<SceneObject>& obj, const BlinkWhile& blinkWhile, float duration = 0.2f,
        ArrowType arrow = ArrowType::None, Ref<SceneObject> arrowRect = {}) {
        Blink(Objects{obj}, blinkWhile, duration, arrow, arrowRect);
    }
    static void Stop(const Objects& objs);
    void Stop();

private:
    struct Blinking {
        Ref<Widget> widget;
        float alpha;  // as it is otherwise
    };
    Objects objects;
    std::vector<bool> _objectStatuses;  // whether they were there before
    std::vector<Blinking> _widgets;
    Ref<SceneObject> _arrow;
    BlinkWhile goal;
    float duration = 0.2f;

    void OnActivated() override;
    void OnDeactivated() override;
    void OnDestroyed() override { PutBack(); }
    void AddArrow(ArrowType type, const Ref<SceneObject>& corners);
    void AddWidgets(const SceneObject& object);
    void Fade(bool faded) const;
    bool IsOver() const;
    Routine Pulse();
    void PutBack();

    DESCRIBE(BlinkWhileAction, (Component), ())
};
