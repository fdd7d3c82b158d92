#pragma once
#include "ScoreItem.h"

// A list of those who take part in a match, one below the other in the
// order in which they are given; first: the place of the one above.
class ScoreRows : public Component {
public:
    void Show(const std::vector<std::shared_ptr<VirtualPlayer>>& players, int first = 1) {
        while (_rows.size() > players.size()) {
            _rows.back()->Object()->Destroy();
            _rows.pop_back();
        }
        while (_rows.size() < players.size()) _rows.push_back(AddRow());
        for (size_t i = 0; i < players.size(); i++) _rows[i]->Init(first + int(i), *players[i]);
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
