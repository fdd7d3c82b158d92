#pragma once
#include "Engine/Text/DateTime.h"

// Who uses bad words twice in one battle can't write in any for a day, by the server's clock.
class AppChatBanHandler {
public:
    static bool CheckBan();  // whether he can't now
    static void ShowBan();
    void AddAttention();  // he has used one

private:
    int _attentionCount = 2;
};
