#include <gtest/gtest.h>

#include "assets/resource_loader.h"
#include "platform/frame_loop.h"
#include "support/memory_content.h"

namespace Orvane {
namespace {

constexpr const char *parts = R"({"root": {"name": "hip", "at": [0, 0]}, "parts": []})",
                     *figure = R"({"parts": "Spine/mira", "scale": 0.01})", *sequence = R"({"tracks": []})";

TEST(ResourceLoader, FindsFiguresAndSequencesWhereTheyLie) {
    MemoryContent content(MemoryContent::Files{{"Spine/mira/parts.json", parts},
                                               {"Spine/mira/BattleUISpine/skeleton_SkeletonData.json", figure},
                                               {"Spine/mira/BattleUISpine2/skeleton_SkeletonData.json", figure},
                                               {"Spine/mira/Anim0/skeleton_SkeletonData.json", figure},
                                               {"Avatar/Avatar_mira_0/Skill_mira_stand.json", sequence},
                                               {"Effect/SkillEffect/SkillTimeLine/Skill_common.json", sequence}});
    Ref<FigureData> shown = ResourceLoader::GetUISpine("mira");
    ASSERT_TRUE(shown);
    EXPECT_EQ(ResourceLoader::GetHeroUISpine("mira", 0), shown);
    EXPECT_NE(ResourceLoader::GetHeroUISpine("mira", 2), shown);
    EXPECT_EQ(shown->scale, 0.01f);
    EXPECT_FALSE(ResourceLoader::GetBattleSpineFromPool("mira", 0));
    Routines routines;
    routines.Start(ResourceLoader::LoadBattleSpineAsyn("mira", 0));
    FrameLoop::Run(0.1f);
    Ref<FigureData> fighting = ResourceLoader::GetBattleSpineFromPool("mira", 0);
    ASSERT_TRUE(fighting);
    EXPECT_EQ(fighting->scale, 1);
    fighting->scale = 2;
    EXPECT_EQ(ResourceLoader::GetBattleSpine("mira", 0)->scale, 2) << "one that is there already stays as it is";
    ResourceLoader::ReleaseBattleSpine("mira", 0);
    EXPECT_FALSE(ResourceLoader::GetBattleSpineFromPool("mira", 0));

    EXPECT_TRUE(ResourceLoader::GetSkillEffectTimeLine("Avatar_mira_0", "Skill_mira_stand"));
    EXPECT_TRUE(ResourceLoader::GetSkillEffectTimeLine("Avatar_mira_0", "Skill_common"));
    EXPECT_FALSE(ResourceLoader::GetSkillEffectTimeLine("Avatar_mira_0", "Skill_nobody"));
    EXPECT_FALSE(ResourceLoader::GetHitEffect("Hit_Unknown"));
    ResourceLoader::ClearAll();
}

}  // namespace
}  // namespace Orvane
