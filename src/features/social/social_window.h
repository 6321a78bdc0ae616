#pragma once

#include <functional>
#include <memory>

#include "ui/smart_res_window.h"

namespace Orvane {

class FriendPanel;

/// The people: friends on one tab, the guild on the other.
class SocialWindow final : public PageWindow {
public:
    /// The guild's tab, made by whoever knows guilds.
    class GuildPanel {
    public:
        virtual ~GuildPanel() = default;
        /// With what the server says now.
        virtual void Prepare() = 0;
        virtual void Show() = 0;
        virtual void Hide() = 0;
    };
    static inline std::function<std::unique_ptr<GuildPanel>(SocialWindow& frame, Ref<Component> pane)> createGuildPanel;

    SocialWindow();
    ~SocialWindow() override;
    WindowPage SelfPage() const override { return WindowPage::SocialWindow; }
    void InitData(EventArgs*) override { opened = !IsShowing(); }

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;

private:
    enum Tab { Guild, Friend };
    void ShowFriends();
    void ShowGuild();
    void OnFriends();
    void OnGuild();
    void OnHelp();
    void OnReturn();

    std::unique_ptr<FriendPanel> friends;
    std::unique_ptr<GuildPanel> guild;
    Tab current = Friend;
    bool opened = true;  ///< and not come back to, as after a duel
};

}  // namespace Orvane
