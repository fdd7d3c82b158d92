#pragma once
#include "Dal/Marrow/Common/News.h"
#include "Exchange.h"

// The files that the game downloads. They are made of Assets when they
// are asked for, so that a change there is seen at the game's next start.
class Content {
public:
    static void SetPorts(int services, int rooms, int chat);
    // Its links name the host by which whoever asks reaches this
    // machine. None of its files has that path when the status is 404.
    static Answer File(const std::string& path, const std::string& host);

    static std::string Configuration(const std::string& host = "localhost");
    static std::string Tables();  // as JSON
    static std::string Texts();
    static std::vector<Marrow::Common::News::News> News(int language, const std::string& host = "localhost");
};
