/*
 * Keeps a count for each package path, so that windows can share a package: the toolkit is called
 * on the first Add and on the last Remove. Each Add therefore needs one Remove with the same path.
 */
#include "ui/ui_packages.h"

#include <map>

#include "data/localization_path.h"
#include "platform/log.h"
#include "toolkit/package.h"

namespace Orvane {
namespace {

std::map<std::string, int>& Counts() {
    static std::map<std::string, int> counts;
    return counts;
}

}  // namespace

void UIPackages::Add(const std::string& path) {
    // Counts this call too, even when it returns early. A new path starts at 0.
    if (Counts()[path]++ > 0) return;
    // "UIRes/PublicUI" gives the folder "UIRes" and the name "PublicUI".
    size_t slash = path.find('/');
    std::string folder = path.substr(0, slash), name = path.substr(slash + 1);
    if (!Package::Has(name)) Package::Add(path, LocalizationPath::GetUIResPath(folder, name));
}

void UIPackages::Remove(const std::string& path) {
    auto counted = Counts().find(path);
    // An unknown path is ignored, so a Remove after Clear does no harm to the counts. From 2 the
    // count falls to 1 and the package stays.
    if (counted == Counts().end() || --counted->second > 0) return;
    Counts().erase(counted);
    Package::Remove(path.substr(path.find('/') + 1));
}

int UIPackages::Count(const std::string& path) {
    auto counted = Counts().find(path);
    return counted == Counts().end() ? 0 : counted->second;
}

void UIPackages::Clear() {
    Counts().clear();
    Package::RemoveAll();
}

void UIPackages::DebugPackageCount() {
    for (const auto& [path, count] : Counts()) {
        if (count >= 2) {
            LogSystem::Error("UIPackage:{0}占有数{1}", path, count);
        } else {
            LogSystem::Debug("UIPackage:{0}占有数{1}", path, count);
        }
    }
}

}  // namespace Orvane
