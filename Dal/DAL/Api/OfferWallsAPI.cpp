/*
 * Asks for the offer walls as a list, with one call and no arguments.
 */
#include "OfferWallsAPI.h"

#include "Calls.h"

using namespace DAL::Legacy;

auto OfferWallsAPI::GetAll() -> Reply<ListItemResponse<Marrow::Legacy::OfferWalls::UserOfferWall>> {
    return GetList<Marrow::Legacy::OfferWalls::UserOfferWall>("api/Legacy/OfferWalls/Get");
}
