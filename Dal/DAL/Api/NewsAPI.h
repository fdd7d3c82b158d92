#pragma once
#include "Calls.h"
#include "Dal/Marrow/Common/News.h"

namespace DAL::Common {
    class NewsAPI {
    public:
        static auto GetNewsForLang(Marrow::Enums::Language lang) {
            return Get<ListItemResponse<Marrow::Common::News::News>>("api/News/Get/Alone", Param::None, {{"store", Number(Settings::Store())}, {"lang", Number(lang)}});
        }
    };
}
