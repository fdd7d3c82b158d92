#pragma once
#include <chrono>
#include <filesystem>

#include "Database.h"

// Beside the accounts lies a second copy of them, never older than some seconds.
// When the first one is damaged or gone, the services start from it. A copy is whole
// before it takes the place of the last one, and damaged accounts are never copied.
class SecondCopy {
public:
    // To be called before anybody opens the file. One that is damaged stays beside it, under another name.
    static void Heal(const std::filesystem::path& file);

    explicit SecondCopy(const std::filesystem::path& file);
    void Renew();  // if anything has changed, and the last time is long enough ago for its size
    bool HasFoundDamage() const { return _hasFoundDamage; }

private:
    void Write();

    const std::filesystem::path _file;
    Database _accounts;   // a connection of its own: nobody who plays waits for it
    std::string _copied;  // the state of the accounts that the copy has
    std::chrono::steady_clock::time_point _next;
    bool _isFailureTold = false, _hasFoundDamage = false;
};
