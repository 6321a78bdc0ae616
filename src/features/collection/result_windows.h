#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "data/hero/units.h"
#include "toolkit/component.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct GachaResultWindowArg;

/// Shows heroes who have just come, one after the other, and then all of them.
class GachaResultWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::GachaResultWindow; }
    void SetData(EventArgs* args) override;

    /// The light in which a hero of this quality appears; empty for none.
    static std::string EffectOf(int quality);

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void ShowNext();
    void ShowLock();
    void OnNext();
    void OnSkip();
    void OnConfirm();
    void OnComment();
    void OnLock();
    void OnShare();

    std::shared_ptr<GachaResultWindowArg> gachaArg;
    size_t showIndex = 0;  ///< of the next one
    Ref<NormalHero> hero;
};

/// Opens GachaMultResultWindow: all who came.
struct GachaMultResultWindowArgs final : EventArgs {
    std::vector<Ref<NormalHero>> heroList;
    std::set<int> newGroups;
};

/// A hero among them.
class IconHeroCardMid final : public Component {
public:
    void Init(const NormalHero& hero, bool isNew);
};

class GachaMultResultWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::GachaMultResultWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;

private:
    void OnHero(EventContext& context);
    void OnShare();
    void OnClose();

    std::vector<Ref<NormalHero>> heroes;
};

/// Who came lately. Opened with the server's answer.
class GachaRecordWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::GachaRecordWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }
};

}  // namespace Orvane
