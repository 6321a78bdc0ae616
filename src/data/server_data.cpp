#include "data/server_data.h"

#include <utility>
#include <vector>

namespace Orvane {
namespace {
std::vector<std::shared_ptr<void>>& Holders() {
    static std::vector<std::shared_ptr<void>> holders;
    return holders;
}
}  // namespace

void ServerDataPool::Clear() {
    ++generation;
    auto old = std::exchange(Holders(), {});
    while (!old.empty()) old.pop_back();  // the last made may know those before it
}

void ServerDataPool::Keep(std::shared_ptr<void> holder) {
    Holders().push_back(std::move(holder));
}

}  // namespace Orvane
