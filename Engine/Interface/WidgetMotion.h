#pragma once
#include <optional>

#include "Engine/Objects/SceneObject.h"

// Plays one of the motions of the interface's style on its widget, each time that it appears: "window opens",
// "spinner". Ways count from where the layout puts the widget.
class WidgetMotion : public Component {
public:
    const std::string& Name() const { return _name; }
    void SetName(const std::string& name);
    void Play(const std::string& name);
    bool IsPlaying() const { return _playing; }

private:
    void OnActivated() override { Play(_name); }
    void OnDeactivated() override;
    void OnFrame() override;
    void Show();

    std::string _name;
    std::optional<float> _alpha;
    float _time = 0;
    bool _playing = false;

    DESCRIBE(WidgetMotion, (Component), (Name, SetName, Play, IsPlaying), (_name))
};
