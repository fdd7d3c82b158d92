#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Tween.h"

// A text that slides in from above and, at the earliest when it can be read, out again; the next one takes its place at
// once. It stands below what the scene has at its upper edge, and below the name of the place that is loading; over
// menus at the edge itself, above their titles and beside the balances, and beside a window at the side at its height.
class GlobalMessage : public Component {
public:
    static const Ref<GlobalMessage>& instance() { return _instance; }  // of the current scene, which may have none

    void ShowMessage(const std::string& text, float time);

    // What stands on the right of whatever menu, or nothing; a message stays beside it. The balances answer.
    static inline Ref<Widget> (*BesideMenu)() = [] { return Ref<Widget>(); };

private:
    static inline Ref<GlobalMessage> _instance;
    Ref<SceneObject> canvas;
    Ref<PositionTween> frame;
    Ref<Label> texLabel;
    const Sound* _tone = nullptr;
    float _height = 0;                                     // from the middle of the screen
    std::optional<std::pair<std::string, float>> _unseen;  // came while a scene or the painter hid all of this

    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override {
        if (canvas) canvas->SetActive(false);
    }
    void OnFrame() override;
    Vector3 Place() const;
    float Top() const;  // of the screen, from its middle
    float MiddleBeside(const Widget& window) const;
    void GoTo(const Vector3& place) const;
    Routine GoAfter(float time);

    DESCRIBE(GlobalMessage, (Component), (ShowMessage), (canvas, frame, texLabel, _tone, _height))
};
