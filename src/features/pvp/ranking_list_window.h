#pragma once

#include <array>

#include "protocol/pvp.pb.h"
#include "ui/smart_res_window.h"
#include "widgets/paged_rows.h"

namespace Orvane {

/// The best players of matches and of the arena, with what their places bring, and where the player himself stands.
class RankingListWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::RankingListWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    struct Ranking {
        GameMessage::RANK_LIST_TYPE type;
        const char* limit;  ///< the constant that says how many places are listed
        PagedRows<GameMessage::RankInfo> rows{};
        GameMessage::GameMessage_GCRequireRankRET own{};  ///< the latest answer, for the player's own line
        int asked = 0, from = 1;                          ///< the page on its way, and its first place
        bool known = false;
    };

    void Ask(Ranking& ranking, int page);
    void Select(size_t index);
    void OnTab() { Select(Pages("kind")->Index()); }
    void OnAnswer(EventArgs* args);
    void DrawRow(int index, Component& row);
    void ShowOwn();
    void OnClose() { CloseSelf(); }

    std::array<Ranking, 2> rankings{Ranking{GameMessage::RANK_LIST_RANKPVP, "PVP_show_rank_limit"},
                                    Ranking{GameMessage::RANK_LIST_PVC, "pvc_show_rank_limit"}};
    size_t current = 0;
};

}  // namespace Orvane
