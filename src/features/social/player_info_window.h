#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/smart_res_window.h"
#include "widgets/player_head.h"

namespace Orvane {

/// Another player's card, beside what was tapped: who he is, and what can be done about him.
class PlayerInfoWindow final : public EnforceWindow {
public:
    /// One thing to do, by the key of its words.
    struct Entry {
        std::string key;
        std::function<void(PlayerInfoWindow&)> run;
    };
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PlayerInfoWindow; }
    void SetData(EventArgs* args) override;

    const PlayerBrief& Player() const { return player; }
    /// More that can be done, below what is there: a guild's officers judge its members.
    void AddEntries(const std::vector<Entry>& more);
    void Close() { CloseSelf(); }

protected:
    void OnInit() override;

private:
    void ShowEntries();
    void Place(const PlayerInfoWindowArgs& args);
    void OnEntry(EventContext& context);
    void OnChat();
    void OnDelete();

    PlayerBrief player;
    std::vector<Entry> entries;
};

}  // namespace Orvane
