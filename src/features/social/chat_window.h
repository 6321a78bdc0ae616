#pragma once

#include "data/social/server_chat_data.h"
#include "toolkit/list.h"
#include "toolkit/text_input.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class ChatPlayerList;

/// Where players talk: a tab for each channel, and private conversations with friends and others.
class ChatWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ChatWindow; }
    void SetData(EventArgs* args) override;
    void Dispose() override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;
    void DoShowAnimation() override;
    void Update() override;

private:
    ChatChannel CurChatType() const;
    int TakeLines(bool follows);
    void ShowLatest();
    void ShowTab(ChatChannel channel);
    void OnTab();
    void Refresh();
    void ShowMark(ChatChannel channel);
    void RefreshPrivate();
    void RefreshHorn();
    void ShowHornCount();
    void DrawRow(int index, Component& row);
    void ScrollBottom();
    void OnScrollEnd();
    /// The latest partner, else a friend.
    void ChooseDefaultPartner();
    void Choose(int64_t partner, bool isFriend);

    void OnSendChatMsg();
    void OnHornToggle();
    void OnEmojiButton();
    void InsertEmoji(EventContext& context);

    void OnRecvChatMsg(EventArgs* args);
    void OnRecvPrivateData();
    void OnAskFriendInfoRet();
    void OnRefreshRecentlyRecord();
    void OnPreRoomEnterRET();
    void Close();
    void KeepDraft();

    ChatChannel shownChannel = ChatChannel::World;
    int64_t shownPartner = 0;
    int64_t curPrivateGuid = 0;
    bool curPrivateIsFriend = false;  ///< chosen in the friends' list
    ServerChatData::Lines shown;
    int unseen = 0;  ///< lines below the view that have come meanwhile
    int hornId = 0;
    Ref<List> talkList;
    Ref<TextInput> input;
    Ref<ChatPlayerList> recent, friends;
    Ref<Component> emojis;
};

}  // namespace Orvane
