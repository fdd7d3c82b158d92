#pragma once
#include <string>

// For today the player wants to hear nothing of somebody, or of all strangers. It lasts over restarts.
class Refusal {
public:
    static Refusal Of(const std::string& player) { return Refusal(player); }
    static Refusal OfStrangers() { return Refusal("strangers"); }

    bool Lasts() const;
    void Begin() const;
    void End() const;

private:
    explicit Refusal(const std::string& whom) : _key("DontGroup_" + whom) {}
    std::string _key;
};
