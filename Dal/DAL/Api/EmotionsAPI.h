#pragma once
#include "Calls.h"

namespace DAL::Legacy {
    class EmotionsAPI {
    public:
        static constexpr Routes All{"api/Legacy/Emotions/Get/All", "api/Legacy/Emotions/Set/Group"};
        static auto SetGroup(const std::vector<int16_t>& items) { return SendListLater(All.set, items); }
        static auto GetAll() { return GetList<int16_t>(All.get); }
    };
}
