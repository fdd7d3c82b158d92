#pragma once
#include <fstream>
#include <mutex>

#include "Exchange.h"

// services.log: a line of JSON for each request, without what lets its reader act as a player.
class RequestLog {
public:
    explicit RequestLog(const std::string& file) : _file(file, std::ios::app) {}
    void Write(const Request& request, int status, double milliseconds);

private:
    std::mutex _lock;
    std::ofstream _file;
};
