/*
 * Looks up the key bound to a command and asks Input about it; while a text field is being typed
 * in, both answers are false.
 */
#include "CommandKeys.h"

#include "Engine/Input/Input.h"
#include "Engine/Interface/TextInput.h"
#include "KeyInputKeeper.h"

bool CommandKeys::WentDown(const std::string& command) {
    return !TextInput::IsTyping() && Input::WentDown(KeyInputKeeper::GetKeyCode(command));
}
bool CommandKeys::IsHeld(const std::string& command) {
    return !TextInput::IsTyping() && Input::IsHeld(KeyInputKeeper::GetKeyCode(command));
}
