#pragma once

#include <filesystem>
#include <string>

namespace Orvane {

/// The settings of this device, whoever plays on it. Every change is saved at once.
class ClientData {
public:
    bool danmuEnable = true;                                       ///< bullet comments are shown
    std::string lastUser;                                          ///< the account name last entered
    int musicVolume = 100, effectVolume = 100, voiceVolume = 100;  ///< percent
    bool musicSwitch = true, effectSwitch = true, voiceSwitch = true;
    bool autoPlayStory = true;
    bool friendSwitch = true;  ///< private chat from strangers is accepted
    bool installObb = false;   ///< unpacking of the shipped movies has begun and not ended

    /// Reads "Client.data". A damaged file is deleted after a log line, and the defaults stand.
    static ClientData Load();
    void Save() const;

    void UpdateDanmuEnable(bool enable) { Update(danmuEnable, enable); }
    void UpdateLastUser(const std::string& name) { Update(lastUser, name); }
    float GetMusicVolume() const { return static_cast<float>(musicVolume) / 100; }
    float GetEffectVolume() const { return static_cast<float>(effectVolume) / 100; }
    float GetVoiceVolume() const { return static_cast<float>(voiceVolume) / 100; }
    void UpdateMusicVolume(float volume) { Set(musicVolume, Percent(volume)); }
    void UpdateEffectVolume(float volume) { Set(effectVolume, Percent(volume)); }
    void UpdateVoiceVolume(float volume) { Set(voiceVolume, Percent(volume)); }
    void EnableMusicSwitch(bool on) { Set(musicSwitch, on); }
    void EnableEffectSwitch(bool on) { Set(effectSwitch, on); }
    void EnableVoiceSwitch(bool on) { Set(voiceSwitch, on); }
    void UpdateAutoPlayStory(bool on) { Set(autoPlayStory, on); }
    void EnableFriendSwitch(bool on) { Set(friendSwitch, on); }
    void EnableInstallObb(bool on) { Set(installObb, on); }

private:
    static int Percent(float volume) { return static_cast<int>(volume * 100); }
    template <class T>
    void Set(T& field, const T& value) {
        field = value;
        Save();
    }
    template <class T>
    void Update(T& field, const T& value) {
        if (field != value) Set(field, value);
    }
};

}  // namespace Orvane
