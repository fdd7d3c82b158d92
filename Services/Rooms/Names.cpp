#include "Names.h"

#include <filesystem>

#include "Engine/Data/Files.h"

std::optional<std::string> Names::Of(int64_t user) try {
    const std::filesystem::path file = Files::Folder() / "accounts.db";
    if (!_accounts && !std::filesystem::exists(file)) return {};
    if (!_accounts) _accounts.emplace(file);
    const auto found = _accounts->First("SELECT json_extract(text, '$.Name') FROM kept WHERE user = ? AND name = 'profile' AND number = 0", {user});
    return found ? std::optional((*found)[0]) : std::nullopt;
} catch (const std::exception&) {
    return {};  // the accounts themselves say what is wrong with their file
}
