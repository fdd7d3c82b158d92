#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"

// Beside a label: the number that is written into it, such as "+25", is counted up to from 0, and one hears each coin.
// It takes the room of the whole number at once.
class CountsUp : public Component {
public:
    float seconds = 0.7f;

private:
    std::string _shown, _sign;
    int _number = 0;
    float _time = 0, _coin = 0;  // seconds; when the next one falls

    void OnFrame() override;
    void Begin(const std::string& text);

    DESCRIBE(CountsUp, (Component), (seconds))
};
