#include <algorithm>
#include <mutex>

#include "DriverLine.h"
#include "Engine/Log/Log.h"
#include "Engine/Scenes/Scene.h"
#include "Engine/Time/Time.h"
#include "FindObject.h"

namespace {
    constexpr double Patience = 30;  // seconds, unless the line says otherwise

    // The log lines that no `wait log` has passed yet.
    class Heard {
    public:
        Heard() {
            Log::Listen([this](Log::Kind, const std::string& text) {
                std::lock_guard guard(_lock);
                _lines.push_back(text);
            });
        }
        bool Pass(const std::string& text) {
            std::lock_guard guard(_lock);
            for (size_t i = 0; i < _lines.size(); i++) {
                if (_lines[i].find(text) == std::string::npos) continue;
                _lines.erase(_lines.begin(), _lines.begin() + long(i) + 1);
                return true;
            }
            return false;
        }

    private:
        std::mutex _lock;
        std::vector<std::string> _lines;
    } heard;

    bool HasCome(const std::string& kind, const std::string& name) {
        if (kind == "scene") return std::ranges::count(Scenes::All(), name, &Scene::Name);
        if (kind == "object") return bool(FindObject(name));
        if (kind == "log") return heard.Pass(name);
        throw BadValue("\"" + kind + "\" is neither a number of seconds nor scene, object or log");
    }

    DriverTask Wait(Words words) {
        const std::string kind = words.Next();
        const double start = Time::Real();
        if (!words.AreLeft()) {
            const double seconds = Value(kind).As<double>();
            while (Time::Real() - start < seconds - 1e-6) co_await NextFrame();
            co_return "";
        }

        const std::string name = words.Next();
        const double seconds = words.NextOr(Patience);
        while (!HasCome(kind, name)) {
            if (Time::Real() - start >= seconds) throw BadValue("it did not come within " + PrintText(seconds) + " s");
            co_await NextFrame();
        }
        co_return "after " + PrintText(float(Time::Real() - start)) + " s";
    }
    const DriverLine wait("wait", "SECONDS | scene NAME [SECONDS] | object PATH [SECONDS] | log TEXT [SECONDS]", &Wait);
}
