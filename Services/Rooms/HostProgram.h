#pragma once
#include "RoomHost.h"

// What is the same of all programs that have a RoomHost: the options,
// and the line by which whoever starts them knows where they are.
int RunHost(int count, char** arguments, const char* name, const std::string& purpose,
    const std::function<std::unique_ptr<Houses>(const RoomHost::Options& options)>& build);
