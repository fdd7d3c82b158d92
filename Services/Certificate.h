#pragma once
#include <string>

// The certificate that the services show. It is made at their first start, for this machine only, and anew when it is of no use.
struct Certificate {
    std::string certificateFile, keyFile;
    static Certificate Get();
};
