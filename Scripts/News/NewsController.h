#pragma once
#include "Dal/Marrow/Common/News.h"
#include "Singleton.h"

// The news that the server has for the player's language.
class NewsController : public Singleton<NewsController>, public Referable {
public:
    void LoadMessages();
    const std::vector<Marrow::Common::News::News>& Messages() const { return _messages; }

private:
    void Take(const Marrow::Common::ListItemResponse<Marrow::Common::News::News>& reply);
    std::vector<Marrow::Common::News::News> _messages;
};
