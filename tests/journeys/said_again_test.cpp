#include <gtest/gtest.h>

#include <map>
#include <sstream>

#include "data/server_data_manager.h"
#include "protocol/account.pb.h"
#include "protocol/pve.pb.h"
#include "shop/server_pay_data.h"
#include "support/bare_client.h"
#include "support/battle_steps.h"
#include "support/city_visitor.h"
#include "support/owned.h"
#include "support/till.h"

namespace Orvane {
namespace {

/// What servers rightly say unasked, at any time. What it opens, or how old totals look, is theirs.
const std::map<std::string, const char*> pushes{
    {"GameMessage_GCAttrRefresh", "totals"},
};

/// Somebody to whom a server says old things again.
struct Listener : CityVisitor {
    using CityVisitor::CityVisitor;

    std::vector<std::string> Types() {
        std::istringstream names(
            server.Run("local names = {} for name in pairs(evening) do names[#names + 1] = name end table.sort(names) return "
                       "table.concat(names, ' ')"));
        return {std::istream_iterator<std::string>(names), {}};
    }
    /// And the client has taken it.
    void Say(const std::string& type) {
        server.Run("local me = roleOf('mira') me.said['" + type + "'] = evening['" + type + "'] sayAgain(me, '" + type + "')");
        Until(MessageDefine::OnUpdateBuffUp, [] { GameEngine::Send(GameMessage::GameMessage_CGGetBuffList(), Reply::None); });
        player.Wait(0.2f);
    }
    /// The windows that the player sees, but for notices that go by themselves.
    static std::string Windows() {
        std::string names;
        for (const auto& window : Stage::Root()->Children())
            if (window->Shown() && !window->name.empty() && window->name != "TurningWaitWindow" && window->name != "WarningText")
                names += window->name + " ";
        return names;
    }
    /// Everything as the server has it.
    bool Refresh() {
        server.Run("resend('mira')");
        return Until(MessageDefine::OnUpdateBuffUp, [] { GameEngine::Send(GameMessage::GameMessage_CGGetBuffList(), Reply::None); });
    }

    /// Each type once more. `begin` leads to where the player then is, also again after something went wrong there.
    void SayAll(const std::string& moment, const std::function<bool()>& begin) {
        bool there = false;
        std::string owned, windows;
        int battle = 0;
        for (const std::string& type : Types()) {
            if (!there) {
                if (!begin() || !Refresh()) {
                    ADD_FAILURE() << moment << ": can't get there, before " << type << "; " << Windows();
                    return;
                }
                player.Wait(0.2f);
                owned = Owned(), windows = Windows();
                battle = ModBattle::Current() ? ModBattle::Current()->number : 0;
            }
            const size_t complaints = log.lines.size();
            const size_t orders = till ? till->orders.size() : 0;
            Say(type);
            std::string faults;
            auto fault = [&](const std::string& what) { faults += (faults.empty() ? "" : "; ") + what; };
            const ModBattle* now = ModBattle::Current();
            there = true;
            if ((now ? now->number : 0) != battle)
                fault(battle ? now ? "another fight" : "the fight is gone" : "a fight begins"), there = false;
            else if (now && (now->IsRoomEnd() || now->HasQuit() || now->resultCame)) fault("the fight ends"), there = false;
            if (Windows() != windows) fault("opened " + Windows()), there = false;
            if (till && till->orders.size() != orders) fault("the publisher asks for money again");
            if (!WaitFor([&] { return Owned() == owned; }, 0.3)) {
                std::string line = Difference(Owned(), owned);
                std::ranges::replace(line, '\n', ' ');
                fault("owns " + line.substr(0, 300));
                Refresh();
                if (Owned() != owned) there = false;
            }
            for (size_t i = complaints; i < log.lines.size(); ++i) fault("log: " + log.lines[i]);
            if (!faults.empty()) std::cout << "SAID " << type << ": " << moment << ": " << faults << std::endl;
        }
    }

    /// Back in the city, whatever is open.
    bool Home() {
        if (ModBattle::Current()) {
            ModBattle::Current()->Quit();
            if (!WaitFor([] { return GameEngine::Instance()->IsInMainCity(); }, 20)) return false;
        }
        UIManager::Instance()->CloseAllEnforceWindow();
        UIManager::Instance()->BackMainCity();
        return InCity();
    }

    std::unique_ptr<Till> till;
};

TEST(Journey, WhatWasSaidOnceChangesNothingAgain) {
    Listener world("veteran('mira')");
    {
        BareClient mira(world.server, "mira"), nils(world.server, "nils");
        world.server.Run("require 'evening'");
        std::cout << "LACKS " << world.server.Run("return table.concat(shortcomings, '\\nLACKS ')") << std::endl;
    }
    ASSERT_TRUE(EnterCity(world));
    world.till = std::make_unique<Till>(SDKUtil::Instance()->loginInfo);
    ServerData<ServerPayData>().SendPayOrder(1);
    ASSERT_TRUE(world.WaitFor([&] { return world.till->orders.size() == 1; }));

    world.SayAll("in the city", [&] { return world.Home(); });
    world.SayAll("in a story's fight", [&] {
        if (!world.Home()) return false;
        EnterLevel(101);
        return world.WaitFor(Chooses, 30);
    });
    world.SayAll("in a room's fight", [&] {
        if (!world.Home()) return false;
        GameMessage::GameMessage_CGFightInfiniteTower request;
        request.set_difficulty(1);
        GameEngine::Send(request);
        return world.WaitFor([&] { return world.server.Run("advanceRooms(0.2)"), Chooses(); }, 30);
    });
    ASSERT_TRUE(world.Home());
    world.server.DropAll();
    ASSERT_TRUE(world.Reconnect());
    world.SayAll("after a new line", [&] { return world.Home(); });
}

}  // namespace
}  // namespace Orvane
