#pragma once

#include <concepts>
#include <ranges>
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
    struct UsualKind {
        std::string operator()(const auto&) const { return ""; }
    };
    /// The class of the rows that `show(row, thing)` fills: that of its first argument, or its own.
    template <class Row, class Owner, class Result, class... More>
    static std::type_identity<Row> FirstOf(Result (Owner::*)(Row&, More...) const) {
        return {};
    }
    template <class Row, class Owner, class Result, class... More>
    static std::type_identity<Row> FirstOf(Result (Owner::*)(Row&, More...)) {
        return {};
    }
    template <class Show, class Thing>
    struct RowOf {
        static auto Find() {
            if constexpr (requires { &Show::operator(); }) return FirstOf(&Show::operator());
            else return FirstOf(&Show::template operator()<Thing>);
        }
        using type = typename decltype(Find())::type;
    };
    template <class Row, class Result, class... More, class Thing>
    struct RowOf<Result (Row::*)(More...), Thing> : std::type_identity<Row> {};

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

    /// Shows a row for each of these things (or so many): `show(row, thing)` fills it, and may answer false for "not this
    /// one". What the player looks at keeps its place, and what his finger holds stays under it; nothing is selected.
    /// `kindOf(thing)` is the row's address where rows are of several kinds. Long lists are virtual and need `OnDraw`.
    template <class Things, class Show, class Kind = UsualKind>
    void Fill(Things&& things, Show show, Kind kindOf = {});
    /// It begins at its top again, as the player has opened it or chosen something else to look at:
    /// `list->FromTop().Fill(...)`, `list->FromTop().SetItemCount(...)`.
    List& FromTop();

    std::string DefaultItem() const { return defaultItem; }
    void SetDefaultItem(const std::string& url);
    /// From the pool, or new; `url` is another kind than the default one. One that can't be made is empty.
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
    /// What stands there already, if it is of that kind.
    Ref<Component> RowAt(int place, const std::string& url);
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

template <class Things, class Show, class Kind>
void List::Fill(Things&& things, Show show, Kind kindOf) {
    if constexpr (std::integral<std::remove_cvref_t<Things>>) {
        Fill(std::views::iota(0, std::max(0, static_cast<int>(things))), std::move(show), std::move(kindOf));
    } else {
        using Row = typename RowOf<Show, std::remove_cvref_t<decltype(*std::begin(things))>>::type;
        Ref<Object> keep = this;
        int count = 0;
        for (auto&& thing : things) {
            Ref<Component> item = RowAt(count, kindOf(thing));
            auto* row = dynamic_cast<Row*>(item.Get());
            if (!row) continue;
            if constexpr (std::same_as<std::invoke_result_t<Show&, Row&, decltype(thing)>, bool>) {
                count += std::invoke(show, *row, thing);
            } else {
                std::invoke(show, *row, thing);
                ++count;
            }
        }
        RemoveChildrenToPool(count);
    }
}

}  // namespace Orvane
