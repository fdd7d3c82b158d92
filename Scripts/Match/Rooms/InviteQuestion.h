#pragma once
#include <deque>

#include "Engine/Engine.h"

// Asks the player whether he wants to play with somebody: to join his squad, or to let him into his own. One question
// at a time, in the garage, and never in place of another one that he is answering, or while his hands are busy: then
// he is asked afterwards. Whom he refuses for today is silent. Strangers, however many there are, don't ask again and
// again: from the second one of a visit on he can refuse all of them at once.
class InviteQuestion : public Component {
public:
    enum class Answer { Yes, No, Silence };
    struct Question {
        std::string player, text;
        float seconds = 0;  // for the answer; 0: he has come to this machine, and waits
        std::function<bool()> isStillOpen;
        Callback<Answer> onAnswer;
        int missed = 0;              // how often he was silent
        double came = Time::Real();  // when he could first have been asked
    };
    static std::string Marked(const std::string& name);  // for the text

    static bool RefusesToday(const std::string& player);
    static bool RefusesStrangers(const std::string& player);  // of whom he is one
    bool MayComeFrom(const std::string& player) const;
    // As soon as the player is free. Who is silent because he is away is asked again when he is back at his keys, and
    // once more after a minute, unless a stranger has asked.
    void Ask(const Question& question);
    // The player invites him, too: that is a yes, if his question still waits
    bool AnswerByInviting(const std::string& player);

private:
    std::deque<Question> _waiting;
    std::string _asks;  // the one whose question is open
    double _pressed = -1000;
    int _strangers = 0;  // that have asked in this visit

    void OnCreated() override;
    void OnFrame() override;
    bool HasTurn(const Question& question) const;
    void Show(const Question& question);
    Routine AskAgain(Question question);

    DESCRIBE(InviteQuestion, (Component), ())
};
