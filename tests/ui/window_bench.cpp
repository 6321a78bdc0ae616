/*
 * Measures how long it takes to open a popup with 200 children, either built anew or taken from
 * the pool. Closing is left out of the timing.
 */
#include <benchmark/benchmark.h>

#include "support/ui_world.h"

namespace Orvane {
namespace {

std::string Layout() {
    std::string rows;
    // One child in four is a button, the rest are texts. Twenty stand in a row, so child45 lies at
    // 300, 120.
    for (int i = 0; i < 200; ++i)
        rows +=
            std::string(i ? "," : "") +
            (i % 4 ? R"({"text": "words", "name": "child)" : R"({"component": "ui://Common/ButtonGold", "title": "OK", "name": "child)") +
            std::to_string(i) + R"(", "at": [)" + std::to_string(i % 20 * 60) + "," + std::to_string(i / 20 * 60) + "]}";
    return R"({"components": {"Panel": {"size": [1280, 720], "children": [)" + rows + "]}}}";
}

class LargeWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::MailWindow; }

protected:
    void OnInit() override { Build("UIRes/Test", "Panel"); }
};

void OpenWindow(benchmark::State& state) {
    UIWorld world({{"UIRes/Test/package.json", Layout()}});
    world.ui->Register<LargeWindow>(EnforceWindowPage::MailWindow);
    UIPackages::Add("UIRes/Test");
    bool fresh = state.range(0);
    for (auto _ : state) {
        world.ui->OpenEnforceWindow(EnforceWindowPage::MailWindow);
        state.PauseTiming();
        world.ui->CloseEnforceWindow();
        // Without this the next opening finds the closed window in the pool and needn't build its
        // content.
        if (fresh) world.ui->FreeRecycle();
        state.ResumeTiming();
    }
}
BENCHMARK(OpenWindow)->ArgName("new")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvane
