#pragma once
#include <deque>

#include "Engine/Interface/Interface.h"
#include "Engine/Rooms/Relay.h"

class VirtualPlayer;

// The latest news of a battle: what players write, or who has killed whom with what, what
// befell others and who has left. Each list shows what it has a template for. A line goes
// after a while; while the player writes, he sees them all again. However much is written, the
// newest line is seen, and the list is no higher than it may be: the oldest lines make room.
class AppChatMessagesHandler : public Component {
public:
    void ShowMessage(const Relay::Player& author, const std::string& text);
    void ShowKillMessage(const std::shared_ptr<VirtualPlayer>& killer, const std::shared_ptr<VirtualPlayer>& target,
        const std::string& weapon);

private:
    struct Line {
        Ref<SceneObject> object;
        double since;
        float height = 0;  // when it was last seen
    };
    float _highest = 200;  // units
    float _stays = 8;      // seconds
    // Copied for each. Their parts are named text, killer, weapon, killed.
    Ref<SceneObject> _messageTemplate, _killMessageTemplate;
    Ref<SceneObject> _entry;  // shares their place while the player writes
    std::deque<Line> _lines;  // the newest first

    void OnCreated() override;
    void OnFrame() override;
    void ShowLeaving(const std::shared_ptr<RelayPlayer>& player);
    Ref<SceneObject> Begin(const Ref<SceneObject>& source) const;
    void Add(const Ref<SceneObject>& line);

    DESCRIBE(
        AppChatMessagesHandler, (Component), (), (_highest, _stays, _messageTemplate, _killMessageTemplate, _entry))
};
