#pragma once
#include <string_view>

#include "Engine/Describe/Describe.h"

// Records that have a data file of their own, such as settings. Its outermost element is named like the class.
class Records {
public:
    // Sets the fields that the file names. False when there is no such file, which is no error.
    template <class T>
    static bool Read(std::string_view path, T& record) {
        return Read(path, ClassOf<T>(), &record);
    }

private:
    static bool Read(std::string_view path, const Class& recordClass, void* record);
};
