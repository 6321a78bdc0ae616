/*
 * Serves the texts of a callback over HTTP: the constructor starts a listening thread and returns
 * once it runs, and the destructor stops and joins it.
 */
#include "practice/feeds.h"

#include <httplib.h>

#include <thread>

namespace Orvane {

struct Feeds::Impl {
    httplib::Server http;
    int port = 0;
    std::thread thread;
};

Feeds::Feeds(std::function<std::optional<std::string>(const std::string& path)> read) : impl(std::make_unique<Impl>()) {
    impl->http.Get(".*", [read = std::move(read)](const httplib::Request& request, httplib::Response& response) {
        // No value becomes a 404, while an empty text is still a good answer.
        if (auto text = read(request.path)) response.set_content(*text, "text/plain; charset=utf-8");
        else response.status = 404;
    });
    impl->port = impl->http.bind_to_any_port("127.0.0.1");
    impl->thread = std::thread([this] { impl->http.listen_after_bind(); });
    while (!impl->http.is_running()) std::this_thread::yield();
}

Feeds::~Feeds() {
    impl->http.stop();
    impl->thread.join();
}

std::string Feeds::Address() const {
    return "http://127.0.0.1:" + std::to_string(impl->port);
}

}  // namespace Orvane
