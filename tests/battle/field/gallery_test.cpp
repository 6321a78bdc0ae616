/*
 * Draws the field into PNG pictures for people to look at; what it checks itself is that the log
 * stays empty, and Poses doesn't check even that. ShownField sets up a hidden screen, the
 * interface packages and a FieldWorld, in that order, and PutAll() fills it with units. Sheet
 * copies the screen into the next free cell each time Add() is called and writes its file when it
 * is destroyed. The tests let the world run between two pictures, so neighbouring cells show
 * successive moments.
 */
#include <fmt/format.h>

#include "data/hero/hero_tables.h"
#include "data/localized_data_tool.h"
#include "field_world.h"
#include "platform/painter.h"
#include "support/player.h"
#include "toolkit/package.h"

namespace Orvane {
namespace {

/// Many moments on one picture, small, in the order of time.
class Sheet {
public:
    Sheet(std::string name, int columns, int rows) : name(std::move(name)), columns(columns), rows(rows), picture(Texture::Blank(columns * width, rows * height)) {}
    // Written at the end of the scope, so a test that stops early still leaves the moments it had
    // gathered.
    ~Sheet() { SavePng(*picture, (BuildFolder().parent_path() / "screens" / (name + ".png")).string()); }
    void Add(const Screen& screen) {
        Canvas canvas;
        canvas.SetSize(static_cast<float>(columns * width), static_cast<float>(rows * height));
        Ref<Texture> seen = screen.Capture();
        Rect whole{0, 0, static_cast<float>(seen->Width()), static_cast<float>(seen->Height())};
        // Cells fill row by row. With 4 columns the eighth picture has count 7: column 3, row 1,
        // so x = 1278 and y = 240. Pictures beyond columns * rows fall below the edge and are
        // lost.
        canvas.Image(seen, whole, {static_cast<float>(count % columns * width), static_cast<float>(count / columns * height), width, height}, {});
        Paint(canvas, *picture);
        ++count;
    }
    bool Full() const { return count >= columns * rows; }

private:
    // About a third of 1280x720. Screens of another shape would be squeezed into the same cell.
    static constexpr int width = 426, height = 240;
    std::string name;
    int columns, rows, count = 0;
    Ref<Texture> picture;
};

/// The field as players see it.
struct ShownField {
    // The order matters: stage and player are built on the screen and so must come after it and go
    // before it.
    Screen screen;
    Stage stage{screen};
    Player player{screen};
    // A pointer, because the world can be made only when fonts and packages are there, at the end
    // of the constructor.
    std::unique_ptr<FieldWorld> world;

    explicit ShownField(int background = 1, const BattleField::Rules& rules = {}, int width = 1280, int height = 720) : screen({.width = width, .height = height, .hidden = true}) {
        UseGameFonts();
        stage.JoinFrameLoop();
        Package::Add("UIRes/Common");
        Package::Add("UIRes/BattleUI");
        Package::localize = [](const std::string& key) { return LocalizedDataTool::GetString(key); };
        world = std::make_unique<FieldWorld>(rules, background);
    }
    ~ShownField() {
        // Members are destroyed only after this body, so without this line the world would outlive
        // the packages it was built on.
        world = nullptr;
        Package::RemoveAll();
    }
    void PutAll(const std::vector<std::pair<int, int>>& units) {
        google::protobuf::RepeatedPtrField<BattleHeroInfo> heroes;
        // Health differs by position, 977 on 1 and 632 on 16, so the bars can be told apart.
        for (auto [pos, id] : units) *heroes.Add() = FieldWorld::Hero(id, pos, 1000 - pos * 23);
        world->field->InitAvatarPos(heroes);
        world->field->AddAvatars(heroes);
        // Time for the units to settle before the first picture.
        world->Run(1.6f);
    }
};

// Position first, then hero id, the other way round than the pairs in AllSkills().
const std::vector<std::pair<int, int>> bothTeams = {{1, 1010}, {2, 2010}, {3, 3010}, {4, 5010}, {5, 6010}, {6, 4010}, {11, 1020}, {12, 2020}, {13, 9010}, {14, 9020}, {15, 6020}, {16, 9030}};

TEST(FieldGallery, Scenes) {
    struct {
        const char* name;
        int background, width, height;
    } scenes[] = {{"meadow", 1, 1280, 720}, {"ruins", 2, 1280, 720}, {"players", 900001, 1280, 720}, {"meadow-wide", 1, 1600, 720}, {"meadow-4-3", 1, 960, 720}};
    for (const auto& scene : scenes) {
        // A field of its own for each scene, since background and screen size are fixed when it is
        // built.
        ShownField shown(scene.background, {}, scene.width, scene.height);
        shown.PutAll(bothTeams);
        shown.world->field->SetCurAvatarMark(FieldPosition(4));
        shown.world->field->SetTargetAvatarMark(FieldPosition(4), 1);
        shown.player.Picture(std::string("field-") + scene.name);
        EXPECT_TRUE(shown.world->log.lines.empty()) << shown.world->log.lines.front();
    }
}

TEST(FieldGallery, Poses) {
    ShownField shown;
    shown.PutAll(bothTeams);
    // 24 cells for the 22 states below, so the last two stay blank.
    Sheet sheet("field-poses", 4, 6);
    for (int state = 1; state <= 22; ++state) {
        // Goes through a copy, so a change of state that alters the field's own list can't upset
        // the loop.
        for (const auto& unit : std::vector(shown.world->field->Avatars())) {
            // A dead unit ignores ChangeAvatarState(), so without this it would lie there in all
            // later cells.
            if (unit->states.Current() == StateType::Dead) unit->states.Revive();
            // The second number is a skill id made from the hero's: 5010 gives 5010101.
            unit->states.ChangeAvatarState(static_cast<StateType>(state), unit->BattleHeroInfo().id() * 1000 + 101);
        }
        shown.world->Run(0.45f);
        sheet.Add(shown.screen);
        for (const auto& unit : shown.world->field->Avatars()) unit->states.ChangeAvatarState(StateType::Stand);
    }
}

TEST(FieldGallery, Skills) {
    // Set to a hero's prefabName, this limits the run to that hero; unset, all are drawn.
    const char* only = std::getenv("ORVANE_GALLERY");
    ShownField shown;
    for (const HeroMainTableData& hero : Tables::Get<HeroDataSet>().heroMainlist) {
        if (hero.prefabName.empty() || (only && hero.prefabName != only)) continue;
        // A row of six moments for each skill, four skills at most.
        Sheet sheet(fmt::format("skills-{}-{}", hero.prefabName, hero.id), 6, 4);
        int shownSkills = 0;
        for (int group : hero.Skills()) {
            int skill = SkillId(group, 1);
            const SkillTableData* row = Tables::Get<SkillDataSet>().skillList.Find(skill);
            // A skill without a row is not counted, so it doesn't use up one of the four rows.
            if (!row || ++shownSkills > 4) continue;
            shown.world->field->ClearAvatar();
            shown.PutAll({{4, hero.id}, {3, 4010}, {5, 5020}, {13, 9010}, {14, 9020}, {15, 9010}, {16, 6020}});
            bool enemies = row->chooseLogic == 1, all = row->animTargetPoint == 1;
            // Skills for enemies strike all four or only 14, the others go to the friend on 3.
            // atoi gives 0 for text without a leading number, and max turns that into one act.
            shown.world->Use(4, skill, enemies ? all ? std::vector{13, 14, 15, 16} : std::vector{14} : std::vector{3}, std::max(1, std::atoi(row->AtkLogicParams_1.c_str())), 123);
            // skillTime is in milliseconds. Dividing by 6.5 keeps the sixth picture inside the
            // skill: 1300 gives steps of 0.2 s, the last at 1.2 of 1.3 s.
            float whole = static_cast<float>(std::max(row->skillTime, 1200)) / 1000;
            for (int i = 0; i < 6; ++i) {
                shown.world->Run(whole / 6.5f);
                sheet.Add(shown.screen);
            }
            // Ends the skill and undoes what it did to places, camera and visibility, or the next
            // row would start from there.
            shown.world->Finish(4);
            shown.world->field->ResetAvatarsPos();
            CameraZ::Main()->ResetView();
            shown.world->field->ShowOtherAvatar();
        }
    }
    EXPECT_TRUE(shown.world->log.lines.empty()) << shown.world->log.lines.front();
}

TEST(FieldGallery, BuffsAndWeather) {
    ShownField shown(2);
    shown.PutAll(bothTeams);
    // 36 cells for one picture of each buff and three of the weather; a table with more than 33
    // buffs needs more rows.
    Sheet sheet("field-buffs", 4, 9);
    int guid = 0;
    for (const BuffTableData& buff : Tables::Get<BuffDataSet>().buffList) {
        for (int pos : {3, 4, 13, 14}) {
            SkillEvent_AddBuff add;
            add.set_targetpos(pos);
            add.set_buffid(buff.id);
            add.set_buffguid(++guid);
            add.set_buffnum(1);
            add.set_life(2);
            shown.world->At(pos).events.OnAddBuff(add);
        }
        shown.world->Run(0.8f);
        sheet.Add(shown.screen);
        for (int pos : {3, 4, 13, 14}) {
            SkillEvent_RemoveBuff remove;
            remove.set_targetpos(pos);
            remove.set_buffid(buff.id);
            // guid now belongs to position 14, the last one added. After the first buff it is 4,
            // so positions 3, 4, 13 and 14 get back 1, 2, 3 and 4.
            remove.set_buffguid(guid - (pos == 3 ? 3 : pos == 4 ? 2 : pos == 13 ? 1 : 0));
            shown.world->At(pos).events.OnRemoveBuff(remove);
        }
        // Lets the effects fade before the next buff is put on the same units.
        shown.world->Run(0.6f);
    }
    for (int id : {1, 2, 3}) {
        WeatherInfo info;
        info.set_weatherid(id);
        info.set_weatherlevel(2);
        shown.world->field->weather.UpdateWeather(info);
        shown.world->Run(2);
        sheet.Add(shown.screen);
        shown.player.Picture("field-weather-" + std::to_string(id));
        info.set_weatherlevel(1);
        shown.world->field->weather.UpdateWeather(info);
        shown.world->Run(0.1f);
    }
    EXPECT_TRUE(shown.world->log.lines.empty()) << shown.world->log.lines.front();
}

}  // namespace
}  // namespace Orvane
