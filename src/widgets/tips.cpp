/*
 * Opens and closes the tips for items and units, and offers them to scripts. Tips::Show picks a
 * window by the kind of item; the methods it leads to wrap the item in ItemTipArgs and ask
 * UIManager for a page, which Register must have tied to a window class before. Close is handed to
 * UIManager as its way to shut open tips. The rest stands between Lua and these classes: it reads
 * loosely typed arguments, turns server records into ClientItemData, and binds the names that
 * scripts call.
 */
#include "widgets/tips.h"

#include "data/hero/hero_tables.h"
#include "data/item/client_item_data.h"
#include "engine/script/class.h"
#include "engine/script/script_host.h"
#include "platform/log.h"
#include "protocol/mission.pb.h"
#include "protocol/shared.pb.h"
#include "ui/ui_manager.h"
#include "widgets/beast_heads.h"
#include "widgets/equip_tips.h"
#include "widgets/hero_heads.h"
#include "widgets/hero_tips.h"
#include "widgets/item_icons.h"
#include "widgets/item_tips.h"
#include "widgets/leader_heads.h"
#include "widgets/leader_skill_tip.h"
#include "widgets/monster_heads.h"
#include "widgets/skill_tips.h"
#include "widgets/suits.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

void Open(EnforceWindowPage page, const Ref<ClientItemData>& item) {
    auto* ui = UIManager::Instance();
    // Without a UIManager or an item nothing opens.
    if (ui && item) ui->OpenEnforceWindow(page, std::make_shared<ItemTipArgs>(item));
}

template <class T>
bool CloseOnTop() {
    // The order matters: a tip that isn't on top must stay open, so OnHideTip runs only after the
    // test.
    return T::IsOnTop() && T::OnHideTip();
}

}  // namespace

void Tips::Show(const Ref<ClientItemData>& item) {
    if (!item) return;
    int type = item->GetItemType();
    // Either the type or the class is enough for a hero. What matches no case gets the item tip;
    // ShowEquipTip isn't chosen here and must be called directly.
    if (type == GameMessage::ITEM_TYPE_HERO_CARD || dynamic_cast<HeroItemData*>(item.Get())) ShowHeroAndCardTip(item);
    else if (dynamic_cast<GodBeastData*>(item.Get())) ShowGodBeastTip(item);
    else if (type == GameMessage::ITEM_TYPE_FASHION) ShowFashionTip(item);
    else ShowItemTip(item);
}

void Tips::ShowItem(int item) {
    Show(ClientRewardListTool::ShowItem(item));
}

void Tips::ShowItemTip(const Ref<ClientItemData>& item) {
    Open(EnforceWindowPage::TipItemWindow, item);
}
void Tips::ShowHeroAndCardTip(const Ref<ClientItemData>& item) {
    Open(EnforceWindowPage::TipHeroCardWindow, item);
}
void Tips::ShowFashionTip(const Ref<ClientItemData>& item) {
    Open(EnforceWindowPage::TipFashionWindow, item);
}
void Tips::ShowEquipTip(const Ref<ClientItemData>& item) {
    Open(EnforceWindowPage::TipEquipWindow, item);
}
void Tips::ShowGodBeastTip(const Ref<ClientItemData>& item) {
    Open(EnforceWindowPage::TipGodBeastWindow, item);
}

void Tips::ShowMaterialNotEnough(int item) {
    const IItem* row = ItemSetMsgCtrl::GetItemTableData(item);
    // An id without a table row has no name to show, so it is logged and no prompt appears.
    if (!row) return LogSystem::Error("item not exid id : {0}", item);
    UIManager::Instance()->ShowPromptByDesId("FUNCTION_MATERIAL_SHORT", {Describe(row->GetName())});
}

// The four skill tips close on each call and don't count in the result. Of the unit tips at most
// one closes, because || stops at the first success: if a hero's and a leader's tip both pass the
// test, this call closes the hero's and leaves the leader's for the next.
bool Tips::Close() {
    SkillTipTpye1::OnHideTip();
    LeaderSkillInfoUI::OnHideTip();
    SkillInfoUI::OnHideTip();
    SkillInfoContrastUI::OnHideTip();
    // What was opened from a tip closes before it.
    return CloseOnTop<HeroInfoUI>() || CloseOnTop<MonsterInfoUI>() || CloseOnTop<LeaderInfoUI>() || CloseOnTop<GodbeastInfoUI>();
}

void Tips::Register(UIManager& ui) {
    ui.closeTips = Close;
    // Open only names a page, so each page it is given needs its window class here.
    ui.Register<TipItemWindow>(EnforceWindowPage::TipItemWindow);
    ui.Register<TipFashionWindow>(EnforceWindowPage::TipFashionWindow);
    ui.Register<TipHeroAndCardWindow>(EnforceWindowPage::TipHeroCardWindow);
    ui.Register<TipEquipWindow>(EnforceWindowPage::TipEquipWindow);
    ui.Register<TipGodBeastWindow>(EnforceWindowPage::TipGodBeastWindow);
    ui.Register<TipStrengthTimeWindow>(EnforceWindowPage::TipStrengthTimeWindow);
    ui.Register<TipCommonWindow>(EnforceWindowPage::TipCommonWindow);
    ui.Register<EquipTipWindow>(EnforceWindowPage::EquipTipWindow);
    ui.Register<SuitDetailWindow>(EnforceWindowPage::SuitDetailWindow);
}

/// Scripts leave out what a form of an operation doesn't take, and one place may be a flag or a number.
struct NumberOrFlag {
    int number = 0;
    bool flag = false;
};
template <>
struct ScriptType<NumberOrFlag> {
    static NumberOrFlag Read(lua_State* state, int index) {
        // Lua gives {0, false} for nil or a missing argument, {0, true} for true and {5, true} for
        // 5. The number 0 counts as true in Lua and reads as {0, true}, so flag is of use only
        // where a flag is expected.
        return {static_cast<int>(lua_tointeger(state, index)), lua_toboolean(state, index) != 0};
    }
};

/// head:Init(hero, usefashion), head:Init(the row's id, level, star, fashionId) or head:Init(picture, stars, quality, isAwake)
static void InitHead(HeroHead& head, const std::optional<std::variant<int, std::string, Ref<NormalHero>>>& who, NumberOrFlag a,
                     NumberOrFlag b, NumberOrFlag c) {
    if (!who) return head.Init(Ref<NormalHero>());
    // head:Init(1001, 20, 5) gives level 20, star 5 and, as the fourth argument is left out,
    // fashion 0.
    if (auto* row = std::get_if<int>(&*who))
        return head.Init(Tables::Get<HeroDataSet>().heroMainlist.Find(*row), a.number, b.number, c.number);
    if (auto* picture = std::get_if<std::string>(&*who)) return head.Init(*picture, a.number, b.number, c.flag);
    head.Init(std::get<Ref<NormalHero>>(*who), a.flag);
}

/// An item by its id, or any thing by the server's record of it.
static Ref<ClientItemData> ShowAny(const std::variant<int, MessagePtr>& what, const std::optional<int>& count) {
    if (auto* id = std::get_if<int>(&what)) return ClientRewardListTool::ShowItem(*id, count.value_or(0));
    // The record's class decides. A null record fails each cast as well and ends in the exception.
    const google::protobuf::Message* record = std::get<MessagePtr>(what).get();
    if (auto* item = dynamic_cast<const GameMessage::itemInfo*>(record)) return ClientRewardListTool::ShowItem(*item);
    if (auto* hero = dynamic_cast<const GameMessage::HeroInfo*>(record)) return ClientRewardListTool::ShowItem(*hero);
    if (auto* beast = dynamic_cast<const GameMessage::GodBeastInfo*>(record)) return ClientRewardListTool::ShowItem(*beast);
    if (auto* reward = dynamic_cast<const GameMessage::activityReward*>(record)) return ClientRewardListTool::ShowItem(*reward);
    throw std::invalid_argument("an itemInfo, HeroInfo, GodBeastInfo or activityReward is expected");
}

static bool IsOfActivity(const MessagePtr& reward) {
    return dynamic_cast<const GameMessage::activityReward*>(reward.get()) != nullptr;
}

/// One for each reward. With a list, its icons come after those that are there; rewards of activities always show their number, and
/// tell no more.
static ClientRewardListTool::Items ShowAll(const std::vector<MessagePtr>& rewards, const Ref<List>& list, bool shownum, bool usetip) {
    ClientRewardListTool::Items items;
    for (const MessagePtr& reward : rewards) {
        // The reference points into items and holds only until the next emplace_back, so it
        // mustn't be kept past this turn.
        const Ref<ClientItemData>& item = items.emplace_back(ShowAny(reward, std::nullopt));
        // Without a list the records are only turned into items.
        if (!list) continue;
        if (auto* icon = dynamic_cast<IconBase*>(list->AddItemFromPool(IconBase::GetResource(item->GetItemType())).Get()))
            IsOfActivity(reward) ? icon->Init(item, true, false) : icon->Init(item, shownum, usetip);
    }
    return items;
}

/// As if the window had been opened with it.
static void SetCardData(TipHeroAndCardWindow& window, const Ref<ClientItemData>& item) {
    // args ends with this call, so the window may not keep the pointer.
    ItemTipArgs args(item);
    window.SetData(&args);
}

// The bool is there so that the lambda runs during static initialisation. The quoted names are
// what scripts use: changing one breaks them, while the C++ names behind them may change.
static const bool binding = [] {
    ScriptClass<ClientItemData>("ClientItemData")
        .Method("GetItemId", &ClientItemData::GetItemId)
        .Method("GetItemType", &ClientItemData::GetItemType)
        .Method("GetCount", &ClientItemData::GetCount)
        .Method("GetQuality", &ClientItemData::GetQuality);
    ScriptModule("ClientRewardListTool").Function("ShowItem", ShowAny).Function("GetShowItemList", ShowAll);
    ScriptClass<TipHeroAndCardWindow>("TipHeroAndCardWindow").Base<SmartResWindow>().Method("SetCardData", SetCardData);
    ScriptClass<ItemTipArgs>("TipHeroCardWindowArgs").New<Ref<ClientItemData>>().Field("itemData", &ItemTipArgs::itemData);
    // These names share ItemTipArgs with the class above, since Open hands each item window the
    // same arguments.
    for (const char* tip : {"TipItemWindowArgs", "TipEquipWindowArgs", "TipFashionWindowArgs", "TipGodBeastWindowArgs"})
        BindAlias(tip, "TipHeroCardWindowArgs", "itemData");
    ScriptClass<TipCommonArg>("TipCommonArg").New<float, float, float, float, std::string>();
    // IsShowHeroMsg ignores its head and tells whether the hero tip is on show at all, whoever
    // opened it.
    ScriptClass<HeroHead>("HeroHead")
        .Base<Button>()
        .Static("Create", HeroHead::Create)
        .Method("Init", InitHead)
        .Method("SetMultSelect", &HeroHead::SetMultSelect)
        .Method("SetSelectImg", &HeroHead::SetSelected2)
        .Method("OpenSelection", &HeroHead::OpenSelection)
        .Method("ShowHeroTip", &HeroHead::ShowHeroTip)
        .Method(
            "IsShowHeroMsg", +[](HeroHead&) { return HeroInfoUI::IsShow(); });
    // Scripts call these on UIManager, but they lead to Tips.
    ScriptModule("UIManager")
        .Function("ShowTip", Tips::Show)
        .Function("ShowItemTip", Tips::ShowItemTip)
        .Function("ShowHeroAndCardTip", Tips::ShowHeroAndCardTip)
        .Function("ShowFashionTip", Tips::ShowFashionTip)
        .Function("ShowEquipTip", Tips::ShowEquipTip)
        .Function("ShowGodBeastTip", Tips::ShowGodBeastTip)
        .Function("ShowMaterialNotEnough", Tips::ShowMaterialNotEnough);
    return true;
}();

}  // namespace Orvane
