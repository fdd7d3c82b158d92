/*
 * Asks for the news in one language and for the store in the settings, both sent as number fields.
 */
#include "NewsAPI.h"

#include "Calls.h"

using namespace DAL::Common;

auto NewsAPI::GetNewsForLang(Marrow::Enums::Language lang) -> Reply<ListItemResponse<Marrow::Common::News::News>> {
    return Get<ListItemResponse<Marrow::Common::News::News>>(
        "api/News/Get/Alone", Param::None, {{"store", Number(Settings::Store())}, {"lang", Number(lang)}});
}
