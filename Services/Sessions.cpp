#include "Sessions.h"

#include "Engine/Text/Guid.h"

int Sessions::Enter(Send send) {
    const std::lock_guard guard(_lock);
    _there.emplace_back(++_last, std::move(send));
    return _last;
}
void Sessions::Leave(int number) {
    const std::lock_guard guard(_lock);
    std::erase_if(_there, [number](const auto& one) { return one.first == number; });
}
void Sessions::SendToAll(const std::string& frame) {
    const std::lock_guard guard(_lock);
    for (const auto& [number, send] : _there) send(frame);
}

std::string Sessions::Answer(const std::string& frame) {
    constexpr char registration = 100, registered = 55;
    if (frame.size() < 2 || frame[1] != registration) return "";
    const Guid session = Guid::Make();
    return std::string{0, registered, 1} + std::string(session.bytes.begin(), session.bytes.end());
}
