#pragma once
#include <chrono>
#include <string>

#include "Dal/Marrow/Enums.h"

namespace DAL {
    // What the log says of one question to the backend, or of one change: a line for its
    // answer, with the route, the result and how long it took. One without an answer, or
    // with an error, is a warning, but only the first one while its route goes on failing.
    class AnswerLog {
    public:
        explicit AnswerLog(std::string route) : _route(std::move(route)) {}

        void Answered(Marrow::Enums::ErrorCode error, const std::string& json) const;
        void Failed(const std::string& why) const;

    private:
        std::string _route;
        std::chrono::steady_clock::time_point _asked = std::chrono::steady_clock::now();

        std::string Took() const;
    };
}
