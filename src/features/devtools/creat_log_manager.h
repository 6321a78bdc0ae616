#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace Orvane {

/// The text log of the battle checks: "Kelmo/info" among the device's saves. The file always has every line of this run.
class CreatLogManager {
public:
    static CreatLogManager& Instance();

    /// Makes the file, empty, when there is none.
    std::filesystem::path SavePath() const;
    /// With date and time.
    void SetInfo(std::string_view line);
    std::string Reader() const;
    /// The next line brings the earlier ones back.
    void ClearAll() const;

    /// In the device's own form.
    static std::string LocalTime();

private:
    std::string written;
};

}  // namespace Orvane
