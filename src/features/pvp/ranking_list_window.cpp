/*
 * Shows two rankings, matches and arena, in one list that both share, and below it the player's
 * own line. Select lets the chosen ranking's rows run and pauses the other's; rows that are
 * missing are asked for page by page through Ask. The reply comes back as the event OnAskRankList,
 * and OnAnswer sorts it to its ranking by type, stores it and redraws if that ranking is on show.
 * A ranking is `known` from its first accepted answer until SetData is called again.
 */
#include "pvp/ranking_list_window.h"

#include "data/arena/arena_tables.h"
#include "data/constant_table.h"
#include "data/item/drop_tables.h"
#include "data/localized_data_tool.h"
#include "data/player_brief.h"
#include "data/pvp/pvp_tables.h"
#include "data/pvp/rank_args.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/social/social_requests.h"
#include "data/social/social_tables.h"
#include "engine/script/class.h"
#include "platform/log.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/item_icons.h"
#include "widgets/player_head.h"

namespace Orvane {
namespace {

using GameMessage::RankInfo;

// `atOnce` is both the size of a request and the width of the range in which OnAnswer accepts a
// reply.
constexpr int atOnce = 50, medals = 3;

PlayerBrief Brief(const GameMessage::RankData& data) {
    PlayerBrief player;
    player.name = data.name();
    player.guid = data.playerguid();
    player.guildid = data.guildguid();
    player.portrait = data.portrait();
    player.portraitFrame = data.portraitframe();
    player.level = data.level();
    player.status = -1;
    return player;
}

struct Grade {
    std::string name, icon;
};
/// Matches and the arena have grades of their own; one that the tables lack has neither name nor picture.
Grade GradeOf(int type, int duan) {
    // Both tables name their columns differently but lead to the same pair: a text id that is
    // translated and an icon name that is resolved.
    auto grade = [](int name, const std::string& icon) { return Grade{LocalizedDataTool::GetString(name), UITool::GetDuanIcon(icon)}; };
    if (type == GameMessage::RANK_LIST_PVC) {
        const auto* row = Tables::Get<PVCClassDataSet>().GetPVPData(duan);
        return row ? grade(row->classname, row->classicon) : Grade();
    }
    const auto* row = Tables::Get<PVPDataSet>().GetPVPIntegralRuleData(duan);
    return row ? grade(row->level_name, row->level_icon) : Grade();
}

/// What a place brings at the season's end, by the letter that comes then.
const std::vector<RewardItem>& RewardsOf(int type, int rank) {
    // Has to be static, as a reference to it is returned when a place has no mail or the mail no
    // drop box.
    static const std::vector<RewardItem> none;
    const MailTableData* mail = Tables::Get<MailDataSet>().GetMailData(Tables::Get<RankListRewardDataSet>().GetRankReward(type, rank));
    const DropBoxTableData* box = mail ? Tables::Get<DropDataSet>().dropBoxlist.Find(mail->dropboxid) : nullptr;
    return box ? box->showList : none;
}

/// One line: who stands where.
void ShowPlace(Component& row, int type, int rank, int score, int duan, const PlayerBrief& player, bool own) {
    // The first three places have pages of their own, the others share one, and unranked has the
    // last: rank 1 gives 0, rank 3 gives 2, rank 4 and rank 200 both give 3, rank 0 gives 4.
    row.GetController("rank")->SetIndex(rank == 0 ? medals + 1 : std::min(rank - 1, medals));
    row.GetController("type")->SetPage(own ? "self" : "other");
    row.GetController("mode")->SetIndex(type == GameMessage::RANK_LIST_RANKPVP ? 0 : 1);
    row.Get("rankNum")->SetText(rank ? std::to_string(rank) : LocalizedDataTool::GetString("RANKING_OUT"));
    row.Get("name")->SetText(player.name);
    row.Get<IconPlayerHead>("icon")->Init(player);
    row.Get("pvpValue")->SetText(std::to_string(score));
    Grade grade = GradeOf(type, duan);
    row.Get("levelicon")->SetIcon(grade.icon);
    row.Get("levelName")->SetText(grade.name);
    IconBase::Fill(*row.Get<List>("itemList"), ClientRewardListTool::GetShowItemList(RewardsOf(type, rank)), true, true);
}

}  // namespace

void RankingListWindow::OnInit() {
    for (const char* package : {"UIRes/PlayerHeadIcon", "UIRes/UserHeadIcon", "UIRes/MaterialIcon", "UIRes/PublicUI"}) AddPackage(package);
    Build("UIRes/RankingListWindow", "RankingListWindow");
    auto list = Get<List>("pvpRankListComponent/PVPRankList");
    list->SetVirtual();
    list->OnDraw(Named(&RankingListWindow::DrawRow, "DrawRow"));
    for (Ranking& ranking : rankings) {
        ranking.rows.identity = [](const RankInfo& row) { return row.rankdata().playerguid(); };
        // Holds a reference to the ranking, which stays valid because `rankings` is an array
        // inside the window and its elements never move.
        ranking.rows.ask = [this, &ranking](int page) { Ask(ranking, page); };
        ranking.rows.ShowIn(*list);
        // Both are tied to the same list, so they start paused; Select lets one of them go on.
        ranking.rows.Pause(true);
    }
    Pages("kind")->OnChanged(Named(&RankingListWindow::OnTab, "OnSelectType"));
    OnTap("closeButton", &RankingListWindow::OnClose, "OnClose");
}

void RankingListWindow::OnShown() {
    events.On(MessageDefine::OnAskRankList, this, &RankingListWindow::OnAnswer, "RankingListWindow.OnAskRankList");
    OpenAnim();
}

void RankingListWindow::SetData(EventArgs* args) {
    auto* given = As<RankWindArgs>(args);
    // Makes Select ask anew, so an opened window doesn't show places from last time.
    for (Ranking& ranking : rankings) ranking.known = false;
    // The index serves as tab and as place in `rankings`, so the order of both has to match: 0 for
    // matches, 1 for the arena. Missing arguments or another type lead to 0.
    size_t wanted = given && given->rankType == GameMessage::RANK_LIST_PVC ? 1 : 0;
    // Set silently, or OnTab would call Select a second time.
    Pages("kind")->SetIndexSilently(static_cast<int>(wanted));
    Select(wanted);
}

/// No further than the listed places go, and none of them twice.
void RankingListWindow::Ask(Ranking& ranking, int page) {
    // With a limit of 120 and 50 rows before the page, places 51 to 100 are asked for; with 100
    // before it, 101 to 120, since 150 is cut to the limit. With 120 before it, the start of 121
    // lies beyond and nothing is sent.
    int limit = ConstantDataTool::GetIntVal(ranking.limit), start = ranking.rows.Before(page) + 1;
    if (start > limit || ranking.rows.Count() >= limit) return ranking.rows.Refused();
    // Noted for OnAnswer, which files the rows under this page and checks them against this first
    // place.
    ranking.asked = page;
    ranking.from = start;
    SendMsgAskRankList(OwnGuid(), start, std::min(start + atOnce - 1, limit), true, ranking.type);
}

void RankingListWindow::Select(size_t index) {
    current = index;
    for (Ranking& ranking : rankings) ranking.rows.Pause(&ranking != &rankings[current]);
    Ranking& ranking = rankings[current];
    auto list = Get<List>("pvpRankListComponent/PVPRankList");
    if (ranking.known) {
        // The list may still have the other ranking's count, so it is set before the redraw.
        list->SetItemCount(ranking.rows.Count());
        list->RefreshList();
    } else {
        ranking.rows.Start();
    }
    ShowOwn();
}

void RankingListWindow::OnAnswer(EventArgs* args) {
    auto* answer = As<ReplyArgs<GameMessage::GameMessage_GCRequireRankRET>>(args);
    if (answer && answer->msg.result() != 0) return rankings[current].rows.Refused();
    auto* ranking = answer ? std::ranges::find(rankings, answer->msg.ranktype(), &Ranking::type) : rankings.end();
    if (ranking == rankings.end()) return;
    // With `from` at 51, a reply is taken if its first place lies from 51 to 100. An empty one has
    // no place to check and is accepted.
    const auto& rows = answer->msg.ranklist();
    // One that was asked for before the window was opened anew.
    if (!rows.empty() && (rows[0].rank() < ranking->from || rows[0].rank() >= ranking->from + atOnce)) return;
    ranking->known = true;
    ranking->own = answer->msg;
    ranking->rows.Take(ranking->asked, {rows.begin(), rows.end()});
    // A reply for the tab that isn't on show is kept but not drawn; Select shows it later without
    // asking again.
    if (ranking != &rankings[current]) return;
    Get<List>("pvpRankListComponent/PVPRankList")->RefreshList();
    ShowOwn();
}

void RankingListWindow::DrawRow(int index, Component& row) {
    const Ranking& ranking = rankings[current];
    // The list can ask for a line whose row hasn't arrived.
    if (index >= ranking.rows.Count()) return;
    const RankInfo& info = ranking.rows[index];
    ShowPlace(row, ranking.type, info.rank(), info.rankdata().score(), info.rankdata().duan(), Brief(info.rankdata()), false);
}

void RankingListWindow::ShowOwn() {
    const Ranking& ranking = rankings[current];
    // Without an answer the player's rank would read as 0 and be shown as unranked, so the line
    // stays hidden until then.
    Get("pvpRankListComponent/selfRank")->SetVisible(ranking.known);
    if (!ranking.known) return;
    ShowPlace(*Get<Component>("pvpRankListComponent/selfRank"), ranking.type, ranking.own.selfrank(), ranking.own.selfscore(),
              ranking.own.selfduan(), OwnBrief(), true);
}

SCRIPT_ARGS(RankWindArgs, rankType)
using RankReply = ReplyArgs<GameMessage::GameMessage_GCRequireRankRET>;
// Lets scripts read the reply that RegisterPVP posts. `rankScore` is the player's own score, and
// `list` is a copy made on each access.
static const auto listArgs =
    ScriptClass<RankReply>("RankListArgs")
        .Base<AnyReplyArgs>()
        .Property(
            "rankType", +[](RankReply& args) { return args.msg.ranktype(); })
        .Property(
            "rankScore", +[](RankReply& args) { return args.msg.selfscore(); })
        .Property(
            "selfRank", +[](RankReply& args) { return args.msg.selfrank(); })
        .Property(
            "selfDuan", +[](RankReply& args) { return args.msg.selfduan(); })
        .Property(
            "list", +[](RankReply& args) { return std::vector(args.msg.ranklist().begin(), args.msg.ranklist().end()); });

}  // namespace Orvane
