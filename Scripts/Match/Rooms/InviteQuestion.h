#pragma once
#include <map>

#include "Engine/Engine.h"

// Asks the player whether he wants to join somebody's squad: one question at a time, and never in place of another one that he is answering. Whom he
// refuses for today is silent, and strangers, however many there are, don't ask again and again.
class InviteQuestion : public Component {
public:
    enum class Answer { Yes, No, Silence };

    static bool RefusesToday(const std::string& leader);
    bool MayComeFrom(const std::string& leader) const;
    // As soon as he is free. If that takes too long, or he has found a squad meanwhile, nobody hears an answer.
    void Ask(const std::string& leader, const std::string& name, const Callback<Answer>& onAnswer);
    void Forget(const std::string& leader);  // he may ask again at once

private:
    std::map<std::string, double> _askedBy;  // when the player last saw the question of each leader
    double _askedByStranger = -1000;
    bool _isAsked = false;
    Routine _asking;

    Routine AskWhenFree(std::string leader, std::string name, Callback<Answer> onAnswer);
    void Show(const std::string& leader, const std::string& name, double end, const Callback<Answer>& onAnswer);

    DESCRIBE(InviteQuestion, (Component), ())
};
