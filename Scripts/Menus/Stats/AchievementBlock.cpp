/*
 * Turns a group of achievements into one row: it counts the unlocked steps, picks the step to show
 * from that count, and sets texts, frame, bar, stars and the reward, done or closed mark from it.
 * SetData writes the whole row anew, so nothing of an earlier group stays.
 */
#include "AchievementBlock.h"

#include <algorithm>

#include "Engine/Interface/Style.h"
#include "Engine/Text/Text.h"

void AchievementBlock::SetData(const AchievementGroup& group) {
    const int count = int(group.achievements.size());
    const auto isUnlocked = [](const auto& one) { return one->isUnlocked(); };
    const int unlocked = int(std::ranges::count_if(group.achievements, isUnlocked));
    // Takes the unlocked steps to come first: with 1 of 3 unlocked it shows index 1, with all 3 it
    // stays at index 2. The group must not be empty.
    const Achievement& next = *group.achievements[size_t(std::min(unlocked, count - 1))];
    const bool isDone = unlocked == count;

    _icon->SetPicture("icon " + group.textureName);
    // None unlocked gives the empty slot, 1 of 3 gives slot 2, and a full group gives slot 5
    // whatever its size.
    _iconFrame->SetPicture(unlocked ? "slot " + std::to_string(isDone ? 5 : unlocked + 1) : "slot empty");
    _title->SetText(next.GetNativeName());
    _description->SetText(next.GetNativeDescription());
    ShowStars(count, unlocked);

    // Capped, so a counter of 120 for a step of 100 reads 100/100.
    const int required = next.requiredConditionValue, reached = std::min(group.counter(), required);
    _counted->SetActive(required > 1 && !isDone);
    _progress->SetText(Text::Grouped(reached) + "/" + Text::Grouped(required));
    _way->SetValue(required > 0 ? float(reached) / float(required) : 0);
    _gems->SetText("+" + std::to_string(next.gemReward));
    _reward->SetActive(!isDone && group.isOpen);
    _done->SetActive(isDone);
    _closed->SetActive(!isDone && !group.isOpen);
}

// One for each step; a group of one step has one.
void AchievementBlock::ShowStars(int count, int unlocked) const {
    for (size_t i = 0; i < _stars.size(); i++) {
        _stars[i]->Object()->SetActive(int(i) < count);
        _stars[i]->SetColor(Style::ColorOf(int(i) < unlocked ? "accent" : "line"));
    }
}
