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
    std::string lying;
    int filesLeft = -1;
    std::vector<std::string> served;
    std::thread thread;

    void Answer(const httplib::Request& request, httplib::Response& response) {
        std::lock_guard guard(lock);
        std::string name = request.path.substr(1);
        auto bytes = IsInnerPath(name) ? ReadFile(folder / name) : std::nullopt;
        bool bundle = !name.ends_with("version.txt");
        if (failing || (bundle && filesLeft == 0)) {
            response.status = 500;
        } else if (!bytes) {
            response.status = 404;
        } else {
            if (bundle && filesLeft > 0) --filesLeft;
            if (!lying.empty() && name.ends_with(lying)) std::fill(bytes->begin(), bytes->end(), 'x');
            served.push_back(name);
            response.set_content(std::move(*bytes), "application/octet-stream");
        }
    }
};

BundleServer::BundleServer(std::filesystem::path folder) : impl(std::make_unique<Impl>()) {
    impl->folder = std::move(folder);
    impl->http.Get(".*", [this](const httplib::Request& request, httplib::Response& response) { impl->Answer(request, response); });
    impl->port = impl->http.bind_to_any_port("127.0.0.1");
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

void BundleServer::SetFilesLeft(int count) {
    std::lock_guard guard(impl->lock);
    impl->filesLeft = count;
}

std::vector<std::string> BundleServer::Served() const {
    std::lock_guard guard(impl->lock);
    return impl->served;
}

}  // namespace Orvane
