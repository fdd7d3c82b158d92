#pragma once
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "Engine/Events/Callback.h"
#include "Engine/Routines/Routine.h"

// One request over HTTP or HTTPS. It is answered on the main
// loop; a routine can wait for it: `co_await request->Done();`
class HttpRequest : public std::enable_shared_from_this<HttpRequest> {
public:
    using Fields = std::vector<std::pair<std::string, std::string>>;

    bool IsDone() const { return _done; }
    bool Succeeded() const { return _done && _error.empty(); }
    int Status() const { return _status; }  // 0 when no answer came
    const std::string& Body() const { return _body; }
    // Holds the number of a status of 400 or more; texts of the
    // transport hold no digits, so that nobody reads a status into them.
    const std::string& Error() const { return _error; }
    Until Done() const;

private:
    friend class Http;
    friend class HttpWorker;
    std::string _url, _body, _error;
    Fields _fields, _headers;
    bool _isPost = false, _done = false;
    int _status = 0;
    Callback<const HttpRequest&> _callback;
};

// Sends requests from a thread of its own, any number at once. Certificates are always checked.
class Http {
public:
    using Request = std::shared_ptr<const HttpRequest>;

    static Request Get(const std::string& url, Callback<const HttpRequest&> callback = {});
    // A form, with its fields in this order.
    static Request Post(const std::string& url, HttpRequest::Fields fields, Callback<const HttpRequest&> callback = {},
        HttpRequest::Fields headers = {});
    static std::string EncodeForm(const HttpRequest::Fields& fields);

    // Whom to trust besides the system's own authorities: a file in PEM form.
    static void TrustCertificates(const std::string& file);
    static const std::string& TrustedCertificates();

    // Whether somebody takes calls there whom these certificates
    // vouch for. Blocks, for some seconds at most. For any thread.
    static bool IsAnybodyAt(const std::string& url, const std::string& certificates);

    // Ends the thread. What has not been answered never will be.
    static void Stop();

private:
    static Request Send(std::shared_ptr<HttpRequest> request);
};
