#pragma once

#include <set>
#include <unordered_map>

#include "toolkit/component.h"
#include "toolkit/line_lengths.h"
#include "toolkit/scroll_pane.h"

namespace Orvane {

enum class ListLayout { Column, Row, FlowHorizontal, FlowVertical, Pages };
enum class Selection { Single, Multiple, None };

/// Shows many items of one kind. They come from a pool, so a screen resets whatever it changes on them. A virtual list
/// makes only the items that are in view, however many there are.
class List : public Component {
public:
    using Draw = Delegate<int, Component&>;

    List();

    /// How an item is filled: called with its number and the item.
    template <class... Handler>
    void OnDraw(Handler... handler) {
        draw = List::Draw(handler...);
    }
    /// Rows of several kinds: the address of the item for a number.
    void OnKind(std::function<std::string(int)> chooser) { kind = std::move(chooser); }
    template <class... Handler>
    void OnClickItem(Handler... handler) {
        On(UIEvent::ClickItem).Add(EventCallback(handler...));
    }

    void SetVirtual() { isVirtual = true; }
    bool IsVirtual() const { return isVirtual; }
    int ItemCount() const { return isVirtual ? itemCount : ChildCount(); }
    /// Items are drawn before anybody looks at them, at the latest with the frame, and once.
    void SetItemCount(int count);
    /// Draws all items in view anew.
    void RefreshList();

    std::string DefaultItem() const { return defaultItem; }
    void SetDefaultItem(const std::string& url);
    /// From the pool, or new; `url` is another kind than the default one.
    Ref<Component> AddItemFromPool(const std::string& url = "");
    Ref<Component> GetFromPool(const std::string& url = "");
    void RemoveChildToPool(Object* child);
    void RemoveChildrenToPool(int from = 0, int to = -1);

    /// Numbers of items and of children differ in a virtual list. -1 when it isn't in view.
    int ItemIndexToChildIndex(int index) const;
    int ChildIndexToItemIndex(int index) const;

    int SelectedIndex() const;
    void SetSelectedIndex(int index);
    void AddSelection(int index, bool scrollToView = false);
    void RemoveSelection(int index);
    void ClearSelection() { KeepSelected(-1); }
    std::set<int> SelectedItems() const;
    void SetSelectionMode(Selection mode) { selection = mode; }

    void ScrollToView(int index, bool animated = false, bool first = false);
    void SetScrollItemToViewOnClick(bool value) { scrollToTapped = value; }
    void SetFoldInvisibleItems(bool value) {
        fold = value;
        Rearrange();
    }
    ListLayout GetLayout() const { return layout; }
    float ColumnGap() const { return gap.x; }
    float LineGap() const { return gap.y; }
    void SetGaps(Vec2 newGap) {
        gap = newGap;
        Rearrange();
    }
    /// Items in one line, and lines, of flowing layouts.
    int ColumnCount() const { return PerLine(); }
    int LineCount() const { return (ItemCount() + PerLine() - 1) / std::max(PerLine(), 1); }
    /// As long as so many items need; all without a number.
    void ResizeToFit(int items = -1, float least = 0);

    void Setup(const nlohmann::json& node, Package& package) override;
    void SetProperty(std::string_view key, const nlohmann::json& value) override;
    bool TakeTap(Object* child) override;
    bool ChooseTapped(Object& child) override;
    void ItemTapped(Object* child) override;
    void Dispose() override;

    /// Lists that nobody has looked at draw their items at the end of the frame, shown or not.
    static void DrawPostponed();

protected:
    void OnChildrenChanged() override { Rearrange(); }
    void OnChildLooksChanged() override;
    void OnSizeChanged() override;
    void Scrolled() override;
    void DrawPending() override;

private:
    bool Across() const { return layout == ListLayout::Row || layout == ListLayout::FlowVertical || layout == ListLayout::Pages; }
    static int Fitting(float room, float size, float space);
    int PerLine() const;
    int PerPage() const;
    Vec2 ItemSize() const;
    void Postpone(bool all);
    void Rearrange();
    void Arrange();
    void DrawItem(int index, Object& item);
    void DrawAll();
    /// Makes what is in view and puts away what isn't.
    void ShowVisible(bool all);
    void TakeItems(int begin, int end, bool drawAgain);
    Rect ItemArea(int index) const;
    bool IsChosen(Object& item) const;
    /// Of all that is selected only this one, if it is.
    void KeepSelected(int only);
    void Choose(Object& item, bool on);
    void ShowSelection(int index);

    List::Draw draw;
    std::function<std::string(int)> kind;
    std::string defaultItem;
    std::unordered_map<std::string, std::vector<Ref<Component>>> pool;
    ListLayout layout = ListLayout::Column;
    Selection selection = Selection::Single;
    Vec2 gap;
    int columns = 0;
    std::set<int> selected;          ///< of a virtual list; items of others know it themselves
    std::set<const Object*> chosen;  ///< but for those that are no buttons
    bool isVirtual = false, fold = false, scrollToTapped = true, arranging = false, drawAll = false;

    int itemCount = 0, firstItem = 0;  ///< the first item in view
    LineLengths lines;
    mutable Vec2 itemSize;

    static inline std::vector<WeakRef<List>> postponed;
};

}  // namespace Orvane
