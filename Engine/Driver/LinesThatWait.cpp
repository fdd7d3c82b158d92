/*
 * Holds up the lines that follow until a time has passed or a scene, an object or a log line has
 * come. The condition is asked anew each frame, and waiting too long fails the line.
 */
#include <algorithm>

#include "DriverLine.h"
#include "Engine/Scenes/Scene.h"
#include "Engine/Time/Time.h"
#include "FindObject.h"
#include "HeardLines.h"

namespace {
    constexpr double Patience = 30;  // seconds, unless the line says otherwise

    bool HasCome(const std::string& kind, const std::string& name) {
        if (kind == "scene") return std::ranges::count(Scenes::All(), name, &Scene::Name);
        if (kind == "object") return bool(FindObject(name));
        // A match uses up the log lines as far as it goes, so waiting for the same text again
        // needs a later line.
        if (kind == "log") return HeardLines::Pass(name);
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
        // Asked before the time is checked, so what is already there succeeds even with 0 seconds.
        while (!HasCome(kind, name)) {
            if (Time::Real() - start >= seconds) throw BadValue("it did not come within " + PrintText(seconds) + " s");
            co_await NextFrame();
        }
        co_return "after " + PrintText(float(Time::Real() - start)) + " s";
    }
    const DriverLine wait("wait", "SECONDS | scene NAME [SECONDS] | object PATH [SECONDS] | log TEXT [SECONDS]", &Wait);
}
