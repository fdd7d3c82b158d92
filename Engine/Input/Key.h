#pragma once
#include "Engine/Describe/Describe.h"

// clang-format off
#define KEYS                                                                                                \
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,                           \
    Alpha0, Alpha1, Alpha2, Alpha3, Alpha4, Alpha5, Alpha6, Alpha7, Alpha8, Alpha9,                         \
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,                                                      \
    Space, Return, Tab, Escape, Backspace, Delete, Insert, Home, End, PageUp, PageDown,                     \
    UpArrow, DownArrow, LeftArrow, RightArrow,                                                              \
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt,                                    \
    Minus, Equals, Comma, Period, Slash, Semicolon, Quote, Backslash, BackQuote, LeftBracket, RightBracket, \
    Mouse0, Mouse1, Mouse2
// clang-format on

// What can be pressed: keys, named by their place on an English keyboard, and the left, right and middle button of the
// mouse. Bindings are stored by these names.
enum class Key { None, KEYS };
DESCRIBE_ENUM(Key, (None, KEYS))
