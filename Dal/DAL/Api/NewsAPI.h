/*
 * Declares the one question for news, by language, answered with a list.
 */
#pragma once
#include "Dal/Marrow/Common/News.h"
#include "Replies.h"

namespace DAL::Common {
    class NewsAPI {
    public:
        static Reply<ListItemResponse<Marrow::Common::News::News>> GetNewsForLang(Marrow::Enums::Language lang);
    };
}
