#pragma once
#include <deque>

#include "Engine/Interface/Interface.h"
#include "Engine/Rooms/Relay.h"

class VirtualPlayer;

// The latest news of a battle: who has killed whom with what, what befell others, and what players write. Each line goes after a while;
// while the player writes, he sees them all again.
class AppChatMessagesHandler : public Component {
public:
    void ShowMessage(const Relay::Player& author, const std::string& text);
    void ShowKillMessage(const std::shared_ptr<VirtualPlayer>& killer, const std::shared_ptr<VirtualPlayer>& target, const std::string& weapon);

private:
    struct Line {
        Ref<SceneObject> object;
        double since;
    };
    int _most = 10;                                           // lines
    float _stays = 8;                                         // seconds
    Ref<SceneObject> _messageTemplate, _killMessageTemplate;  // copied for each. Their parts are named killer, weapon, killed, text
    std::deque<Line> _lines;

    void OnCreated() override;
    void OnFrame() override;
    Ref<SceneObject> Add(const Ref<SceneObject>& source);

    DESCRIBE(AppChatMessagesHandler, (Component), (), (_most, _stays, _messageTemplate, _killMessageTemplate))
};
