#include <gtest/gtest.h>

#include "data/secret_area/secret_area_tables.h"
#include "secret_area/halidom_windows.h"

namespace Orvane {
namespace {

/// A halidom that rises from level 0 to 2; the last level may lack its row.
constexpr const char* halidoms = R"({
    "SecretareaHalidomAndCurseList": [{"id": 1, "position": 1, "propertyid": 5, "levelmax": 2, "singleexp": 1, "goldprice": 30}],
    "SecretareaHalidomLevelList": [{"id": 1, "propertyid": 5, "level": 0, "nextlevelexp": 2}, {"id": 2, "propertyid": 5, "level": 1, "nextlevelexp": 4}]
})";

/// Points come level by level: from where it stood, through whole levels, to where it stands now.
TEST(Halidoms, GrowPointByPoint) {
    Tables tables([](const std::string&) { return halidoms; });
    const auto* row = Tables::Get<SecretareaDataSet>().GetHalidom(1);
    ASSERT_TRUE(row);
    struct Case {
        const char* what;
        int startLevel, startExp, endLevel, endExp;
        std::vector<std::array<int, 4>> frames;  ///< level, from, to, of how many
    };
    for (const Case& one : {Case{"a point", 1, 1, 1, 2, {{1, 1, 2, 4}}}, Case{"a level", 0, 1, 1, 0, {{0, 1, 2, 2}, {1, 0, 0, 4}}},
                            Case{"all of it", 0, 0, 2, 0, {{0, 0, 2, 2}, {1, 0, 4, 4}, {2, 10, 10, 10}}},
                            Case{"nothing more to learn", 2, 0, 2, 0, {{2, 10, 10, 10}}}}) {
        HalidomProcessRes result{.startLevel = one.startLevel, .startExp = one.startExp, .endLevel = one.endLevel, .endExp = one.endExp};
        result.data = {row, one.endLevel, one.endExp};
        std::vector<std::array<int, 4>> frames;
        for (const auto& frame : CmptRwardHalidom::Frames(result))
            frames.push_back({frame.level, frame.startPixel, frame.endPixel, frame.totalPixel});
        EXPECT_EQ(frames, one.frames) << one.what;
    }
}

}  // namespace
}  // namespace Orvane
