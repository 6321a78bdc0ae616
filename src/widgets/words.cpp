#include "widgets/words.h"

#include "data/text_table.h"

namespace Orvane {

std::string Describe(int id) {
    return Tables::Get<DescriptionDataSet>().GetDescription(id);
}

std::string Describe(const std::vector<int>& ids) {
    std::string lines;
    for (int id : ids) {
        if (!lines.empty()) lines += '\n';
        lines += Describe(id);
    }
    return lines;
}

}  // namespace Orvane
