/*
 * Rebuilds the rows of the list from what NewsController holds and marks all of it as seen.
 */
#include "SocialPanel.h"

#include "Engine/Interface/ScrollView.h"

void SocialPanel::FillGrid() {
    for (const Ref<SceneObject>& row : _newsGrid->Children()) row->DestroyNow();
    NewsController& news = NewsController::Instance();
    for (const NewsController::News& one : news.Messages()) CreateNewsSlot(one.Id)->SetData(one);
    // An empty list says that there are no news only after a load; before that _waiting shows
    // instead.
    _empty->SetActive(news.IsLoaded() && news.Messages().empty());
    _waiting->SetActive(!news.IsLoaded());
    // Does nothing while no news are there, so opening the list too early marks none.
    news.SetLastNews();
    if (const Ref<ScrollView> view = _newsGrid->GetAbove<ScrollView>()) view->Reset();
}

Ref<NewsSlot> SocialPanel::CreateNewsSlot(int index) const {
    const Ref<SceneObject> row = Copy(_newsSlotTemplate->Object(), At(_newsGrid));
    row->SetName(row->Name() + std::to_string(index));
    return row->Get<NewsSlot>();
}
