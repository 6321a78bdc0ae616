#pragma once

#include "data/hero/units.h"
#include "toolkit/button.h"
#include "widgets/tip_panel.h"
#include "widgets/tip_window.h"

namespace Orvane {

/// How a head shows its unit.
enum class HeadPicture { Small, Big, Card };

/// A god beast, in a team or to choose from.
class GodbeastHead final : public Button {
public:
    void Init(const Ref<GodBeast>& beast, HeadPicture picture = HeadPicture::Small);
    /// One of whom only this is known. Without a level none is shown.
    void Init(const HeroMainTableData& row, int level = 0, HeadPicture picture = HeadPicture::Small);
    const Ref<GodBeast>& Beast() const { return godbeast; }
    void ShowGodBeastMsgTip();

private:
    Ref<GodBeast> godbeast;
};

/// Its picture with the level.
class GodbeastIconUI final : public Component {
public:
    void Init(const Ref<GodBeast>& beast);
    void ShowGodBeastMsgTip();

private:
    Ref<GodBeast> godBeast;
};

/// A god beast: attributes, the chosen core, skills.
class GodbeastInfoUI final : public SharedTip<GodbeastInfoUI> {
public:
    static constexpr const char* component = "GodbeastInfo";
    void Init(const Ref<GodBeast>& beast);
    static void Show(const Ref<GodBeast>& beast, Object& from);

protected:
    void OnClose() override;

private:
    void ShowCore(const GodBeast& beast);
};

/// The same for one that somebody got, opened as a window.
class TipGodBeastWindow final : public TipWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::TipGodBeastWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
};

/// Fills a head of any kind of unit.
void ShowHeadPicture(Button& head, const HeroMainTableData& row, HeadPicture picture);

}  // namespace Orvane
