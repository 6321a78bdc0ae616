#include <gtest/gtest.h>

#include "account/server_list.h"
#include "collection/photo_windows.h"
#include "collection/result_windows.h"
#include "data/hero/collection_args.h"
#include "data/hero/server_hero_data.h"
#include "data/item/drop_tables.h"
#include "data/server_data.h"
#include "data/story/guide_args.h"
#include "data/unlock/entrance_unlock_args.h"
#include "engine/script/class.h"
#include "engine/script/script_host.h"
#include "protocol/arena.pb.h"
#include "story/pass_box_window.h"
#include "support/world.h"
#include "toolkit/text_field.h"
#include "ui/explain_windows.h"
#include "ui/help_window.h"
#include "ui/turning_wait_window.h"
#include "ui/ui_manager.h"
#include "ui/warning_window.h"

namespace Orvane {
namespace {

/// What a window is opened with when nobody says otherwise.
EventArgsPtr SampleArguments(EnforceWindowPage page) {
    switch (page) {
        case EnforceWindowPage::WarningWindow:
        case EnforceWindowPage::PopWarningWindow:
            return std::make_shared<WarningWindowArg>(
                "Somebody has left a lantern at your door. It still burns, and there is a letter under it. Read it now?");
        case EnforceWindowPage::PropsConfirmationWindow: {
            auto args = std::make_shared<WarningContainIconWindowArg>();
            args->text = "The ferryman takes you over the lake.";
            args->icon = "gold";
            args->num = "250";
            return args;
        }
        case EnforceWindowPage::PromptWindow: return std::make_shared<PromptWindowArgs>("The bridge is open again.");
        case EnforceWindowPage::ExplainTipWindow: return std::make_shared<ExplainTipWindowArg>("HELP_COINS");
        case EnforceWindowPage::PicExplainWindow:
            return std::make_shared<PicExplainWindowArgs>(std::vector<std::string>{"4200000,Equip", "4200001,EquipUp"});
        case EnforceWindowPage::GuideBubbleWindow: {
            auto args = std::make_shared<GuideBubbleWindowArgs>();
            args->target = {"MainCityWindow", "MainView/GamePlayButton", ""};
            args->hero = "toren";
            args->content = 8120001;
            return args;
        }
        case EnforceWindowPage::ForceGuildMainCitySysWIndow: {
            auto args = std::make_shared<ForceGuildMainCitySysWIndowArgs>();
            args->target = {"MainCityWindow", "MainView/GamePlayButton", ""};
            return args;
        }
        case EnforceWindowPage::HelpWindow: return std::make_shared<HelpWindowArgs>("Hero");
        case EnforceWindowPage::TurningWaitWindow: return std::make_shared<TurningWaitWindowArg>(TurningStyle::ReconnectTurning);
        case EnforceWindowPage::QuickPurchaseWindow:
        case EnforceWindowPage::QuickGoToShopWindow: return std::make_shared<IntArg>(12000000);
        case EnforceWindowPage::EntranceUnlockWindow: return std::make_shared<EntranceUnlockWindowArgs>(9100010);
        case EnforceWindowPage::HeroFashionWindow: {
            auto args = std::make_shared<HeroFashionArgs>();
            args->from = FormSysEnum::Shop;
            args->heroGroup = 501;
            return args;
        }
        case EnforceWindowPage::HeroCommentWindow: {
            auto args = std::make_shared<HeroStrategyArgs>();
            args->heroID = 5010;
            return args;
        }
        case EnforceWindowPage::PVCLevelPromoteWindow: {
            GameMessage::GameMessage_GCPVCFightResultRET result;
            result.set_score(110);
            result.set_duan(2);
            result.set_oldscore(90);
            result.set_oldduan(1);
            return std::make_shared<ReplyArgs<GameMessage::GameMessage_GCPVCFightResultRET>>(result);
        }
        case EnforceWindowPage::HeroAchiecsRankPhotoWindow: return std::make_shared<HeroQualityArgs>(firstQuality);
        case EnforceWindowPage::GachaResultWindow: {
            auto args = std::make_shared<GachaResultWindowArg>();
            args->heroList = ServerData<ServerHeroData>().GetNormalHeroList();
            return args;
        }
        case EnforceWindowPage::GachaMultResultWindow: {
            auto args = std::make_shared<GachaMultResultWindowArgs>();
            args->heroList = ServerData<ServerHeroData>().GetNormalHeroList();
            return args;
        }
        default: return nullptr;
    }
}

/// Windows join this by being registered.
TEST(Journey, EveryWindowOpensAndCloses) {
    World world(
        "accounts.mira = {name='mira', password='lantern', guid=7, roles={}, recent={}, level=0, role={guid=8, charname='Mira', level=3, "
        "checkpoint=1000}}");
    ASSERT_TRUE(EnterCity(world));
    UIManager& ui = *UIManager::Instance();
    for (EnforceWindowPage page : ui.RegisteredEnforces()) {
        std::string name = NameOf(page);
        if (!ScriptHost::HasModule("UI/EnforceWindow/" + name) && name.starts_with("PVP") && name != "PVPDuanWindow") continue;
        if (page == EnforceWindowPage::TeamMemberWindow) continue;  // there is none without a team
        EnforceWindow* window = ui.OpenEnforceWindow(page, SampleArguments(page));
        ASSERT_TRUE(window) << name;
        ASSERT_TRUE(window->ContentPane()) << name;
        world.player.Wait(0.5f);
        world.player.Picture("window-" + name);
        ui.CloseEnforceWindow(window);
        world.player.Wait(0.1f);
        // A prompt that it has shown goes by itself.
        EXPECT_TRUE(world.WaitFor([&] { return ui.EnableDrag(); }, 5) || name == "PromptWindow") << name;
    }
    for (WindowPage page : ui.RegisteredPages()) {
        std::string name = NameOf(page);
        if (page == WindowPage::LoginWindow || (name.starts_with("PVP") && !ScriptHost::HasModule("UI/PageWindow/" + name))) continue;
        if (page == WindowPage::TeamPvcPVESelectionWindow) continue;  // nobody gets there without a rival: see Journey.ArenaSeries
        if (!ui.GoToPage(page)) {
            // It had nothing to show without its arguments, and left by itself.
            ASSERT_TRUE(ui.GetCurPageWindow()) << name;
            continue;
        }
        world.player.Wait(0.3f);
        world.player.Picture("window-" + name);
        if (page != WindowPage::MainCityWindow) ui.OpenBackWindowPage();
    }
    ASSERT_TRUE(ui.OpenLuaWindow("UI/LuaWindow/SginInWindow", {}));
    world.player.Wait(0.5f);
    world.player.Picture("window-SginInWindow");
    world.Tap("closeNews");
    EXPECT_EQ(ui.GetCurTopWindow(), ui.GetCurPageWindow());
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Scripts may open any window without what it needs, and repair any step away: they may spoil that window, but not the game.
TEST(Journey, NoScriptSpoilsMoreThanItsWindow) {
    World world(
        "accounts.mira = {name='mira', password='lantern', guid=7, roles={}, recent={}, level=0, role={guid=8, charname='Mira', level=3, "
        "checkpoint=1000}}");
    ASSERT_TRUE(EnterCity(world));
    UIManager& ui = *UIManager::Instance();
    auto openAll = [&] {
        for (EnforceWindowPage page : ui.RegisteredEnforces()) {
            ui.OpenEnforceWindow(page);
            world.player.Wait(0.05f);
            ui.CloseAllEnforceWindow();
        }
        for (WindowPage page : ui.RegisteredPages()) {
            if (page == WindowPage::LoginWindow) continue;
            ui.GoToPage(page);
            world.player.Wait(0.05f);
            ui.OpenBackWindowPage(ui.GetCurPageWindow());
        }
        ui.FreeRecycle();
    };
    openAll();
    auto box = std::make_shared<PassBoxShowWindowArgs>();
    box->dropId = Tables::Get<DropDataSet>().dropBoxlist.begin()->id;
    ui.OpenEnforceWindow(EnforceWindowPage::PassBoxShowWindow, box);  // whose, it doesn't say
    for (const char* step : {"OnInit", "OnShown", "OnHide", "RegisterEvent", "SetData", "InitData", "Refresh", "Update", "DisposeData"}) {
        std::string repairs;
        for (EnforceWindowPage page : ui.RegisteredEnforces()) repairs += "Replace('" + NameOf(page) + "." + step + "', function() end)\n";
        for (WindowPage page : ui.RegisteredPages()) repairs += "Replace('" + NameOf(page) + "." + step + "', function() end)\n";
        ASSERT_TRUE(ScriptHost::Instance()->Run(repairs, step));
        openAll();
        Hooks::Clear();
    }
    ui.BackMainCity();
    EXPECT_TRUE(world.InCity());
}

/// Scripts make and read whatever windows and events take.
TEST(Journey, ScriptsKnowEveryArgumentRecord) {
    World world(
        "accounts.mira = {name='mira', password='lantern', guid=7, roles={}, recent={}, level=0, role={guid=8, charname='Mira', level=3, "
        "checkpoint=1000}}");
    ASSERT_TRUE(world.LogIn());
    int records = 0;
    for (const ScriptClassInfo* info : ScriptClassInfo::All()) {
        if (!info->construct || info->fields.empty()) continue;
        ++records;
        std::string code = "local made = " + info->name + "()\n";
        for (const std::string& field : info->fields) code += "made['" + field + "'] = made['" + field + "']\n";
        EXPECT_TRUE(ScriptHost::Instance()->Run(code, info->name)) << (world.log.lines.empty() ? code : world.log.lines.back());
    }
    EXPECT_GT(records, 60);
    EXPECT_TRUE(ScriptHost::Instance()->Run(R"(
        local shown = AwakeShowArgs(5010, 6)
        assert(shown.hero == 5010 and shown.star == 6)
        assert(HeroAchivesWinPageArgs(5010, {5010}).heroMainTableDatas[0] == 5010)
        local player = PlayerInfoWindowArgs({name = 'Mira', level = 3}, {x = 5, y = 6})
        assert(player.player.name == 'Mira' and player.pos.y == 6)
        local won = BattleEndArg(0, true, {config_id = 10101})
        assert(won.isWin and won.sceneInfo.config_id == 10101)
    )",
                                            "records"))
        << (world.log.lines.empty() ? "" : world.log.lines.back());
}

/// Texts of a dialog that are larger than the place they have.
void ExpectTextsFit(Component& in, const std::string& where) {
    for (const auto& child : in.Children()) {
        if (!child->Visible()) continue;
        if (auto* text = dynamic_cast<TextField*>(child.Get())) {
            EXPECT_LE(text->TextSize().y, text->Height() + 4) << where << " " << text->name << ": " << text->Text();
            EXPECT_LE(text->TextSize().x, text->Width() + 4) << where << " " << text->name << ": " << text->Text();
        } else if (auto* component = dynamic_cast<Component*>(child.Get())) {
            if (!component->Scroll()) ExpectTextsFit(*component, where);
        }
    }
}

TEST(Journey, DialogsHoldLongTexts) {
    struct Case {
        const char* language;
        int type, width, height;
        const char *text, *brief;
    };
    const Case cases[] = {
        {"english", 0, 1280, 720,
         "The ferryman waits at the old pier until the moon has set. He takes no gold, but he asks every traveller for a story that he "
         "hasn't heard before. If you leave now, your team goes home without its reward. Do you really want to turn back?",
         "The way over the bridge opens at level 20."},
        {"traditional", 1, 2400, 1080,
         "老船夫會在舊碼頭等到月亮落下。他不收金幣，卻要每位旅人說一個他從未聽過的故事。如果你現在離開，隊伍將空手而歸，今天的挑戰次數也不"
         "會返還。真的要回頭嗎？請再想一想，湖的另一邊還有人在等你。",
         "等級達到二十級後，過橋的道路才會開放。"},
        {"korean", 2, 960, 720,
         "뱃사공은 달이 질 때까지 낡은 부두에서 기다립니다. 금화는 받지 않지만 모든 여행자에게 한 번도 들어 보지 못한 이야기를 하나씩 "
         "부탁합니다. 지금 떠나면 보상 없이 돌아가게 됩니다. 정말 돌아가시겠습니까?",
         "20레벨이 되면 다리를 건너는 길이 열립니다."},
    };
    for (const Case& c : cases) {
        World world(
            "accounts.mira = {name='mira', password='lantern', guid=7, roles={}, recent={}, level=0, role={guid=8, charname='Mira', "
            "level=3, checkpoint=1000}}",
            [&](SystemConfig& config) { config.languageType = c.type; });
        world.screen.Resize(c.width, c.height);
        ASSERT_TRUE(world.LogIn()) << c.language;
        UIManager& ui = *UIManager::Instance();
        auto item = std::make_shared<WarningContainIconWindowArg>();
        item->text = c.text;
        item->icon = "gold";
        item->num = "1250000";
        const std::pair<EnforceWindowPage, EventArgsPtr> dialogs[] = {
            {EnforceWindowPage::WarningWindow, std::make_shared<WarningWindowArg>(c.text)},
            {EnforceWindowPage::PopWarningWindow, std::make_shared<WarningWindowArg>(c.text)},
            {EnforceWindowPage::PropsConfirmationWindow, item},
            {EnforceWindowPage::PromptWindow, std::make_shared<PromptWindowArgs>(c.brief)},
        };
        for (const auto& [page, args] : dialogs) {
            EnforceWindow* window = ui.OpenEnforceWindow(page, args);
            ASSERT_TRUE(window && window->ContentPane()) << NameOf(page);
            world.player.Wait(0.5f);
            std::string name = "dialog-" + std::string(c.language) + "-" + NameOf(page);
            ExpectTextsFit(*window->ContentPane(), name);
            world.player.Picture(name);
            ui.CloseEnforceWindow(window);
            world.player.Wait(0.1f);
        }
        world.Tap("beginButton");
        ASSERT_TRUE(world.InCity()) << c.language;
        world.player.Wait(0.5f);
        world.player.Picture("city-" + std::string(c.language));
    }
}

}  // namespace
}  // namespace Orvane
