#pragma once
#include "Activity.h"

// Plays this machine's character in a battle royale as a person would, with nothing but the controls, and with what he
// sees and hears. He strolls until the carrier comes, lands where weapons lie, takes and crafts what helps him, keeps
// ahead of the storm, and fights or runs. What he is like stands in the table of partners.
class PartnerMind : public Component {
public:
    Partner::Temper temper;

    void Become(const std::string& character);  // a row of the table
    bool IsBusy() const;                        // with somebody, or with his hands: then he may stay where he is
    const Ref<TargetableObject>& Foe() const { return _he->senses.Foe(); }

private:
    std::unique_ptr<Partner> _he;
    std::vector<std::unique_ptr<Activity>> _activities;
    Activity* _acting = nullptr;

    void OnCreated() override;
    void OnFrame() override;
    void FeelHit();

    DESCRIBE(PartnerMind, (Component), (Become, IsBusy))
};
