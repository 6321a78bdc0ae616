/*
 * Gives Lua scripts their view of the toolkit, the windows and the managers around them.
 * BindToolkit registers the classes with their properties and methods, then the modules of free
 * functions, and static initialisers at the end add the argument records. Script functions are
 * wrapped in callbacks that hold their own copy, so they can be called after the binding call has
 * returned. Raw pointers from the client are mostly wrapped in a Ref before a script gets them.
 * OpeningArgs settles which kind of arguments a script opens a window with.
 */
#include "ui/toolkit_binding.h"

#include "engine/game_engine.h"
#include "engine/script/class.h"
#include "engine/script/script_host.h"
#include "media/net_load_manager.h"
#include "toolkit/graph.h"
#include "toolkit/group.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "toolkit/long_press.h"
#include "toolkit/package.h"
#include "toolkit/stage.h"
#include "toolkit/text_input.h"
#include "toolkit/transition.h"
#include "ui/lua_windows.h"
#include "ui/transform_window.h"
#include "ui/trigger_button.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "ui/warning_window.h"
#include "ui/window_fit.h"

namespace Orvane {
namespace {

/// Scripts hear of an event with the object that it is about.
template <UIEvent event>
void Listen(Object& object, const ScriptFunction& handler) {
    // The item comes first and the sender is the fallback, so a handler for ClickItem on a list
    // gets the row that was tapped where the event names one, and a plain click gives the object
    // itself. Handlers add up here: registering the same function twice makes it run twice.
    object.On(event).Add(EventCallback([handler](EventContext& context) { handler(context.item ? context.item : context.sender); }));
}

/// In place of all that listened before, as items from a pool need it; nil only takes them away.
template <UIEvent event>
void ListenAlone(Object& object, const ScriptFunction& handler) {
    // Clearing takes away what the client itself added for this event, not just what came from
    // scripts. It has to come first: a row that is drawn three times with a plain Listen would
    // answer one tap three times.
    object.On(event).Clear();
    if (handler) Listen<event>(object, handler);
}

/// What a component without a scroll pane answers is 0, and asking it to scroll does nothing.
template <class Act>
void WithScroll(Component& component, Act act) {
    // The act runs at once, before this returns, which is why the callers below may capture their
    // arguments by reference.
    if (component.Scroll()) act(*component.Scroll());
}

// Members that fit are bound directly. A lambda stands where an overload must be picked, as for
// SetPosition in SetXY, or where a raw pointer and a Ref have to be converted. scaleX and scaleY
// write both axes and read the other one back first: an object scaled 2 by 3 that gets scaleX = 4
// ends at 4 by 3. rootX and rootY convert the object's own origin to the root's space and have no
// setter.
void BindObjects() {
    ScriptClass<Object>("Object")
        .Field("name", &Object::name)
        .Property("x", &Object::X, &Object::SetX)
        .Property("y", &Object::Y, &Object::SetY)
        .Property("width", &Object::Width, &Object::SetWidth)
        .Property("height", &Object::Height, &Object::SetHeight)
        .Property("alpha", &Object::Alpha, &Object::SetAlpha)
        .Property("rotation", &Object::Rotation, &Object::SetRotation)
        .Property("visible", &Object::Visible, &Object::SetVisible)
        .Property("touchable", &Object::Touchable, &Object::SetTouchable)
        .Property("grayed", &Object::Grayed, &Object::SetGrayed)
        .Property("enabled", &Object::Enabled, &Object::SetEnabled)
        .Property("sortingOrder", &Object::SortingOrder, &Object::SetSortingOrder)
        .Property("text", &Object::Text, &Object::SetText)
        .Property("icon", &Object::Icon, &Object::SetIcon)
        .Property("parent", &Object::Parent)
        .Property(
            "group", &Object::GetGroup, +[](Object& object, const Ref<Group>& group) { object.SetGroup(group.Get()); })
        .Property(
            "scaleX", +[](Object& object) { return object.Scale().x; },
            +[](Object& object, float x) { object.SetScale(x, object.Scale().y); })
        .Property(
            "scaleY", +[](Object& object) { return object.Scale().y; },
            +[](Object& object, float y) { object.SetScale(object.Scale().x, y); })
        .Property(
            "rootX", +[](Object& object) { return object.LocalToRoot(Vec2()).x; })
        .Property(
            "rootY", +[](Object& object) { return object.LocalToRoot(Vec2()).y; })
        .Property("itemName", &Object::ItemName)
        .Property("resourceURL", &Object::ResourceUrl)
        .Property("onStage", &Object::OnStage)
        .Property("isDisposed", &Object::IsDisposed)
        .Method("SetSize", &Object::SetSize)
        .Method("SetScale", &Object::SetScale)
        .Method("SetPivot", &Object::SetPivot)
        .Method(
            "SetXY", +[](Object& object, float x, float y) { object.SetPosition(x, y); })
        .Method(
            "SetColor",
            +[](Object& object, int r, int g, int b) {
                // The casts keep the low eight bits of each number: 255 stays 255, but 256 becomes
                // 0 and -1 becomes 255. Scripts have to keep each part between 0 and 255.
                object.SetColor({static_cast<uint8_t>(r), static_cast<uint8_t>(g), static_cast<uint8_t>(b)});
            })
        .Method("Center", &Object::Center)
        .Method("MakeFullScreen", &Object::MakeFullScreen)
        .Method("RemoveFromParent", &Object::RemoveFromParent)
        .Method("Dispose", &Object::Dispose)
        .Method("Press", &Object::Press)
        .Method("RunClick", &Object::RunClick)
        .Method("Click", &Object::Click)
        .Method("SetClick", ListenAlone<UIEvent::Click>)
        .Method("OnRightClick", Listen<UIEvent::RightClick>)
        .Method("OnClick", Listen<UIEvent::Click>)
        .Method("OnClickItem", Listen<UIEvent::ClickItem>)
        .Method("OnTouchBegin", Listen<UIEvent::TouchBegin>)
        .Method("OnTouchEnd", Listen<UIEvent::TouchEnd>)
        .Method("OnChanged", Listen<UIEvent::Changed>)
        .Method(
            "TweenMove",
            +[](Object& object, float x, float y, float seconds) {
                object.TweenMove({x, y}, seconds);
            })
        .Method(
            "TweenScale",
            +[](Object& object, float x, float y, float seconds) {
                object.TweenScale({x, y}, seconds);
            })
        .Method(
            "TweenFade", +[](Object& object, float to, float seconds) { object.TweenFade(to, seconds); })
        .Method(
            "TweenRotate", +[](Object& object, float to, float seconds) { object.TweenRotate(to, seconds); });

    // Children are returned as Ref, so a script that keeps one holds a reference of its own.
    // Children given as arguments arrive as Ref and go on as raw pointers. Without a scroll pane
    // scrollX and scrollY read as 0 and writing them has no effect, but isBottomMost is true, so a
    // script that waits for the end of the content isn't held up by a component that can't scroll.
    ScriptClass<Component>("Component")
        .Base<Object>()
        .Method(
            "GetChild", +[](Component& component, const std::string& path) { return Ref<Object>(component.GetChild(path)); })
        .Method(
            "GetChildAt", +[](Component& component, int index) { return Ref<Object>(component.GetChildAt(index)); })
        .Method(
            "GetChildIndex", +[](Component& component, const Ref<Object>& child) { return component.ChildIndex(child.Get()); })
        .Method(
            "GetController", +[](Component& component, const std::string& name) { return component.GetController(name); })
        .Method(
            "GetTransition", +[](Component& component, const std::string& name) { return component.GetTransition(name); })
        .Method("AddChild", &Component::AddChild)
        .Method("AddChildAt", &Component::AddChildAt)
        .Method(
            "RemoveChild",
            +[](Component& component, const Ref<Object>& child, bool dispose) { component.RemoveChild(child.Get(), dispose); })
        .Method(
            "RemoveChildren", +[](Component& component) { component.RemoveChildren(); })
        .Method(
            "SetChildIndex",
            +[](Component& component, const Ref<Object>& child, int index) { component.SetChildIndex(child.Get(), index); })
        .Property("numChildren", &Component::ChildCount)
        .Property(
            "scrollX", +[](Component& component) { return component.Scroll() ? component.Scroll()->Position().x : 0; },
            +[](Component& component, float x) { WithScroll(component, [&](ScrollPane& pane) { pane.SetPosX(x); }); })
        .Property(
            "scrollY", +[](Component& component) { return component.Scroll() ? component.Scroll()->Position().y : 0; },
            +[](Component& component, float y) { WithScroll(component, [&](ScrollPane& pane) { pane.SetPosY(y); }); })
        .Property(
            "isBottomMost", +[](Component& component) { return !component.Scroll() || component.Scroll()->IsBottomMost(); })
        .Method(
            "ScrollTop",
            +[](Component& component, bool animated) { WithScroll(component, [&](ScrollPane& pane) { pane.ScrollTop(animated); }); })
        .Method(
            "ScrollBottom",
            +[](Component& component, bool animated) { WithScroll(component, [&](ScrollPane& pane) { pane.ScrollBottom(animated); }); })
        .Method(
            "ScrollToChild",
            +[](Component& component, const Ref<Object>& child, bool animated) {
                WithScroll(component, [&](ScrollPane& pane) {
                    // The child is dereferenced for ScrollToView, so an empty one has to be passed
                    // over here.
                    if (child) pane.ScrollToView(*child, animated);
                });
            })
        .Method(
            "OnScroll", +[](Component& component, const ScriptFunction& handler) { Listen<UIEvent::Scroll>(component, handler); })
        .Method(
            "OnScrollEnd", +[](Component& component, const ScriptFunction& handler) { Listen<UIEvent::ScrollEnd>(component, handler); })
        .Property("opaque", &Component::Opaque, &Component::SetOpaque);

    // OnChanged calls the script without arguments, so a handler that needs the new page reads
    // selectedIndex or selectedPage from the controller it already knows. The setter of
    // selectedPage returns nothing, whatever SetPage may give back.
    ScriptClass<Controller>("Controller")
        .Property("selectedIndex", &Controller::Index, &Controller::SetIndex)
        .Property(
            "selectedPage", &Controller::Page, +[](Controller& controller, const std::string& page) { controller.SetPage(page); })
        .Property("pageCount", &Controller::PageCount)
        .Method(
            "HasPage", +[](Controller& controller, const std::string& page) { return controller.HasPage(page); })
        .Method("SetSilently", &Controller::SetIndexSilently)
        .Method(
            "OnChanged", +[](Controller& controller, const ScriptFunction& handler) { controller.OnChanged([handler] { handler(); }); });

    ScriptClass<Transition>("Transition")
        .Method(
            "Play",
            +[](Transition& transition, const ScriptFunction& completed) {
                // The test is needed because a lambda around an empty script function would still
                // make a std::function that counts as set. Without a handler Play gets an empty
                // one instead.
                transition.Play(completed ? std::function<void()>([completed] { completed(); }) : nullptr);
            })
        .Method(
            "PlayTimes",
            +[](Transition& transition, int times, float delay, const ScriptFunction& completed) {
                // This has the same rule for a missing handler as Play. The script gives the
                // number of times first, then the delay, then the handler.
                transition.Play(times, delay, completed ? std::function<void()>([completed] { completed(); }) : nullptr);
            })
        .Method("Stop", &Transition::Stop)
        .Method("Reset", &Transition::Reset)
        .Method("SetRepeat", &Transition::SetRepeat)
        .Property("playing", &Transition::Playing)
        .Property("timeScale", &Transition::TimeScale, &Transition::SetTimeScale);
}

/// A long press that a script holds. It ends when the script lets go of it.
struct ScriptLongPress final : RefCounted {
    // The press is a member, so it lives exactly as long as this counted object. A script that
    // doesn't keep the result of New loses the press when the object is collected.
    LongPress press;
    // Both script functions are copied into the callbacks, so they stay reachable for as long as
    // the press does. They are called without arguments.
    ScriptLongPress(Object& target, float trigger, float interval, const ScriptFunction& action, const ScriptFunction& ended)
        : press(
              target, trigger, interval, [action] { action(); }, [ended] { ended(); }) {}
};

// BindToolkit runs BindObjects before this, so Object and Component are registered by the time
// they are named as bases here. Within this function the bases come first as well: Label before
// Button and ComboBox, Button before TriggerButton, TextField before RichText and TextInput. A new
// widget should go below its base.
void BindWidgets() {
    // The types in New follow the constructor of ScriptLongPress in order: target, trigger,
    // interval, action, ended. A change to one has to be made in the other.
    ScriptClass<ScriptLongPress>("LongPress").New<Object&, float, float, ScriptFunction, ScriptFunction>();
    ScriptClass<Label>("Label").Base<Component>().Property("title", &Label::Title, &Label::SetTitle);
    ScriptClass<Button>("Button")
        .Base<Label>()
        .Property("selected", &Button::Selected, &Button::SetSelected)
        .Method("SetChangeStateOnClick", &Button::SetChangeStateOnClick);
    // Scripts get a TriggerButton from the static Create, as no constructor is bound for it.
    ScriptClass<TriggerButton>("TriggerButton").Base<Button>().Static("Create", TriggerButton::Create);
    ScriptClass<ComboBox>("ComboBox")
        .Base<Label>()
        .Property("selectedIndex", &ComboBox::SelectedIndex, &ComboBox::SetSelectedIndex)
        .Property("value", &ComboBox::Value, &ComboBox::SetValue)
        .Method("SetItems", &ComboBox::SetItems);
    ScriptClass<ProgressBar>("ProgressBar")
        .Base<Component>()
        .Property("value", &ProgressBar::Value, &ProgressBar::SetValue)
        .Property("max", &ProgressBar::Max, &ProgressBar::SetMax)
        .Method(
            "TweenValue", +[](ProgressBar& bar, double to, float seconds) { bar.TweenValue(to, seconds); });
    ScriptClass<Slider>("Slider").Base<Component>().Property("value", &Slider::Value, &Slider::SetValue);
    // textWidth and textHeight ask TextSize anew on each read, so a script that sets the text or
    // the font size should read them afterwards and not keep an older value. Neither has a setter.
    ScriptClass<TextField>("TextField")
        .Base<Object>()
        .Property("fontSize", &TextField::FontSize, &TextField::SetFontSize)
        .Property(
            "textWidth", +[](TextField& field) { return field.TextSize().x; })
        .Property(
            "textHeight", +[](TextField& field) { return field.TextSize().y; })
        .Method("ShowAll", &TextField::ShowAll)
        .Method(
            "Type", +[](TextField& field, float seconds, const ScriptFunction& ended) { field.Type(seconds, [ended] { ended(); }); });
    ScriptClass<RichText>("RichText").Base<TextField>();
    ScriptClass<TextInput>("TextInput")
        .Base<TextField>()
        .Property("prompt", &TextInput::Prompt, &TextInput::SetPrompt)
        .Method("SetMaxLength", &TextInput::SetMaxLength)
        .Method("ReplaceSelection", &TextInput::ReplaceSelection)
        .Method(
            "OnFocusIn", +[](TextInput& input, const ScriptFunction& handler) { Listen<UIEvent::FocusIn>(input, handler); });
    ScriptClass<Image>("Image").Base<Object>().Property("fillAmount", &Image::FillAmount, &Image::SetFillAmount);
    ScriptClass<Loader>("Loader")
        .Base<Image>()
        .Property("url", &Loader::Url, &Loader::SetUrl)
        .Property("texture", &Loader::GetTexture, &Loader::SetTexture);
    ScriptClass<Graph>("Graph")
        .Base<Object>()
        .Property("isEmpty", &Graph::IsEmpty)
        .Method(
            "SetNativeObject", +[](Graph& graph, const Ref<SceneObject>& object) {
                // An empty object hands the graph a null wrapper and not a wrapper around nothing,
                // so a script can pass nil to take away what the graph shows. Each call with an
                // object makes a new wrapper, even for an object that was set before.
                graph.SetNativeObject(object ? std::make_shared<MaterialGoWrapper>(object) : nullptr);
            });
    ScriptClass<Group>("Group").Base<Object>();
    // The functions that choose and draw rows get the index just as the list gives it, with no
    // shift to Lua's count from one. A script whose data is an ordinary Lua table has to allow for
    // that itself. AddItemFromPool and the two ToPool methods belong together, and rows that come
    // back this way may still carry handlers, which is what SetClick on Object deals with.
    ScriptClass<List>("List")
        .Base<Component>()
        .Property("numItems", &List::ItemCount, &List::SetItemCount)
        .Property("selectedIndex", &List::SelectedIndex, &List::SetSelectedIndex)
        .Property("defaultItem", &List::DefaultItem, &List::SetDefaultItem)
        .Method("SetVirtual", &List::SetVirtual)
        .Method("RefreshVirtualList", &List::RefreshList)
        .Method("AddItemFromPool", &List::AddItemFromPool)
        .Method(
            "RemoveChildToPool", +[](List& list, const Ref<Object>& child) { list.RemoveChildToPool(child.Get()); })
        .Method(
            "RemoveChildrenToPool", +[](List& list) { list.RemoveChildrenToPool(); })
        .Method("ItemIndexToChildIndex", &List::ItemIndexToChildIndex)
        .Method("ChildIndexToItemIndex", &List::ChildIndexToItemIndex)
        .Method("AddSelection", &List::AddSelection)
        .Method("ClearSelection", &List::ClearSelection)
        .Method("ResizeToFit", &List::ResizeToFit)
        .Method(
            "SetItemKind",
            +[](List& list, const ScriptFunction& choose) {
                // The script answers with a string for each index. When the call gives no string,
                // the empty one is returned, so the list still gets an answer.
                list.OnKind([choose](int index) { return choose.Call<std::string>(index).value_or(""); });
            })
        .Method(
            "SetRenderer",
            +[](List& list, const ScriptFunction& render) {
                // The row comes as a reference and is wrapped in a Ref, so the script may keep it
                // after the drawing call. A kept row can later show another index, so the index
                // should not be stored with it as if it were fixed.
                list.OnDraw([render](int index, Component& item) { render(index, Ref<Component>(&item)); });
            })
        .Method("ScrollToView", &List::ScrollToView);
}

template <class T>
void BindWindow(const char* name) {
    // The base named here is SmartResWindow, though the C++ classes have templates and page or
    // pop-up classes in between, which aren't registered as script classes in this file.
    // LuaRegisterEvent comes from ScriptedWindow and is bound for each type anew. No constructor
    // is bound, so scripts get these windows through the functions of UIManager. The word
    // `template` is needed because the type before it depends on T.
    ScriptClass<T>(name).template Base<SmartResWindow>().Method("LuaRegisterEvent", &T::LuaRegisterEvent);
}

void BindWindows() {
    // Scripts set contentPane themselves, since the client's Build isn't bound. It matters beyond
    // the picture: a scripted window that is opaque and full-screen disposes itself in OnShown
    // when it has no content pane by then.
    ScriptClass<Window>("Window")
        .Base<Component>()
        .Property(
            "contentPane", &Window::ContentPane, +[](Window& window, const Ref<Component>& pane) { window.SetContentPane(pane); })
        .Field("isProtectWindow", &Window::isProtectWindow)
        .Method("Show", &Window::Show)
        .Method("Hide", &Window::Hide)
        .Method("HideImmediately", &Window::HideImmediately);
    // curOpContentPane is the panel that FitScreen passes on together with the content, so a
    // script that builds its own content sets both. LuaAddPackage adds an entry on every call,
    // even for a path it has added before, and the window gives them back when it is disposed.
    ScriptClass<SmartResWindow>("SmartResWindow")
        .Base<Window>()
        .Property(
            "curOpContentPane", +[](SmartResWindow& window) { return window.curOpContentPane; },
            +[](SmartResWindow& window, const Ref<Component>& pane) { window.curOpContentPane = pane; })
        .Method("OpenAnim", &SmartResWindow::OpenAnim)
        .Method("LuaAddPackage", &SmartResWindow::AddPackage)
        .Method(
            "LuaRegNotice",
            +[](SmartResWindow& window, const ScriptFunction& callback, int type, const std::vector<int>& params) {
                // The script gets the visible flag and the node, without its data table, so it has
                // to reach its state through a closure. The registration ends when the window
                // hides, so it belongs in a step that runs on each showing, such as OnShown.
                window.RegNotice([callback](bool visible, NoticeNode& node) { callback(visible, Ref<NoticeNode>(&node)); }, type, params);
            })
        .Method(
            "LuaRegNoticeDot", +[](SmartResWindow& window, const Ref<Component>& component, int type,
                                   const std::vector<int>& params) { window.RegNoticeDot(component.Get(), type, params); })
        .Method(
            "LuaRegNoticeNew", +[](SmartResWindow& window, const Ref<Component>& component, int type,
                                   const std::vector<int>& params) { window.RegNoticeNew(component.Get(), type, params); })
        .Method(
            "LuaSetUpdateNotice", +[](SmartResWindow& window) { window.SetUpdateNotice(); });
    // The lambdas return by value, so a script works on copies: changing the list from `param` or
    // `children` doesn't change the node. There are no setters.
    ScriptClass<NoticeNode>("NoticeNode")
        .Property(
            "type", +[](NoticeNode& node) { return node.type; })
        .Property(
            "param", +[](NoticeNode& node) { return node.params; })
        .Property(
            "children", +[](NoticeNode& node) { return node.children; });
    ScriptClass<TransformWindow>("TransformWindow").Base<SmartResWindow>().New<>().Property("start", &TransformWindow::Start);
    BindWindow<LuaWindow>("LuaWindow");
    BindWindow<LuaPageWindow>("LuaPageWindow");
    BindWindow<LuaEnforceWindow>("LuaEnforceWindow");
    // The string is the name of the script module. New only stores it; the module is loaded in
    // OnConstruct, which then calls ConstructFromXML, so a part has no script table before it is
    // constructed. The same holds for the five classes below.
    ScriptClass<LuaComponent>("LuaComponent").Base<Component>().New<std::string>();
    ScriptClass<LuaButton>("LuaButton").Base<Button>().New<std::string>();
    ScriptClass<LuaComboBox>("LuaComboBox").Base<ComboBox>().New<std::string>();
    ScriptClass<LuaLabel>("LuaLabel").Base<Label>().New<std::string>();
    ScriptClass<LuaProgressBar>("LuaProgressBar").Base<ProgressBar>().New<std::string>();
    ScriptClass<LuaSlider>("LuaSlider").Base<Slider>().New<std::string>();
}

/// What a script opens a window with: an argument record as it is, or values for a scripted window; nothing is nothing.
struct OpeningArgs {
    // At most one of the two is set. A null record with no values means that the window is opened
    // without arguments.
    EventArgsPtr record;
    std::optional<std::vector<ScriptRef>> values;

    template <class Values>
    EventArgsPtr For() const {
        // The caller picks the type that its window looks for: LuaPageWindowArgs for InitData of a
        // page, LuaEnforceWindowArgs for SetData of a pop-up. A script that passes {7, "a"} to
        // OpenWindow ends up with a LuaPageWindowArgs whose param holds those two values. An empty
        // table still makes a record, with an empty param, while nil gives a null pointer. The
        // values are copied, so For can be called again.
        return values ? std::make_shared<Values>(*values) : record;
    }
};
}  // namespace

// The unnamed namespace is closed around this because a specialization has to stand in a namespace
// that encloses its template. It also has to come before BindManager, the first place that reads
// an OpeningArgs from a script.
template <>
struct ScriptType<OpeningArgs> {
    static OpeningArgs Read(lua_State* state, int index) {
        // A Lua table is taken as a list of values, and everything else, nil included, is read as
        // a record. The table test has to come first, since it alone decides which of the two
        // fields is filled.
        if (lua_istable(state, index)) return {nullptr, ReadValue<std::vector<ScriptRef>>(state, index)};
        return {ReadValue<EventArgsPtr>(state, index), std::nullopt};
    }
};

namespace {

// The lookup happens on each call from a script and not while binding, so BindManager can run
// before there is a manager. The bound functions use the reference without a test, which is why a
// missing manager has to end in an exception here.
UIManager& Manager() {
    if (auto* manager = UIManager::Instance()) return *manager;
    throw std::runtime_error("there is no window manager yet");
}

void BindManager() {
    // CreateObject takes the bare package name, not the path that LuaAddPackage takes. The
    // client's own Build adds the package first and then creates from it, and scripts should keep
    // to that order.
    ScriptModule("UIPackage")
        .Function(
            "CreateObject",
            +[](const std::string& package, const std::string& component) { return Package::CreateObject(package, component); })
        .Function(
            "GetItemURL", +[](const std::string& package, const std::string& item) { return Package::ItemUrl(package, item); });
    // Page numbers and pop-up numbers are separate enums, so the same number means different
    // windows in OpenWindow and OpenEnforceWindow. Windows are returned as Ref, which keeps the
    // object alive for a script that holds it but doesn't keep the window open: it may be closed
    // or disposed meanwhile, and isDisposed on Object tells the latter.
    ScriptModule("UIManager")
        .Function(
            "OpenWindow",
            +[](WindowPage page, const OpeningArgs& args) {
                return Ref<PageWindow>(Manager().OpenWindow(page, args.For<LuaPageWindowArgs>()));
            })
        .Function(
            "GoToPage",
            +[](WindowPage page, const OpeningArgs& args, const std::optional<bool>& next) {
                // A script that leaves out `next` gets true, while an explicit false is kept. A
                // plain bool parameter could not tell the two apart.
                return Ref<PageWindow>(Manager().GoToPage(page, args.For<LuaPageWindowArgs>(), next.value_or(true)));
            })
        .Function(
            "OpenBackWindowPage", +[] { return Manager().OpenBackWindowPage(); })
        .Function(
            "BackMainCity", +[] { Manager().BackMainCity(); })
        .Function(
            "GetCurPageWindow", +[] { return Ref<PageWindow>(Manager().GetCurPageWindow()); })
        .Function(
            "GetWindowByName", +[](const std::string& name) { return Manager().GetWindowByName(name); })
        .Function(
            "IsEnforceWindowOpen", +[](EnforceWindowPage page) { return Manager().IsEnforceWindowOpen(page); })
        // With `isSingle` one that is open already takes the arguments.
        .Function(
            "OpenEnforceWindow",
            +[](EnforceWindowPage page, const OpeningArgs& args, bool isSingle) {
                // For uses the pop-up's record type here. With the page's type, a scripted pop-up
                // would not find its values, because its SetData looks for LuaEnforceWindowArgs.
                return Ref<EnforceWindow>(Manager().OpenEnforceWindow(page, args.For<LuaEnforceWindowArgs>(), isSingle));
            })
        .Function(
            "ShowWarning", +[](const std::shared_ptr<WarningWindowArg>& args, bool isSingle) { Manager().ShowWarning(args, isSingle); })
        .Function(
            "ShowPropsWarningWithIcon",
            +[](const EventArgsPtr& args) { Manager().Reopen(EnforceWindowPage::PropsConfirmationWindow, args); })
        .Function(
            "ShowReplaceWarningWithIcon",
            +[](const EventArgsPtr& args) { Manager().Reopen(EnforceWindowPage::WarningEquipReplaceWindow, args); })
        .Function(
            "CloseEnforceWindow", +[](EnforceWindowPage page) { Manager().CloseEnforceWindow(page); })
        .Function(
            "OpenLuaWindow", +[](const std::string& file,
                                 const std::vector<ScriptRef>& values) { return Ref<LuaWindow>(Manager().OpenLuaWindow(file, values)); })
        .Function(
            "CloseLuaWindow", +[](const Ref<LuaWindow>& window) { Manager().CloseLuaWindow(window.Get()); })
        .Function(
            "ShowPopWarning", +[](const std::string& text) { Manager().ShowPopWarning(text); })
        .Function(
            "ShowWarningForLua",
            +[](const ScriptTable& table, const std::string& text, const ScriptFunction& confirm, const ScriptFunction& cancel) {
                // The outer lambda is used only within this call, so it may refer to the table.
                // The inner one runs when the player answers, after this function has returned,
                // and therefore holds copies of the table and the function.
                auto bound = [&table](const ScriptFunction& call) -> std::function<void()> {
                    // A missing function gives an empty std::function, so ShowWarning can see that
                    // there is nothing to call. Wrapped in a lambda it would look like a real
                    // answer.
                    if (!call) return nullptr;
                    return [table, call] { call(table); };
                };
                Manager().ShowWarning(text, bound(confirm), bound(cancel));
            })
        .Function(
            "RegisterLuaComponent",
            +[](const std::string& url, const ScriptFunction& creator) { Manager().RegisterLuaComponent(url, creator); })
        .Function(
            "ReleaseCSTable", +[](const ScriptTable& table) { Manager().ReleaseCSTable(table); })
        .Function(
            "SetWinContentScaler",
            +[](const Ref<Component>& content, const Ref<Component>& panel) { WindowFit::SetWinContentScaler(content.Get(), panel.Get()); })
        .Function("CheckScreenWidth", WindowFit::CheckScreenWidth)
        .Function("ChangeUIFix", WindowFit::ChangeUIFix)
        .Function("CheckFullScreen", WindowFit::CheckFullScreen)
        .Function("CheckFixFullScreen", WindowFit::CheckFixFullScreen)
        .Function("CheckFixToSideScreen", WindowFit::CheckFixToSideScreen)
        .Function(
            "GetCurFixRate", +[] { return WindowFit::curFixRate; })
        .Function("IsSafeArea", WindowFit::IsSafeArea)
        .Function(
            "ChangeLanguageType",
            +[](const Ref<Component>& content, const Ref<Component>& panel) { WindowFit::ChangeLanguageType(content.Get(), panel.Get()); })
        .Function("RecursionCheckLanguage", WindowFit::RecursionCheckLanguage)
        // The texts have the right letters already.
        .Function(
            "CheckUIToTraditional", +[](const Ref<Component>&) {});
}

/// Scripts give all arguments that the operations ever had; the unnamed ones mean nothing any more.
void BindTool() {
    // Functions whose arguments match are bound directly. The lambdas adapt the others:
    // CreateUISpine takes five arguments from the script and passes on four, dropping the second.
    // That unnamed parameter has to stay in place, since removing it would shift the holder and
    // both flags by one for scripts that still pass it.
    ScriptModule("UITool")
        .Function("GetHeroIcon", UITool::GetHeroIcon)
        .Function("GetHeroIconPVP", UITool::GetHeroIconPVP)
        .Function("GetHeroPic", UITool::GetHeroPic)
        .Function("GetAchivesHeroIcon", UITool::GetAchivesHeroIcon)
        .Function("GetHeroAchiveIcon", UITool::GetHeroAchiveIcon)
        .Function("GetFashionPic", UITool::GetFashionPic)
        .Function("GetLeaderIcon", UITool::GetLeaderIcon)
        .Function("GetItemIcon", UITool::GetItemIcon)
        .Function("GetEquipIcon", UITool::GetEquipIcon)
        .Function("GetSkillIcon", UITool::GetSkillIcon)
        .Function("GetBuffIcon", UITool::GetBuffIcon)
        .Function("GetGodBeastIcon", UITool::GetGodBeastIcon)
        .Function("GetDuanIcon", UITool::GetDuanIcon)
        .Function("GetUserIcon", UITool::GetUserIcon)
        .Function("GetPortraitIcon", UITool::GetPortraitIcon)
        .Function("GetLevelIcon", UITool::GetLevelIcon)
        .Function("GetMissionIcon", UITool::GetMissionIcon)
        .Function("GetShopIcon", UITool::GetShopIcon)
        .Function("GetHalidomIcon", UITool::GetHalidomIcon)
        .Function("GetPublicRes", UITool::GetPublicRes)
        .Function("GetResourceIcon", UITool::GetResourceIcon)
        .Function(
            "GetHeadOrFrameIcon",
            +[](const std::variant<int, std::string>& icon) {
                // The variant holds either a number or a string, and the generic lambda calls the
                // overload of GetHeadOrFrameIcon for the type it holds. Both overloads have to
                // return the same type, as std::visit needs one result type.
                return std::visit([](const auto& of) { return UITool::GetHeadOrFrameIcon(of); }, icon);
            })
        .Function(
            "CreateSpine", +[](const std::string& file, int fashion) { return UITool::CreateSpine(file, fashion); })
        .Function("CreateSpineWithAnimForLua", UITool::CreateSpineWithAnimForLua)
        .Function("CreateLocalizationSpine", UITool::CreateLocalizationSpine)
        .Function(
            "CreateHeroSprine", +[](Graph& holder, int hero, const std::string& file, int fashion, int scale,
                                    int extY) { UITool::CreateHeroSprine(holder, hero, file, fashion, scale, extY); })
        .Function(
            "CreateUISpine", +[](const std::string& file, const ScriptRef&, Graph& holder, bool switchAni,
                                 bool loop) { UITool::CreateUISpine(file, holder, switchAni, loop); })
        .Function(
            "CreateUISpineRe", +[](const std::string& file, const ScriptRef&, Graph& holder, bool switchAni,
                                   bool loop) { UITool::CreateUISpineRe(file, holder, switchAni, loop); })
        .Function("PlayHeroVoice", UITool::PlayHeroVoice)
        .Function(
            "CreatEffect",
            +[](Graph& hold, const std::string& effect, float enddelay, const std::function<void()>& cb) {
                // The script gets the scene object inside the wrapper and not the wrapper itself.
                // When no effect was made, the result is an empty Ref, so scripts should test it
                // before use.
                auto wrapper = UITool::CreatEffect(hold, effect, enddelay, cb);
                return Ref<SceneObject>(wrapper ? wrapper->Target() : nullptr);
            })
        .Function(
            "CreatLuaEffect", +[](Graph& hold, const std::string& effect, float enddelay, const ScriptTable& table,
                                  const ScriptFunction& cb) { UITool::CreatLuaEffect(hold, effect, enddelay, table, cb); })
        .Function(
            "ConstructLuaComponet", +[](const Ref<Component>& component, const std::string& file) {
                // Without a component the script gets an empty table reference instead of an
                // error, so the dereference happens only when there is something to refer to.
                return component ? UITool::ConstructLuaComponet(*component, file) : ScriptTable();
            });
}

/// Handlers get their table and a list with the picture; none when it couldn't be loaded.
void BindPictures() {
    ScriptClass<Texture>("Texture").Property("width", &Texture::Width).Property("height", &Texture::Height);
    ScriptModule("NetLoadManager")
        .Function(
            "LuaLoadTexture",
            +[](const std::string& url, const ScriptTable& table, const ScriptFunction& handler, bool savelocal) {
                // The table and the handler are copied into the callback, so they are still there
                // if the picture arrives after this call has returned. The braces make a vector
                // with a single element, so the script finds the picture in the first place of the
                // list it gets as its second argument.
                NetLoadManager::Instance().LoadTexture(
                    url, [table, handler](const Ref<Texture>& texture) { handler(table, std::vector{texture}); }, savelocal);
            })
        .Function(
            "CSLoadUrl",
            +[](const std::string& url, const ScriptFunction& handler) {
                // Unlike LuaLoadTexture, this handler gets no table, just the bytes. They come as
                // an optional, which is empty when there are none, so a script has to test its
                // argument.
                NetLoadManager::Instance().CSLoadUrl(url, [handler](const std::optional<std::string>& bytes) { handler(bytes); });
            })
        .Function("UnLoadTexture", NetLoadManager::UnLoadTexture)
        .Function(
            "ReleaseUrlTextureCache", +[] { NetLoadManager::Instance().ReleaseUrlTextureCache(); });
}

}  // namespace

// The order matters for the classes: BindObjects registers Object and Component, which BindWidgets
// builds on, and BindWindows names Component, Button, ComboBox, Label, ProgressBar and Slider as
// bases. The result is true whenever this returns and says nothing about single bindings.
bool BindToolkit() {
    BindObjects();
    BindWidgets();
    BindWindows();
    BindManager();
    BindPictures();
    BindTool();
    return true;
}

// The aliases below give one record several names: LevelArgs is IntArg with its number under the
// name levelId. Statics of one file are initialised from top to bottom, so a record stays above
// its aliases. The && stops at the first alias that fails, and those after it are then not bound.
SCRIPT_ARGS(IntArg, intValue)
static const bool intNames = BindAlias("LevelArgs", "IntArg", "levelId") && BindAlias("BagextensionWindowArgs", "IntArg", "bagType") &&
                             BindAlias("WarningGoToShopWindowArg", "IntArg", "itemID");
// Field names are listed in the order intValue1, intValue2, and scripts use these very names, so
// renaming a member in C++ changes what scripts have to write. BoolArg also has to stay above the
// PreRoomArgs line that refers to it.
SCRIPT_ARGS(IntArg2, intValue1, intValue2)
SCRIPT_ARGS(IntBoolArg, intValue, boolValue)
SCRIPT_ARGS(BoolArg, boolValue)
static const bool boolName = BindAlias("PreRoomArgs", "BoolArg", "isReady");
// LuaPageWindowArgs derives from WinPageArgs, so it is bound with that base and below it, while
// LuaEnforceWindowArgs derives straight from EventArgs. CommonEventArgs is written out by hand
// because it also has the method At, whose index counts from zero: with two objects At(0) and
// At(1) give them, and At(2) gives an empty reference.
SCRIPT_ARGS(FloatArg, floatValue)
SCRIPT_ARGS(StringArg, stringValue)
SCRIPT_ARGS(ListArg, listArg)
SCRIPT_ARGS(SelectAvatarArg, selectAvatarPos)
SCRIPT_ARGS(GetPageEditorArgs, id, obj)
SCRIPT_ARGS(WinPageArgs)
SCRIPT_ARGS_OF(WinPageArgs, LuaPageWindowArgs, param)
SCRIPT_ARGS(LuaEnforceWindowArgs, param)
static const auto commonArgs = ScriptClass<CommonEventArgs>("CommonEventArgs")
                                   .Base<EventArgs>()
                                   .Record()
                                   .Field("objects", &CommonEventArgs::objects)
                                   .Method("At", &CommonEventArgs::At);

}  // namespace Orvane
