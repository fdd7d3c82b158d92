/*
 * Puts a copy of the words' template under the object that holds the names, and lets it follow the
 * speaker. The newest copy is remembered, which is how others learn that somebody speaks.
 */
#include "Saying.h"

#include "ChangeCameraNames.h"
#include "Engine/Data/Localization.h"
#include "ObjectTrees.h"
#include "UIFollowTarget.h"

void Saying::Over(const Ref<SceneObject>& somebody, const std::string& text) {
    constexpr float farthest = 40, above = 0.55f;  // meters; over the joint of his head
    const Ref<SceneObject> head = ObjectTrees::FindTransform(somebody, "Head_Rotate");
    if (!ChangeCameraNames::instance || !Camera::Main() || !head || !Localization::Has(text)) return;
    if (Vector3::Distance(Camera::Main()->Object()->Position(), head->Position()) > farthest) return;
    const Ref<SceneObject> words = Copy("UITemplates/Saying", At(ChangeCameraNames::instance->Object()));
    _last = words->Get<Saying>();
    _last->_label->SetText(Localization::Text(text));
    const Ref<UIFollowTarget> place = words->Get<UIFollowTarget>();
    place->target = somebody;
    // Counted from the speaker's own position, which is what is followed: a head 1.6 above it
    // gives 2.15.
    place->offsetY = head->Position().y - somebody->Position().y + above;
}
