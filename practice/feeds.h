#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace Orvane {

/// Answers web addresses with texts, on loopback only.
class Feeds {
public:
    /// `read` gives what stands at a path, such as "/comment/501"; it is called on threads of its own.
    explicit Feeds(std::function<std::optional<std::string>(const std::string& path)> read);
    ~Feeds();
    /// "http://127.0.0.1:PORT"
    std::string Address() const;

private:
    struct Impl;
    std::unique_ptr<Impl> impl;
};

}  // namespace Orvane
