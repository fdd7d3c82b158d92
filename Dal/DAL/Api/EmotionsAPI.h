/*
 * Declares the calls for a player's emotions, which are plain 16-bit numbers both ways.
 */
#pragma once
#include "Replies.h"

namespace DAL::Legacy {
    class EmotionsAPI {
    public:
        static constexpr Routes All{"api/Legacy/Emotions/Get/All", "api/Legacy/Emotions/Set/Group"};
        static Reply<Response> SetGroup(const std::vector<int16_t>& items);
        static Reply<ListItemResponse<int16_t>> GetAll();
    };
}
