/*
 * Passes finished lines to one shared sink under one lock, so they arrive one at a time; a sink
 * mustn't log itself.
 */
#include "platform/log.h"

#include <mutex>

namespace Orvane {
namespace {

std::mutex sinkLock;
LogSystem::Sink sink;

}  // namespace

void LogSystem::SetOutput(Sink newSink) {
    std::lock_guard hold(sinkLock);
    sink = std::move(newSink);
}

void LogSystem::Output(LogType type, std::string_view prefix, const std::string& text) {
    std::lock_guard hold(sinkLock);
    if (sink) sink(type, std::string(prefix) + text);
}

}  // namespace Orvane
