/*
 * Asks for an Admission with Param::Token, so no userId is asked for.
 */
#include "RoomsAPI.h"

#include "Calls.h"

auto DAL::Common::RoomsAPI::Enter() -> Reply<AloneValueResponse<Marrow::Common::Rooms::Admission>> {
    return GetValue<Marrow::Common::Rooms::Admission>("api/Rooms/Enter", Param::Token);
}
