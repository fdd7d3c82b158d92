#pragma once
#include <string>

#include "Engine/Events/HandlerList.h"

// Replaces the texts that come with the game by newer ones from the server. They are kept on this machine under the
// name of their file: new texts have a new name, and the same one is downloaded again only when its file is damaged.
class LocalizationDownloader {
public:
    static inline HandlerList<> Complete;  // told at the end of each Init
    static inline bool isFail = false;
    BEGINS_ANEW(isFail)

    static void Init();

private:
    static void Download(const std::string& url, const std::string& file);
    static void Finish(bool failed);
};
