#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

namespace Orvane {

/// Serves bundles over HTTP, on loopback only.
class BundleServer {
public:
    explicit BundleServer(std::filesystem::path folder);
    ~BundleServer();

    /// "http://127.0.0.1:PORT"
    std::string Address() const;

    /// Every request fails from now on.
    void SetFailing(bool failing);
    /// Answers with the right number of wrong bytes for this file.
    void SetLying(const std::string& key);
    /// Fails after so many files have been sent; -1 is never.
    void SetFilesLeft(int count);
    /// Breaks off in the middle of this file.
    void SetCuttingOff(const std::string& key);
    /// How often anything has been asked for.
    int Asked() const;
    /// What has been asked for, as far as it could be served.
    std::vector<std::string> Served() const;

private:
    struct Impl;
    std::unique_ptr<Impl> impl;
};

}  // namespace Orvane
