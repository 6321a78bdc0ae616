#include "ui/ui_packages.h"

#include <map>

#include "data/localization_path.h"
#include "toolkit/package.h"

namespace Orvane {
namespace {

std::map<std::string, int>& Counts() {
    static std::map<std::string, int> counts;
    return counts;
}

}  // namespace

void UIPackages::Add(const std::string& path) {
    if (Counts()[path]++ > 0) return;
    size_t slash = path.find('/');
    std::string folder = path.substr(0, slash), name = path.substr(slash + 1);
    if (!Package::Has(name)) Package::Add(path, LocalizationPath::GetUIResPath(folder, name));
}

void UIPackages::Remove(const std::string& path) {
    auto counted = Counts().find(path);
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

}  // namespace Orvane
