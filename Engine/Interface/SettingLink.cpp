/*
 * Ties an adjuster on the same object to a stored setting: while active, it listens to both and
 * passes the changes of each to the other.
 */
#include "SettingLink.h"

#include "Adjuster.h"
#include "Engine/Data/StoredSetting.h"

void SettingLink::SetSetting(const std::string& name) {
    AnyStoredSetting::Find(name);  // refuses what is none
    _setting = name;
}

void SettingLink::OnActivated() {
    const Ref<Adjuster> adjuster = Object()->Get<Adjuster>();
    if (!adjuster)
        throw BadValue("the setting " + _setting + " stands at " + Object()->Name() + ", which has no value to set");
    // Comes before the listeners are added, so that showing the first value doesn't store it
    // again.
    Show();
    adjuster->onChange.Add({this, &SettingLink::Store});
    AnyStoredSetting::Find(_setting).onChange.Add({this, &SettingLink::Show});
}

void SettingLink::OnDeactivated() {
    if (const Ref<Adjuster> adjuster = Object()->Get<Adjuster>())
        adjuster->onChange.Remove({this, &SettingLink::Store});
    AnyStoredSetting::Find(_setting).onChange.Remove({this, &SettingLink::Show});
}

void SettingLink::Show() { Object()->Get<Adjuster>()->Adjust(AnyStoredSetting::Find(_setting).Now()); }

void SettingLink::Store() {
    AnyStoredSetting& setting = AnyStoredSetting::Find(_setting);
    // The setting's kind tells the adjuster which form to give, such as a slider's position or its
    // share.
    setting.Change(Object()->Get<Adjuster>()->Adjusted(setting.Kind()));
}
