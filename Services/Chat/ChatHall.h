#pragma once
#include <deque>
#include <set>

#include "Callers.h"
#include "Engine/Chat/ChatMessages.h"
#include "Services/Rooms/House.h"

// Where everybody meets who is in the chat. Whoever writes sees his line at once; to the others lines leave in bundles,
// and the more people there are, the longer these are gathered. It knows neither sockets nor files.
class ChatHall : public House {
public:
    // Whose account has ended, his lines end too: `hasEnded` knows it.
    ChatHall(
        const std::vector<std::string>& channels, std::function<double()> clock,
        std::function<bool(const std::string& user)> hasEnded = [](const auto&) { return false; });

    void Enter(Guest& guest) override;  // whoever is there with the same account is sent away
    // The guest may come back in a moment: till then he counts as there, and what he is told waits.
    void Leave(Guest& guest) override;
    void Receive(Guest& guest, std::string_view packet) override;
    bool IsCalm() const override { return true; }
    void LookAround();  // a few times a second

    // The last lines of all channels.
    std::string Write() const;
    void Read(std::string_view bytes);  // what it can't read stays as it is
    int64_t Changes() const { return _changes; }

private:
    using Presence = ChatClient::Presence;
    struct Kept {
        int64_t number;
        ChatClient::Line line;
        std::string origin;  // empty: it is from before the last start
    };
    struct Channel {
        std::deque<Kept> lines;
        int64_t last = 0;  // number of the last one
    };
    struct Told {
        int64_t number;
        std::string packet, origin;
    };
    struct Someone {
        std::string user, called;
        int came = 0;            // the first has 1
        Guest* guest = nullptr;  // none: his line has broken
        double left = 0;
        bool hasBegun = false;  // on this line
        std::string origin;
        std::shared_ptr<Paces> paces, pacesOfOrigin;
        uint64_t run = 0;                       // of his game; 0: he has not said yet
        int64_t taken = 0;                      // the last of his own lines
        std::map<const Channel*, int64_t> has;  // the last line of each
        std::deque<Told> told;                  // what his game has not confirmed yet
        int64_t lastTold = 0;
        std::map<std::string, size_t> toldBytes;  // of these, by where they come from
        Presence presence = Presence::Offline;
        std::set<std::string> watches;
    };

    std::string NameOf(Someone& one);
    static void Confirm(Someone& one, int64_t number);
    void Begin(Someone& one, PacketReader& content);
    void Subscribe(Someone& one, PacketReader& content);
    static void Send(const Someone& to, const std::string& packet);
    static bool IsNew(Someone& one, int64_t number);
    void CheckPace(const Someone& one, const double& his, const double& ofAll, const char* tooOften) const;
    void Publish(Someone& one, PacketReader& content);
    void Tell(Someone& one, PacketReader& content);
    void Complain(Someone& one, PacketReader& content);
    Someone* FindOther(const Someone& one, const std::string& user);
    static void Tell(Someone& to, const std::string& origin, FromChat kind, const auto&... what);
    void Watch(Someone& one, PacketReader& content);
    void SetPresence(Someone& one, Presence presence);
    Presence PresenceOf(const std::string& user) const;
    void ForgetEnded(Channel& channel);
    void SendLines(Someone& to, const std::string& name, const Channel& channel);
    void Forget(Someone& one);

    const std::function<double()> _clock;
    const std::function<bool(const std::string& user)> _hasEnded;
    std::map<std::string, Channel> _channels;
    std::map<std::string, Someone> _people;
    std::map<std::string, std::set<std::string>> _watchers;  // of each user, who wants to know
    PacesOfAll _paces;
    Callers _callers;
    std::map<std::string, int32_t> _homes;  // a number for each address, which says no more of it
    int _lastCame = 0;
    size_t _part = 0;  // of the people, to whom bundles leave next
    int64_t _changes = 0;

    // Of the bundle that was made last: most people have the same.
    const Channel* _bundled = nullptr;
    int64_t _from = 0, _to = 0;
    std::string _bundle;
};
