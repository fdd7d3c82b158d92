#pragma once
#include "Calls.h"
#include "Dal/Marrow/Legacy/Progress.h"

namespace DAL::Legacy {
    class OfferWallsAPI {
    public:
        static auto GetAll() { return GetList<Marrow::Legacy::OfferWalls::UserOfferWall>("api/Legacy/OfferWalls/Get"); }
    };
}
