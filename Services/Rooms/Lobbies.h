/*
 * Gives each version of the game a Lobby of its own, made when somebody first asks for it, so Find
 * turns no version away.
 */
#pragma once
#include "Lobby.h"

// One for each version of the game.
class Lobbies : public Houses {
public:
    explicit Lobbies(std::function<double()> clock) : _clock(std::move(clock)) {}
    std::shared_ptr<House> Find(const std::string& version) override {
        std::shared_ptr<Lobby>& lobby = _lobbies[version];
        if (!lobby) lobby = std::make_shared<Lobby>(_clock);
        return lobby;
    }
    void LookAround() override {
        // Whoever still holds the shared pointer keeps his lobby alive after this.
        std::erase_if(_lobbies, [](const auto& entry) { return entry.second->IsEmpty(); });
        for (auto& [version, lobby] : _lobbies) lobby->TellOfRooms();
    }

private:
    const std::function<double()> _clock;
    std::map<std::string, std::shared_ptr<Lobby>> _lobbies;
};
