/*
 * Reads the list of emotions at once and changes it through the transfer worker.
 */
#include "EmotionsAPI.h"

#include "Calls.h"

using namespace DAL::Legacy;

auto EmotionsAPI::SetGroup(const std::vector<int16_t>& items) -> Reply<Response> {
    return SendListLater(All.set, items);
}
auto EmotionsAPI::GetAll() -> Reply<ListItemResponse<int16_t>> { return GetList<int16_t>(All.get); }
