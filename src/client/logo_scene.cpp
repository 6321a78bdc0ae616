/*
 * Runs the start screen as two routines. Begin loads the settings into config, asks for the
 * storage permission if that fails, and ends either in a warning that stays or in Show. Show needs
 * config to be filled; it plays the pictures and starts the client. The toolkit objects hang on
 * the stage's root, so they must be disposed of here.
 */
#include "client/logo_scene.h"

#include "data/localization_path.h"
#include "engine/system_config.h"
#include "platform/content.h"
#include "platform/device.h"
#include "toolkit/stage.h"

namespace Orvane {
namespace {

Ref<Texture> Splash(const std::string& folder, const char* name) {
    // The language's own picture goes before the common one right under Splash. With neither, the
    // result is null and the picture's time still passes.
    for (const std::string& place : {folder, std::string()})
        if (auto bytes = ContentSource::Current().Read("Splash/" + place + name)) return Texture::FromFile(*bytes);
    return nullptr;
}

}  // namespace

LogoScene::~LogoScene() {
    // Some may be null: the warning is made only in Warn, the picture only in Show.
    for (Object* object : {static_cast<Object*>(ground.Get()), static_cast<Object*>(picture.Get()), static_cast<Object*>(warningTxt.Get())})
        if (object) object->Dispose();
}

void LogoScene::Play() {
    routines.Start(Begin());
}

Routine LogoScene::Begin() {
    constexpr Warning noSettings = {"無法讀取遊戲設定，請重新安裝遊戲。",
                                    "The game's settings can't be read. Please install the game again."};
    constexpr Warning noPermission = {"遊戲需要儲存空間的權限才能讀取檔案，請在系統設定中允許。",
                                      "The game needs the storage to read its files. Please allow it in the device's settings."};
    constexpr double answerTime = 5;
    // Each call loads the settings anew and stores them, so the second try, after the permission,
    // also fills config for Show.
    auto readable = [this] { return (config = SystemConfig::Load()).has_value(); };

    ground = new Graph();
    ground->DrawRectangle(Color{8, 12, 34});
    ground->MakeFullScreen();
    Stage::Root()->AddChild(ground);
    if (!readable()) {
        if (permission.held()) {
            Warn(noSettings);
            co_return;
        }
        permission.ask();
        // The request brings no answer back, so the state is looked at once, after 5 seconds.
        co_await Seconds(answerTime);
        if (!permission.held() || !readable()) {
            Warn(permission.held() ? noSettings : noPermission);
            co_return;
        }
    }
    routines.Start(Show());
}

void LogoScene::Warn(const Warning& warning) {
    std::string language = Device::Language();
    bool traditional = language.starts_with("zh-TW") || language.starts_with("zh-HK") || language.starts_with("zh-Hant");
    warningTxt = new TextField();
    warningTxt->SetFontSize(28);
    warningTxt->SetAlign(Align::Center, VerticalAlign::Middle);
    warningTxt->SetColor(Color{});
    warningTxt->SetAutoSize(AutoSize::None);
    warningTxt->MakeFullScreen();
    warningTxt->SetText(traditional ? warning.traditional : warning.english);
    Stage::Root()->AddChild(warningTxt);
}

Routine LogoScene::Show() {
    constexpr double beforeTheFirst = 1;
    auto location = static_cast<LocationType>(config->languageType);
    if (location == LocationType::Korea) ground->DrawRectangle(Color{});
    picture = new Loader();
    picture->SetFit(Loader::Fit::Cover);
    picture->MakeFullScreen();
    Stage::Root()->AddChild(picture);
    co_await Seconds(beforeTheFirst);
    for (const char* name : {"Splash1.png", "Splash2.png"}) {
        picture->SetTexture(Splash(LocalizationPath::GetLocalizationSubPathByType(location), name));
        picture->SetAlpha(0);
        picture->TweenFade(1, 0.3f);
        // With a duration of 1 the client starts about 3 seconds after Show begins: 1 before the
        // first picture and 1 for each of the two.
        co_await Seconds(duration);
    }
    client.Start();
    // The next screen stands: this one leaves.
    picture->Dispose();
    ground->Dispose();
}

}  // namespace Orvane
