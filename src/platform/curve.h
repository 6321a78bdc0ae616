#pragma once

#include <nlohmann/json_fwd.hpp>
#include <vector>

namespace Orvane {

/// A value over time, smooth through its keys and at rest where it turns round. One that ends as it began runs on
/// smoothly when it repeats.
class Curve {
public:
    /// From a list of keys, [time, value, value ...]; `column` is the value to take, the last one stands in for missing
    /// ones. Throws when the keys are damaged.
    static Curve Read(const nlohmann::json& keys, size_t column = 1);

    float At(float time) const;
    float Length() const { return keys.back().time; }

private:
    struct Key {
        float time, value, slope;
    };
    void Smooth();
    std::vector<Key> keys;  ///< never empty
};

}  // namespace Orvane
