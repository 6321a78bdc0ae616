#pragma once

#include "collection/archive_window.h"

namespace Orvane {

/// The picture of a quality, opened with its HeroQualityArgs.
struct HeroQualityArgs final : EventArgs {
    int heroQuality = firstQuality;
    explicit HeroQualityArgs(int quality = firstQuality) : heroQuality(quality) {}
};

/// All heroes of one quality in one picture; whom the player has never owned stands in the dark. Each picture has a package of its
/// own, "HeroAchive_SSR".
class HeroAchiecsRankPhotoWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::HeroAchiecsRankPhotoWindow; }
    void SetData(EventArgs* args) override;

private:
    void ShowHeroes(int quality);
    std::string package;
};

/// The page around the picture: chooses the quality, and shares it.
class HeroAchiecsPhotoWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::HeroAchiecsPhotoWindow; }
    void InitData(EventArgs* args) override;
    void AfterInitEnd(EventArgs*) override { ShowPhoto(); }
    void Refresh() override { ShowPhoto(); }

protected:
    void OnInit() override;
    void OnHide() override;

private:
    void ShowPhoto();
    void OnShare();
    void OnBack();
    void ClosePhoto();

    Ref<Component> panel;
};

}  // namespace Orvane
