/*
 * Plays scenes, poses, skills, blows, buffs and weather on a shown battlefield and saves pictures
 * of them in the "screens" folder beside the build folder. The pictures are compared with nothing;
 * the tests check that the log stayed empty, that hit effects are found and that each skill played
 * comes to its end. They share one pattern: change the world, run it for a while, take a look and
 * add it to a sheet, which writes itself when its scope ends.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "assets/resource_loader.h"
#include "data/hero/hero_tables.h"
#include "platform/brush.h"
#include "shown_field.h"

namespace Orvane {
namespace {

struct Shape {
    const char* name;
    int width, height;
};
// All are equally high, so only the width changes from shape to shape.
constexpr Shape shapes[] = {{"16-9", 640, 360}, {"4-3", 480, 360}, {"20-9", 800, 360}};

/// Usually each skill and buff is seen once, on screens of all shapes by turns. ORVANE_GALLERY=all shows everything on each
/// shape and skills from their beginning to their end; a hero's name ("sylva") does so with that one only.
const std::string wanted = std::getenv("ORVANE_GALLERY") ? std::getenv("ORVANE_GALLERY") : "";

/// Moments on one picture, in the order of time.
class Sheet {
public:
    Sheet(std::string name, int columns) : name(std::move(name)), columns(columns) {}
    // The first moment gives the size of each cell, so all moments of a sheet must be equally
    // large. A sheet without moments writes no file.
    ~Sheet() {
        if (moments.empty()) return;
        int width = moments[0]->Width(), height = moments[0]->Height(), count = static_cast<int>(moments.size());
        // The number of rows is rounded up: seven moments in six columns make two rows. Fewer
        // moments than columns make a narrower picture.
        Ref<Texture> picture = Texture::Blank(std::min(count, columns) * width, (count + columns - 1) / columns * height);
        // Moment i goes to row i / columns and column i % columns, so number 7 of six columns
        // lands in row 1, column 1. Pixels are copied line by line, because one line of the
        // picture runs through several moments.
        for (int i = 0; i < count; ++i)
            for (int y = 0; y < height; ++y)
                std::copy_n(moments[static_cast<size_t>(i)]->Pixels() + y * width, width,
                            picture->Pixels() + (i / columns * height + y) * picture->Width() + i % columns * width);
        SavePng(*picture, (BuildFolder().parent_path() / "screens" / (name + ".png")).string());
    }
    void Add(const Ref<Texture>& moment) { moments.push_back(moment); }

private:
    std::string name;
    int columns;
    std::vector<Ref<Texture>> moments;
};

void ExpectNoComplaints(ShownField& shown) {
    // Compared with an empty list instead of asking for emptiness, so that a failure prints the
    // lines themselves.
    EXPECT_EQ(shown.world->log.lines, std::vector<std::string>());
}

TEST(FieldGallery, Scenes) {
    ShownField shown(1, {}, 1280, 720, false);
    for (auto [name, background] : {std::pair("meadow", 1), {"ruins", 2}, {"arena", 900001}}) {
        BackGroundManager::Instance()->Init(*Tables::Get<GameBackGroundData>().backGroundData.Find(background));
        for (Shape shape : shapes) {
            // Twice the listed size: 4-3 is drawn at 960 by 720.
            shown.Resize(shape.width * 2, shape.height * 2);
            shown.world->field->ClearAvatar();
            shown.PutAll(bothTeams);
            shown.world->field->SetCurAvatarMark(FieldPosition(4));
            shown.world->field->SetTargetAvatarMark(FieldPosition(4), 1);
            shown.world->Run(0.1f);
            SavePng(*shown.Look(), (BuildFolder().parent_path() / "screens" / fmt::format("field-{}-{}.png", name, shape.name)).string());
        }
    }
    ExpectNoComplaints(shown);
}

TEST(FieldGallery, Poses) {
    ShownField shown(1, {}, 640, 360, false);
    shown.PutAll(bothTeams);
    Sheet sheet("field-poses", 4);
    // Cells follow the state numbers, four to a row, so state 5 opens the second row. Skill isn't
    // entered by number here; its cell shows the units as they were.
    for (int state = 1; state <= 22; ++state) {
        // Walks a copy, so the loop stays valid even if a change of state alters the field's own
        // list.
        for (const auto& unit : std::vector(shown.world->field->Avatars())) {
            if (unit->states.Current() == StateType::Dead) unit->states.Revive();
            if (state != static_cast<int>(StateType::Skill)) unit->states.ChangeAvatarState(static_cast<StateType>(state));
        }
        shown.world->Run(0.45f);
        sheet.Add(shown.Look());
        for (const auto& unit : shown.world->field->Avatars()) unit->states.ChangeAvatarState(StateType::Stand);
    }
    ExpectNoComplaints(shown);
}

/// Enemies take the blow, friends the help, and whom a revival needs lies there.
void Begin(ShownField& shown, int hero, const SkillTableData& skill) {
    shown.world->field->ClearAvatar();
    shown.PutAll({{4, hero}, {3, 4010}, {5, 5020}, {13, 9010}, {14, 9020}, {15, 9010}, {16, 6020}});
    // With chooseLogic 1 the enemies are meant: all four if animTargetPoint is 1, otherwise only
    // 14. With 4 it is the hero itself, and with any other value the friend at 5.
    bool all = skill.animTargetPoint == 1, revives = skill.chooseLogic == 3;
    std::vector<int> targets = skill.chooseLogic == 1   ? all ? std::vector{13, 14, 15, 16} : std::vector{14}
                                 : skill.chooseLogic == 4 ? std::vector{4}
                                                        : std::vector{5};
    if (revives) {
        // The friend has to be dead before Use is called, which otherwise would pack a heal
        // instead of a revival.
        shown.world->At(5).events.FixHp(0);
        shown.world->field->CheckAvatarsDead();
        shown.world->Run(1);
    }
    // Text that doesn't begin with a number counts as 0 and is raised to one act; "3" gives three.
    shown.world->Use(4, skill.id, targets, std::max(1, std::atoi(skill.AtkLogicParams_1.c_str())), 123);
}

TEST(FieldGallery, Skills) {
    ShownField shown(1, {}, 640, 360, false);
    bool everything = !wanted.empty();
    int turn = 0;
    for (Shape shape : shapes) {
        shown.Resize(shape.width, shape.height);
        Sheet overview(fmt::format("skills-{}", shape.name), 6);
        // Each shape starts its count one further, so heroes are dealt out by turns. Of the first
        // three, the third goes to 16-9, the second to 4-3 and the first to 20-9. Heroes without a
        // prefab name aren't counted.
        int heroes = turn++;
        for (const HeroMainTableData& hero : Tables::Get<HeroDataSet>().heroMainlist) {
            if (hero.prefabName.empty() || (everything ? wanted != "all" && wanted != hero.prefabName : ++heroes % std::ssize(shapes) != 0))
                continue;
            // Gets moments only when `everything` is set, and so leaves no file in a usual run.
            Sheet course(fmt::format("skills-{}-{}-{}", hero.prefabName, hero.id, shape.name), 6);
            for (int group : hero.Skills()) {
                const SkillTableData* skill = Tables::Get<SkillDataSet>().skillList.Find(SkillId(group, 1));
                if (!skill) continue;
                Begin(shown, hero.id, *skill);
                // Milliseconds become seconds, with 1.2 as the least. Each of the six steps is
                // whole / 6.5, about 0.18 seconds then, so the last look comes at 92 percent of
                // the time and the fourth at 62.
                float whole = static_cast<float>(std::max(skill->skillTime, 1200)) / 1000;
                constexpr int moments = 6, blow = 4;
                for (int i = 1; i <= moments; ++i) {
                    shown.world->Run(whole / (moments + 0.5f));
                    if (everything) course.Add(shown.Look());
                    if (!everything && i == blow) overview.Add(shown.Look());
                }
                // Also plays out the rest of the skill, so the next one doesn't begin in the
                // middle of it.
                EXPECT_TRUE(shown.world->Finish(4)) << skill->id;
                shown.world->field->ResetAvatarsPos();
                // Begin sets up the units but doesn't call for a reset of the view, so it is done
                // here.
                CameraZ::Main()->ResetView();
                shown.world->field->ShowOtherAvatar();
            }
        }
    }
    ExpectNoComplaints(shown);
}

/// Every blow at its size, on the bright ground and before dark clothes.
TEST(FieldGallery, Blows) {
    ShownField shown(1, {}, 640, 360, false);
    shown.PutAll({{13, 9010}, {14, 9020}, {15, 6020}});
    Sheet sheet("field-blows", 6);
    for (const char* look : {"Normal", "Strong", "Magic", "Arrow", "Fire", "Ice", "Leaf", "Earth", "Water", "Thunder", "Blood", "Venom"}) {
        for (int pos : {13, 14, 15}) {
            Ref<SceneObject> effect = AvatarEffectCtrl::EffectInit(ResourceLoader::GetHitEffect(std::string("Hit_") + look));
            // Must end the test here, because the next line follows the pointer.
            ASSERT_TRUE(effect) << look;
            effect->SetWorldPosition(shown.world->At(pos).BodyCenter());
        }
        // Looks at 0.07, 0.14 and 0.21 seconds. Six columns hold two kinds of blow per row.
        for (int i = 0; i < 3; ++i) {
            shown.world->Run(0.07f);
            sheet.Add(shown.Look());
        }
        shown.world->Run(1);
    }
    ExpectNoComplaints(shown);
}

TEST(FieldGallery, Buffs) {
    ShownField shown(2, {}, 640, 360, false);
    int turn = 0;
    for (Shape shape : shapes) {
        shown.Resize(shape.width, shape.height);
        shown.world->field->ClearAvatar();
        shown.PutAll(bothTeams);
        Sheet sheet(fmt::format("buffs-{}", shape.name), 4);
        // `buffs` deals the rows out to the shapes as in Skills. `guid` is the last number given
        // out and starts again with each shape, after the units were cleared.
        int buffs = turn++, guid = 0;
        for (const BuffTableData& row : Tables::Get<BuffDataSet>().buffList) {
            // Only "all" matters here; with a hero's name the buffs still go by turns.
            if (wanted != "all" && ++buffs % std::ssize(shapes) != 0) continue;
            for (int pos : {3, 5, 13, 15}) {
                SkillEvent_AddBuff add;
                add.set_targetpos(pos);
                add.set_buffid(row.id);
                add.set_buffguid(++guid);
                add.set_buffnum(2);
                add.set_life(3);
                shown.world->At(pos).events.OnAddBuff(add);
            }
            shown.world->Run(0.8f);
            sheet.Add(shown.Look());
            // Runs backwards to match the falling guid: 3, 5, 13 and 15 got 1 to 4, so 15 gives
            // back 4 first and 3 gives back 1 last.
            for (int pos : {15, 13, 5, 3}) {
                SkillEvent_RemoveBuff remove;
                remove.set_targetpos(pos);
                remove.set_buffid(row.id);
                remove.set_buffguid(guid--);
                shown.world->At(pos).events.OnRemoveBuff(remove);
            }
            // Makes up for the four steps down, so the next buff gets 5 to 8 and no number comes
            // twice on one shape.
            guid += 4;
            shown.world->Run(0.6f);
        }
    }
    ExpectNoComplaints(shown);
}

TEST(FieldGallery, Weather) {
    ShownField shown(2, {}, 640, 360, false);
    shown.PutAll(bothTeams);
    for (Shape shape : shapes) {
        shown.Resize(shape.width, shape.height);
        Sheet sheet(fmt::format("weather-{}", shape.name), 3);
        for (int id : {1, 2, 3}) {
            WeatherInfo info;
            info.set_weatherid(id);
            info.set_weatherlevel(2);
            shown.world->field->weather.UpdateWeather(info);
            shown.world->Run(2);
            sheet.Add(shown.Look());
            // Sent again at level 1 after the look, so that no weather follows directly on another
            // at level 2.
            info.set_weatherlevel(1);
            shown.world->field->weather.UpdateWeather(info);
            shown.world->Run(0.1f);
        }
    }
    ExpectNoComplaints(shown);
}

}  // namespace
}  // namespace Orvane
