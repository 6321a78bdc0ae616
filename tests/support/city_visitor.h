#pragma once

#include <gtest/gtest.h>

#include "support/world.h"
#include "ui/lua_windows.h"
#include "ui/ui_manager.h"

namespace Orvane {

/// A world whose player looks at what waits for him in the city.
struct CityVisitor : World {
    using World::World;

    /// The scripted window that lies on top; empty for any other.
    static std::string Script() {
        auto* window = UIManager::Instance() ? dynamic_cast<LuaWindow*>(UIManager::Instance()->GetCurTopWindow()) : nullptr;
        return window ? window->file.substr(window->file.rfind('/') + 1) : "";
    }
    bool WaitForScript(const std::string& name) {
        return WaitFor([&] { return Script() == name; });
    }
    /// The rewards that were just received, read and closed.
    bool TakeReward() {
        if (!WaitForObject("RewardWarningWindow")) return false;
        player.Wait(0.5f);
        UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::RewardWarningWindow);
        return WaitFor([] { return !Player::Find("RewardWarningWindow"); });
    }
    static bool Dot(const std::string& path) { return Player::Find(path + "/redDot") != nullptr; }
    int Number(const std::string& lua) { return std::stoi(server.Run("return math.tointeger(" + lua + ")")); }

    /// The doors with a dot are those behind which the server has something to claim or to read.
    void ExpectTrueDots() {
        ASSERT_TRUE(InCity());
        std::string lit, waiting;
        EXPECT_TRUE(WaitFor([&] {
            lit.clear();
            for (const char* door : {"MissionButton", "MailButton", "CarnivalButton"})
                if (Dot(door)) lit += (lit.empty() ? "" : " ") + std::string(door);
            waiting = server.Run("return waiting('mira')");
            return lit == waiting;
        })) << "lit: "
            << lit << "; waiting: " << waiting;
    }
};

}  // namespace Orvane
