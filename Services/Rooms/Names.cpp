/*
 * Reads names and accounts from accounts.db, which is opened when first needed and then stays
 * open.
 */
#include "Names.h"

#include <filesystem>

#include "Engine/Data/Files.h"

Database* Names::Accounts() {
    const std::filesystem::path file = Files::Folder() / "accounts.db";
    // Looked for again at each call until it is there, so accounts that start later are found too.
    if (!_accounts && !std::filesystem::exists(file)) return nullptr;
    if (!_accounts) _accounts.emplace(file);
    return &*_accounts;
}
std::optional<std::string> Names::Of(int64_t user) try {
    Database* const accounts = Accounts();
    if (!accounts) return {};
    const auto found = accounts->First(
        "SELECT json_extract(text, '$.Name') FROM kept WHERE user = ? AND name = 'profile' AND number = 0", {user});
    return found ? std::optional((*found)[0]) : std::nullopt;
} catch (const std::exception&) {
    return {};  // the accounts themselves say what is wrong with their file
}
bool Names::HasEnded(int64_t user) try {
    Database* const accounts = Accounts();
    // Without the file nobody counts as ended, nor does he when reading it fails.
    return accounts && !accounts->First("SELECT user FROM accounts WHERE user = ?", {user});
} catch (const std::exception&) {
    return false;
}
