#include "InnerLogger.h"

#include <iostream>

namespace {
    std::shared_ptr<DAL::IInnerLogger> logger;

    constexpr const char* secrets[] = {"\"Token\"", "\"SystemGuid\""};
    constexpr std::string_view blanks = " \t\r\n";

    // The quoted text behind a name and its colon; in a text that was cut off it reaches to the end.
    bool FindValue(const std::string& json, size_t behindName, size_t& first, size_t& last) {
        first = json.find_first_not_of(blanks, behindName);
        if (first == json.npos || json[first] != ':') return false;
        first = json.find_first_not_of(blanks, first + 1);
        if (first == json.npos || json[first] != '"') return false;
        for (last = ++first; last < json.size() && json[last] != '"'; last++)
            if (json[last] == '\\') last++;
        last = std::min(last, json.size());
        return true;
    }
}

void DAL::InnerLogger::Init(std::shared_ptr<IInnerLogger> innerLogger) { logger = std::move(innerLogger); }
void DAL::InnerLogger::Error(const std::string& message) {
    if (logger) logger->Error(message);
}
void DAL::InnerLogger::Information(const std::string& message) {
    if (logger) logger->Information(message);
}

std::string DAL::InnerLogger::WithoutSecrets(std::string json) {
    for (const std::string secret : secrets)
        for (size_t place = json.find(secret); place != json.npos; place = json.find(secret, place + secret.size())) {
            size_t first, last;
            if (FindValue(json, place + secret.size(), first, last)) json.replace(first, last - first, "***");
        }
    return json;
}

void DAL::ConsoleInnerLogger::Error(const std::string& message) { std::cout << "[DAL] " << message << std::endl; }
void DAL::ConsoleInnerLogger::Information(const std::string& message) { std::cout << "[DAL]" << message << std::endl; }
