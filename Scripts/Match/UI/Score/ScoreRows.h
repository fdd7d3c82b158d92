#pragma once
#include "ScoreItem.h"

// A list of those who take part in a match, one below the other in the
// order in which they are given; first: the place of the one above.
class ScoreRows : public Component {
public:
    // Each keeps his row when the order changes, so that nobody is pressed in place of another.
    void Show(const std::vector<std::shared_ptr<VirtualPlayer>>& players, int first = 1) {
        std::vector<Ref<ScoreItem>> before = std::exchange(_rows, {});
        const int top = _template->SiblingIndex() + 1;
        for (const std::shared_ptr<VirtualPlayer>& player : players) {
            const auto own = std::ranges::find_if(before, [&](const auto& row) { return row->IsOf(*player); });
            const int place = int(_rows.size());
            _rows.push_back(own == before.end() ? AddRow() : *own);
            if (own != before.end()) before.erase(own);
            _rows.back()->Object()->SetSiblingIndex(top + place);
            _rows.back()->Init(first + place, *player);
        }
        for (const Ref<ScoreItem>& gone : before) gone->Object()->Destroy();
    }

private:
    Ref<SceneObject> _template;  // copied for each
    std::vector<Ref<ScoreItem>> _rows;

    Ref<ScoreItem> AddRow() const {
        const Ref<SceneObject> row = Copy(_template, At(_template->Parent()));
        row->SetActive(true);
        return row->Get<ScoreItem>();
    }

    DESCRIBE(ScoreRows, (Component), (), (_template))
};
