#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

// The chat service as the game sees it: channels that all read, and lines for one player only. It says itself who has
// written a line, and what the accounts call him, so nobody can write under the name of somebody else.
class ChatClient {
public:
    enum class State { Uninitialized = 0, Connecting = 1, Ready = 7, Disconnected = 11 };
    enum class Presence { Offline, Invisible, Online, Away, DoNotDisturb, LookingForGroup, Playing };
    struct Line {
        std::string sender, name, text;
        int home = 0;  // of private ones: the same for all who come from one address
    };
    // Called by Pump only.
    struct Listener {
        virtual void OnChatConnected() {}
        // Their last lines follow as ordinary ones.
        virtual void OnSubscribed(const std::vector<std::string>& /*channels*/) {}
        virtual void OnPublicLines(const std::string& /*channel*/, const std::vector<Line>& /*lines*/) {}
        // Also of what the player has sent himself. The channel of two people is the other one's id, at both ends.
        virtual void OnPrivateLine(const Line& /*line*/, const std::string& /*channel*/) {}
        virtual void OnComplaint() {}                                      // about him: one for each address, in a day
        virtual void OnPresence(const std::string& /*user*/, Presence) {}  // of those whom he watches
        virtual void OnChatDisconnected(const std::string& /*why*/) {}

    protected:
        ~Listener() = default;
    };

    virtual ~ChatClient() = default;

    // On a live connection it connects anew, and neither here nor to others it looks as if he had been away.
    virtual void Connect(const std::string& application, const std::string& version, const std::string& user) = 0;
    virtual void Disconnect() = 0;
    virtual State GetState() const = 0;
    bool IsConnected() const { return GetState() != State::Uninitialized && GetState() != State::Disconnected; }

    // While there is no connection these do nothing.
    virtual void Subscribe(const std::vector<std::string>& channels, int history) = 0;
    virtual void Publish(const std::string& channel, const std::string& text) = 0;
    virtual void SendPrivate(const std::string& user, const std::string& text) = 0;
    virtual void ComplainAbout(const std::string& user) = 0;
    virtual void SetPresence(Presence presence) = 0;
    virtual void Watch(const std::vector<std::string>& users) = 0;  // these too, from now on

    virtual void Pump() = 0;

    // By the services. Tests and whoever tries the game without them put another one in its place.
    static inline std::function<std::unique_ptr<ChatClient>(Listener& listener)> Make;
};
