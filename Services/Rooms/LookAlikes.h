#pragma once
#include <string>

// A player's name as others see it: whoever has the same one can't be told from him. Signs, what nobody sees and what
// no longer fits on the screen don't count, and where letters look alike one stands for all.
std::string AsSeen(const std::string& name);
