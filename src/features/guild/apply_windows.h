#pragma once

#include "data/social/server_guild_data.h"
#include "toolkit/component.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// Somebody who wants to join.
class GuildApplyItem final : public Component {
public:
    enum State { Pending, Agreed, Refused, NoPower };
    void OnConstruct() override;
    void InitData(State state, const GuildMemberPtr& applicant);

private:
    void Decide(GuildDecision decision);
    GuildMemberPtr mInfo;
};

/// Who wants to join. What has been decided stays in view until the list comes anew.
class GuildApplyWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::GuildApplyWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    struct DealMember {
        GuildApplyItem::State deal;
        GuildMemberPtr member;
    };
    static bool MayJudge();
    void Rebuild();
    void ShowRows();
    void DrawRow(int index, Component& row);
    void OnDecided(EventArgs* args);
    void OnRefuseAll();
    void OnRefresh();
    std::vector<DealMember> mApplys;
};

/// What newcomers must have.
class ApplyRqstWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ApplyRqstWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void OnConfirm();
};

}  // namespace Orvane
