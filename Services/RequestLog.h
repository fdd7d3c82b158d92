#pragma once
#include "Exchange.h"
#include "LineFile.h"

// services.log: a line of JSON for each request, without what lets its reader act as a player.
class RequestLog {
public:
    explicit RequestLog(std::filesystem::path file) : _file(std::move(file), 10 << 20) {}
    void Write(const Request& request, int status, double milliseconds);

private:
    LineFile _file;
};
