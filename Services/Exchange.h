#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// What is asked of the services, and what they answer.
struct Request {
    using Fields = std::vector<std::pair<std::string, std::string>>;

    std::string path;                                        // "api/time"
    Fields fields;                                           // of the form, in order
    bool isTooLong = false;                                  // the form: it has none of them. See FormLimits
    Fields notes;                                            // those headers that are for us: see DAL::Notes
    std::string address;                                     // of the machine that asks
    bool isFromHere = false;                                 // from this machine
    std::string host = "localhost";                          // by which he reaches it
    std::function<bool()> isGivenUp = [] { return false; };  // whether the one who asked has gone meanwhile

    // Of the address that was asked for, and the form that came with it.
    static Request Read(std::string_view target, std::string_view form);

    // Empty when there is none.
    const std::string& Field(const std::string& name) const { return Find(fields, name); }
    const std::string& Note(const std::string& name) const { return Find(notes, name); }

private:
    static const std::string& Find(const Fields& all, const std::string& name) {
        static const std::string none;
        for (const auto& [field, value] : all)
            if (field == name) return value;
        return none;
    }
};

struct Answer {
    int status = 200;
    std::string body, type = "application/json";
};
