#pragma once
#include <set>

#include "Engine/Objects/SceneObject.h"

class RelayPlayer;

// Makes an object one that everybody in the room sees: what is called through it happens to all its copies. A template
// that has it at its top is networked, and only such ones can be created for others. Components beside it that are
// Streamed show their state everywhere.
class NetworkView : public Component {
public:
    using Player = std::shared_ptr<RelayPlayer>;
    // Later ones hear it when they come, until the object goes:
    // each such call, or of Lasting ones the last of its name.
    enum class Target { All, Others, OthersAndLater, Lasting, Master };

    // Offered to every component of the object, if `calls` names it. The copy of whoever calls for all does it at once.
    void Call(const std::string& operation, Target target, const std::vector<Value>& arguments = {});
    void CallOne(const Player& player, const std::string& operation, const std::vector<Value>& arguments = {});
    static const Player& Sender() { return _sender; }  // of the call that is just being done

    bool IsMine() const;                       // this machine decides about it
    Player Owner() const;                      // none when he has left
    static bool IsFinite(const Value& value);  // others take nothing else

    std::vector<std::string> calls;        // what others may call
    std::vector<std::string> ownersCalls;  // what only its owner may
    std::vector<std::string> onceCalls;    // what he may one time: nothing bursts twice
    int id = 0;                            // the same in all games; 1 to 999 for an object of the scene
    std::vector<Value> data;               // what its creator gave along

private:
    friend class RelayObjects;
    static inline Player _sender;
    int _owner = 0;          // his actor number
    bool _isOfRoom = false;  // the master decides about it
    std::set<std::string> _done;

    void OnCreated() override;
    void OnDestroyed() override;
    void Send(uint8_t target, int actor, const std::string& operation, const std::vector<Value>& arguments) const;
    bool MayCall(const Player& sender, const std::string& operation);
    void Receive(const Player& sender, const std::string& operation, const std::vector<Value>& arguments);

    DESCRIBE(NetworkView, (Component), (calls, ownersCalls, onceCalls, id, IsMine))
};
