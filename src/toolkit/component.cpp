/*
 * Keeps a tree of objects, builds it from a JSON description, draws it and finds what a touch
 * hits. Build creates controllers, children and transitions in a fixed order; Setup then applies
 * what the placing line says of pages. A controller's change arrives in ControllerChanged, which
 * passes it to the children. Drawing and hit testing share the child order and the scroll offset,
 * so what is seen on top is also touched first.
 */
#include "toolkit/component.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <set>

#include "platform/log.h"
#include "toolkit/gear.h"
#include "toolkit/group.h"
#include "toolkit/package.h"
#include "toolkit/scroll_pane.h"
#include "toolkit/stage.h"
#include "toolkit/transition.h"

namespace Orvane {

Component::Component() = default;

// Others may still hold children or controllers by Ref; their plain pointers back to this
// component would otherwise outlive it.
Component::~Component() {
    for (const auto& child : children) child->parent = nullptr;
    for (const auto& controller : controllers) controller->owner = nullptr;
}

// Refuses to put a component into itself or into something inside it, as that would close a circle
// of parents. A child already here is only moved. AddChild passes the largest int, which the clamp
// turns into the end.
void Component::AddChildAt(Ref<Object> child, int index) {
    if (!child || child->IsDisposed() || IsDisposed()) return;
    for (const Object* above = this; above; above = above->parent)
        if (above == child.Get()) return;
    if (child->parent == this) return SetChildIndex(child.Get(), index);
    child->RemoveFromParent();
    int end = ChildCount();
    child->parent = this;
    children.insert(children.begin() + std::clamp(index, 0, end), child);
    // Most children come to the end, where they belong.
    if (index < end || (end > 0 && children[static_cast<size_t>(end) - 1]->sortingOrder > child->sortingOrder)) SortChild(child.Get());
    OnChildrenChanged();
    Redraw();
}

/// Children without an order stand in front of the list, the others behind them by their order.
void Component::SortChild(Object* child) {
    auto at = std::ranges::find(children, child);
    if (at == children.end()) return;
    auto fits = [&](const Ref<Object>& before, const Ref<Object>& after) { return before->sortingOrder <= after->sortingOrder; };
    // A place among equals is the caller's choice, so a child that fits between its neighbours
    // stays. Otherwise it goes before the first one of a higher order: orders 0, 0, 5, 0 become 0,
    // 0, 0, 5.
    if ((at == children.begin() || fits(at[-1], *at)) && (at + 1 == children.end() || fits(*at, at[1]))) return;
    Ref<Object> moved = *at;
    children.erase(at);
    auto place = std::ranges::find_if(children, [&](const auto& other) { return other->sortingOrder > moved->sortingOrder; });
    children.insert(place, moved);
    Redraw();
}

void Component::RemoveChild(Object* child, bool dispose) {
    auto found = std::ranges::find(children, child);
    if (found == children.end()) return;
    Ref<Object> removed = *found;
    children.erase(found);
    removed->parent = nullptr;
    OnChildrenChanged();
    Redraw();
    if (dispose) removed->Dispose();
}

void Component::RemoveChildren(int from, int to, bool dispose) {
    // An end of -1 or beyond the list means the last child. Going backwards keeps the remaining
    // indexes valid: of five children, from 1 removes 4, 3, 2, 1.
    if (to < 0 || to >= ChildCount()) to = ChildCount() - 1;
    for (; to >= from; --to) RemoveChild(GetChildAt(to), dispose);
}

// The index counts without the child itself: in a, b, c, moving a to 1 gives b, a, c. SortChild
// may still move it on if its order doesn't fit there.
void Component::SetChildIndex(Object* child, int index) {
    auto found = std::ranges::find(children, child);
    if (found == children.end()) return;
    Ref<Object> moved = *found;
    children.erase(found);
    children.insert(children.begin() + std::clamp(index, 0, ChildCount()), moved);
    SortChild(child);
    Redraw();
}

int Component::ChildIndex(const Object* child) const {
    if (pending) const_cast<Component*>(this)->DrawPending();
    auto found = std::ranges::find(children, child, &Ref<Object>::Get);
    return found == children.end() ? -1 : static_cast<int>(found - children.begin());
}

Object* Component::GetChildAt(int index) const {
    return index >= 0 && index < ChildCount() ? children[static_cast<size_t>(index)].Get() : nullptr;
}

// The whole path is tried as a name first, so a child really called "a/b" wins over b inside a.
// Then "a/b/c" looks for a, and in it for "b/c"; if a is no component, the result is null.
Object* Component::GetChild(std::string_view path) const {
    for (const auto& child : Children())
        if (child->name == path) return child.Get();
    size_t slash = path.find('/');
    if (slash == path.npos) return nullptr;
    auto* inner = dynamic_cast<Component*>(GetChild(path.substr(0, slash)));
    return inner ? inner->GetChild(path.substr(slash + 1)) : nullptr;
}

void Component::ReportMissing(const char* what, std::string_view wanted) const {
    static std::set<std::string> reported;
    std::string line = fmt::format("{} has no {} {} of this kind", item ? ResourceUrl() : name, what, wanted);
    if (reported.insert(line).second) LogSystem::Warn("{0}", line);
}

Ref<Controller> Component::FindController(std::string_view wanted) const {
    auto found = std::ranges::find_if(controllers, [&](const auto& controller) { return controller->name == wanted; });
    return found == controllers.end() ? nullptr : *found;
}

Ref<Controller> Component::GetController(std::string_view wanted) const {
    if (auto found = FindController(wanted)) return found;
    ReportMissing("controller", wanted);
    // A new one each time, without pages or owner and not among the controllers, so callers
    // needn't check for null and no child follows it.
    return new Controller(std::string(wanted), {});
}

void Component::AddController(Ref<Controller> controller) {
    controller->owner = this;
    controllers.push_back(std::move(controller));
}

Ref<Transition> Component::FindTransition(std::string_view wanted) const {
    auto found = std::ranges::find_if(transitions, [&](const auto& transition) { return transition->name == wanted; });
    return found == transitions.end() ? nullptr : *found;
}

Ref<Transition> Component::GetTransition(std::string_view wanted) const {
    if (auto found = FindTransition(wanted)) return found;
    ReportMissing("transition", wanted);
    return new Transition();
}

// Runs when the controller has its new index but hasn't told its handlers yet. Gears are applied
// to all children first, so a PageChanged finds its siblings already adjusted.
void Component::ControllerChanged(Controller& controller) {
    // What the layout's line says "on" pages belongs to the parent's controllers, also where this one has the same name.
    // A dependant may remove children (a list that draws anew), so the walk goes over a copy.
    for (const auto& child : std::vector(children)) child->ApplyGears(controller);
    for (const auto& child : std::vector(children))
        if (auto* button = dynamic_cast<PageLinked*>(child.Get())) button->PageChanged(controller);
}

Vec2 Component::ContentOffset() const {
    return scroll ? scroll->Offset() : Vec2();
}

void Component::OnSizeChanged() {
    // Children that keep to an edge follow; while the component is being built there are none yet.
    if (!children.empty())
        for (const auto& child : std::vector(children)) child->ParentResized(builtSize, Size());
    // Children need the old size and the new one, so the old is replaced only after the walk.
    // Build reads the size before it makes the children, which then count from it.
    builtSize = Size();
    if (scroll) scroll->ViewChanged();
}

void Component::Dispose() {
    if (IsDisposed()) return;
    Ref<Object> keep = this;
    for (const auto& transition : transitions) transition->Stop(false);
    Object::Dispose();
    // The walk owns the list it took out, so a child that reaches for its former parent while
    // being disposed can't change what is walked over.
    for (const auto& child : std::exchange(children, {})) {
        child->parent = nullptr;
        child->Dispose();
    }
    for (const auto& controller : controllers) {
        controller->owner = nullptr;
        controller->changed.Clear();
    }
}

/// What fills the screen has nothing to cut off. It still fills it while the stage is seen from further away.
static bool FillsScreen(const Component& pane) {
    const Component* root = Stage::Root();
    if (!root) return false;
    Rect seen = pane.LocalToRoot(Rect{0, 0, pane.Width(), pane.Height()});
    // One unit of slack on each side: on a root 1280 wide, a pane from 0.5 to 1279.5 still counts
    // as full.
    return seen.x < 1 && seen.y < 1 && seen.x + seen.width > root->Width() - 1 && seen.y + seen.height > root->Height() - 1;
}

void Component::Draw(Canvas& canvas, const DrawState& state) {
    DrawState mine{state.transform * LocalTransform(), state.alpha * alpha, state.gray || grayed};
    // A group is no parent of its members but stands beside them, so its alpha doesn't come down
    // with the state.
    if (Group* mate = group.Get()) mine.alpha *= mate->TotalAlpha();
    if (mine.alpha <= 0) return;
    if (pending) DrawPending();
    // The content may have become shorter.
    if (scroll) scroll->ViewChanged();
    DrawSelf(canvas, mine);
    bool clips = clipping || (scroll && !FillsScreen(*this));
    if (clips) canvas.PushClip(mine.transform.Bounds(scroll ? scroll->ViewArea() : Area()));
    if (!clips || !canvas.Clip().Empty()) {
        DrawState inner = mine;
        Vec2 offset = ContentOffset();
        if (offset != Vec2()) inner.transform = inner.transform * Affine::Move(offset.x, offset.y);
        for (const auto& child : children)
            if (child->Shown()) child->Draw(canvas, inner);
    }
    if (clips) canvas.PopClip();
    // Drawn after the clip is gone and without the content's offset, so the bars stay put while
    // the children move.
    if (scroll) scroll->DrawBars(canvas, mine);
}

Object* Component::HitTest(Vec2 point) {
    if (pending) DrawPending();
    bool inside = Area().Contains(point);
    if ((clipping || scroll) && !inside) return nullptr;
    // Undoes the shift that Draw gives the children: at an offset of -40, a touch at 10 meets the
    // content at 50.
    Vec2 inner = point - ContentOffset();
    // Children drawn last lie on top, so they are asked first. A scale of zero has no inverse and
    // is passed over. When no child is hit and this component doesn't take touches itself, null
    // lets the search go on behind it.
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        if (!(*child)->Shown() || !(*child)->Touchable() || (*child)->scale.x == 0 || (*child)->scale.y == 0) continue;
        if (Object* hit = (*child)->HitTest((*child)->LocalTransform().Inverse() * inner)) return hit;
    }
    return inside && (opaque || scroll || HasListeners()) ? this : nullptr;
}

namespace {

/// What a component's own description says of its structure. All else are properties, as in a child's line.
constexpr std::string_view structure[] = {"anchor", "children", "clip",   "controllers", "id",    "kind",
                                          "opaque", "pivot",    "scroll", "size",        "start", "transitions"};

}  // namespace

// The order of the reads is fixed here, whatever the order in the description. Children come after
// the size they count from, transitions after the children and controllers, and the starting pages
// before the first look is taken from them.
void Component::Build(const nlohmann::json& description, Package& package) {
    SetSize(100, 100);
    auto read = [&](const char* key, auto&& take) {
        if (auto value = description.find(key); value != description.end()) package.Try(key, [&] { take(*value); });
    };
    auto pivot = [&](bool anchor) {
        return [this, anchor](const nlohmann::json& value) { SetPivot(layout::ReadVec2(value).x, layout::ReadVec2(value).y, anchor); };
    };
    read("size", [&](const nlohmann::json& value) { SetSize(layout::ReadVec2(value).x, layout::ReadVec2(value).y); });
    read("pivot", pivot(false));
    read("anchor", pivot(true));
    read("opaque", [&](const nlohmann::json& value) { opaque = value.get<bool>(); });
    read("clip", [&](const nlohmann::json& value) { clipping = value.get<bool>(); });
    read("controllers", [&](const nlohmann::json& value) {
        for (auto& [controller, pages] : value.items()) {
            std::vector<std::string> names;
            // A number makes that many pages without names, so 3 gives pages 0 to 2, reached by
            // index. In an array, a bare 1 becomes the name "1".
            if (pages.is_number_integer()) names.resize(pages.get<size_t>());
            if (pages.is_array())
                for (const auto& page : pages) names.push_back(page.is_string() ? page.get<std::string>() : page.dump());
            AddController(new Controller(controller, names));
        }
    });
    read("children", [&](const nlohmann::json& value) { BuildChildren(value, package); });
    read("transitions", [&](const nlohmann::json& value) {
        for (auto& [transition, steps] : value.items())
            package.Try(transition, [&] { transitions.push_back(new Transition(*this, transition, steps, package)); });
    });
    read("scroll", [&](const nlohmann::json& value) {
        package.Expect(value, ScrollPane::keys);
        scroll = std::make_unique<ScrollPane>(*this, value);
    });
    // Written straight into the index, so neither handlers nor gears run until the loop below. A
    // page name that isn't known falls from -1 to 0, the first page.
    read("start", [&](const nlohmann::json& value) {
        for (auto& [controller, page] : value.items())
            if (auto known = FindController(controller))
                known->index = page.is_number_integer() ? page.get<int>() : std::max(known->IndexOf(page.get<std::string>()), 0);
    });
    // All that depends on a page takes its first look from it.
    for (const auto& controller : controllers) ControllerChanged(*controller);
    for (const auto& child : children) child->CheckGears(package);
}

void Component::TakeProperties(const nlohmann::json& description, Package& package) {
    for (auto entry = description.begin(); entry != description.end(); ++entry)
        if (std::ranges::find(structure, entry.key()) == std::end(structure))
            package.Try(entry.key(), [&] { TakeProperty(entry.key(), *entry, package); });
}

void Component::SetProperty(std::string_view key, const nlohmann::json& value) {
    if (key != "pages") Object::SetProperty(key, value);  // `Setup` reads those
}

void Component::BuildChildren(const nlohmann::json& lines, Package& package) {
    children.reserve(lines.size());
    // Membership waits until all children exist, so a line may name a group that comes after it.
    std::vector<std::pair<Object*, const nlohmann::json*>> members;
    for (const auto& line : lines) {
        Ref<Object> child = package.CreateChild(line);
        if (!child) continue;
        if (auto in = line.find("in"); in != line.end()) members.emplace_back(child.Get(), &line);
        AddChild(child);
    }
    for (auto& [member, line] : members) {
        const auto* wanted = line->find("in")->get_ptr<const std::string*>();
        if (Ref<Group> found = wanted ? Find<Group>(*wanted) : nullptr) {
            found->AddMember(member);
        } else {
            package.Complain("there is no such group", *line, "in");
        }
    }
    for (const auto& child : children)
        if (auto* group = dynamic_cast<Group*>(child.Get())) group->FitMembers();
}

void Component::Setup(const nlohmann::json& node, Package& package) {
    Object::Setup(node, package);
    // These pages go through SetIndex and SetPage, so dependants follow and handlers are told,
    // unlike with "start". An unknown page changes nothing, and a controller that isn't there is
    // skipped.
    if (auto pages = node.find("pages"); pages != node.end())
        for (auto& [controller, page] : pages->items())
            if (auto known = FindController(controller)) {
                page.is_number_integer() ? known->SetIndex(page.get<int>()) : known->SetPage(page.get<std::string>());
            }
}

}  // namespace Orvane
