#pragma once
#include <filesystem>
#include <mutex>

#include "Exchange.h"

// services.log: a line of JSON for each request, without what lets its reader act as a player. A full log makes room for a new one and
// is kept beside it until that is full too.
class RequestLog {
public:
    explicit RequestLog(std::filesystem::path file) : _file(std::move(file)) {}
    void Write(const Request& request, int status, double milliseconds);

private:
    std::mutex _lock;
    const std::filesystem::path _file;
};
