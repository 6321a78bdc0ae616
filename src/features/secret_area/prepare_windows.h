#pragma once

#include <memory>
#include <vector>

#include "data/secret_area/secret_area_args.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// Where a way begins: what halidoms go along, and a moment to change them.
class SecretAreaPrepareRoomWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::SecretAreaPrepareRoomWindow; }
    void SetData(EventArgs* args) override;
    void RegisterEvent() override;

protected:
    void OnInit() override;
    void Update() override;

private:
    int SecondsLeft() const;
    void ShowBoxes();
    void OnBoxUpdate(EventArgs* args);
    void OnAdjust();
    void OnStart();
    void OnQuit();

    std::unique_ptr<SecretAreaRoomData> room;
    double endsAt = 0;
    int shownSeconds = -1;
};

/// Who is on the way together, and who has nothing more to do in this room.
class TeamMemberWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::TeamMemberWindow; }
    bool IsNotice() const override { return true; }
    void SetData(EventArgs* args) override;
    void RegisterEvent() override;

protected:
    void OnInit() override;

private:
    void ShowPlayers(const std::vector<bool>& ready);
    void OnReady(EventArgs* args);

    std::vector<int64_t> players;  ///< in the order of the run
};

}  // namespace Orvane
