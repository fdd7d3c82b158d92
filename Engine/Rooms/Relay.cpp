#include "Relay.h"

#include <algorithm>
#include <cmath>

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
    const Template source(path);
    if (!source || !source.Top()->Get<NetworkView>()) return Log::Error("\"" + path + "\" is no template with a NetworkView at its top"), Ref<SceneObject>();
    if (!NetworkView::IsFinite(creation.position) || !NetworkView::IsFinite(creation.rotation) || !std::ranges::all_of(creation.data, &NetworkView::IsFinite))
        return Log::Error(path + " can't be made: its place or data hold what is no number"), Ref<SceneObject>();
    At at(creation.position, creation.rotation);
    at.prepare = [&](SceneObject& copy) { copy.Get<NetworkView>()->data = creation.data; };
    return Copy(source, at);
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

void RelayPlayer::SetProperties(const RelayProperties& wanted) {
    RelayProperties changes;
    for (const auto& [name, value] : wanted.Values()) {
        const double* const number = std::get_if<double>(&value);
        if (!number || std::isfinite(*number)) changes.Set(name, value);
        else Log::Error("The property " + name + " is left as it was: others take only finite numbers");
    }
    _properties.Merge(changes);
    Relay::Tell([player = shared_from_this(), changes](RelayNotices& listener) { listener.OnPlayerPropertiesChanged(player, changes); });
}
