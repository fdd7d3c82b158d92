#pragma once
#include "Engine/Engine.h"

// What to say when the others can't be reached any more. Whoever runs the rooms himself needs no advice about the internet, and a guest depends on
// his host's game as well. When that ends while he stands in the garage, he reads so there.
class LostWay : public Component {
public:
    static std::string Why(const std::string& elsewhere);  // the key of what others read

private:
    void OnCreated() override { Start(TellOfHost()), Start(LearnHostsName()); }
    static Routine TellOfHost();
    static Routine LearnHostsName();

    DESCRIBE(LostWay, (Component), ())
};
