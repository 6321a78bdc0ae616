#pragma once

#include <array>
#include <optional>
#include <vector>

#include "data/secret_area/server_secret_data.h"
#include "toolkit/button.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// One of the places where a halidom is worn.
class HalidomSlot final : public Button {
public:
    void Init(const std::optional<ServerHalidomData>& halidom);
    /// A tap on its own button takes the halidom off.
    bool Unloads(const EventContext& tap) const;
    /// The halidom in focus could be worn here.
    bool Replaced() const { return GetController("show")->Index() == 1; }
    void SetReplaced(bool value) { GetController("show")->SetIndex(value ? 1 : 0); }
};

/// Where the player chooses the halidoms that he wears. Nothing is sent before he confirms it.
class HalidomBagWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::HalidomBagWindow; }
    bool IsOpaqueFullScreen() override { return true; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;
    void Update() override;

private:
    using Worn = std::optional<ServerHalidomData>;
    static constexpr int slots = 6, atGameServer = -1;

    Ref<HalidomSlot> Slot(int position) const;
    Worn& WornAt(int position) { return equipped[static_cast<size_t>(position - 1)]; }
    bool IsEquipped(const ServerHalidomData& halidom) const;
    /// The one that was tapped last in the bag.
    const ServerHalidomData* Focused() const;

    /// As the server knows it.
    void Restore();
    void ShowCountdown();
    void ShowEquipedList();
    void ShowBagList(int position);
    void DrawItem(int index, Component& item);
    void ShowInfo(const ServerHalidomData& halidom);
    void CloseInfo();
    void MarkSlots(const ServerHalidomData* wanted);
    void SelectSlots(const ServerHalidomData* halidom);

    void OnSelectTag(EventContext& context);
    void OnClickItem(EventContext& context);
    void OnClickSlot(int position, const EventContext& context);
    void EquipHalidom(int position, const ServerHalidomData& halidom);
    void OnUnload(int position);
    void OnConfirm();
    void OnCancel() { Restore(); }
    void OnCloseInfo();
    void OnClose() { CloseSelf(); }

    std::array<Worn, slots> equipped;  ///< as the player has changed it
    std::vector<ServerHalidomData> bag;
    int serverId = atGameServer, shownSeconds = 0;
    float remainTime = 0;
};

}  // namespace Orvane
