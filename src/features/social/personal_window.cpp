/*
 * Shows the player's profile beside the device settings, and carries changes to those settings
 * back. SetData fills the controls from the player data and the client settings. The handlers for
 * volumes and switches go the other way: they read the control, store its state, and pass sound
 * settings on to the audio manager if there is one. Account and service buttons are handed to the
 * publisher's SDK, while the head and gift buttons open other windows.
 */
#include "social/personal_window.h"

#include "data/leader/leader_tables.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "media/audio_manager.h"
#include "protocol/shared.pb.h"
#include "publisher/sdk_util.h"
#include "toolkit/button.h"
#include "toolkit/progress_bar.h"
#include "toolkit/slider.h"
#include "ui/ui_manager.h"
#include "widgets/center_row.h"
#include "widgets/player_head.h"

namespace Orvane {
namespace {

// Returned by reference, so the handlers change the client's settings themselves and not a copy.
ClientData& Settings() {
    return GameEngine::Instance()->clientData;
}

}  // namespace

void PersonalWindow::OnInit() {
    for (const char* package : {"UIRes/PlayerHeadIcon", "UIRes/CommonTools"}) AddPackage(package);
    Build("UIRes/PersonWindow", "PersonWindow");
    OnTap("btnClose", &PersonalWindow::CloseSelf, "OnClose");
    for (const char* head : {"Space/Head", "Space/changeHead"}) OnTap(head, &PersonalWindow::OnChangeHead, "OnChangeHead");
    OnTap("Space/btnSwitch", &PersonalWindow::OnSwitchAccount, "OnSwitchAccount");
    OnTap("Space/giftbag", &PersonalWindow::OnGiftCode, "OnGiftBag");
    OnTap("Space/btnExchange", &PersonalWindow::OnUserCenter, "OnUserCenter");
    OnTap("Space/btnPhone", &PersonalWindow::OnService, "OnCustomerService");
    // The three sliders share one handler, which has to find out for itself which of them has
    // moved.
    for (const char* slider : {"setting/Music", "setting/Sound", "setting/Voice"})
        Get<Slider>(slider)->On(UIEvent::Changed).Add(Named(&PersonalWindow::OnVolume, "OnVolume"));
    OnTap("setting/switchMusic", &PersonalWindow::OnMusicSwitch, "OnMusicSwitch");
    OnTap("setting/switchSound", &PersonalWindow::OnSoundSwitch, "OnSoundSwitch");
    OnTap("setting/switchVoice", &PersonalWindow::OnVoiceSwitch, "OnVoiceSwitch");
    OnTap("setting/friendButton", &PersonalWindow::OnFriendSwitch, "OnFriendSwitch");
}

void PersonalWindow::OnShown() {
    // Portrait and frame are answered by separate events; both lead to the same redraw.
    for (auto event : {MessageDefine::OnAlterSummonerRET, MessageDefine::OnAlterSummonerFrameRET})
        events.On(event, this, &PersonalWindow::ShowHead, "PersonalWindow.OnAlterSummonerRET");
    RegNoticeNew(Get<Component>("Space").Get(), TBNewPortraitAndFrame);
    SetUpdateNotice();
    OpenAnim();
}

// Reads the player's brief anew on each call, so it serves the first filling as well as the redraw
// after a change.
void PersonalWindow::ShowHead() {
    PlayerBrief own = OwnBrief();
    Get<IconPlayerHead>("Space/Head")->Init(own.portrait, own.level, own.portraitFrame);
}

void PersonalWindow::SetData(EventArgs*) {
    auto* hub = ServerDataManager::Instance();
    // Without player data the page stays as it was, settings included.
    if (!hub || !hub->playerData.Exists()) return;
    const ServerPlayerData& player = hub->playerData;
    ShowHead();
    Get("Space/playerName")->SetText(player.Name());
    Get("Space/playerUID")->SetText(std::to_string(player.Guid()));
    Get("Space/playerArea")->SetText(SDKUtil::Instance()->loginInfo.choosedServer.name);

    const auto& levels = Tables::Get<LeaderMainDataSet>().LeaderExpList;
    const auto* level = levels.Find(player.Level());
    int64_t exp = player.GetCurrenyCount(CurrencyId::Exp), needed = level ? level->exp : 0;
    // The highest level is the one with no row for the level after it. It is looked up in the
    // table, so a longer table raises the limit without a change here.
    bool highest = !levels.Find(player.Level() + 1);
    Ref<ProgressBar> bar = Get<ProgressBar>("Space/expBar");
    // The maximum is kept at 1 or more, so that a level without a row, or one that needs 0, still
    // gives the bar a range. With 300 of 1200 the bar is a quarter full; at the highest level the
    // value equals the maximum and the bar is full, whatever the experience is.
    bar->SetMax(static_cast<double>(std::max<int64_t>(needed, 1)));
    bar->SetValue(static_cast<double>(highest ? std::max<int64_t>(needed, 1) : exp));
    Get("Space/text01")->SetText(std::to_string(exp));
    Get("Space/text02")->SetText(std::to_string(needed));
    // The flag serves as the page index: 1 at the highest level, otherwise 0.
    Get<Component>("Space")->GetController("state")->SetIndex(highest);
    CenterLine(*Get<Component>("Space"), {"text01", "of", "text02"}, 24, 352);

    SDKUtil* publisher = SDKUtil::Instance();
    // Both buttons depend on the same answer from the SDK, so they come and go together.
    for (const char* button : {"Space/btnExchange", "Space/btnPhone"}) Get(button)->SetVisible(publisher->HasUserCenter());
    Get("Space/giftbag")->SetVisible(!player.IsReviewSwitch());

    const ClientData& settings = Settings();
    Get<Slider>("setting/Music")->SetValue(settings.GetMusicVolume());
    Get<Slider>("setting/Sound")->SetValue(settings.GetEffectVolume());
    Get<Slider>("setting/Voice")->SetValue(settings.GetVoiceVolume());
    Get<Button>("setting/switchMusic")->SetSelected(settings.musicSwitch);
    Get<Button>("setting/switchSound")->SetSelected(settings.effectSwitch);
    Get<Button>("setting/switchVoice")->SetSelected(settings.voiceSwitch);
    Get<Button>("setting/friendButton")->SetSelected(settings.friendSwitch);
}

void PersonalWindow::OnChangeHead() {
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PlayerHeadChangeWindow);
}

// Runs for any of the three sliders. Each value is compared with the stored one, so moving the
// music slider updates the music volume and leaves the other two unwritten.
void PersonalWindow::OnVolume() {
    ClientData& settings = Settings();
    auto value = [this](const char* slider) { return static_cast<float>(Get<Slider>(slider)->Value()); };
    if (value("setting/Music") != settings.GetMusicVolume()) settings.UpdateMusicVolume(value("setting/Music"));
    if (value("setting/Sound") != settings.GetEffectVolume()) settings.UpdateEffectVolume(value("setting/Sound"));
    if (value("setting/Voice") != settings.GetVoiceVolume()) settings.UpdateVoiceVolume(value("setting/Voice"));
    AudioManager* audio = AudioManager::Instance();
    // The settings are already stored at this point, so a change is kept even when there is no
    // audio manager.
    if (!audio) return;
    // The volumes are read back from the settings instead of the sliders, so what is heard is what
    // was stored.
    audio->SetMusicVolume(settings.GetMusicVolume());
    audio->SetEffectVolume(settings.GetEffectVolume());
    audio->SetVoiceVolume(settings.GetVoiceVolume());
}

void PersonalWindow::OnMusicSwitch() {
    bool on = Get<Button>("setting/switchMusic")->Selected();
    Settings().EnableMusicSwitch(on);
    AudioManager* audio = AudioManager::Instance();
    if (!audio) return;
    audio->EnableMusic(on);
    // Switching on may find nothing playing, so the main city's music is started then. Music that
    // is already running is left alone.
    if (on && !audio->IsMusicPlaying()) UIManager::Instance()->PlayMusic(WindowPage::MainCityWindow);
}

void PersonalWindow::OnSoundSwitch() {
    bool on = Get<Button>("setting/switchSound")->Selected();
    Settings().EnableEffectSwitch(on);
    if (AudioManager* audio = AudioManager::Instance()) audio->EnableSound(on);
}

void PersonalWindow::OnVoiceSwitch() {
    bool on = Get<Button>("setting/switchVoice")->Selected();
    Settings().EnableVoiceSwitch(on);
    if (AudioManager* audio = AudioManager::Instance()) audio->EnableVoice(on);
}

// Unlike the sound switches, this one is just stored; the audio manager has no part in it.
void PersonalWindow::OnFriendSwitch() {
    Settings().EnableFriendSwitch(Get<Button>("setting/friendButton")->Selected());
}

void PersonalWindow::OnSwitchAccount() {
    // The account is switched from the callback handed to the warning, not by the tap itself.
    UIManager::Instance()->ShowWarningByIndex("LOGIN_SIGN_OUT", [] { SDKUtil::Instance()->SwitchAccount(); });
}

void PersonalWindow::OnGiftCode() {
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::GiftBagWindow);
}

void PersonalWindow::OnUserCenter() {
    SDKUtil::Instance()->UserCenter(OwnBrief().name, GameEngine::Config().gameVersion);
}

void PersonalWindow::OnService() {
    SDKUtil::Instance()->CustomerServiceCenter(OwnBrief().name, GameEngine::Config().gameVersion);
}

}  // namespace Orvane
