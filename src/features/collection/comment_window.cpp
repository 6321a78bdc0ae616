/*
 * Shows one hero's comments and lets the player like them, sort them or send one. Init asks the
 * server data for them, the handlers set in OnShow answer its events, and Refresh copies the
 * wanted lines into shown. The list draws its rows from that copy, so shown and the item count
 * must change together.
 */
#include "collection/comment_window.h"

#include "data/constant_table.h"
#include "data/hero/hero_tables.h"
#include "data/localized_data_tool.h"
#include "data/own_guid.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "publisher/sdk_util.h"
#include "toolkit/button.h"
#include "toolkit/text_input.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/center_row.h"
#include "widgets/words.h"

namespace Orvane {

void ContentComponent::OnConstruct() {
    // The server says whether it counts.
    Get<Button>("n6")->SetChangeStateOnClick(false);
    // Reads heroID and line at the moment of the click, so a reused row likes the comment that it
    // shows by then.
    Get("n6")->SetClick([this] { ServerData<HeroComments>().Like(heroID, line); });
}

void ContentComponent::Init(int heroId, const CommentLine& comment, int index) {
    heroID = heroId;
    line = comment;
    const int hot = HeroComments::HotCount();
    enum { Other, OwnRealm, Own };
    Get("plaerName")->SetText(line.name);
    Get("content")->SetText(line.text);
    Get("n6/num")->SetText(std::to_string(line.likes));
    Get<Button>("n6")->SetSelected(HeroComments::Likes(line));
    // The author is tested before the realm, so a player's own comment gets Own (2) and not
    // OwnRealm (1).
    GetController("tag")->SetIndex(line.author == std::to_string(OwnGuid())                 ? Own
                                   : line.server == SDKUtil::Instance()->loginInfo.serverID ? OwnRealm
                                                                                            : Other);
    LineUp(*this, {"plaerName", "whose"}, 20, 680, 14);
    // With 3 hot comments, rows 0 to 2 get type 1, and row 2, the last of them, also gets style 1.
    GetController("type")->SetIndex(index < hot);
    GetController("style")->SetIndex(index + 1 == hot);
}

void CommentWindow::OnConstruct() {
    list = Get<List>("contentList");
    list->SetVirtual();
    list->OnDraw([this](int index, Component& row) {
        auto* item = dynamic_cast<ContentComponent*>(&row);
        // An index beyond shown is skipped, as shown is replaced before the list learns its new
        // count.
        if (item && index < static_cast<int>(shown.size())) item->Init(heroID, shown[static_cast<size_t>(index)], index);
    });
    Get("sendButton")->SetClick([this] { OnSend(); });
    GetController("screen")->OnChanged([this] {
        order = GetController("screen")->Index() == 0 ? HeroComments::Order::Hot : HeroComments::Order::New;
        Refresh(true);
    });
    Get<Button>("switchButton")->On(UIEvent::Changed).Add([this](EventContext&) { Refresh(true); });
}

void CommentWindow::OnShow() {
    // Clearing first keeps a second OnShow from handling the same event twice.
    events.Clear();
    events.On(MessageDefine::CommentLoadFish, [this](EventArgs*) { Refresh(true); });
    // A like changes a number in place, so the player keeps his scroll position.
    events.On(MessageDefine::TumpResult, [this](EventArgs*) { Refresh(false); });
    events.On(MessageDefine::SendSucceed, [this](EventArgs*) {
        // The text is emptied on success and not in OnSend, so a refused comment can still be
        // edited.
        Get("InputBoxComponent/n3")->SetText("");
        Refresh(true);
        // Goes to the first row after the hot ones: with 3 hot comments, to row 3, if there is
        // one.
        if (HeroComments::HotCount() < list->ItemCount()) list->ScrollToView(HeroComments::HotCount());
    });
}

void CommentWindow::Init(const HeroStrategyArgs& args) {
    heroID = args.heroID;
    shown.clear();
    list->SetItemCount(0);
    GetController("state")->SetPage("loading");
    const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(args.heroBase ? args.heroBase->GetConfigId() : heroID);
    if (!hero) return;
    Get("heroName")->SetText(Describe(hero->name));
    Get("icon")->SetIcon(UITool::GetHeroIcon(hero->Icon));
    GetController("type")->SetIndex(hero->colorQuality);
    Get<List>("tagList")->Fill(hero->tag, [](Component& chip, int tag) { chip.Get("title")->SetText(Describe(tag)); });

    const int least = ConstantDataTool::GetIntVal("comment_send_level_limit");
    auto* hub = ServerDataManager::Instance();
    // Reaching the limit exactly is enough; without server data the player may not send.
    canSendComment = hub && hub->playerData.Level() >= least;
    Ref<TextInput> input = Get<TextInput>("InputBoxComponent/n3");
    input->SetText(canSendComment ? "" : LocalizedDataTool::GetStringWithFormat("COMMENT_LEVEL_LIMIT", least));
    input->SetEnabled(canSendComment);
    ServerData<HeroComments>().Fetch(heroID);
}

void CommentWindow::Refresh(bool fromTop) {
    const auto& comments = ServerData<HeroComments>();
    shown = comments.Shown(heroID, order, Get<Button>("switchButton")->Selected());
    // Lines already at hand win over the loading page, which shows only while there are none.
    GetController("state")->SetPage(!shown.empty() ? "normal" : comments.IsLoading(heroID) ? "loading" : "empty");
    list->SetItemCount(static_cast<int>(shown.size()));
    list->RefreshList();
    if (fromTop && !shown.empty()) list->ScrollToView(0);
}

void CommentWindow::OnSend() {
    if (canSendComment) {
        ServerData<HeroComments>().Send(heroID, Get("InputBoxComponent/n3")->Text());
    } else {
        UIManager::Instance()->ShowPopWarning(
            LocalizedDataTool::GetStringWithFormat("COMMENT_LEVEL_LIMIT", ConstantDataTool::GetIntVal("comment_send_level_limit")));
    }
}

}  // namespace Orvane
