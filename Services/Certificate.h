#pragma once
#include <string>

// The certificate that the services show, for the address where others reach them and for this machine itself. It is
// made at their first start, and anew when it is of no use or for another address; their key stays the same.
struct Certificate {
    std::string certificateFile, keyFile;
    static Certificate Get(const std::string& address);
};
