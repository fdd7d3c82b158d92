/*
 * Keeps a table of the things made in a room and, beside it, the packets that bring a newcomer up
 * to date. Create checks a wish against the rules, stores its packet through Keep and then records
 * the thing under its view. Destroy and Leave take things out of the table and drop their packets
 * through Forget. Keep and Forget move the byte counts together with _kept, so nothing else should
 * add to or erase from it.
 */
#include "RoomThings.h"

#include "Engine/Text/Text.h"

// Bytes, far above what honest players keep. An account costs nothing, so those who come from one place have a limit
// together: else they could go one by one, each leaving so much that no newcomer can take it all.
static constexpr size_t keptOfOrigin = 2 * RoomLimits::keptOfOne;

// The upper half of a view's number is who made it; those of the map's own objects have none.
static int32_t MakerOf(int32_t view) { return view >> 16; }

// Every check comes before the thing is recorded, so a refused wish leaves no entry in the table.
// A path without a row in the rules is let through with a null rule and counts only toward the
// total.
std::string RoomThings::Create(const Guest& maker, bool isMaster, PacketReader& content) {
    const int32_t actor = maker.person.actor, view = content.Take<int32_t>();
    const bool isOfRoom = content.Take<bool>();
    const auto what = content.Take<std::string_view>();
    // Games find a template however its name is written.
    const std::string path = Text::ToLower(PacketReader(what).Take<std::string>());
    const auto pathOf = [](const RoomRules::Object& object) { return Text::ToLower(object.path); };
    const auto found = std::ranges::find(_rules.objects, path, pathOf);
    const RoomRules::Object* const rule = found == _rules.objects.end() ? nullptr : &*found;
    const bool mayBeOfRoom = isMaster && rule && rule->isOfRoom;
    // The view must carry his own number in its upper half: actor 3 may use 196609, which is 3 *
    // 65536 + 1, but not 65537, which is actor 1's.
    if (MakerOf(view) != actor || _things.contains(view) || (isOfRoom && !mayBeOfRoom))
        throw BadPacket("he may not make this");

    const auto count = [&](const auto& isIt) {
        const auto isHis = [&](const auto& entry) { return entry.second.actor == actor && isIt(entry.second); };
        return size_t(std::ranges::count_if(_things, isHis));
    };
    const size_t all = count([](const Thing&) { return true; });
    // Things without a rule count as alike here, but their number is compared only when there is a
    // rule.
    const size_t alike = count([&](const Thing& one) { return one.rule == rule; });
    if (all >= _rules.mostObjects || (rule && alike >= rule->most))
        throw BadPacket("he has as many of these as he may");

    const std::string packet = Packed(ToGame::Created, actor, view, isOfRoom, what);
    // Keep throws when he has too much stored, so it runs before the thing is entered.
    Keep(maker, view, packet);
    _things[view] = {actor, isOfRoom, rule};
    return packet;
}

std::string RoomThings::Destroy(const Guest& sender, bool isMaster, int32_t view) {
    const auto found = _things.find(view);
    // A figure can't be destroyed this way; it goes when Leave removes its player.
    if (found == _things.end() || !Owns(sender, isMaster, view) || (found->second.rule && found->second.rule->isFigure))
        return "";
    _things.erase(found);
    Forget([&](const Kept& kept) { return kept.view == view; });
    return Packed(ToGame::Destroyed, view);
}

// A view that isn't in the table is the master's if its upper half is 0, as with the map's own
// objects, and otherwise nobody's.
bool RoomThings::Owns(const Guest& guest, bool isMaster, int32_t view) const {
    const auto found = _things.find(view);
    const bool isOfRoom = found == _things.end() ? MakerOf(view) == 0 : found->second.isOfRoom;
    return isOfRoom ? isMaster : found != _things.end() && found->second.actor == guest.person.actor;
}
bool RoomThings::HasFigure(const Guest& guest) const {
    return std::ranges::any_of(_things, [&](const auto& entry) {
        const Thing& thing = entry.second;
        return thing.actor == guest.person.actor && thing.rule && thing.rule->isFigure;
    });
}

void RoomThings::Keep(const Guest& sender, int32_t view, const std::string& packet, std::string_view call) {
    const auto isReplaced = [&](const Kept& one) {
        return one.view == view && one.call == call && one.userId == sender.userId;
    };
    // The replaced packet gives back its bytes before the new one is measured, so a call that is
    // repeated doesn't add up.
    if (!call.empty()) Forget(isReplaced);
    const Kept kept{view, sender.userId, sender.Origin(), packet, std::string(call)};
    size_t &his = _bytesOfUser[kept.userId], &ofAll = _bytesOfOrigin[kept.origin];
    if (his + kept.Size() > RoomLimits::keptOfOne || ofAll + kept.Size() > keptOfOrigin)
        throw BadPacket("he has more kept for newcomers than he may");
    his += kept.Size();
    ofAll += kept.Size();
    _kept.push_back(kept);
}
void RoomThings::Forget(const std::function<bool(const Kept&)>& isOver) {
    std::erase_if(_kept, [&](const Kept& kept) {
        if (!isOver(kept)) return false;
        _bytesOfUser[kept.userId] -= kept.Size();
        _bytesOfOrigin[kept.origin] -= kept.Size();
        return true;
    });
}

void RoomThings::TellAll(const Guest& newcomer) const {
    for (const Kept& kept : _kept) newcomer.send(kept.packet, Way::Sure);
}
void RoomThings::Leave(int32_t actor) {
    std::erase_if(_things, [&](const auto& entry) { return entry.second.actor == actor && !entry.second.isOfRoom; });
    // By now his things are out of the table, so their packets match here. Those of the map's own
    // objects stay, having no maker, and so do those of things of the room, which are still in the
    // table.
    Forget([&](const Kept& kept) { return MakerOf(kept.view) && !_things.contains(kept.view); });
}
