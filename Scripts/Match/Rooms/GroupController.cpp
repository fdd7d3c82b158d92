/*
 * Keeps a squad alike in the games of its members by private chat messages. An empty `_leader`
 * means no squad; otherwise it is the player, kept in `_me`, and everybody whose Acquaintance is
 * Together, so there is no second list to keep in step. The leader sends the whole list, which
 * TakeIn carries into those standings, while each member tells only of himself. KeepTogether
 * repeats lists and questions, which makes up for lost messages. Begin hooks all this to the chat
 * and has to run first.
 */
#include "GroupController.h"

#include "AccountController.h"
#include "Acquaintance.h"
#include "AnalyticsManager.h"
#include "Battle.h"
#include "Dal/DAL/Api/FriendsAPI.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Program/MachineSleep.h"
#include "Extenders.h"
#include "Garage.h"
#include "LastSquad.h"
#include "Messages.h"
#include "ModeController.h"
#include "RatingController.h"
#include "RunningMatch.h"
#include "SquadWaits.h"
#include "UserData.h"

using GlobalChat::ChatController;
using State = GroupMember::State;
using Notice = GlobalChat::MessageData::Type;
using enum Acquaintance::Standing;

static std::string Me() { return ChatController::MyChatId(); }
static void Say(const char* text, const std::string& name = "") {
    Messages::Show(Localization::Text(text, StringExtender::CleanName(name)), 4);
}

// One of the two has been away since the player has ended their squad.
static void ForgetEnd(const std::string& player) {
    if (Acquaintance::Of(player).Is(Ended)) Acquaintance::With(player).Become(Nothing);
}
static void OnScene() {
    if (Garage::IsHere()) return;
    for (const std::string& player : Acquaintance::All(Ended)) ForgetEnd(player);
}

void GroupController::Begin() {
    ChatController::IsInSquad = [] { return GetMyState() != State::SOLO; };
    ChatController::onFriendStatusChanged.Add({this, &GroupController::OnStatus});
    ChatController::onConnected.Add({this, &GroupController::Watch});
    MachineSleep::onWake.Add({this, &GroupController::OnWake});
    Scenes::onLoaded.Add({this, [](const std::string&, Loading) { OnScene(); }});
    ChatController::onLeaving.Add({this, [] { TellOthers(Notice::DELETE_GROUP_MEMBER, Me()); }});
    ChatController::OnPrivate(Notice::ACCEPT_GROUP).Add({this, &GroupController::OnAccepted});
    ChatController::OnPrivate(Notice::UPDATE_GROUP).Add({this, &GroupController::OnUpdate});
    ChatController::OnPrivate(Notice::DELETE_GROUP_MEMBER).Add({this, &GroupController::OnRemoved});
    Start(KeepTogether());
    // Once `_leader` is empty, an empty squad is remembered, so ComeBack doesn't lead back into
    // one that ended in the usual way.
    onGroupUpdated.Add({this, [] { LastSquad::Remember(_leader.empty() ? "" : GetSerializedGroup(), _leader); }});
}
// The others have given him up meanwhile.
void GroupController::OnWake(double asleep) {
    if (asleep > SquadWaits::comeback) _awoke = Time::Real();
}

// --- Who is in it

State GroupController::GetState(const std::string& playerId) {
    const bool isIn = !_leader.empty() && (playerId == Me() || Acquaintance::Of(playerId).Is(Together));
    if (!isIn) return State::SOLO;
    return playerId == _leader ? State::GROUP_LEADER : State::GROUP_MEMBER;
}
State GroupController::GetMyState() { return _leader.empty() ? State::SOLO : GetState(Me()); }
GroupController::Squad GroupController::Members() {
    Squad members;
    if (_leader.empty()) return members;
    members[Me()] = _me;
    for (const std::string& id : Acquaintance::All(Together)) members[id] = Acquaintance::Of(id).together.member;
    // Whatever state came in a message is overwritten: it follows from `_leader` alone, so there
    // can't be two leaders.
    for (auto& [id, member] : members) member.state = GetState(id);
    return members;
}
std::vector<GroupMember> GroupController::GetMembersList() {
    std::vector<GroupMember> members;
    for (const auto& [id, member] : Members()) members.push_back(member);
    return members;
}
GroupMember GroupController::Leader() {
    if (_leader.empty()) return {};
    return _leader == Me() ? _me : Acquaintance::Of(_leader).together.member;
}
bool GroupController::IsAnybodyThere() {
    const auto isThere = [](const std::string& id) { return !Acquaintance::Of(id).together.missed; };
    return std::ranges::any_of(Acquaintance::All(Together), isThere);
}

int GroupController::GetMaxLevel() {
    int highest = UserData::Level;
    for (const auto& [id, member] : Members()) highest = std::max(highest, member.level);
    return highest;
}
int GroupController::GetMaxRating() {
    int highest = RatingController::Instance().PlayerRating();
    for (const auto& [id, member] : Members()) highest = std::max(highest, member.rating);
    return highest;
}
std::vector<std::string> GroupController::GetIdsForRelay() {
    return IsLeader() ? Acquaintance::All(Together) : std::vector<std::string>();
}

// --- What the games tell each other

void GroupController::Tell(const std::string& playerId, Notice type, const std::string& text) {
    if (ChatController::instance) ChatController::instance->SendNewPrivateMessage(playerId, text, type);
}
void GroupController::TellOthers(Notice type, const std::string& text) {
    for (const std::string& id : Acquaintance::All(Together)) Tell(id, type, text);
}
double& GroupController::Answered(const std::string& playerId) {
    const Acquaintance& one = Acquaintance::Of(playerId);
    // All who are neither in the squad nor asked into it share one time, so a hundred strangers
    // together get one answer per `nextReply`. Of leaves no entry behind for them.
    const bool isStranger = !one.Is(Together) && !one.Is(Invited) && !one.Is(Silent);
    return isStranger ? Instance()->_answered : Acquaintance::With(playerId).answered;
}
bool GroupController::MayAnswer(const std::string& playerId) {
    return Time::Real() >= Answered(playerId) + SquadWaits::nextReply;
}
void GroupController::Answer(const std::string& playerId, Notice type, const std::string& text) {
    // What comes too soon is dropped, not sent later.
    if (!MayAnswer(playerId)) return;
    Answered(playerId) = Time::Real();
    Tell(playerId, type, text);
}

std::string GroupController::GetSerializedGroup() {
    const Squad members = Members();
    return Json::Write(std::vector<std::pair<std::string, GroupMember>>(members.begin(), members.end()));
}
// One fault rejects the whole list: broken JSON, too many members, an id that isn't 1 to 19
// digits, or no entry for the leader, as in an empty list. If an id comes twice, the later entry
// counts.
static std::optional<GroupController::Squad> Read(const std::string& json, const std::string& leader) {
    std::vector<std::pair<std::string, GroupMember>> told;
    if (!Json::Read(json, told) || told.size() > GroupController::MAX_GROUP_COUNT) return {};
    GroupController::Squad squad;
    for (const auto& [id, member] : told) {
        constexpr size_t longestId = 19;
        if (id.empty() || id.size() > longestId || id.find_first_not_of("0123456789") != std::string::npos) return {};
        squad[id] = member.Believable(id, member.nickName);
    }
    return squad.contains(leader) ? std::optional(squad) : std::nullopt;
}
// What the leader himself is called the chat says. Of the others he may say anything.
std::optional<GroupController::Squad> GroupController::ReadGroup(const std::string& leader, const Data& told) {
    std::optional<Squad> squad = Read(told.message, leader);
    if (squad) (*squad)[leader].nickName = squad->at(leader).Believable(leader, told.userNickName).nickName;
    return squad;
}
void GroupController::AskForName(const std::string& playerId) {
    DAL::Common::FriendsAPI::GetFriendFatAlone(std::strtoll(playerId.c_str(), nullptr, 10))
        ->Subscribe([playerId](const DAL::AloneValueResponse<Marrow::Common::Friends::FriendFat>& answer) {
            // The answer comes later, when he may have left; his name must not be noted for
            // somebody outside the squad.
            if (!answer.Value || !IsMember(playerId)) return;
            GroupMember& member = Acquaintance::With(playerId).together.member;
            member = member.Believable(playerId, answer.Value->Name);
            onGroupUpdated();
        });
}

Routine GroupController::KeepTogether() {
    while (true) {
        co_await RealSeconds(1);
        OnWake(Time::RealDelta());  // his game alone may have stood still, on a machine that didn't sleep
        if (GetMyState() == State::SOLO) continue;
        // Compares the player as he is now with what was last told, so no caller has to report a
        // new level or rating.
        if (_me != GroupMember::Me(GetMyState(), RatingController::Instance().PlayerRating())) UpdateMeInGroup();
        // After `nextList` seconds the leader sends his list again. A member asks at the same
        // pace, but only if he has heard no list for `missingList` seconds.
        if (Time::Real() < _told + SquadWaits::nextList) continue;
        if (IsLeader()) {
            TellOthers(Notice::UPDATE_GROUP, GetSerializedGroup());
            CallWhoMissedIt();
        } else if (Time::Real() > _heard + SquadWaits::missingList) Tell(_leader, Notice::UPDATE_GROUP);
        _told = Time::Real();
    }
}
// After a crash. Only between the leader and each of the others: who else is still there will be told.
void GroupController::ComeBack(const std::string& sender) {
    const std::string leader = LastSquad::Leader();
    // Only a player without a squad comes back, and only if he or the sender led the last one. If
    // A led B and C, and C starts anew, word from B changes nothing, but word from A brings C
    // back.
    if (GetMyState() != State::SOLO || (sender != leader && Me() != leader)) return;
    const std::optional<Squad> last = Read(LastSquad::Members(), leader);
    if (!last || !last->contains(sender) || !last->contains(Me())) return;
    Log::Information("The player is back in his squad, which " + leader + " leads");
    // Has to be set before TakeIn, which asks for the name of each newcomer except the leader.
    _leader = leader;
    TakeIn(*last);
    UpdateMeInGroup();
}

void GroupController::UpdateMeInGroup() {
    _me = GroupMember::Me(GetMyState(), RatingController::Instance().PlayerRating());
    TellOthers(Notice::ACCEPT_GROUP, Json::Write(_me));
    onGroupUpdated();
}
// Somebody looks different now, or is elsewhere.
void GroupController::OnAccepted(const std::string& sender, const Data& data) {
    if (sender == Me()) return;
    // Stands before the check, as after a restart the sender becomes a member only by this.
    ComeBack(sender);
    if (!IsMember(sender)) return;
    const std::optional<GroupMember> member = GroupMember::Read(data.message, sender, data.userNickName);
    if (!member) return;
    Acquaintance::With(sender).together.member = *member;
    onGroupUpdated();
}

// Another one asks how the squad is, or tells it.
void GroupController::OnUpdate(const std::string& sender, const Data& data) {
    if (sender == Me()) return;
    ComeBack(sender);
    const bool isFromLeader = HasLeader() && sender == _leader;
    // Without text it is a question. In KeepTogether only members ask, so a leader who asks
    // doesn't lead this squad any more. A member gets the list. Anybody else gets his own id as
    // removed; if he takes this player for his leader, OnRemoved in his game drops the squad.
    if (data.message.empty()) {
        if (isFromLeader) return DropGroup("squad.removed");
        if (IsLeader() && IsMember(sender)) return Answer(sender, Notice::UPDATE_GROUP, GetSerializedGroup());
        return Answer(sender, Notice::DELETE_GROUP_MEMBER, sender);
    }
    std::optional<Squad> told = ReadGroup(sender, data);
    if (!told || !told->contains(Me())) return;
    if (!isFromLeader) return Answer(sender, Notice::DELETE_GROUP_MEMBER, Me());  // this game has begun anew since
    _heard = Time::Real();
    // Has to be copied before TakeIn: names known already win over those in the list, and
    // listeners run only if something has changed.
    const Squad before = Members();
    for (auto& [id, member] : *told)
        if (before.contains(id)) member.nickName = before.at(id).nickName;
    TakeIn(*told);
    if (Members() != before) onGroupUpdated();
    if (told->at(Me()).mode != _me.mode) UpdateMeInGroup();  // he wasn't there when it was told
}
void GroupController::TakeIn(const Squad& squad) {
    for (const std::string& id : Acquaintance::All(Together))
        if (!squad.contains(id)) Acquaintance::With(id).Become(Nothing);  // he has left while nobody could tell it
    bool isNew = false;
    for (const auto& [id, member] : squad) {
        if (id == Me()) continue;
        Acquaintance& one = Acquaintance::With(id);
        // Become empties `together`, so it is only for newcomers, and before the member is stored.
        // Otherwise each list would wipe out who is missed or was away.
        if (!one.Is(Together)) {
            one.Become(Together);
            isNew = true;
            if (id != _leader) AskForName(id);
        }
        one.together.member = member;
    }
    if (isNew) Watch();
}

// The Ended are watched too, because OnStatus has to hear when one of them goes away.
void GroupController::Watch() {
    if (!ChatController::instance) return;
    for (const auto standing : {Together, Ended}) ChatController::instance->WatchFriends(Acquaintance::All(standing));
}
// Who is there again may have begun anew, and know of no squad. He is asked at once, and his game says so.
void GroupController::OnStatus(const std::string& user, ChatClient::Presence presence) {
    // Stands before the check for members, since whoever is Ended isn't one. Playing counts as
    // away, too.
    if (presence != ChatClient::Presence::Online) ForgetEnd(user);
    if (user == Me() || !IsMember(user)) return;
    if (presence == ChatClient::Presence::Offline) return void(Acquaintance::With(user).together.wasAway = true);
    // Both times are now long past, so the next round of KeepTogether sends the list or asks the
    // leader without waiting. Between two plain members there is nothing to settle.
    if (IsLeader() || user == _leader) _told = _heard = -1000;
}

// --- Those who come

void GroupController::BecomeLeader() {
    if (!_leader.empty()) return;
    _leader = Me();
    _me = GroupMember::Me(State::GROUP_LEADER, RatingController::Instance().PlayerRating());
    AnalyticsManager::Event("SquadOpen");
}
// The newcomer is Together before the list goes out, so that it reaches him too. The call into a
// running battle follows only after it.
void GroupController::Admit(const std::string& playerId, const GroupMember& member) {
    BecomeLeader();
    Acquaintance::With(playerId).Become(Together);
    Acquaintance::With(playerId).together.member = member;
    TellOthers(Notice::UPDATE_GROUP, GetSerializedGroup());
    if (_isOut && Battle::IsStillOn())
        Tell(playerId, Notice::START_GROUP_GAME, std::to_string(ModeController::ModeGame()));
    Watch();
    Say("squad.joined", member.nickName);
    onGroupUpdated();
}
void GroupController::Join(const std::string& leader, const Squad& squad) {
    // Noted before Leave, which sets the invited back to Nothing.
    const std::vector<std::string> invited = Acquaintance::All(Invited);
    // That in which nobody was any more. Who was invited there may still say yes, and reads that it is too late.
    Leave("");
    for (const std::string& one : invited) Acquaintance::With(one).Become(Silent);
    Log::Information("The player joins the squad of " + leader);
    _leader = leader;
    TakeIn(squad);
    Instance()->_heard = Time::Real();
    UpdateMeInGroup();
    onJoined();
}

// --- Farewells

void GroupController::RemoveGroupMemberForAllClients(const std::string& playerId) {
    if (!IsMember(playerId) || (playerId != Me() && !IsLeader())) return;
    if (playerId == Me()) return Part();
    // Told while he is still Together, or he wouldn't hear of it himself. Parted comes last, since
    // RemoveMemberLocally sets him to Nothing.
    TellOthers(Notice::DELETE_GROUP_MEMBER, playerId);
    Acquaintance::SendOff(playerId);
    RemoveMemberLocally(playerId);
    Acquaintance::With(playerId).Become(Parted);
}
static bool IsAway(const std::string& member) {
    if (Acquaintance::Of(member).together.missed) return true;
    return ChatController::instance && ChatController::instance->StatusOf(member) == ChatClient::Presence::Playing;
}
// Without its leader a squad ends.
void GroupController::Part() {
    const bool isHis = IsLeader();
    // Noted before Leave, which clears `_leader` and all standings. A leader marks as Ended only
    // those who are there; for whoever is away already it would be over anyway. A member marks his
    // leader alone, as Parted.
    std::vector<std::string> others = isHis ? Acquaintance::All(Together) : std::vector{_leader};
    if (isHis) std::erase_if(others, &IsAway);
    Leave("");
    for (const std::string& one : others) Acquaintance::With(one).Become(isHis ? Ended : Parted);
}
void GroupController::Leave(const std::string& why) {
    // The farewell goes first, since after DropGroup nobody is Together and it would reach no one.
    TellOthers(Notice::DELETE_GROUP_MEMBER, Me());
    DropGroup(why);
}
void GroupController::OnRemoved(const std::string& sender, const Data& data) {
    // The text is the id of whoever goes, and only he or the leader may say so. Under leader A,
    // the id of C counts from A or C, but not from B.
    if (sender == Me() || (sender != data.message && sender != _leader)) return;
    // After a long sleep the leader's squad has given him up, so one farewell ends it all instead
    // of one member leaving after another.
    if (IsLeader() && IsMember(sender) && Time::Real() < _awoke + SquadWaits::farewells)
        return DropGroup("squad.slept");
    if (sender == std::to_string(AccountController::HostId) && sender == data.message)
        return void(Start(SeeWhetherAllEnds(sender)));
    RemoveMemberLocally(data.message);
}
// With the host's game everything ends that runs on his machine. Then his place is kept: as soon as he is there again,
// all have each other.
Routine GroupController::SeeWhetherAllEnds(std::string host) {
    // Looks once a second. If the host is there at the first look, he has only left, and is
    // removed. If he is gone, he keeps his place when he comes back in time or when the chat here
    // ends as well; if the time runs out, he is removed.
    const double until = Time::Real() + SquadWaits::hostsEnd;
    bool wasGone = false;
    while (Time::Real() < until) {
        co_await RealSeconds(1);
        const Ref<ChatController> chat = ChatController::instance;
        if (!chat || !chat->IsReady()) co_return;
        const bool isGone = chat->StatusOf(host) == ChatClient::Presence::Offline;
        if (wasGone && !isGone) co_return;  // he has begun anew before the services ended
        if (!isGone) break;                 // he has only left the squad
        wasGone = true;
    }
    RemoveMemberLocally(host);
}
void GroupController::GiveUp(const std::string& playerId) {
    // If the chat here isn't ready, the silence says nothing about this one member, so the whole
    // squad is given up.
    const bool isCutOff = !ChatController::instance || !ChatController::instance->IsReady();
    isCutOff ? DropGroup("squad.lost") : RemoveMemberLocally(playerId);
}
void GroupController::RemoveMemberLocally(const std::string& playerId) {
    if (!IsMember(playerId)) return;
    if (playerId == Me()) return DropGroup("squad.removed");
    if (playerId == _leader) return DropGroup("squad.over");
    // Said before Become, which empties `together` and the name in it. EndIfAlone runs before the
    // notice, so listeners see whether the squad still exists.
    Say("squad.left", Acquaintance::Of(playerId).together.member.nickName);
    Acquaintance::With(playerId).Become(Nothing);
    EndIfAlone();
    onGroupUpdated();
}
void GroupController::EndIfAlone() {
    // An open invitation keeps a squad of one alive, because somebody may still say yes to it.
    if (Size() == 1 && Acquaintance::All(Invited).empty()) _leader.clear();
}
// Ends the squad in this game only; telling the others is left to Leave. A second call does
// nothing, as `_leader` is empty by then.
void GroupController::DropGroup(const std::string& why) {
    if (_leader.empty()) return;
    if (!why.empty()) Say(why.c_str(), GetLeaderName());
    for (const auto standing : {Together, Invited})
        for (const std::string& id : Acquaintance::All(standing)) Acquaintance::With(id).Become(Nothing);
    _leader.clear();
    onGroupUpdated();
}

// --- Into battle and home

void GroupController::StartGame() {
    _isOut = true;  // also alone: whoever says yes late is called after him
    if (IsLeader()) TellOthers(Notice::START_GROUP_GAME, std::to_string(ModeController::ModeGame()));
}
// Whoever is back while the match still gathers flies along.
void GroupController::CallWhoMissedIt() {
    const bool gathers = _isOut && (Battle::IsComing() || (RunningMatch::Now && RunningMatch::Now->IsGathering()));
    const Ref<ChatController> chat = ChatController::instance;
    if (!chat) return;
    for (const std::string& id : Acquaintance::All(Together)) {
        if (chat->StatusOf(id) == ChatClient::Presence::Offline) continue;
        // The exchange stands before `gathers`, so the mark is cleared even when no match gathers.
        // Otherwise an old absence would call him into a later match. Whoever is offline keeps his
        // mark.
        if (std::exchange(Acquaintance::With(id).together.wasAway, false) && gathers)
            Tell(id, Notice::START_GROUP_GAME, std::to_string(ModeController::ModeGame()));
    }
}
void GroupController::LeaderGoesGarage() {
    // A plain member's `_isOut` is cleared as well, but only a leader tells it, once after each
    // StartGame at most.
    if (std::exchange(_isOut, false) && IsLeader()) TellOthers(Notice::LEADER_GOES_GARAGE);
}
