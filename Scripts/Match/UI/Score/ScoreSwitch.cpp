/*
 * Shows the board once the menu key has been held for over 0.2 seconds.
 */
#include "ScoreSwitch.h"

#include "Engine/Input/Input.h"
#include "Engine/Interface/TextInput.h"
#include "KeyInputKeeper.h"
#include "MenuController.h"

void ScoreSwitch::OnFrame() {
    constexpr double shortPress = 0.2;
    const Key key = KeyInputKeeper::GetKeyCode("Menu");
    if (Input::WentDown(key)) _pressed = Time::Real();
    if (MenuController::IsAnyOpened()) return _board->SetActive(_held = false);
    const bool holds = Input::IsHeld(key) && !TextInput::IsTyping() && Time::Real() - _pressed > shortPress;
    // Without this return, a board opened by Switch would be closed again on the next frame.
    if (holds == _held) return;
    _held = holds;
    if (holds) Input::Take(key);
    _board->SetActive(holds);
}
