/*
 * Watches the label's text and counts up to any number that somebody else writes there, with its
 * own last output in _shown telling the two apart.
 */
#include "CountsUp.h"

#include <charconv>

void CountsUp::OnFrame() {
    const Ref<Label> label = Object()->Get<Label>();
    if (label->Text() != _shown) Begin(label->Text());
    if (_time >= seconds) return;
    _time += Time::RealDelta();
    constexpr float apart = 0.09f;
    if (_number > 0 && _time >= _coin) {
        _coin += apart;
        Sounds::Play(Sound::Find("interface/coin-count"));
    }
    _shown = _sign + std::to_string(int(float(_number) * Clamp01(_time / seconds)));
    label->SetText(_shown);
}

void CountsUp::Begin(const std::string& text) {
    _shown = text;
    _coin = 0;
    const size_t digits = std::min(text.find_first_of("0123456789"), text.size());
    _sign = text.substr(0, digits);
    const auto [end, error] = std::from_chars(text.data() + digits, text.data() + text.size(), _number);
    // "+25" is split into "+" and 25, and halfway shows "+12". "25 coins" goes on after its
    // digits, so it is left alone.
    _time = error == std::errc() && end == text.data() + text.size() ? 0 : seconds;  // what is no number stays
    const Ref<Label> label = Object()->Get<Label>();
    label->SetWidth({});
    label->SetWidth(Length::Fixed(float(label->Width())));
}
