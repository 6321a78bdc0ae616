#include <fmt/format.h>
#include <gtest/gtest.h>

#include "assets/resource_loader.h"
#include "data/hero/hero_tables.h"
#include "platform/painter.h"
#include "shown_field.h"

namespace Orvane {
namespace {

/// Many moments on one picture, small, in the order of time.
class Sheet {
public:
    Sheet(std::string name, int columns, int rows, int width = 426) : name(std::move(name)), columns(columns), width(width), height(width * 9 / 16), picture(Texture::Blank(columns * width, rows * height)) {}
    ~Sheet() { SavePng(*picture, (BuildFolder().parent_path() / "screens" / (name + ".png")).string()); }
    /// All of it, or a part.
    void Add(const Screen& screen, Rect part = {0, 0, 1280, 720}) {
        Canvas canvas;
        canvas.SetSize(static_cast<float>(picture->Width()), static_cast<float>(picture->Height()));
        Ref<Texture> seen = screen.Capture();
        canvas.Image(seen, part, {static_cast<float>(count % columns * width), static_cast<float>(count / columns * height), static_cast<float>(width), static_cast<float>(height)}, {});
        Paint(canvas, *picture);
        ++count;
    }

private:
    std::string name;
    int columns, width, height, count = 0;
    Ref<Texture> picture;
};

TEST(FieldGallery, Scenes) {
    struct {
        const char* name;
        int background, width, height;
    } scenes[] = {{"meadow", 1, 1280, 720}, {"ruins", 2, 1280, 720}, {"players", 900001, 1280, 720}, {"meadow-wide", 1, 1600, 720}, {"meadow-4-3", 1, 960, 720}};
    for (const auto& scene : scenes) {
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
    Sheet sheet("field-poses", 4, 6);
    for (int state = 1; state <= 22; ++state) {
        for (const auto& unit : std::vector(shown.world->field->Avatars())) {
            if (unit->states.Current() == StateType::Dead) unit->states.Revive();
            unit->states.ChangeAvatarState(static_cast<StateType>(state), unit->BattleHeroInfo().id() * 1000 + 101);
        }
        shown.world->Run(0.45f);
        sheet.Add(shown.screen);
        for (const auto& unit : shown.world->field->Avatars()) unit->states.ChangeAvatarState(StateType::Stand);
    }
}

/// ORVANE_GALLERY=sylva shows only her, larger.
TEST(FieldGallery, Skills) {
    const char* only = std::getenv("ORVANE_GALLERY");
    ShownField shown;
    for (const HeroMainTableData& hero : Tables::Get<HeroDataSet>().heroMainlist) {
        if (hero.prefabName.empty() || (only && hero.prefabName != only)) continue;
        Sheet sheet(fmt::format("skills-{}-{}", hero.prefabName, hero.id), 6, 4);
        int shownSkills = 0;
        for (int group : hero.Skills()) {
            int skill = SkillId(group, 1);
            const SkillTableData* row = Tables::Get<SkillDataSet>().skillList.Find(skill);
            if (!row || ++shownSkills > 4) continue;
            shown.world->field->ClearAvatar();
            shown.PutAll({{4, hero.id}, {3, 4010}, {5, 5020}, {13, 9010}, {14, 9020}, {15, 9010}, {16, 6020}});
            bool enemies = row->chooseLogic == 1, all = row->animTargetPoint == 1;
            shown.world->Use(4, skill, enemies ? all ? std::vector{13, 14, 15, 16} : std::vector{14} : std::vector{3}, std::max(1, std::atoi(row->AtkLogicParams_1.c_str())), 123);
            float whole = static_cast<float>(std::max(row->skillTime, 1200)) / 1000;
            for (int i = 0; i < 6; ++i) {
                shown.world->Run(whole / 6.5f);
                sheet.Add(shown.screen, {160, 90, 1067, 600});
            }
            shown.world->Finish(4);
            shown.world->field->ResetAvatarsPos();
            CameraZ::Main()->ResetView();
            shown.world->field->ShowOtherAvatar();
        }
    }
    EXPECT_EQ(shown.world->log.lines, std::vector<std::string>());
}

/// Every blow at its size, on the bright ground and before dark clothes.
TEST(FieldGallery, Blows) {
    ShownField shown;
    shown.PutAll({{13, 9010}, {14, 9020}, {15, 6020}});
    Sheet sheet("field-blows", 6, 6);
    for (const char* look : {"Normal", "Strong", "Magic", "Arrow", "Fire", "Ice", "Leaf", "Earth", "Water", "Thunder", "Blood", "Venom"}) {
        for (int pos : {13, 14, 15}) {
            Ref<SceneObject> effect = AvatarEffectCtrl::EffectInit(ResourceLoader::GetHitEffect(std::string("Hit_") + look));
            ASSERT_TRUE(effect) << look;
            effect->SetWorldPosition(shown.world->At(pos).BodyCenter());
        }
        for (int i = 0; i < 3; ++i) {
            shown.world->Run(0.07f);
            sheet.Add(shown.screen, {640, 250, 540, 304});
        }
        shown.world->Run(1);
    }
}

TEST(FieldGallery, BuffsAndWeather) {
    ShownField shown(2);
    shown.PutAll(bothTeams);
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
            remove.set_buffguid(guid - (pos == 3 ? 3 : pos == 4 ? 2 : pos == 13 ? 1 : 0));
            shown.world->At(pos).events.OnRemoveBuff(remove);
        }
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
