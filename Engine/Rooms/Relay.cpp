#include "Relay.h"

#include <algorithm>

#include "Engine/Log/Log.h"
#include "Engine/Scenes/Scene.h"
#include "Engine/Time/Frame.h"
#include "NetworkView.h"

void Relay::Connect() {
    _offline = false;
    Tell([](RelayNotices& listener) { listener.OnFailedToConnect("there is no room service yet"); });
}

Ref<SceneObject> Relay::Create(const std::string& path, const Creation& creation) {
    if (!_offline) return Log::Error("Only the offline mode can make " + path + " yet"), Ref<SceneObject>();
    At at(creation.position, creation.rotation);
    at.prepare = [&](SceneObject& copy) {
        if (const Ref<NetworkView> view = copy.Get<NetworkView>()) view->data = creation.data;
    };
    return Copy(path, at);
}
Ref<SceneObject> Relay::CreateForRoom(const std::string& path, const Creation& creation) { return IsMaster() ? Create(path, creation) : Ref<SceneObject>(); }
void Relay::Destroy(const Ref<SceneObject>& object) {
    if (object) object->Destroy();
}

void Relay::AddReceiver(const Ref<SceneObject>& object) {
    std::erase_if(_receivers, [](const auto& receiver) { return !receiver; });
    if (object && !std::ranges::count(_receivers, object)) _receivers.push_back(object);
}
size_t Relay::CountReceivers() {
    return size_t(std::ranges::count_if(_receivers, [](const auto& receiver) { return bool(receiver); }));
}

void Relay::Tell(const std::function<void(RelayNotices&)>& notice) {
    Frame::Later([notice] {
        std::vector<Ref<RelayNotices>> listeners;
        if (!CountReceivers()) listeners = Scenes::FindAll<RelayNotices>();
        else
            for (const Ref<SceneObject>& receiver : _receivers)
                if (receiver) std::ranges::copy(receiver->GetAll<RelayNotices>(), std::back_inserter(listeners));
        for (const Ref<RelayNotices>& listener : listeners)
            if (listener) Guard("a notice of the room", [&] { notice(*listener); });
    });
}

void RelayPlayer::SetProperties(const RelayProperties& changes) {
    _properties.Merge(changes);
    Relay::Tell([player = shared_from_this(), changes](RelayNotices& listener) { listener.OnPlayerPropertiesChanged(player, changes); });
}
