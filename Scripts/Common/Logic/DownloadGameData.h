#pragma once
#include <functional>
#include <string>

// Gets the game's tables from the server: a packed text, named by the version of the game.
class DownloadGameData {
public:
    using Callback = std::function<void()>;

    static void LoadGameData(Callback onSuccess, Callback onFail);

private:
    static constexpr int RECCONNECT_REPEATS = 9000;
};
