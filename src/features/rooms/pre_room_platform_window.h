#pragma once

#include <memory>

#include "data/room/room_requests.h"
#include "toolkit/tree.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct TeamIndexTableData;
struct TeamRoomTableData;

/// Rooms that wait for more players: what they want to play on one side, the rooms on the other.
class PreRoomPlatformWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PreRoomPlatformWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;

private:
    /// Everything, one kind of play, or one of its difficulties.
    struct Choice {
        const TeamIndexTableData* index = nullptr;
        const TeamRoomTableData* room = nullptr;
        PreRoomFilter Filter() const;
        std::string Title() const;
        bool IsOpen(bool warning) const;
    };
    static const Choice& ChoiceOf(const TreeNode& node);

    TreeNode& AddFolder(const TeamIndexTableData& index);
    void Expand(TreeNode& node, bool open);
    void DrawNode(TreeNode& node, Component& row);
    void OnNode(TreeNode& node);
    void Choose(TreeNode& node);
    void DrawRoom(int index, Component& row);
    void OnRooms();
    void OnEntered();
    void OnRefresh();
    void OnFastJoin();
    void OnCreate();
    void OnClose() { CloseSelf(); }

    std::unique_ptr<Tree> tree;
    Choice chosen;
};

}  // namespace Orvane
