/*
 * Reads keys of time and value, gives each a slope once, and then interpolates between the two
 * neighbours of a time. At relies on what Read enforces: at least one key, and times that strictly
 * rise.
 */
#include "platform/curve.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace Orvane {

Curve Curve::Read(const nlohmann::json& values, size_t column) {
    Curve curve;
    for (const auto& key : values) {
        float time = key.at(0);
        if (!curve.keys.empty() && time <= curve.keys.back().time) throw std::runtime_error("keys go back in time");
        // With the key [0, 5] and column 2, index 1 is taken, so the value is 5.
        curve.keys.push_back({time, key.at(std::min(column, key.size() - 1)), 0});
    }
    if (curve.keys.empty()) throw std::runtime_error("a list of keys is empty");
    curve.Smooth();
    return curve;
}

void Curve::Smooth() {
    size_t count = keys.size();
    if (count < 3) return;
    bool round = keys.front().value == keys.back().value;
    float whole = keys.back().time - keys.front().time;
    for (size_t i = 0; i < count; ++i) {
        bool first = i == 0, last = i + 1 == count;
        if ((first || last) && !round) continue;
        // In a round curve the ends borrow a neighbour from the other side, shifted by one whole
        // length, so both get the same slope.
        Key before = first ? keys[count - 2] : keys[i - 1], after = last ? keys[1] : keys[i + 1];
        if (first) before.time -= whole;
        if (last) after.time += whole;
        float in = (keys[i].value - before.value) / (keys[i].time - before.time);
        float out = (after.value - keys[i].value) / (after.time - keys[i].time);
        // The harmonic mean leans to the flatter side: 1 and 3 give 1.5. Opposite signs or a flat
        // side give 0, which also keeps the division from a zero sum.
        keys[i].slope = in * out <= 0 ? 0 : 2 * in * out / (in + out);
    }
}

float Curve::At(float time) const {
    auto after = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (after == keys.begin()) return keys.front().value;
    if (after == keys.end()) return keys.back().value;
    const Key &from = after[-1], &to = *after;
    float span = to.time - from.time, t = (time - from.time) / span, u = 1 - t;
    return from.value * u * u * (1 + 2 * t) + to.value * t * t * (1 + 2 * u) + span * t * u * (from.slope * u - to.slope * t);
}

}  // namespace Orvane
