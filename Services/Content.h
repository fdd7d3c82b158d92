#pragma once
#include "Dal/Marrow/Common/News.h"
#include "Exchange.h"

// The files that the game downloads. They are made of Assets when they are asked for, so that a change there is seen at the game's next start.
class Content {
public:
    static void SetAddress(const std::string& host, int services, int rooms, int chat);  // that its links name
    // None of its files has that path when the status is 404.
    static Answer File(const std::string& path);

    static std::string Configuration();
    static std::string Tables();  // as JSON
    static std::string Texts();
    static std::vector<Marrow::Common::News::News> News(int language);
};
