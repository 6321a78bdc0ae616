#pragma once

#include <any>
#include <string>
#include <vector>

#include "platform/delegate.h"
#include "toolkit/list.h"

namespace Orvane {

class Tree;

/// A row of a tree: a leaf, or a folder with more below it.
class TreeNode final : public RefCounted {
public:
    /// `url` is the kind of its row; without one it is the list's usual one.
    explicit TreeNode(bool folder = false, std::string url = "") : url(std::move(url)), folder(folder) {}

    std::any data;  ///< whatever the screen keeps with it

    void AddChild(Ref<TreeNode> child) { AddChildAt(std::move(child), static_cast<int>(children.size())); }
    void AddChildAt(Ref<TreeNode> child, int index);
    void RemoveChild(TreeNode* child);
    void RemoveChildren();
    const std::vector<Ref<TreeNode>>& Children() const { return children; }
    TreeNode* Parent() const { return parent.Get(); }

    bool IsFolder() const { return folder; }
    bool Expanded() const { return expanded; }
    void SetExpanded(bool value);
    /// Its row while that is in the list, else none.
    Component* Cell() const { return cell.Get(); }

private:
    friend class Tree;
    Tree* GetTree() const;
    bool ShowsChildren() const;

    std::string url;
    bool folder, expanded = false;
    WeakRef<TreeNode> parent;
    std::vector<Ref<TreeNode>> children;
    Ref<Component> cell;
    Tree* tree = nullptr;  ///< of the root alone
};

/// Shows folders that open and close as rows of a list. A tap chooses its node, beside those already chosen; whoever
/// hears of it decides what stays.
class Tree {
public:
    explicit Tree(List& list);
    ~Tree();
    Tree(const Tree&) = delete;
    Tree& operator=(const Tree&) = delete;

    /// Isn't shown itself.
    TreeNode& Root() { return *root; }
    /// How a row is filled, whenever its node comes into the list.
    template <class... Handler>
    void OnDraw(Handler... handler) {
        draw = Delegate<TreeNode&, Component&>(handler...);
    }
    /// Before a folder opens (true) or closes: the time to give it its children.
    template <class... Handler>
    void OnWillExpand(Handler... handler) {
        willExpand = Delegate<TreeNode&, bool>(handler...);
    }
    template <class... Handler>
    void OnClickNode(Handler... handler) {
        click = Delegate<TreeNode&>(handler...);
    }

    void Select(const TreeNode& node, bool scrollToView = false);
    void Deselect(const TreeNode& node);
    void ClearSelection() { list->ClearSelection(); }
    std::vector<TreeNode*> SelectedNodes() const;
    void Clear() { root->RemoveChildren(); }

private:
    friend class TreeNode;
    /// Puts the node and what it shows into the list from this row on, and gives the row after them.
    int Show(TreeNode& node, int row);
    void Hide(TreeNode& node);
    /// The row behind the node and all that it shows.
    int RowAfter(const TreeNode& node) const;
    static TreeNode* NodeOf(TreeNode& top, const Object* cell);
    void Clicked(EventContext& context);

    Ref<List> list;
    Ref<TreeNode> root;
    Delegate<TreeNode&, Component&> draw;
    Delegate<TreeNode&, bool> willExpand;
    Delegate<TreeNode&> click;
};

}  // namespace Orvane
