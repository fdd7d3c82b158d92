#include "GroupUI.h"

#include <cmath>

#include "MainScreenController.h"
#include "MenuController.h"
#include "PlayerSuit.h"
#include "QuestionPanel.h"
#include "UIFollowTarget.h"

void GroupUI::OnFirstRun() {
    _eye = Camera::Main();
    if (!_eye) return;  // only the panel is looked at
    _home = _eye->Object()->WorldPose();
    for (size_t i = 0; i < _places.size(); i++) {
        _playerBlocks.push_back({_places[i], _rows[i]->GetBelow<GroupMemberUI>(), "", ""});
        _rows[i]->Get<UIFollowTarget>()->target = _places[i];
        _playerBlocks[i].memberUi->onPart.Add({this, [this, i] { OnMemberClick(i); }});
    }
    GroupController::Instance();  // from now on others can invite him
    GroupController::onGroupUpdated.Add({this, &GroupUI::UpdateView});
    GroupController::onJoined.Add({this, [] {
                                       if (MenuController::Instance) MenuController::Instance->CloseAll();
                                       MainScreenController::SwitchToGarage();
                                   }});
    UpdateView();
    _steppedBack = GroupController::Size() > 1;
}

void GroupUI::UpdateView() {
    const std::vector<GroupMember> members = GroupController::GetMembersList();
    for (size_t i = 0; i < _playerBlocks.size(); i++) {
        if (i) _playerBlocks[i].heroDummy->SetActive(false);
        _rows[i]->SetActive(false);
    }
    if (members.size() < 2) return;
    size_t next = 1;
    for (const GroupMember& member : members) {
        const size_t place = member.userId == GlobalChat::ChatController::MyChatId() ? 0 : next++;
        if (place < _playerBlocks.size()) Show(_playerBlocks[place], member);
    }
}
void GroupUI::Show(PlayerBlock& block, const GroupMember& member) {
    const size_t place = size_t(&block - _playerBlocks.data());
    const bool isNew = std::exchange(block.userId, member.userId) != member.userId;
    block.nickname = member.nickName;
    _rows[place]->SetActive(true);
    block.memberUi->Setup(member);
    if (!place) return;
    block.heroDummy->SetActive(true);
    const Ref<Animator> animator = member.Look().PutOn(block.heroDummy->Children().at(0))->Object()->Get<Animator>();
    animator->Set("shop", true);
    if (isNew) animator->CrossFade("wave", 0.2f);
}

void GroupUI::OnMemberClick(size_t place) {
    const PlayerBlock& block = _playerBlocks[place];
    const std::string question = place ? Localization::Text("1176", "[53C2FFFF]" + block.nickname + "[FFFFFFFF]") : Localization::Text("1180");
    QuestionPanel::Show(question, "", "", "", {this, [id = block.userId] { GroupController::RemoveGroupMemberForAllClients(id); }});
}

// --- The eye

void GroupUI::OnAfterUpdates() {
    const float goal = GroupController::Size() > 1 ? 1 : 0;
    if (!_eye || (_steppedBack == goal && !goal)) return;
    _steppedBack += (goal - _steppedBack) * (1 - std::exp(-6 * Time::RealDelta()));
    if (std::abs(goal - _steppedBack) < 0.001f) _steppedBack = goal;
    _eye->Object()->SetPosition(Vector3::Lerp(_home.position, PlaceOfEye(), _steppedBack));
}
// From where the squad is as large as it fits into this widget, in its middle.
Vector3 GroupUI::PlaceOfEye() const {
    constexpr float besides = 0.55f, height = 2.6f, middle = 0.65f;  // meters: of a figure, with its name below
    const InterfaceRoot& screen = InterfaceRoot::Above(*Object());
    const auto corners = Object()->Get<Widget>()->WorldCorners();
    const Vector2 lower = screen.ToPixels(corners[0]), upper = screen.ToPixels(corners[2]);
    float left = _places[0]->Position().x, right = left;
    for (const Ref<SceneObject>& place : _places)
        if (place->OwnActive()) left = std::min(left, place->Position().x), right = std::max(right, place->Position().x);
    const float metersAPixel = std::max((right - left + 2 * besides) / (upper.x - lower.x), height / (upper.y - lower.y));
    const float away = metersAPixel * float(_eye->PixelHeight()) / 2 / std::tan(_eye->FieldOfView() / 2 / Degrees);
    const Vector3 seen{(left + right) / 2, _places[0]->Position().y + middle, _places[0]->Position().z};
    return _eye->Object()->Position() + seen - _eye->FromScreen({(lower.x + upper.x) / 2, (lower.y + upper.y) / 2, away});
}
