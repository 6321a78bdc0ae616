/*
 * Checks where ResourceLoader looks for figures and sequences, and what its pool keeps after each
 * kind of release. Files come from memory, so the paths listed in a test are all there is to find.
 * The pool outlives a single test, which is why both end with ClearAll().
 */
#include <gtest/gtest.h>

#include "assets/resource_loader.h"
#include "platform/frame_loop.h"
#include "support/memory_content.h"

namespace Orvane {
namespace {

// The figure's "parts" is a folder, and "Spine/mira/parts.json" has to be there for it. Its scale
// of 0.01 lets the first test see whether the file's scale is used.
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
    // The figure files are all alike, so only the identity of the object shows which folder it
    // came from.
    EXPECT_EQ(ResourceLoader::GetHeroUISpine("mira", 0), shown);
    EXPECT_NE(ResourceLoader::GetHeroUISpine("mira", 2), shown);
    EXPECT_EQ(shown->scale, 0.01f);
    // The pool look-up doesn't load: it stays empty until the routine below has run in a frame.
    EXPECT_FALSE(ResourceLoader::GetBattleSpineFromPool("mira", 0));
    Routines routines;
    routines.Start(ResourceLoader::LoadBattleSpineAsyn("mira", 0));
    FrameLoop::Run(0.1f);
    Ref<FigureData> fighting = ResourceLoader::GetBattleSpineFromPool("mira", 0);
    ASSERT_TRUE(fighting);
    // The file says 0.01, yet figures for battle come with scale 1. Setting it to 2 next marks
    // this object, so a reload would show.
    EXPECT_EQ(fighting->scale, 1);
    fighting->scale = 2;
    EXPECT_EQ(ResourceLoader::GetBattleSpine("mira", 0)->scale, 2) << "one that is there already stays as it is";
    ResourceLoader::ReleaseBattleSpine("mira", 0);
    EXPECT_FALSE(ResourceLoader::GetBattleSpineFromPool("mira", 0));

    EXPECT_TRUE(ResourceLoader::GetSkillEffectTimeLine("Avatar_mira_0", "Skill_mira_stand"));
    // This one lies only in the common effect folder, so the search must go on after the avatar's
    // own.
    EXPECT_TRUE(ResourceLoader::GetSkillEffectTimeLine("Avatar_mira_0", "Skill_common"));
    EXPECT_FALSE(ResourceLoader::GetSkillEffectTimeLine("Avatar_mira_0", "Skill_nobody"));
    EXPECT_FALSE(ResourceLoader::GetHitEffect("Hit_Unknown"));
    ResourceLoader::ClearAll();
}

TEST(ResourceLoader, LetsGoOfWhatNobodyNeeds) {
    MemoryContent content(
        MemoryContent::Files{{"Avatar/a/first.json", sequence}, {"Avatar/a/second.json", sequence}, {"Effect/other.json", sequence}});
    // Spells the pool's contents by first letters: index 9 follows "Avatar/a/" and index 7 follows
    // "Effect/", so all three give "fso".
    auto loaded = [] {
        std::string names;
        for (const char* path : {"Avatar/a/first", "Avatar/a/second", "Effect/other"})
            if (ResourceLoader::GetObjectFromPool<Sequence>(path)) names += path[path[0] == 'E' ? 7 : 9];
        return names;
    };
    // Only the second sequence is handed out; the other two are held by the pool alone.
    auto load = [] {
        ResourceLoader::TimeLine("Avatar/a/first");
        ResourceLoader::TimeLine("Effect/other");
        return ResourceLoader::TimeLine("Avatar/a/second");
    };
    EXPECT_EQ(loaded(), "");
    Ref<Sequence> second = load();
    EXPECT_EQ(loaded(), "fso");
    EXPECT_FALSE(ResourceLoader::GetObjectFromPool<Texture>("Effect/other")) << "it is of another kind";
    // The list names what to keep under the prefix. True means something went; the repeat finds
    // only the kept one and returns false.
    EXPECT_TRUE(ResourceLoader::ReleasePkg("Avatar/", {second}));
    EXPECT_EQ(loaded(), "so");
    EXPECT_FALSE(ResourceLoader::ReleasePkg("Avatar/", {second}));
    ResourceLoader::ReleaseObject("Effect/other");
    EXPECT_EQ(loaded(), "s");
    load();
    // The test still holds the second sequence here, and the pool must drop it all the same.
    ResourceLoader::ClearAll();
    EXPECT_EQ(loaded(), "");
}

}  // namespace
}  // namespace Orvane
