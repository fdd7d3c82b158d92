#pragma once
#include "Dal/Marrow/Common/News.h"
#include "Engine/Events/HandlerList.h"
#include "Singleton.h"

// The news that the server has for the player's language, and how many of them he has not seen yet.
class NewsController : public Singleton<NewsController>, public Referable {
public:
    using News = Marrow::Common::News::News;
    static constexpr const char* PREFS_HISTORY_VIEWED = "NewsViewed";

    void LoadMessages();  // from then on they follow the player's language
    const std::vector<News>& Messages() const { return _messages; }
    bool IsLoaded() const { return _isLoaded; }
    static inline HandlerList<> onLoaded;
    static inline int ShowAlertNews = 0;  // not seen yet

    void OpenNewsPanel();  // shows the first announcement that he hasn't seen, once in a run
    void EndWelcome();   // whoever fights before he has seen any knows the harbor: what is there now stays in the list
    void SetLastNews();  // all are seen

private:
    void Take(const Marrow::Common::ListItemResponse<News>& reply);
    void AskAgain();
    static std::vector<int16_t> Viewed();
    void SetViewed(const std::vector<int16_t>& viewed);
    void Count(const std::vector<int16_t>& viewed);

    std::vector<News> _messages;
    int _requests = 0;
    bool _followsLanguage = false, _isLoaded = false, _hasFought = false;
    BEGINS_ANEW(ShowAlertNews)
};
