#pragma once
#include <string>

enum class Key;
enum class Platform { Desktop, Android, IPhone };

// The machine that the game runs on, and what it does for the game.
class Device {
public:
    static Platform RunningPlatform();  // Android while the game is played as on a phone
    static int Memory();                // in megabytes
    static std::string Language();      // in English: "Ukrainian"
    static std::string Version();       // of the game
    // What the player's keyboard writes with the key of a letter, such
    // as "A" with Key::Q in France; empty where it has no Latin letters.
    static std::string WrittenWith(Key key);

    // Answers whether it is opened: only addresses of the web are, and only where there is a program for them.
    static bool OpenWebPage(const std::string& address);
    static std::string Clipboard();
    static void SetClipboard(const std::string& text);
    static void KeepAwake(bool awake);

    // Only phones can do these; here nothing happens.
    static void Pulse() {}
    static void Share(const std::string& /*text*/) {}
};
