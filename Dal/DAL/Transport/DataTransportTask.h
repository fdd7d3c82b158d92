#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "Engine/Describe/Describe.h"

namespace DAL {
    // One request that is ready to be sent: the fields of its form, in order, and the whole address.
    struct DataTransportTask {
        std::vector<std::pair<std::string, std::string>> Parameters;
        std::string Address;

        // Empty when there is none.
        std::string Field(std::string_view name) const {
            for (const auto& [field, value] : Parameters)
                if (field == name) return value;
            return {};
        }
        // The address below that of the backend, which may move.
        std::string Route() const { return Address.substr(Address.find('/', Address.find("//") + 2) + 1); }

        DESCRIBE(DataTransportTask, (), (Parameters, Address))
    };

    using TextCallback = std::function<void(const std::string&)>;
    // Sends a task in a way of its own. The first callback takes the answer, the second one what went wrong; both may be absent.
    using CustomRequesterToServer = std::function<void(const DataTransportTask& task, TextCallback callback, TextCallback failCallback)>;
}
