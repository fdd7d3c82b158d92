#pragma once
#include <string>

// The certificate that the services show. It is made at their first start, for this machine only.
struct Certificate {
    std::string certificateFile, keyFile;
    static Certificate In(const std::string& folder);
};
