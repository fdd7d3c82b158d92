/*
 * Asks the server for the news; a reply with an error or without a list leaves the earlier
 * messages in place.
 */
#include "NewsController.h"

#include "Dal/DAL/Api/NewsAPI.h"
#include "Defines.h"

void NewsController::LoadMessages() {
    if (!Defines::Vimo) DAL::Common::NewsAPI::GetNewsForLang(DAL::Settings::Language())->Subscribe({this, &NewsController::Take});
}
void NewsController::Take(const Marrow::Common::ListItemResponse<Marrow::Common::News::News>& reply) {
    if (reply.NoError() && reply.Items) _messages = *reply.Items;
}
