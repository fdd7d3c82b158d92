/*
 * Carries out HTTP requests on one background thread, which drives them all together through
 * curl's multi interface. A request goes into a locked list, the thread begins it, gathers its
 * body in a Transfer and, when curl is done, hands the result to the main loop, where the
 * request's fields are filled and its callback runs. The thread starts with the first request;
 * after Stop, a later request starts it again. IsAnybodyAt stays outside all this and blocks its
 * caller.
 */
#include "Http.h"

#include <curl/curl.h>

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <thread>

#include "Engine/Log/Log.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/RunState.h"

namespace {
    constexpr long SecondsToConnect = 10, SecondsOfSilence = 30, MostRedirects = 5;
    // 128 << 20 is 134,217,728 bytes, held in memory for each answer at most.
    constexpr size_t LargestBody = 128 << 20;
    // The system's proxy knows no way to this machine, and none to its neighbors.
    constexpr const char* AllHosts = "*";

    std::string certificates;
    const RunState quiet(&Http::Stop);  // no request reaches into the next run
    BEGINS_ANEW(certificates)

    std::string WithoutDigits(std::string text) {
        std::erase_if(text, [](char c) { return c >= '0' && c <= '9'; });
        return text;
    }
}

// The thread that talks to the outside. Requests come in through a list; answers leave as results for the main loop.
class HttpWorker {
public:
    static HttpWorker& Instance() {
        static HttpWorker worker;
        return worker;
    }
    ~HttpWorker() { Stop(); }

    // The thread exists exactly while it is joinable, so the first request, or the first after
    // Stop, starts it. The multi handle must be there before the thread that uses it. The wakeup
    // ends a poll under way, or the next one if none is, so a new request need not wait out the
    // second.
    void Add(std::shared_ptr<HttpRequest> request) {
        std::lock_guard guard(_lock);
        _waiting.push_back(std::move(request));
        if (!_thread.joinable()) {
            _stopping = false;
            _multi = curl_multi_init();
            _thread = std::thread([this] { Run(); });
        }
        curl_multi_wakeup(_multi);
    }

    void Stop() {
        {
            // The lock must be free again before the join: Run takes it to see that it should
            // stop, and would otherwise wait for ever.
            std::lock_guard guard(_lock);
            if (!_thread.joinable()) return;
            _stopping = true;
            _waiting.clear();
            curl_multi_wakeup(_multi);
        }
        _thread.join();
        curl_multi_cleanup(_multi);
    }

private:
    // Owns what curl only points to while a request runs: it copies neither the form nor the
    // header list. So this must outlive the curl handle.
    struct Transfer {
        std::shared_ptr<HttpRequest> request;
        std::string form, body;
        curl_slist* headers = nullptr;
        bool tooLarge = false;
        ~Transfer() { curl_slist_free_all(headers); }
    };

    void Run() {
        while (true) {
            std::vector<std::shared_ptr<HttpRequest>> begun;
            {
                // Held only for the swap, so that Add never waits for the network.
                std::lock_guard guard(_lock);
                if (_stopping) break;
                begun.swap(_waiting);
            }
            for (auto& request : begun) Begin(std::move(request));
            int running = 0, left = 0;
            curl_multi_perform(_multi, &running);
            // Both values are read from the message before Finish is entered, which matters
            // because the message is gone once its handle is removed.
            while (CURLMsg* message = curl_multi_info_read(_multi, &left))
                if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
            // Sleeps until a socket stirs, a wakeup comes or a second has passed.
            curl_multi_poll(_multi, nullptr, 0, 1000, nullptr);
        }
        // Requests still under way are dropped without an answer. The list is left empty for the
        // next thread.
        for (CURL* handle : std::exchange(_running, {})) Drop(handle);
    }

    void Begin(std::shared_ptr<HttpRequest> request) {
        CURL* handle = curl_easy_init();
        auto* transfer = new Transfer{std::move(request), {}, {}, nullptr, false};
        const HttpRequest& sent = *transfer->request;
        // Finish and Drop get only the curl handle and find the Transfer again through this
        // pointer.
        curl_easy_setopt(handle, CURLOPT_PRIVATE, transfer);
        curl_easy_setopt(handle, CURLOPT_URL, sent._url.c_str());
        // Neither an address nor a redirect can make curl open a local file or speak another
        // protocol.
        curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(handle, CURLOPT_NOPROXY, AllHosts);
        // A form is not sent on to another place. Its redirect, say status 302, arrives as the
        // answer, and without an error, since only 400 and above count as one.
        curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, sent._isPost ? 0L : 1L);
        curl_easy_setopt(handle, CURLOPT_MAXREDIRS, MostRedirects);
        // Curl unpacks the answer itself, so the size limit counts unpacked bytes.
        curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "gzip, deflate");
        curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT, SecondsToConnect);
        // There is no limit on the whole time: a long download may go on as long as it flows. Only
        // less than one byte a second for 30 seconds ends it.
        curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, 1L);
        curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, SecondsOfSilence);
        // Signals for timeouts would disturb the other threads of the process.
        curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
        if (!certificates.empty()) curl_easy_setopt(handle, CURLOPT_CAINFO, certificates.c_str());
        if (sent._isPost) {
            transfer->form = Http::EncodeForm(sent._fields);
            // An empty value removes the header. Otherwise curl may ask leave before it sends a
            // larger form, and wait for an answer that some servers never give.
            transfer->headers = curl_slist_append(nullptr, "Expect:");
            for (const auto& [name, value] : sent._headers)
                transfer->headers = curl_slist_append(transfer->headers, (name + ": " + value).c_str());
            curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer->headers);
            curl_easy_setopt(handle, CURLOPT_POSTFIELDS, transfer->form.c_str());
            curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE, long(transfer->form.size()));
        }
        curl_easy_setopt(handle, CURLOPT_WRITEDATA, transfer);
        // The plus turns the lambda into a plain function pointer; curl_easy_setopt takes variadic
        // arguments and could not convert it.
        curl_easy_setopt(
            handle, CURLOPT_WRITEFUNCTION, +[](char* data, size_t size, size_t count, Transfer* to) -> size_t {
                // A body of exactly 134,217,728 bytes still passes, one byte more does not.
                // Returning 0 for a piece that holds bytes makes curl give up the transfer.
                to->tooLarge = to->body.size() + size * count > LargestBody;
                if (to->tooLarge) return 0;
                to->body.append(data, size * count);
                return size * count;
            });
        curl_multi_add_handle(_multi, handle);
        _running.push_back(handle);
    }

    // The size is looked at first, because curl would only report a failed write. The status stays
    // 0 when no answer came.
    void Finish(CURL* handle, CURLcode result) {
        Transfer* transfer = nullptr;
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_PRIVATE, &transfer);
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        std::string error;
        if (transfer->tooLarge) error = "the answer is too large";
        else if (result != CURLE_OK) error = WithoutDigits(curl_easy_strerror(result));
        else if (status >= 400) error = "HTTP status " + std::to_string(status);

        // The request's results are written on the main loop alone, so code there reads them
        // without a lock. The lambda shares the request, which therefore outlives the Transfer
        // deleted below.
        Frame::Later([request = transfer->request, body = std::move(transfer->body), error, status]() mutable {
            request->_status = int(status);
            request->_body = std::move(body);
            request->_error = std::move(error);
            request->_done = true;
            // Taken out of the request first: a callback that captured its own request would
            // otherwise keep it alive for ever.
            std::exchange(request->_callback, {})(*request);
        });
        // Must leave the list here, or the end of Run would drop the same handle a second time.
        std::erase(_running, handle);
        Drop(handle);
    }

    void Drop(CURL* handle) {
        Transfer* transfer = nullptr;
        curl_easy_getinfo(handle, CURLINFO_PRIVATE, &transfer);
        // In this order: curl wants a handle out of the multi before it is cleaned up, and it may
        // use form and headers until then.
        curl_multi_remove_handle(_multi, handle);
        curl_easy_cleanup(handle);
        delete transfer;
    }

    std::mutex _lock;
    std::vector<std::shared_ptr<HttpRequest>> _waiting;
    bool _stopping = false;
    CURLM* _multi = nullptr;
    std::thread _thread;
    std::vector<CURL*> _running;  // touched by the thread only
};

Until HttpRequest::Done() const {
    // Holding the request itself lets a routine wait for it even if nobody else keeps it.
    return Until([self = shared_from_this()] { return self->_done; });
}

Http::Request Http::Get(const std::string& url, Callback<const HttpRequest&> callback) {
    auto request = std::make_shared<HttpRequest>();
    request->_url = url;
    request->_callback = std::move(callback);
    return Send(request);
}

Http::Request Http::Post(const std::string& url, HttpRequest::Fields fields, Callback<const HttpRequest&> callback,
    HttpRequest::Fields headers) {
    auto request = std::make_shared<HttpRequest>();
    request->_url = url;
    request->_fields = std::move(fields);
    request->_headers = std::move(headers);
    request->_isPost = true;
    request->_callback = std::move(callback);
    return Send(request);
}

Http::Request Http::Send(std::shared_ptr<HttpRequest> request) {
    HttpWorker::Instance().Add(request);
    return request;
}

// Writes name=value pairs joined by "&". The value "a b&c" becomes "a+b%26c": the space turns into
// a plus, and "&", byte 0x26, into its two hex digits. Bytes above 127 are escaped one by one, and
// the cast keeps them from being negative as an index.
std::string Http::EncodeForm(const HttpRequest::Fields& fields) {
    const auto staysAsItIs = [](char c) {
        const bool isLetter = (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
        return isLetter || (c >= '0' && c <= '9') || c == '-' || c == '_' || c == '.' || c == '*';
    };
    const auto encode = [&](std::string& to, const std::string& text) {
        for (const char c : text) {
            if (staysAsItIs(c)) to += c;
            else if (c == ' ') to += '+';
            else {
                to += '%';
                to += "0123456789ABCDEF"[uint8_t(c) >> 4];
                to += "0123456789ABCDEF"[uint8_t(c) & 15];
            }
        }
    };
    std::string form;
    for (const auto& [name, value] : fields) {
        if (!form.empty()) form += '&';
        encode(form, name);
        form += '=';
        encode(form, value);
    }
    return form;
}

void Http::TrustCertificates(const std::string& file) { certificates = file; }
const std::string& Http::TrustedCertificates() { return certificates; }
bool Http::IsAnybodyAt(const std::string& url, const std::string& certificates) {
    constexpr long patience = 4;  // seconds
    const std::unique_ptr<CURL, void (*)(CURL*)> call(curl_easy_init(), &curl_easy_cleanup);
    curl_easy_setopt(call.get(), CURLOPT_URL, url.c_str());
    curl_easy_setopt(call.get(), CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(call.get(), CURLOPT_NOPROXY, AllHosts);
    // Stops once the connection stands, for https after the certificate has been checked; no
    // request is sent.
    curl_easy_setopt(call.get(), CURLOPT_CONNECT_ONLY, 1L);
    curl_easy_setopt(call.get(), CURLOPT_CONNECTTIMEOUT, patience);
    curl_easy_setopt(call.get(), CURLOPT_NOSIGNAL, 1L);
    if (!certificates.empty()) curl_easy_setopt(call.get(), CURLOPT_CAINFO, certificates.c_str());
    return curl_easy_perform(call.get()) == CURLE_OK;
}
void Http::Stop() { HttpWorker::Instance().Stop(); }
