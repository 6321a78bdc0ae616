/*
 * Builds animated figures, effects and scripted parts and puts them into graph holders by wrapping
 * them in a MaterialGoWrapper. Figures start from a FigureData, which comes from the UIManager for
 * heroes or from the ResourceLoader for others, and pass through the CreateSpine overloads.
 * Missing data travels up as null, and several callers then leave their holder as it was. Timed
 * effects and fades are handed to Tweens and finish after the call has returned.
 */
#include "ui/ui_tool.h"

#include "assets/resource_loader.h"
#include "data/data_manager.h"
#include "data/hero/hero_tables.h"
#include "data/item/player_head_table.h"
#include "data/localization_path.h"
#include "media/audio_manager.h"
#include "platform/random.h"
#include "platform/tween.h"
#include "ui/go_wrapper_plugin.h"
#include "ui/lua_windows.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

const HeroMainTableData* HeroRow(int id) {
    return Tables::Get<HeroDataSet>().heroMainlist.Find(id);
}

// Shared by CreateUISpine and CreateUISpineRe, always with costume 0. An empty `then` means one
// animation, which takes `loop` itself. With two, the first plays once and `loop` applies to the
// second, since a looping first one would never make way for it.
void ShowSpine(const std::string& fileName, Graph& holder, bool loop, const std::string& first, const std::string& then) {
    auto* manager = UIManager::Instance();
    Ref<Figure> figure = manager ? UITool::CreateSpine(manager->GetHeroUISpine(fileName, 0)) : nullptr;
    if (!figure) return;
    if (then.empty()) {
        figure->Play(first, loop);
    } else {
        figure->Play(first, false);
        figure->Queue(then, loop);
    }
    // The figure takes over the holder's scale in x and y; the depth stays 1.
    figure->Owner().SetScale({holder.Scale().x, holder.Scale().y, 1});
    holder.SetNativeObject(std::make_shared<MaterialGoWrapper>(&figure->Owner()));
}

}  // namespace

// An id without a row gives an empty address instead of an icon.
std::string UITool::GetHeadOrFrameIcon(int id) {
    auto* row = Tables::Get<PlayerHeadDataSet>().GetPlayerHeadOrFrame(id);
    return row ? GetHeadOrFrameIcon(row->icon) : "";
}

Ref<Figure> UITool::CreateSpine(const Ref<FigureData>& data) {
    if (!data) return nullptr;
    // The figure lives on a scene object of its own, named after the data. Callers reach that
    // object through Owner().
    Ref<Figure> figure = SceneObject::Create(data->name)->Add<Figure>();
    figure->SetData(data);
    return figure;
}

Ref<SceneObject> UITool::CreateSpine(const Ref<FigureData>& data, const std::string& aniName) {
    Ref<Figure> figure = CreateSpine(data);
    if (!figure) return nullptr;
    figure->Play(aniName, true);
    return &figure->Owner();
}

Ref<SceneObject> UITool::CreateSpine(const std::string& fileName, int fashionId) {
    // -1 stands for a figure that is no hero's: it is loaded directly and loops "a". Other ids
    // need the UIManager, and without one the result is null.
    if (fashionId == -1) return CreateSpine(ResourceLoader::GetUISpine(fileName), "a");
    auto* manager = UIManager::Instance();
    return manager ? manager->CreateHeroUISpine(fileName, fashionId) : nullptr;
}

Ref<SceneObject> UITool::CreateSpineWithAnimForLua(const std::string& fileName, int fashionId, int ChangeStat) {
    Ref<SceneObject> object = CreateSpine(fileName, fashionId);
    if (!object || ChangeStat != 1) return object;
    auto* figure = object->Get<Figure>();
    // Hidden before the tween starts, so that the figure isn't seen at full strength first. It
    // then takes half a second to go from 0 to 1.
    figure->SetAlpha(0);
    Tweens::FromTo<float>(0, 1, 0.5f, [figure](float alpha) { figure->SetAlpha(alpha); })->For(figure);
    return object;
}

Ref<SceneObject> UITool::CreateLocalizationSpine(const std::string& fileName, const std::string& aniName) {
    // The language's own variant comes first; when it doesn't exist, the common figure is shown
    // instead.
    Ref<FigureData> own = ResourceLoader::GetUISpine(LocalizationPath::GetLocalizationSubPath(fileName));
    return CreateSpine(own ? own : ResourceLoader::GetUISpine(fileName), aniName);
}

void UITool::CreateHeroSprine(Graph& holder, int heroid, const std::string& spinename, int fashionid, int scal, int extY) {
    Ref<SceneObject> object = CreateSpine(spinename, fashionid);
    if (object) object->SetScale(object->Scale() * static_cast<float>(scal));
    // The offset is added to where the holder stands at the call: a row with {10, -20} and an extY
    // of 5 moves it by (10, -15). A row that doesn't hold exactly two numbers moves nothing, and
    // extY is then not used either.
    if (auto* hero = HeroRow(heroid); hero && hero->drawingOffset.size() == 2)
        holder.SetPosition(holder.Position() +
                           Vec2{static_cast<float>(hero->drawingOffset[0]), static_cast<float>(hero->drawingOffset[1] + extY)});
    holder.SetNativeObject(std::make_shared<MaterialGoWrapper>(object));
}

void UITool::CreateUISpine(const std::string& fileName, Graph& holder, bool switchAni, bool loop) {
    ShowSpine(fileName, holder, loop, switchAni ? "b" : "a", switchAni ? "a" : "");
}

void UITool::CreateUISpineRe(const std::string& fileName, Graph& holder, bool switchAni, bool loop) {
    ShowSpine(fileName, holder, loop, "a", switchAni ? "b" : "");
}

void UITool::ShowSign(Graph& holder, const std::string& fileName, const std::string& first, const std::string& then, float scale) {
    Ref<SceneObject> sign = CreateLocalizationSpine(fileName, first);
    if (!sign) return;
    auto* figure = sign->Get<Figure>();
    // CreateLocalizationSpine has already started `first` as a loop. It is played again without
    // looping, so that the queued `then` gets its turn.
    figure->Play(first, false);
    figure->Queue(then, true);
    sign->SetScale({scale, scale, 1});
    holder.SetNativeObject(std::make_shared<MaterialGoWrapper>(sign));
}

void UITool::PlayHeroVoice(int heroid) {
    const HeroMainTableData* hero = HeroRow(heroid);
    auto* audio = AudioManager::Instance();
    // The list of lines must be known to have an entry before one is drawn from it.
    if (!hero || hero->voice.empty() || !audio) return;
    audio->PlayChatVoice(Random::OneOf(hero->voice));
}

std::shared_ptr<MaterialGoWrapper> UITool::CreatEffect(Graph& hold, const std::string& effectName, float enddelay,
                                                       std::function<void()> cb) {
    Ref<ObjectTemplate> effect = ResourceLoader::GetUIEffect(effectName);
    Ref<SceneObject> object = effect ? effect->Copy() : nullptr;
    if (!object) return nullptr;  // missing or damaged
    auto wrapper = std::make_shared<MaterialGoWrapper>(object);
    hold.SetNativeObject(wrapper);
    wrapper->Target()->SetScale({1, 1, 1});
    GoWrapperPlugin::SetParticleScale(*wrapper, UIManager::GetParticleScale());
    // Without a positive delay no end is planned: the effect stays and `cb` is not called.
    if (enddelay <= 0) return wrapper;
    // The holder's position is taken now and put back at the end, which undoes moves made in
    // between. The wrapper is held weakly, so the waiting end doesn't keep a replaced effect
    // alive. `cb` runs even if a newer effect has taken the holder.
    auto end = [&hold, shown = std::weak_ptr(wrapper), place = hold.Position(), cb = std::move(cb)] {
        hold.SetPosition(place);
        // A newer effect in the same holder has its own end.
        if (hold.GetNativeObject() == shown.lock()) hold.SetNativeObject(nullptr);
        if (cb) cb();
    };
    Tweens::After(enddelay, std::move(end))->For(&hold);
    return wrapper;
}

void UITool::CreatLuaEffect(Graph& hold, const std::string& effectName, float enddelay, const ScriptTable& table,
                            const ScriptFunction& cb) {
    // The table and the function are captured by value, as they must last until the delay is over.
    // An empty function becomes an empty callback, which CreatEffect skips.
    CreatEffect(hold, effectName, enddelay, cb ? std::function<void()>([table, cb] { cb(table); }) : nullptr);
}

ScriptTable UITool::ConstructLuaComponet(Component& com, const std::string& file, ScriptTable* table) {
    ScriptedPart script;
    // ConstructFromXML runs only in a module that loaded. The module and its data are handed out
    // in both cases.
    if (script.Load(file, com)) script.Call("ConstructFromXML");
    if (table) *table = script.Module();
    return script.Data();
}

}  // namespace Orvane
