#pragma once

#include "data/secret_area/secret_area_args.h"
#include "secret_area/bless_cards.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// What a won fight has left for the next ones, and where it lies now. It only tells; the way goes on by itself.
class DrawBattleItemWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::DrawBattleItemWindow; }
    /// With a `SecretAreaStartItem`.
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnHide() override;

private:
    void ShowBag();
    GameMessage::GameMessage_RCSecretAreaStartItemRET found;
};

/// A blessing that one of the player's heroes may have. Then, or when he doesn't want it, the player is ready to go on. Nothing opens it a
/// second time, so the back key leaves it open.
class BlessWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::BlessWindow; }
    /// With a `SecretAreaRoomData`.
    void SetData(EventArgs* args) override;
    void RegisterEvent() override;
    /// Whoever closes it has begun something new: nobody is ready for that.
    void UnRegisterEvent() override { waiting.StopAll(); }

protected:
    void OnInit() override;
    void OnShown() override { OpenAnim(); }

private:
    void InitSelect();
    void SelectEvent(EventContext& context);
    void Give(bool raise);
    void OnClickLvUp();
    void OnClickChange() { Give(false); }
    void OnClickReady();
    void SecretStartAreaSelectItemGet(EventArgs* args);
    Routine CloseWindow();

    SecretAreaRoomData room;
    Ref<CmptBlessSelect> chosen;
    bool haveClick = false;  ///< the room knows that the player is ready
    Routines waiting;
};

}  // namespace Orvane
