/*
 * Shows one foldable list of chat partners and divides a column of fixed height with a second
 * list. Show copies the partners and sets the count, and DrawRow fills rows from the copies as the
 * virtual list asks for them. Arrange passes on to the list below, so folding or filling the upper
 * one also moves and resizes the lower one.
 */
#include "social/chat_player_list.h"

#include <fmt/format.h>

#include <algorithm>

#include "social/chat_rows.h"
#include "toolkit/list.h"

namespace Orvane {

void ChatPlayerList::OnConstruct() {
    list = Get<List>("itemlist");
    list->SetVirtual();
    list->OnDraw(this, &ChatPlayerList::DrawRow);
    Get("foldBtn")->SetClick([this] { SetFold(!folded); });
    SetFold(false);
}

void ChatPlayerList::Show(const std::vector<const ServerChatData::Partner*>& partners, int most, int64_t newChosen, bool areFriends) {
    shown.clear();
    for (const auto* partner : partners) shown.push_back(*partner);
    chosen = newChosen;
    friends = areFriends;
    Get("Num")->SetText(fmt::format("([color=#ffb8a0]{0}[/color]/{1})", shown.size(), most));
    list->SetItemCount(static_cast<int>(shown.size()));
    Arrange();
}

void ChatPlayerList::DrawRow(int index, Component& row) {
    if (index >= static_cast<int>(shown.size())) return;
    const ServerChatData::Partner& partner = shown[static_cast<size_t>(index)];
    auto* item = dynamic_cast<ChatPlayerItem*>(&row);
    if (!item) return;
    item->Show(partner, friends, partner.player.guid == chosen);
    // Keeps the guid, not the partner or the index, because the next Show rebuilds `shown`.
    item->SetClick([this, guid = partner.player.guid] {
        if (choose) choose(guid);
    });
}

void ChatPlayerList::SetFold(bool fold) {
    folded = fold;
    GetController("foldState")->SetPage(fold ? "fold" : "unfold");
    Get<Button>("foldBtn")->SetSelected(!fold);
    Arrange();
}

float ChatPlayerList::ListHeight() const {
    // Both heads are taken off: 575 - 2 * 50 = 475 for the rows of the two lists. An upper list of
    // 3 rows takes 273 and leaves 202; one of 6 would need 546 and is cut to 475.
    constexpr float room = maxListHeight - 2 * foldBtnHeight;
    if (folded) return 0;
    if (above) return room - above->ListHeight();
    return std::min(childHeight * static_cast<float>(shown.size()), room);
}

void ChatPlayerList::Arrange() {
    list->SetHeight(ListHeight());
    if (above) SetY(above->Y() + foldBtnHeight + above->ListHeight());
    // The lower list learns here who stands above it; until then it would size itself as an upper
    // one.
    if (below) below->above = this, below->Arrange();
}

void ChatPlayerList::ScrollTo(int64_t guid) {
    auto found = std::ranges::find_if(shown, [guid](const auto& one) { return one.player.guid == guid; });
    // An unknown guid, such as the 0 that ChatWindow passes, leads to the first row.
    if (!shown.empty()) list->ScrollToView(found == shown.end() ? 0 : static_cast<int>(found - shown.begin()), false, true);
}

}  // namespace Orvane
