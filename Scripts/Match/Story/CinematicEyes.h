#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

// Two bars over the screen that make a scene of what one sees, and
// close like eyes at its end. In the lower one stands what is said.
class CinematicEyes : public Component {
public:
    static Ref<CinematicEyes> Instance();  // made when it is missing; none in a scene without an interface

    void SetState(bool on);
    void CloseEyes();
    void StayClosed();                  // at once, until something is to be seen
    void OpenEyes();                    // from closed ones to the bars
    void Say(const std::string& text);  // until something else is said, or the bars go

private:
    static inline Ref<CinematicEyes> _instance;

    Ref<Widget> _up, _down;
    Ref<SceneObject> _skip;  // how one skips the scene
    Ref<Label> _line;
    float _cinematic = 0;  // how high the bars are in a scene, in units
    float _height = 0;     // and now
    Routine _moving;

    void OnCreated() override;
    void MoveTo(float height, float seconds);
    Routine Move(float height, float seconds);
    void Show(float height);
    float Closed() const;

    DESCRIBE(CinematicEyes, (Component), (SetState, CloseEyes, OpenEyes, Say), (_up, _down, _skip, _line, _cinematic))
};
