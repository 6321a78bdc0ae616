#pragma once

#include <vector>

#include "platform/geometry.h"
#include "secret_area/halidom_widgets.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// A halidom, and where on the screen it was touched.
struct HalidomTipWindowArgs final : EventArgs {
    ShownHalidom halidom;
    Rect touched;
    HalidomTipWindowArgs(ShownHalidom halidom, const Rect& touched) : halidom(std::move(halidom)), touched(touched) {}
};

/// Tells about a halidom while a finger lies on it.
class HalidomTipWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::HalidomTipWindow; }
    bool IsNotice() const override { return true; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;

private:
    /// Above what was touched, or below it where there is no room.
    void Place(const Rect& touched);
};

/// What one kind of copies has done to a halidom: its points come one after the other.
class CmptRwardHalidom final : public Component {
public:
    void OnConstruct() override;
    void Init(const HalidomProcessRes& result);
    void Dispose() override;

    /// One level on the way, in points.
    struct UPFrame {
        int level = 0, startPixel = 0, endPixel = 0, totalPixel = 0;
    };
    static std::vector<UPFrame> Frames(const HalidomProcessRes& result);

private:
    Routine StartShow(std::vector<UPFrame> frames);
    void RefreshList(const UPFrame& frame, int reached);

    std::vector<Ref<Component>> cells;
    Routines routines;
};

/// What bought or drawn halidoms have become. Opened without arguments; `InitData` follows.
class HalidomRewardWindow final : public EnforceWindow {
public:
    /// Opens it with these.
    static void Show(const std::vector<HalidomProcessRes>& results);

    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::HalidomRewardWindow; }
    void InitData(const std::vector<HalidomProcessRes>& results);

protected:
    void OnInit() override;

private:
    void OnClickBackButton() { CloseSelf(); }
};

}  // namespace Orvane
