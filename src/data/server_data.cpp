/*
 * Owns the objects that ServerData hands out, in the order they were made, and gives scripts their
 * own copy of a reply event's message.
 */
#include "data/server_data.h"

#include <google/protobuf/message.h>

#include <utility>
#include <vector>

#include "engine/script/class.h"

namespace Orvane {
namespace {
std::vector<std::shared_ptr<void>>& Holders() {
    static std::vector<std::shared_ptr<void>> holders;
    return holders;
}
}  // namespace

void ServerDataPool::Clear() {
    // ServerData compares this number with the one it remembers. Raising it makes the next request
    // for a kind build a new holder instead of returning the freed one.
    ++generation;
    auto old = std::exchange(Holders(), {});
    while (!old.empty()) old.pop_back();  // the last made may know those before it
}

void ServerDataPool::Keep(std::shared_ptr<void> holder) {
    Holders().push_back(std::move(holder));
}

static const auto replyArgs = ScriptClass<AnyReplyArgs>("ReplyArgs")
                                  .Property(
                                      "msg", +[](AnyReplyArgs& args) {
                                          MessagePtr copy(args.Record().New());
                                          copy->CopyFrom(args.Record());
                                          return copy;
                                      });

}  // namespace Orvane
