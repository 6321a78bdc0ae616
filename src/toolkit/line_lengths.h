#pragma once

#include <vector>

namespace Orvane {

/// Where each line of a long list begins, when most are as long as usual. All questions take the same short time in a
/// list of any length.
class LineLengths {
public:
    void SetUsual(float length, float gap);
    void SetCount(int lines);
    int Count() const { return count; }
    void SetLength(int line, float length);
    float Length(int line) const;
    float Start(int line) const;
    /// The line that covers this place.
    int At(float place) const;

private:
    double DifferencesBefore(int line) const;

    double usual = 0, gap = 0;
    int count = 0;
    // None while all lines are as usual. `sums` is a binary indexed tree over `differences`.
    std::vector<float> differences;
    std::vector<double> sums;
};

}  // namespace Orvane
