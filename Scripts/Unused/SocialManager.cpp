/*
 * Takes in what a page says of the player. RecvParams reads the id out of the address and asks for
 * that profile; OnGetPlayer files a profile under its id, replacing an earlier one.
 */
#include "SocialManager.h"

#include "Engine/Data/Json.h"
#include "Engine/Text/Text.h"

std::string SocialData::FormatName() const {
    // 20 fits whole; a name of 21 becomes its first 17 and the three dots, so the result is never
    // longer than 20.
    constexpr size_t longest = 20;
    const std::string name = FirstName + " " + LastName;
    return Text::Length(name) > longest ? Text::Cut(name, 0, longest - 3) + "..." : name;
}

bool SocialManager::Ask(const std::string& call, const std::string&) {
    Log::Information("No page is around the game, so nobody answers " + call);
    return false;
}

void SocialManager::RecvParams(const std::string& address) {
    const size_t query = address.find('?');
    if (query == address.npos) return;
    Protocol = address.starts_with("https") ? "https" : "http";
    constexpr std::string_view who = "viewer_id=";
    for (const std::string& pair : Text::Split(address.substr(query + 1), '&'))
        if (pair.starts_with(who)) UserId = pair.substr(who.size());
    GetUserInfo(UserId);
    IsLoaded = true;
}

void SocialManager::OnGetPlayer(const std::string& profile) {
    std::vector<std::string> pieces = Text::Split(profile, ',');
    // Empty pieces go before the count, so "7,Ann,,a.png" leaves three and is ignored.
    std::erase(pieces, "");
    if (pieces.size() < 4) return;
    PlayerVKId = pieces[0];
    Known[PlayerVKId] = {pieces[0], pieces[1], pieces[2], pieces[3]};
}

std::string SocialManager::StringDictionaryToJSON(const std::map<std::string, std::string>& parameters) {
    Json object;
    object.SetObject();
    for (const auto& [name, value] : parameters) object.Add(name).SetText(value);
    return object.Print();
}
