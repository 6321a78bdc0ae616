/*
 * Runs a small HTTP server over a folder, with faults that can be switched on while it runs. The
 * constructor binds a free port and starts a listening thread. Each request goes through
 * Impl::Answer, which reads the file and then chooses, under the lock, between an error, a broken
 * transfer and a full answer. The setters and counters take the same lock, as requests are
 * answered on other threads.
 */
#include "practice/bundle_server.h"

#include <httplib.h>

#include <mutex>

#include "platform/files.h"

namespace Orvane {

struct BundleServer::Impl {
    std::filesystem::path folder;
    httplib::Server http;
    int port = 0;
    mutable std::mutex lock;
    bool failing = false;
    std::string lying, cuttingOff;
    int filesLeft = -1, asked = 0;
    std::vector<std::string> served;
    std::thread thread;

    // Every name ends with the empty string, so an empty key has to be ruled out to mean "no
    // file".
    static bool Means(const std::string& key, const std::string& name) { return !key.empty() && name.ends_with(key); }

    void Answer(const httplib::Request& request, httplib::Response& response) {
        std::string name = request.path.substr(1);
        // Read before the lock is taken, so that a slow read holds up no other request.
        auto bytes = IsInnerPath(name) ? ReadFile(folder / name) : std::nullopt;
        // Version and signature files are still answered when filesLeft is 0, and use none of it
        // up.
        bool bundle = !name.ends_with("version.txt") && !name.ends_with(".sig");
        std::lock_guard guard(lock);
        ++asked;
        if (failing || (bundle && filesLeft == 0)) {
            response.status = 500;
        } else if (!bytes) {
            response.status = 404;
        } else if (Means(cuttingOff, name)) {
            // The full size is announced, but the second call comes with a position above 0 and
            // returns false, which ends the transfer: of 1000 bytes, 500 arrive.
            response.set_content_provider(bytes->size(), "application/octet-stream",
                                          [half = bytes->substr(0, bytes->size() / 2)](size_t at, size_t, httplib::DataSink& sink) {
                                              return at == 0 && sink.write(half.data(), half.size());
                                          });
        } else {
            if (bundle && filesLeft > 0) --filesLeft;
            if (Means(lying, name)) std::fill(bytes->begin(), bytes->end(), 'x');
            served.push_back(name);
            response.set_content(*bytes, "application/octet-stream");
        }
    }
};

BundleServer::BundleServer(std::filesystem::path folder) : impl(std::make_unique<Impl>()) {
    impl->folder = std::move(folder);
    impl->http.Get(".*", [this](const httplib::Request& request, httplib::Response& response) { impl->Answer(request, response); });
    impl->http.set_tcp_nodelay(true);
    impl->port = impl->http.bind_to_any_port("127.0.0.1");
    // Waiting until the server runs lets callers use Address() at once, and the destructor's
    // stop() meets a running server.
    impl->thread = std::thread([this] { impl->http.listen_after_bind(); });
    while (!impl->http.is_running()) std::this_thread::yield();
}

BundleServer::~BundleServer() {
    impl->http.stop();
    impl->thread.join();
}

std::string BundleServer::Address() const {
    return "http://127.0.0.1:" + std::to_string(impl->port);
}

void BundleServer::SetFailing(bool failing) {
    std::lock_guard guard(impl->lock);
    impl->failing = failing;
}

void BundleServer::SetLying(const std::string& key) {
    std::lock_guard guard(impl->lock);
    impl->lying = key;
}

void BundleServer::SetCuttingOff(const std::string& key) {
    std::lock_guard guard(impl->lock);
    impl->cuttingOff = key;
}

int BundleServer::Asked() const {
    std::lock_guard guard(impl->lock);
    return impl->asked;
}

void BundleServer::SetFilesLeft(int count) {
    std::lock_guard guard(impl->lock);
    impl->filesLeft = count;
}

std::vector<std::string> BundleServer::Served() const {
    std::lock_guard guard(impl->lock);
    return impl->served;
}

}  // namespace Orvane
