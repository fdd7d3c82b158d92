#pragma once
#include "Replies.h"

namespace DAL::Common {
    class ComplaintsAPI {
    public:
        // About somebody from a match; whoever runs the backend reads it.
        static Reply<Response> Send(int64_t player, const std::string& reason, const std::string& match);
    };
}
