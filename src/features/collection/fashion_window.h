#pragma once

#include "data/hero/collection_args.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class CmptSkinPanel;

/// The wardrobe: over the page of a hero it dresses him, in the shop it sells. Opened with HeroFashionArgs.
class HeroFashionWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::HeroFashionWindow; }
    void SetData(EventArgs* args) override;
    void UnRegisterEvent() override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    bool InShop() const { return given.from == FormSysEnum::Shop; }
    Ref<CmptSkinPanel> Skins() const;
    /// The large figure.
    void OnLooked(EventArgs* args);
    void OnWorn();
    void OnGoods();
    void OnLeave(EventArgs* args);
    void OnPrevious() { Turn(false); }
    void OnNext() { Turn(true); }
    void Turn(bool next);

    HeroFashionArgs given;
    int toShop = 0;     ///< the costume that the player wants to buy there
    bool open = false;  ///< nobody has been told of its end yet
};

}  // namespace Orvane
