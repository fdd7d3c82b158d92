/*
 * Picks a direction in screen terms, from the mouse or by chance, and turns the head a bit closer
 * to it each frame after the updates.
 */
#include "CuriousHead.h"

#include <cmath>

#include "Engine/Input/Input.h"
#include "Engine/Program/Screen.h"
#include "ObjectTrees.h"
#include "ShopCharacter.h"

void CuriousHead::ChooseGoal(const Vector3& head) {
    if (const Vector2 mouse = Input::MousePosition(); !(mouse == _mouse)) {
        const Vector3 seen = Camera::Main()->ToScreen(head);
        const float reach = float(Screen::Height());
        // Measured in screen heights from the head: a mouse half a height to the right gives 0.5 *
        // 38 = 19 degrees. Upwards it ends at 10.8 degrees, downwards at 18.
        _goal = {Clamp((mouse.x - seen.x) / reach, -1.f, 1.f) * 38, Clamp((seen.y - mouse.y) / reach, -0.6f, 1.f) * 18};
        _mouse = mouse;
        _nextGlance = Time::Now() + 3;
    } else if (Time::Now() > _nextGlance) {
        const bool isStraight = Random::Between(0, 2);
        _goal = isStraight ? Vector2() : Vector2{Random::Between(-38.f, 38.f), Random::Between(-6.f, 10.f)};
        _nextGlance = Time::Now() + Random::Between(1.5f, 4.5f);
    }
}

void CuriousHead::OnAfterUpdates() {
    const Ref<SceneObject> head = ObjectTrees::FindTransform(Object(), "Head_Rotate");
    ChooseGoal(head->Position());
    // A gesture moves the head by itself.
    const Vector2 goal = Object()->Get<ShopCharacter>()->MakesGesture() ? Vector2() : _goal;
    // Independent of the frame rate: about half of the remaining way in a tenth of a second.
    _gaze = _gaze + (goal - _gaze) * (1 - std::exp(-7 * Time::Delta()));
    head->TurnAbout(Vector3::Up, -_gaze.x);
    head->Turn({_gaze.y, 0, 0});
}
