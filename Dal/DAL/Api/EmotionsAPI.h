#pragma once
#include "Calls.h"

namespace DAL::Legacy {
    class EmotionsAPI {
    public:
        static auto SetGroup(const std::vector<int16_t>& items) { return SendListLater("api/Legacy/Emotions/Set/Group", items); }
        static auto GetAll() { return GetList<int16_t>("api/Legacy/Emotions/Get/All"); }
    };
}
