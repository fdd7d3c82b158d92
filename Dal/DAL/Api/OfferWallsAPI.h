/*
 * Declares a single read of the offer walls; there is no setter.
 */
#pragma once
#include "Dal/Marrow/Legacy/Progress.h"
#include "Replies.h"

namespace DAL::Legacy {
    class OfferWallsAPI {
    public:
        static Reply<ListItemResponse<Marrow::Legacy::OfferWalls::UserOfferWall>> GetAll();
    };
}
