#pragma once

namespace Orvane {

/// A server that can't tell now what it knows answers with a result and nothing else. What the client has been told before still counts
/// then: it isn't replaced by nothing.
template <class Reply>
bool BringsNothing(const Reply& reply) {
    if (reply.result() == 0) return false;
    Reply refusal;
    refusal.set_result(reply.result());
    return refusal.ByteSizeLong() == reply.ByteSizeLong();
}

}  // namespace Orvane
