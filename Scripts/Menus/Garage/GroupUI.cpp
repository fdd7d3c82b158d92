/*
 * Keeps the squad's figures, rows and camera in step with the group. Each update of the group or
 * the language hides the rows and the others' figures, then shows again whoever is a member, with
 * place 0 kept for the player himself. After the updates of each frame the camera glides to where
 * the visible places fit into the widget on the screen. Pressing a row's button leads to a
 * question, and only a yes removes the member.
 */
#include "GroupUI.h"

#include <cmath>

#include "BuildingCameraAnimation.h"
#include "HeldWeapon.h"
#include "MainScreenController.h"
#include "MenuController.h"
#include "PlayerSuit.h"
#include "QuestionPanel.h"
#include "SlungWeapon.h"
#include "UIFollowTarget.h"

void GroupUI::OnFirstRun() {
    _eye = Camera::Main();
    // Without a camera no blocks are made and no handlers added, so the other methods find nothing
    // to do.
    if (!_eye) return;  // only the panel is looked at
    for (size_t i = 0; i < _places.size(); i++) {
        _playerBlocks.push_back({_places[i], _rows[i]->GetBelow<GroupMemberUI>(), "", ""});
        _rows[i]->Get<UIFollowTarget>()->target = _places[i];
        _playerBlocks[i].memberUi->onPart.Add({this, [this, i] { OnMemberClick(i); }});
    }
    GroupController::onGroupUpdated.Add({this, &GroupUI::UpdateView});
    GroupController::onJoined.Add({this, &GroupUI::GoToGarage});
    Localization::onChanged.Add({this, &GroupUI::UpdateView});
    UpdateView();
}

void GroupUI::GoToGarage() {
    if (MenuController::Instance) MenuController::Instance->CloseAll();
    MainScreenController::SwitchToGarage();
}

void GroupUI::UpdateView() {
    std::vector<GroupMember> members = GroupController::GetMembersList();
    if (members.size() < 2) members.clear();  // nobody has come yet
    for (size_t i = 0; i < _playerBlocks.size(); i++) {
        // The player's own figure is never hidden here, as he stands there alone too.
        if (i) _playerBlocks[i].heroDummy->SetActive(false);
        _rows[i]->SetActive(false);
    }
    size_t next = 1;
    for (const GroupMember& member : members) {
        // The others take places from 1 on in the order of the list: A, me, B become 1, 0, 2.
        // Whoever finds no place left isn't shown.
        const size_t place = member.userId == GlobalChat::ChatController::MyChatId() ? 0 : next++;
        if (place < _playerBlocks.size()) Show(_playerBlocks[place], member);
    }
    for (; next < _playerBlocks.size(); next++) _playerBlocks[next].userId.clear();  // whoever comes back waves again
}
void GroupUI::Show(PlayerBlock& block, const GroupMember& member) {
    const size_t place = size_t(&block - _playerBlocks.data());
    // Compared by place: a member who moves up when another leaves counts as new there and waves
    // too.
    const bool isNew = std::exchange(block.userId, member.userId) != member.userId;
    block.nickname = member.nickName;
    _rows[place]->SetActive(true);
    block.memberUi->Setup(member);
    if (!place) return;
    block.heroDummy->SetActive(true);
    const Ref<SceneObject> figure = member.Look().PutOn(block.heroDummy->Children().at(0))->Object();
    figure->GetOrAdd<HeldWeapon>()->Take(member.weapon);
    figure->GetOrAdd<SlungWeapon>();
    const Ref<Animator> animator = figure->Get<Animator>();
    animator->Set("shop", true);
    if (isNew) animator->CrossFade("wave", 0.2f);
}

// Place 0 is the player himself: a leader is asked about ending the squad, a member gets a text of
// his own. Other places name who would go.
void GroupUI::OnMemberClick(size_t place) {
    const PlayerBlock& block = _playerBlocks[place];
    std::string question = Localization::Text(GroupController::IsLeader() ? "squad.end" : "1180");
    if (place) question = Localization::Text("1176", "[53C2FFFF]" + block.nickname + "[FFFFFFFF]");
    // The id is copied, since the block may belong to somebody else by the time the question is
    // answered.
    const auto part = [id = block.userId] { GroupController::RemoveGroupMemberForAllClients(id); };
    QuestionPanel::Show({.text = question, .onYes = part});
}

// --- The eye

// It glides, but not while the garage opens.
void GroupUI::OnAfterUpdates() {
    // While the camera is at the workbench or flying, its animation sets the position, and both
    // would pull at it.
    if (!_eye || _eye->Object()->Get<BuildingCameraAnimation>()->IsAway()) return;
    constexpr double opening = 0.5;  // seconds
    const Vector3 now = _eye->Object()->Position(), way = PlaceOfEye() - now;
    const bool isThere = Time::Now() - _opened < opening || way.Length() < 0.001f;
    // In the first half second it jumps; later it covers about 45 percent of the remaining way in
    // a tenth of a second, at any frame rate.
    if (way != Vector3()) _eye->Object()->SetPosition(now + way * (isThere ? 1 : 1 - std::exp(-6 * Time::RealDelta())));
}
Vector3 GroupUI::PlaceOfEye() const {
    // With the names below them.
    if (GroupController::Size() > 1) return PlaceToSee(*Object()->Get<Widget>(), -0.65f, 1.95f);
    if (_alone->IsActive()) return PlaceToSee(*_alone, -0.2f, 2.05f);
    return _eye->Object()->Get<BuildingCameraAnimation>()->Home();
}
// From where all who are there are as large as they fit into a widget, in
// its middle. Low and high: what is seen of them, meters above the floor.
Vector3 GroupUI::PlaceToSee(const Widget& room, float low, float high) const {
    constexpr float besides = 0.55f;  // meters: half of a figure
    const InterfaceRoot& screen = InterfaceRoot::Above(*Object());
    const auto corners = room.WorldCorners();
    const Vector2 lower = screen.ToPixels(corners[0]), upper = screen.ToPixels(corners[2]);
    float left = _places[0]->Position().x, right = left;
    for (const Ref<SceneObject>& place : _places) {
        if (!place->OwnActive()) continue;
        left = std::min(left, place->Position().x);
        right = std::max(right, place->Position().x);
    }
    const float wide = right - left + 2 * besides, tall = high - low;
    // The tighter direction decides. Two figures 1.2 m apart are 2.3 m wide; with 2.6 m of height
    // in 1000 x 800 pixels that gives 0.0023 and 0.00325, so the height wins.
    const float metersAPixel = std::max(wide / (upper.x - lower.x), tall / (upper.y - lower.y));
    // Half the picture's height in meters, divided by the tangent of half the view angle, is the
    // distance at which a pixel covers that much.
    const float away = metersAPixel * float(_eye->PixelHeight()) / 2 / std::tan(_eye->FieldOfView() / 2 / Degrees);
    const Vector3 seen{(left + right) / 2, _places[0]->Position().y + (low + high) / 2, _places[0]->Position().z};
    const Vector3 middle{(lower.x + upper.x) / 2, (lower.y + upper.y) / 2, away};
    // FromScreen tells which point now lies in the widget's middle at that distance; shifting the
    // eye by the gap to the figures puts them there.
    return _eye->Object()->Position() + seen - _eye->FromScreen(middle);
}
