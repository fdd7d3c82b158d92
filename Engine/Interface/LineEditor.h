#pragma once
#include <memory>
#include <string>
#include <vector>

#include "Engine/Input/Key.h"

// A line of text under the hands of whoever writes it: where he is in it, what he has chosen, and what keys and the
// mouse do to it. Places count characters.
class LineEditor {
public:
    LineEditor();

    const std::u32string& Text() const;
    void SetText(const std::u32string& text);  // he goes on at its end
    size_t Cursor() const;
    struct Span {
        size_t from, to;
    };
    Span Chosen() const;

    // In place of what is chosen. What goes beyond the limit is left out.
    void Insert(std::u32string text, size_t limit);
    void Press(Key key, bool shift, bool control);  // those that move, choose, delete and take back
    // Says where a finger is, and where each character ends. `on`: it chooses what it moves over.
    void Point(float place, const std::vector<float>& ends, bool on);

private:
    struct State;
    std::shared_ptr<State> _state;
};
