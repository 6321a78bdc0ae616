/*
 * Holds the fashions of each hero group as the server lists them. A reply fills heroSkinDic and
 * then posts an event, a fashion that is gained later goes in through AddHeroSkin, and RefreshSkin
 * empties everything and asks anew. Lookups go by group, so a fashion is first traced to its group
 * through its table row.
 */
#include "data/hero/server_hero_skin_data.h"

#include <algorithm>

#include "data/hero/fashion_tables.h"
#include "data/hero/hero_requests.h"
#include "data/server_data.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/develop.pb.h"

namespace Orvane {

void ServerHeroSkinData::Register(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage::GameMessage_GCGetFashionListRET& reply) {
            for (const auto& group : reply.herofashion()) {
                auto& fashions = ServerData<ServerHeroSkinData>().heroSkinDic[group.heroid()];
                // The reply replaces a group's list; groups it does not name keep theirs.
                fashions.clear();
                for (const auto& item : group.fashions()) fashions.push_back({item.id(), item.endtime(), item.existtype() == 1});
            }
            EventSystem::Instance()->PostEvent(MessageDefine::Refresh_Hero_Fashion_List);
        },
        "GameMessageDispatcher.CGFectchHeroSkinData");
}

// The reference leads into heroSkinDic, so it should not be kept past a refresh or the next reply.
const std::vector<ServerHeroSkinData::Fashion>& ServerHeroSkinData::GetHeroSkinByGroupId(int group) const {
    static const std::vector<Fashion> none;
    auto found = heroSkinDic.find(group);
    return found == heroSkinDic.end() ? none : found->second;
}

bool ServerHeroSkinData::HaveFashion(int fashionId) const {
    const HeroFashionMainTableData* row = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(fashionId);
    if (!row) return false;
    const auto& owned = GetHeroSkinByGroupId(row->herogroupid);
    // Being listed is enough, whatever the entry's owned says.
    return std::ranges::find(owned, fashionId, &Fashion::id) != owned.end();
}

void ServerHeroSkinData::AddHeroSkin(const GameMessage::itemInfo& item) {
    const HeroFashionMainTableData* row = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(item.id());
    if (!row) return;
    auto& fashions = heroSkinDic[row->herogroupid];
    auto same = std::ranges::find(fashions, item.id(), &Fashion::id);
    // Already owned by the item's own word or by the entry held. The list then stays as it is, and
    // the window is told so.
    bool owned = item.existtype() != 0 || (same != fashions.end() && same->owned);
    if (!owned) {
        if (same == fashions.end()) fashions.push_back({item.id(), item.endtime()});
        else same->endTime = item.endtime();
    }
    if (ShowSkinGetWindow) ShowSkinGetWindow(*row, owned);
}

void ServerHeroSkinData::RefreshSkin() {
    // Until the answer comes, HaveFashion says no to every fashion.
    heroSkinDic.clear();
    SendGetFashionList(0, 0);
}

}  // namespace Orvane
