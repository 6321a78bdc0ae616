/*
 * Shows what the recorder holds for the unit in toId, on two panels that can be dragged about. The
 * open or closed state lives in the recorder's two flags, so handlers change a flag there and call
 * Refresh, which copies the flags to the panels. While the main panel is open, Refresh also writes
 * the three columns of values and sizes the buff list. A click on a buff goes to ShowBuff, which
 * fills the second panel and ends in Refresh too.
 */
#include "devtools/att_test_window.h"

#include <fmt/format.h>

#include "data/skill/buff_table.h"
#include "devtools/test_info_manager.h"
#include "toolkit/list.h"

namespace Orvane {
namespace {

// Both callbacks share the grip, which has to outlive this call. It keeps the touch's offset from
// the panel, so the panel doesn't jump: a press at (110, 60) on a panel at (100, 50) stores (10,
// 10), and a move to (150, 90) puts the panel at (140, 80).
void MakeDraggable(Component& panel) {
    auto grip = std::make_shared<Vec2>();
    panel.OnTouchBegin([&panel, grip](EventContext& touch) { *grip = touch.position - panel.Position(); });
    panel.On(UIEvent::TouchMove).Add(EventCallback([&panel, grip](EventContext& touch) { panel.SetPosition(touch.position - *grip); }));
}

/// A title, and a line for each value; none where there are no values.
template <class Line>
std::string Column(const char* title, const TestInfoManager::Values& values, Line line) {
    std::string text = title;
    for (size_t i = 0; i < values.size(); ++i) text += "\n" + line(i);
    return text;
}

}  // namespace

AttTestWindow::AttTestWindow(Component& panes, TestInfoManager& checks)
    : checks(checks), attributes(panes.Get<Component>("attributes")), buff(panes.Get<Component>("buff")) {
    for (Component* panel : {attributes.Get(), buff.Get()}) MakeDraggable(*panel);
    // The handlers keep this, so the window has to stay at its address while the buttons can be
    // clicked. Writing this->checks reaches the member, which the constructor's parameter of the
    // same name hides.
    attributes->Get("close")->OnClick([this] {
        this->checks.isShowMainWin = false;
        Refresh();
    });
    buff->Get("close")->OnClick([this] {
        this->checks.isChildWin = false;
        Refresh();
    });
    Ref<List> buffs = attributes->Get<List>("buffs");
    buffs->OnDraw([this](int index, Component& button) {
        button.SetText(TestInfoManager::GetDes(this->checks.GetBuff(this->checks.toId)[static_cast<size_t>(index)]->buffName));
        button.SetClick([this, index] { ShowBuff(index); });
    });
    Refresh();
}

void AttTestWindow::Refresh() {
    attributes->SetVisible(checks.isShowMainWin);
    buff->SetVisible(checks.isChildWin);
    // Both visibilities are set by now, so the buff panel can stay open after the main one is
    // closed.
    if (!checks.isShowMainWin) return;
    // Each empty argument is padded with asterisks to its width: 31 before the heading and 30
    // after the name.
    attributes->Get("hero")->SetText(fmt::format("{:*<31}{}属性面板{:*<30}", "", checks.HeroName(checks.toId), ""));
    auto labelled = [](const TestInfoManager::Values& values) {
        return [&values](size_t i) { return fmt::format("{}\t{}", TestInfoManager::attInfo[i], values[i]); };
    };
    const TestInfoManager::Values& change = checks.changeArrayInfo;
    attributes->Get("initial")->SetText(Column("初始属性", checks.initArayInfo, labelled(checks.initArayInfo)));
    attributes->Get("change")->SetText(Column("数值变化", change, [&](size_t i) { return fmt::format("({})", change[i]); }));
    attributes->Get("current")->SetText(Column("当前属性", checks.nowArayInfo, labelled(checks.nowArayInfo)));
    attributes->Get<List>("buffs")->SetItemCount(static_cast<int>(checks.GetBuff(checks.toId).size()));
}

void AttTestWindow::ShowBuff(int index) {
    const auto& buffs = checks.GetBuff(checks.toId);
    // The buffs may have become fewer since the button was drawn. A negative index turns into a
    // huge size_t and is refused here as well.
    if (static_cast<size_t>(index) >= buffs.size()) return;
    const BuffTableData& row = *buffs[static_cast<size_t>(index)];
    checks.nowBuff = &row;
    checks.isChildWin = true;
    buff->Get("info")->SetText(fmt::format("Buff Id：{}\nBuff 名字：{}\n作用英雄：{}\n来源英雄：{}\nbuff操作：{}\n增减益：{}\n描述：{}",
                                           row.id, TestInfoManager::GetDes(row.buffName), TestInfoManager::GetDes(checks.toId),
                                           checks.BuffSource(row.id), row.addOps, row.buffMark, TestInfoManager::GetDes(row.buffDes)));
    Refresh();
}

}  // namespace Orvane
