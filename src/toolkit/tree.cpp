/*
 * Mirrors a tree of nodes in a flat list, where a node can have a row while the folders above it
 * are open. Changes to a node climb to the root, which knows its Tree, and Show and Hide then add
 * or remove the rows of a whole branch. Row numbers are asked of the list when needed instead of
 * being stored, so they stay right as rows come and go. A tap goes the other way, from the row's
 * cell back to its node.
 */
#include "toolkit/tree.h"

#include <algorithm>

namespace Orvane {

Tree* TreeNode::GetTree() const {
    const TreeNode* top = this;
    while (top->Parent()) top = top->Parent();
    return top->tree;
}

bool TreeNode::ShowsChildren() const {
    return expanded && (cell || tree);
}

void TreeNode::AddChildAt(Ref<TreeNode> child, int index) {
    // Refuses a missing child, and one that is this node or lies above it, which would close the
    // tree into a ring.
    for (const TreeNode* above = this; above; above = above->Parent())
        if (!child || above == child.Get()) return;
    if (child->Parent()) child->Parent()->RemoveChild(child.Get());
    // Clamped after the child has left its old parent, which may be this one: of three children,
    // moving one to index 3 puts it at 2.
    auto place = static_cast<size_t>(std::clamp(index, 0, static_cast<int>(children.size())));
    children.insert(children.begin() + static_cast<ptrdiff_t>(place), child);
    child->parent = this;
    Tree* shown = ShowsChildren() ? GetTree() : nullptr;
    if (!shown) return;
    int before = place > 0 ? shown->RowAfter(*children[place - 1]) : cell ? shown->list->ChildIndex(cell.Get()) + 1 : 0;
    shown->Show(*child, before);
}

void TreeNode::RemoveChild(TreeNode* child) {
    auto found = std::ranges::find(children, child);
    if (found == children.end()) return;
    Ref<TreeNode> removed = *found;
    if (Tree* shown = GetTree()) shown->Hide(*removed);
    children.erase(found);
    removed->parent = {};
}

void TreeNode::RemoveChildren() {
    while (!children.empty()) RemoveChild(children.back().Get());
}

void TreeNode::SetExpanded(bool value) {
    if (!folder || expanded == value) return;
    Ref<TreeNode> keep = this;
    Tree* shown = GetTree();
    // While the handler runs, expanded still has its old value, so children that it adds to an
    // opening folder get no rows yet; the loop below shows them once.
    if (auto call = shown ? shown->willExpand : nullptr) call(*this, value);
    if (std::exchange(expanded, value) == value || !shown) return;
    if (ShowsChildren()) {
        int row = shown->list->ChildIndex(cell.Get()) + 1;
        for (const auto& child : std::vector(children)) row = shown->Show(*child, row);
    } else if (!value) {
        for (const auto& child : children) shown->Hide(*child);
    }
}

Tree::Tree(List& newList) : list(&newList), root(new TreeNode(true)) {
    root->tree = this;
    root->expanded = true;
    list->SetSelectionMode(Selection::Multiple);
    list->RemoveChildrenToPool();
    list->OnClickItem(this, &Tree::Clicked);
}

Tree::~Tree() {
    root->tree = nullptr;
    if (!list->IsDisposed()) list->On(UIEvent::ClickItem).Remove({this, &Tree::Clicked});
}

int Tree::Show(TreeNode& node, int row) {
    node.cell = list->GetFromPool(node.url);
    if (!node.cell) return row;
    list->AddChildAt(node.cell, row++);
    if (auto call = draw) call(node, *node.cell);
    // An open folder at row 2 with two leaves fills rows 2 to 4 and gives back 5. The copy keeps
    // the loop valid if a draw handler changes the children.
    if (node.expanded)
        for (const auto& child : std::vector(node.children)) row = Show(*child, row);
    return row;
}

void Tree::Hide(TreeNode& node) {
    if (!node.cell) return;
    for (const auto& child : node.children) Hide(*child);
    list->RemoveChildToPool(std::exchange(node.cell, nullptr).Get());
}

int Tree::RowAfter(const TreeNode& node) const {
    const TreeNode* last = &node;
    while (last->expanded && !last->children.empty()) last = last->children.back().Get();
    return list->ChildIndex(last->cell.Get()) + 1;
}

void Tree::Select(const TreeNode& node, bool scrollToView) {
    if (node.cell) list->AddSelection(list->ChildIndex(node.cell.Get()), scrollToView);
}

void Tree::Deselect(const TreeNode& node) {
    if (node.cell) list->RemoveSelection(list->ChildIndex(node.cell.Get()));
}

std::vector<TreeNode*> Tree::SelectedNodes() const {
    std::vector<TreeNode*> nodes;
    for (int row : list->SelectedItems())
        if (TreeNode* node = NodeOf(*root, list->GetChildAt(row))) nodes.push_back(node);
    return nodes;
}

TreeNode* Tree::NodeOf(TreeNode& top, const Object* cell) {
    // Without the check for null, a missing cell would match the root, which has none.
    if (cell && top.cell.Get() == cell) return &top;
    for (const auto& child : top.children)
        if (TreeNode* found = NodeOf(*child, cell)) return found;
    return nullptr;
}

void Tree::Clicked(EventContext& context) {
    Ref<TreeNode> node = NodeOf(*root, context.item.Get());
    if (!node) return;
    Select(*node);
    if (auto call = click) call(*node);
}

}  // namespace Orvane
