/*
 * Listens for what hostages say and puts each saying in a new copy of the template below this
 * object, which then follows the speaker.
 */
#include "Sayings.h"

#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"
#include "Hostage.h"
#include "ObjectTrees.h"
#include "UIFollowTarget.h"

void Sayings::OnCreated() { Hostage::onSaid.Add({this, &Sayings::Show}); }

void Sayings::Show(const Ref<SceneObject>& somebody, const std::string& text) {
    constexpr float above = 0.55f;  // meters over the joint of his head
    const Ref<SceneObject> head = ObjectTrees::FindTransform(somebody, "Head_Rotate");
    const Ref<SceneObject> words = Copy("UITemplates/Saying", At(Object()));
    words->GetBelow<Label>()->SetText(Localization::Text(text));
    const Ref<UIFollowTarget> place = words->Get<UIFollowTarget>();
    place->target = somebody;
    // The target is the speaker, not his head, so the head's height is added: 1.5 gives 2.05.
    place->offsetY = head->Position().y - somebody->Position().y + above;
}
