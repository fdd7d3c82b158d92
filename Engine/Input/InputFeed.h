#pragma once
#include <cstdint>
#include <string>

#include "Engine/Events/HandlerList.h"
#include "Key.h"
#include "Touch.h"

// Where input comes from: the window, the driver and tests all say here what the player does.
// It takes effect with the next frame. Whatever would undo something of the same frame waits one frame longer, so that
// code that looks once a frame misses no press, however short.
class InputFeed {
public:
    static void Press(Key key);
    static void Release(Key key);
    static void Type(const std::string& characters);  // \b is the key that takes one back, \n the one that ends a line

    static void MoveMouseTo(Vector2 position);
    static void MoveMouseBy(Vector2 pixels);  // moves no locked cursor, but the axes
    static void TurnWheel(float notches);
    static void MoveStick(Vector2 position);  // from -1 to 1

    // A finger is known by any number that no other one has at the time.
    static void MoveFinger(int64_t finger, TouchPhase phase, Vector2 position);

    // Lets go of everything: the player has turned to another window. Who listens knows of it before any release.
    static void ReleaseAll();
    static inline HandlerList<> onReleaseAll;
};
