#pragma once
#include <map>

#include "SingletonComponent.h"

// A player, as the page of a social network tells of him.
struct SocialData {
    std::string ViewerId, FirstName, LastName, Photo;

    std::string FormatName() const;  // short enough for a label
};

// The web page that the game runs in: it knows the player and his friends. Here the game has a window of its own, so
// nobody hears what it asks, and each question is answered with false. What a page says may be anything.
class SocialManager : public SingletonComponent<SocialManager> {
public:
    SocialManager() { Persistent = true; }

    bool IsLoaded = false;  // it has said who plays
    std::string UserId, Protocol, PlayerVKId;
    std::map<std::string, SocialData> Known;  // players, by their ids

    static bool GetUserInfo(const std::string& viewerId) { return Ask("GetProfile", viewerId); }
    static bool PostToWall(const std::string& text) { return Ask("PostToWall", text); }
    static bool InviteFriends() { return Ask("ShowInvite"); }
    static bool Order() { return Ask("small_coins"); }

    // --- Called by the page
    // Its own one: who plays stands behind the "?", and also an "auth_key",
    // which opens his account there. Nothing needs that, so it isn't kept.
    void RecvParams(const std::string& address);
    void OnGetPlayer(const std::string& profile);  // "id,first name,last name,photo"

    static std::string StringDictionaryToJSON(const std::map<std::string, std::string>& parameters);

private:
    static bool Ask(const std::string& call, const std::string& argument = "");

    DESCRIBE(SocialManager, (SingletonComponent<SocialManager>), (GetUserInfo, PostToWall, InviteFriends, Order))
};
