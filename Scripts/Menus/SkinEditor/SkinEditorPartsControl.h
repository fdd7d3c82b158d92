#pragma once
#include "CameraRotationController.h"
#include "Engine/Interface/Interface.h"
#include "SkinEditorScale.h"

// A small figure whose pieces are buttons, each as it is painted. A piece that is pressed goes, so that one can paint
// what it hides, and is struck out until it comes back. Beside it three heights to look from, and the way around it.
class SkinEditorPartsControl : public Component {
public:
    void Head() { Toggle(head, headUI); }
    void Body() { Toggle(body, bodyUI); }
    void Arms() { Toggle(arms, armsUI); }
    void FootRight() { Toggle(footRight, footRightUI); }
    void FootLeft() { Toggle(footLeft, footLeftUI); }
    void MoveTop() { Move(1); }
    void MoveMiddle() { Move(0); }
    void MoveBottom() { Move(-1); }
    void TurnLeft() { CameraRotationController::Instance->TurnLeft(); }
    void TurnRight() { CameraRotationController::Instance->TurnRight(); }

private:
    static constexpr float Height = 0.6f;

    std::vector<Ref<Widget>> headUI, bodyUI, armsUI, footRightUI, footLeftUI;
    Ref<Button> buttonTop, buttonMiddle, buttonBottom;
    Ref<SceneObject> head, body, arms, footRight, footLeft;

    void OnFrame() override;
    static void Show(const Ref<SceneObject>& piece, const std::vector<Ref<Widget>>& shown);
    static void Toggle(const Ref<SceneObject>& piece, const std::vector<Ref<Widget>>& shown);
    void Move(int way) { Object()->Get<SkinEditorScale>()->LookAt(float(way) * Height); }

    DESCRIBE(SkinEditorPartsControl, (Component),
        (Head, Body, Arms, FootRight, FootLeft, MoveTop, MoveMiddle, MoveBottom, TurnLeft, TurnRight),
        (headUI, bodyUI, armsUI, footRightUI, footLeftUI, buttonTop, buttonMiddle, buttonBottom, head, body, arms,
            footRight, footLeft))
};
