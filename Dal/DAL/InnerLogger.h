#pragma once
#include <memory>
#include <string>

namespace DAL {
    // Where the backend client writes what it has to say; the game supplies it.
    class IInnerLogger {
    public:
        virtual ~IInnerLogger() = default;
        virtual void Error(const std::string& message) = 0;
        virtual void Information(const std::string& message) = 0;
    };

    // Every line of the backend client goes through here. Until a logger is given nothing is written.
    class InnerLogger {
    public:
        static void Init(std::shared_ptr<IInnerLogger> innerLogger);
        static void Error(const std::string& message);
        static void Information(const std::string& message);
        // For whoever reads the log later: the player is told elsewhere, if at all.
        static void Warning(const std::string& message);

        // A JSON text, or what is left of one, without the values that
        // let their reader act as the player, or that name people.
        static std::string WithoutSecrets(std::string json);
    };

    class ConsoleInnerLogger : public IInnerLogger {
    public:
        bool IsDebug = false;
        void Error(const std::string& message) override;
        void Information(const std::string& message) override;
    };
}
