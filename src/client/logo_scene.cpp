#include "client/logo_scene.h"

#include "data/localization_path.h"
#include "engine/system_config.h"
#include "platform/content.h"
#include "toolkit/graph.h"
#include "toolkit/stage.h"

namespace Orvane {
namespace {

Ref<Texture> Splash(const std::string& folder, const char* name) {
    for (const std::string& place : {folder, std::string()})
        if (auto bytes = ContentSource::Current().Read("Splash/" + place + name)) return Texture::FromFile(*bytes);
    return nullptr;
}

}  // namespace

LogoScene::~LogoScene() {
    if (picture) picture->Dispose();
}

void LogoScene::Play() {
    routines.Start(Show());
}

Routine LogoScene::Show() {
    auto location = static_cast<LocationType>(SystemConfig::Load().languageType);
    Ref<Graph> ground = new Graph();
    ground->DrawRectangle(location == LocationType::Korea ? Color{} : Color{8, 12, 34});
    ground->MakeFullScreen();
    Stage::Root()->AddChild(ground);
    picture = new Loader();
    picture->SetFit(Loader::Fit::Cover);
    picture->MakeFullScreen();
    Stage::Root()->AddChild(picture);
    for (const char* name : {"splash_1.png", "splash_2.png"}) {
        picture->SetTexture(Splash(LocalizationPath::GetLocalizationSubPathByType(location), name));
        picture->SetAlpha(0);
        picture->TweenFade(1, 0.3f);
        co_await Seconds(duration);
    }
    client.Start();
    // The next screen stands: this one leaves.
    picture->Dispose();
    ground->Dispose();
}

}  // namespace Orvane
